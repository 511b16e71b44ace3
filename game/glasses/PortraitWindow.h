#pragma once
#include <memory>
#include <utility>

namespace Vek {
class Menu;
}

/// The portrait window. `speech/` opens it; other screens only ask whether it is there.
class PortraitWindow {
public:
    std::shared_ptr<Vek::Menu> speechbuf;  // a copy of the menu "SubtitlesBG"
    void setSpeechMenu(std::shared_ptr<Vek::Menu> menu) { speechbuf = std::move(menu); }
    std::shared_ptr<Vek::Menu> getSpeechMenu() const { return speechbuf; }
    void RemoveSpeechWindow();
    /// Null if its canvas is gone, for example after a restart.
    static Vek::Menu* SpeechWindow();
    /// Checks the copy, or the original menu if a scene has turned that on itself.
    static bool IsSpeechWindowOn();
};
