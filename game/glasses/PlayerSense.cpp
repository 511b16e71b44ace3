#include "game/glasses/PlayerSense.h"

#include "engine/motion/Tweens.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/scene/SceneReader.h"
#include "engine/scene/Scenes.h"
#include "game/common/Show.h"
#include "game/data/Variables.h"
#include "game/glasses/IntractIconManager.h"
#include "vekworks/core/EventManager.h"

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

void Paleness::onAfterFrame() {
    if (std::exchange(shown, share) == share) return;
    if (material) material->set("_GreyscaleBlend", share);
    if (!beyond) return;
    beyond->tint.a = share;
    IntractIconManager::ShowVirtualLayer(share > 0);
}

// ---- Lamps

void PlayerLight::onStart() {
    Show(light_head, IsSet(Variable::HeadLight));
    Show(light_hand, IsSet(Variable::HandLight));
    Vek::EventManager::OnVariableChange.add(this, &PlayerLight::OnVariableChange);
}

void PlayerLight::OnVariableChange(Vek::GVar* variable) {
    if (!variable || !variable->IsGlobalVariable()) return;
    if (variable->id == Variable::HeadLight && light_head) light_head->setActive(variable->BooleanValue());
    if (variable->id == Variable::HandLight && light_hand) light_hand->setActive(variable->BooleanValue());
}

// ---- The wall

void KabeState::SetDead() {
    isDead = true;
    const Engine::SceneObject* picture = object().find("Sprite");
    auto* sprite = picture ? picture->get<Engine::SpriteRenderer>() : nullptr;
    if (sprite && sprite->materialInUse())
        Engine::materialTo(sprite->ownMaterial(), "Desintegration_Value", 1, dest).ease(Engine::Ease::InOutSine);
}
