#pragma once
#include <memory>

#include "game/common/Singleton.h"

namespace Vek {
class Menu;
}

/// Keeps what screens of the exploration share.
class IntractIconManager : public PersistentSingleton<IntractIconManager> {
public:
    COMPONENT(IntractIconManager)

    bool IsSenseVirtualOn = false;         // the glasses show the other side of the scene
    std::shared_ptr<Vek::Menu> speechbuf;  // the portrait window, a copy of the menu "SubtitlesBG"

    static void OnAfterSceneLoadRuntimeMethod();
    static IntractIconManager& Instance();  // made when it is first needed

    /// None once its canvas is gone, as after a restart.
    static Vek::Menu* SpeechWindow();
    /// The copy or, where a scene turns it on by itself, the menu that it is made from.
    static bool IsSpeechWindowOn();
};
