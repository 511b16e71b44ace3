#pragma once
#include "engine/scene/Component.h"
#include "game/debug/DeveloperOptions.h"

/// Shows the developer options in a window over the game, opened and closed with F10. Release builds don't have it.
class DeveloperPanel : public Engine::Component {
public:
    COMPONENT(DeveloperPanel)
    void onFrame() override;
    void onDisabled() override { Show(false); }

private:
    void Show(bool isShown);
    void Draw();
    static DeveloperOptions::Button DrawEntry(const DeveloperOptions::Entry& entry);

    int drawing = 0;                             // the listener that draws it; 0 while closed
    DeveloperOptions::Button pressed = nullptr;  // called in the next frame, since it may end the scene
};
