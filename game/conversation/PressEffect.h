#pragma once
#include "engine/motion/Tweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

/// The effect when an answer is picked: it grows a little, flashes and vanishes within 0.45 seconds. The caller can
/// join more. The first scaling is hidden by the second on purpose: both start at once.
inline Engine::Sequence PressEffect(Engine::Image& image, Engine::Label* label) {
    using namespace Engine;
    const Sequence effect;
    effect.insert(0, scaleTo(image.transform(), {0.95f, 0.95f, 1}, 0.1f));
    effect.insert(0, materialTo(image.ownMaterial(), "_AddColor", Colour{0.7f, 0.7f, 0.7f, 0}, 0.35f).delay(0.1f));
    if (label) effect.insert(0, fadeTo(*label, 0, 0.1f));
    effect.insert(0, scaleTo(image.transform(), {1.1f, 1.1f, 1}, 0.3f));
    effect.insert(0, fadeTo(image, 0, 0.1f).delay(0.1f));
    return effect;
}
