#include "game/effects/OpeningBlur.h"

#include "engine/motion/Tweens.h"
#include "game/common/InPauses.h"

using namespace Engine;

void OpeningBlur::BlurStart() {
    if (blur) AlsoInPauses(materialTo(blur->ownMaterial(), "_Radius", 2, 3));
}

void OpeningBlur::JellyStart() {
    if (!jelly) return;
    Material& material = jelly->ownMaterial();
    constexpr float usualReach = 0.1f;  // as a fraction of the picture; the amount is relative to this
    AlsoInPauses(materialTo(material, "_Distortion", 0.2f, 1));
    AlsoInPauses(materialTo(material, "_Reach", 1.2f * usualReach, 3).ease(Ease::InSine));
    material.set("_Speed", 1.0f);
}
