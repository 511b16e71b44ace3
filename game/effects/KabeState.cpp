#include "game/effects/KabeState.h"

#include "engine/motion/Tweens.h"
#include "engine/picture/SpriteRenderer.h"

void KabeState::SetDead() {
    isDead = true;
    const Engine::SceneObject* picture = object().find("Sprite");
    auto* sprite = picture ? picture->get<Engine::SpriteRenderer>() : nullptr;
    if (sprite && sprite->materialInUse())
        Engine::materialTo(sprite->ownMaterial(), "Desintegration_Value", 1, dest).ease(Engine::Ease::InOutSine);
}
