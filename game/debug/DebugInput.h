#pragma once
#include "engine/ui/Button.h"
#include "game/input/BaseInput.h"

/// Puts the focus on the first button of a screen for developers.
class DebugInput : public BaseInput {
public:
    COMPONENT(DebugInput)
    FIELD(Engine::Ref<Engine::Button>, start);
    FIELD(Engine::Ref<Engine::SceneObject>, defaultSelectTarget);

    void SelectDefaultObject();

    void onEnabled() override;
    void onFrame() override;
};
