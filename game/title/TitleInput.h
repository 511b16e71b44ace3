#pragma once
#include "engine/ui/Button.h"
#include "game/input/BaseInput.h"

/// Controls the title screen with keys and pads. One of its buttons always has the focus while no screen lies over it.
class TitleInput : public BaseInput {
public:
    COMPONENT(TitleInput)
    FIELD(Engine::Ref<Engine::Button>, start);
    FIELD(Engine::Ref<Engine::Button>, load);
    FIELD(Engine::Ref<Engine::Button>, titleSelect_Prev);
    FIELD(Engine::Ref<Engine::Button>, titleSelect_Next);
    FIELD(Engine::Ref<Engine::Button>, option);
    FIELD(Engine::Ref<Engine::Button>, chapters);
    FIELD(Engine::Ref<Engine::Button>, saves);  // all that can be loaded
    FIELD(Engine::Ref<Engine::SceneObject>, defaultSelectTarget);

    void SelectDefaultObject();
    void SelectChapters();  // if the player comes from there
    void DisableFocus();
    void DisableAllFocus();  // also disables the buttons
    void EnableAllFocus();
    /// Call this when a screen that was opened from the title closes. In other scenes it does nothing.
    static void TakeBack();

    void onEnabled() override;
    void onFrame() override;

private:
    void SelectLastObject();  // after a screen that was opened from one of the buttons
    void setInteractable(bool isInteractable) const;
    Engine::Ref<Engine::Button> lastSelected;
};
