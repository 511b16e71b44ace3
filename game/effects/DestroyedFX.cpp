#include "game/effects/DestroyedFX.h"

#include "game/common/InPauses.h"

using namespace Engine;

Tween TweenExtensions::TweenToDestroyed(Graphic& effect, float from, float to, float duration, Ease ease) {
    Material& material = effect.ownMaterial();
    material.set("_Amount", from);
    return materialTo(material, "_Amount", to, duration).ease(ease);
}

Tween TweenExtensions::TweenToColorR(Graphic& effect, float from, float to, float duration, Ease ease) {
    Material& material = effect.ownMaterial();
    const auto set = [&material](float red) {
        Colour added = material.colour("_AddColor");
        added.r = red;
        material.set("_AddColor", added);
    };
    set(from);
    return tween(
               &material, [&material] { return material.colour("_AddColor").r; }, set, to, duration)
        .ease(ease);
}

void DestroyedFXController::AnimeStart() {
    if (destroyedFX) AlsoInPauses(TweenExtensions::TweenToDestroyed(*destroyedFX, 1, 0, duration, ease));
}

void DestroyedFXController::ColorStart() {
    if (colorRGB) AlsoInPauses(TweenExtensions::TweenToColorR(*colorRGB, 0, 0.7f, duration, ease));
}
