#include "game/glasses/PlayerLight.h"

#include "engine/scene/SceneObject.h"
#include "game/common/Show.h"
#include "game/data/Variables.h"
#include "vekworks/core/EventManager.h"

void PlayerLight::onStart() {
    Show(light_head, IsSet(Variable::HeadLight));
    Show(light_hand, IsSet(Variable::HandLight));
    Vek::EventManager::OnVariableChange.add(this, &PlayerLight::OnVariableChange);
}

void PlayerLight::OnVariableChange(Vek::GVar* variable) {
    if (!variable || !variable->IsGlobalVariable()) return;
    if (variable->id == Variable::HeadLight) Show(light_head, variable->BooleanValue());
    if (variable->id == Variable::HandLight) Show(light_hand, variable->BooleanValue());
}
