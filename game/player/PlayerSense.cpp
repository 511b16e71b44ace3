#include "game/player/PlayerSense.h"

#include "engine/motion/Tweens.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/scene/SceneReader.h"
#include "engine/scene/Scenes.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/variables/GlobalVariables.h"

using Vek::GlobalVariables;

void PlayerSense::onStart() {
    _ui = Engine::Scenes::findObject("_UI");
}

void PlayerSense::Sense(bool isSense) {
    nowSense = !isSense;
    if (Vek::ActionListAsset* list = isSense ? vek_off : vek) list->Interact();
    if (!isSense && glass) _glass_on = &glass->make(_ui);
}

void GlassOverlay::onStart() {
    Engine::callAfter(seconds, this, [this] { Engine::destroy(&object()); });
}

// ---- Lamps

namespace {
constexpr int headLight = 16, handLight = 17;  // variables
}

void PlayerLight::onStart() {
    if (light_head) light_head->setActive(GlobalVariables::GetBooleanValue(headLight, true));
    if (light_hand) light_hand->setActive(GlobalVariables::GetBooleanValue(handLight, true));
    Vek::EventManager::OnVariableChange.add(this, &PlayerLight::OnVariableChange);
}

void PlayerLight::OnVariableChange(Vek::GVar* variable) {
    if (!variable || !variable->IsGlobalVariable()) return;
    if (variable->id == headLight && light_head) light_head->setActive(variable->BooleanValue());
    if (variable->id == handLight && light_hand) light_hand->setActive(variable->BooleanValue());
}

// ---- The wall

void KabeState::SetDead() {
    isDead = true;
    const Engine::SceneObject* picture = object().find("Sprite");
    auto* sprite = picture ? picture->get<Engine::SpriteRenderer>() : nullptr;
    if (sprite && sprite->materialInUse())
        Engine::materialTo(sprite->ownMaterial(), "Desintegration_Value", 1, dest).ease(Engine::Ease::InOutSine);
}
