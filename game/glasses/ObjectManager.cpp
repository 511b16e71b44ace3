#include "game/glasses/ObjectManager.h"

#include "engine/motion/Animator.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/interaction/Hotspot.h"

void ObjectManager::onStart() {
    if (staging) {
        staging->setActive(false);
        constexpr float above = 174;
        const Engine::Vector3 place = staging->transform().localPosition();
        if (unknown) unknown->transform().setLocalPosition({place.x, place.y + above, 0});
    }
    const Vek::Hotspot* own = hotspot ? hotspot->get<Vek::Hotspot>() : nullptr;
    if (own && isChar) Play(own->IsOn() ? "idle_L" : "mob");
    // Unlike with `hear`, this also works while the object is off.
    Vek::EventManager::OnHotspotTurnOn.add(this, &ObjectManager::OnHotspotTurnOn);
}

void ObjectManager::OnHotspotTurnOn(Vek::Hotspot* turnedOn) {
    if (isChar && hotspot && turnedOn && &turnedOn->object() == hotspot) Play("idle_L");
}

void ObjectManager::Play(const char* state) const {
    const auto* character = get<Vek::Char>();
    if (Engine::Animator* animator = character ? character->GetAnimator() : get<Engine::Animator>())
        animator->play(state);
}
