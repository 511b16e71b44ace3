#include "game/ui/AnimationPresets.h"

#include <cmath>

using namespace Engine;

namespace {

template <class Preset>
void play(Preset& preset, Tween tween) {
    preset.tween = tween.ease(preset.Ease).delay(preset.Delay);
    if (preset.IsIndependentUpdate) preset.tween.unscaled();
}

}

void FadeAnimation::Animate(Graphic* graphic) {
    tween.kill();
    if (!graphic) return;
    graphic->colour.a = BeginAlpha;
    play(*this, fadeTo(*graphic, EndAlpha, Duration));
}

void MoveAnimation::Animate(RectTransform* rect) {
    tween.kill();
    if (!rect) return;
    rect->setAnchoredPosition(BeginPos);
    play(*this, anchorTo(*rect, EndPos, Duration));
}

void RotateAnimation::Animate(RectTransform* rect) {
    tween.kill();
    if (!rect) return;
    rect->setLocalEuler({0, 0, BeginZ});
    if (Speed == 0) return;
    const float turn = std::copysign(360.0f, Speed);
    play(*this, spinTo(*rect, {0, 0, turn}, std::abs(Speed)).relative().bySpeed().loops(Tween::endless));
}

void ScaleAnimation::Animate(Transform* transform) {
    tween.kill();
    if (!transform) return;
    transform->setLocalScale(BeginScale);
    play(*this, scaleTo(*transform, EndScale, Duration));
}
