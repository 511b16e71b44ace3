#pragma once
#include "engine/scene/Component.h"
#include "game/debug/DeveloperOptions.h"

/// Shows the developer's options over the game, in a window that F10 opens and closes. There is none in players'
/// builds.
class DeveloperPanel : public Engine::Component {
public:
    COMPONENT(DeveloperPanel)
    void onFrame() override;
    void onDisabled() override { Show(false); }

private:
    void Show(bool isShown);
    void Draw();
    static DeveloperOptions::Button DrawEntry(const DeveloperOptions::Entry& entry);

    int drawing = 0;                             // its listener; 0 while it is closed
    DeveloperOptions::Button pressed = nullptr;  // carried out in the next frame, for it may end the scene
};
