#pragma once
#include "engine/scene/Component.h"

namespace Vek {
class GVar;
}

/// Two lamps, each controlled by a variable.
class PlayerLight : public Engine::Component {
public:
    COMPONENT(PlayerLight)
    FIELD(Engine::Ref<Engine::SceneObject>, light_head);
    FIELD(Engine::Ref<Engine::SceneObject>, light_hand);

    void onStart() override;

private:
    void OnVariableChange(Vek::GVar* variable);
};
