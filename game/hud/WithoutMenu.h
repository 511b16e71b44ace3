#pragma once
#include "engine/scene/Component.h"

/// For a scene in which nobody plays: the menus of play don't appear there, whatever is pressed.
class WithoutMenu : public Engine::Component {
public:
    COMPONENT(WithoutMenu)
    FIELD(std::vector<std::string>, menuNames, "InGame", "Pause", "Inventory");
    void onStart() override;
    void onDisabled() override;
};
