#pragma once
#include "engine/ui/Button.h"
#include "game/input/BaseInput.h"

/// Opens the developers' page on the title.
class DebugInput : public BaseInput {
public:
    COMPONENT(DebugInput)
    FIELD(Engine::Ref<Engine::Button>, start);
    FIELD(Engine::Ref<Engine::SceneObject>, defaultSelectTarget);

    void SelectDefaultObject();

    void onEnabled() override;
    void onFrame() override;
};
