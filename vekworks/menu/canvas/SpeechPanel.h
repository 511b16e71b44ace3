#pragma once

namespace Vek {

class Char;
class Menu;

/// Interface for components on a speech menu's canvas. Informs them of the line that the menu was created for. The
/// speaker is null for narration.
class SpeechPanel {
public:
    virtual void OnStartSpeech(Menu* menu, Char* speaker, bool isAfterHide, bool holdForever) = 0;

protected:
    ~SpeechPanel() = default;
};

}
