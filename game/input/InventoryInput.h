#pragma once
#include "game/input/MenuInput.h"

/// Controls the bag with keys and pads: it shows the focused item, and two buttons turn the pages.
class InventoryInput : public MenuInput {
public:
    COMPONENT(InventoryInput)
    FIELD(Engine::Ref<Engine::Button>, leftArrowButton);
    FIELD(Engine::Ref<Engine::Button>, rightArrowButton);
    FIELD(std::vector<Engine::Ref<Engine::Button>>, itemButtons);
    FIELD(Engine::Ref<Engine::SceneObject>, emptyHandHint);  // shown while no item is selected or made
    FIELD(Engine::Ref<Engine::SceneObject>, inHandHint);     // shown while one is

    void onStart() override;
    void onFrame() override;
    void onDisabled() override;

private:
    static void ShowFocus(bool isShown);
};
