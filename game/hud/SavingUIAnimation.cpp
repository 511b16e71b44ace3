#include "game/hud/SavingUIAnimation.h"

#include "engine/motion/Tweens.h"

using namespace Engine;

void SavingUIAnimation::onEnabled() {
    originalPosition = transform().localPosition();
    originalRotation = transform().localRotation();
}

void SavingUIAnimation::ResetPositionAndRotation() {
    transform().setLocalPosition(originalPosition);
    transform().setLocalRotation(originalRotation);
}

void SavingUIAnimation::onStart() {
    Sequence turning;
    if (dummy) turning.append(spinTo(*dummy, {0, 0, 180}, 0.2f).relative());
    turning.append(spinTo(transform(), {0, 0, -360}, 0.8f).relative().ease(Ease::InBack))
        .loops(Tween::endless, Tween::Loop::Incremental)
        .unscaled()
        .boundTo(this);
}
