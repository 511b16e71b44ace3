#pragma once
#include "engine/scene/Component.h"

/// For scenes that aren't playable: keeps the game's menus closed, whatever is pressed.
class WithoutMenu : public Engine::Component {
public:
    COMPONENT(WithoutMenu)
    FIELD(std::vector<std::string>, menuNames, "InGame", "Pause", "Inventory");
    void onEnabled() override;
    void onStart() override;
    void onDisabled() override;

private:
    std::vector<std::string> locked;  // by this scene, which unlocks them at its end
};
