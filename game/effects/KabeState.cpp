#include "game/effects/KabeState.h"

#include "engine/motion/Tweens.h"
#include "engine/picture/SpriteRenderer.h"
#include "vekworks/core/VekDebug.h"

using namespace Engine;

void KabeState::SetDead() {
    isDead = true;
    const SceneObject* picture = object().find("Sprite");
    auto* sprite = picture ? picture->get<SpriteRenderer>() : nullptr;
    if (!sprite || !sprite->materialInUse())
        return Vek::VekDebug::LogWarning(
            "'" + object().name() +
                "' can't dissolve: it needs a child \"Sprite\" with a material such as materials/crumble",
            this);
    // The second is that of the shader Dissolve.
    for (const char* value : {"Desintegration_Value", "_Amount"})
        materialTo(sprite->ownMaterial(), value, 1, dest).ease(Ease::InOutSine);
}
