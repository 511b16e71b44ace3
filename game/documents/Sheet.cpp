#include "game/documents/Sheet.h"

#include "engine/motion/Tweens.h"

using namespace Engine;

void Sheet::SetUsable(bool isUsable) {
    if (auto* group = get<CanvasGroup>()) group->interactable = group->blocksPointer = isUsable;
}

void Sheet::SetInitPosition() {
    SetUsable(false);
    if (auto* group = get<CanvasGroup>()) group->alpha = 0;
    if (!_transform) return;
    _transform->setAnchoredPosition({-395, -420});
    _transform->setLocalEuler({0, 0, 50});
}

void Sheet::CloseDetail() {
    isShown = false;
    _openSequence.kill();
    _closeSequence.kill();
    SetInitPosition();
}

Tween Sheet::SwingIn(float fadeTime) {
    isShown = true;
    _openSequence.kill();
    _closeSequence.kill();
    const Sequence sequence;
    if (auto* group = get<CanvasGroup>()) sequence.join(fadeTo(*group, 1, fadeTime));
    if (_transform)
        sequence.join(anchorTo(*_transform, {0, 0}, 0.3f).ease(Ease::OutBack))
            .join(spinTo(*_transform, {0, 0, 0}, 0.3f).ease(Ease::OutCubic));
    _openSequence = sequence.boundTo(this);
    return _openSequence;
}

void Sheet::FadeOut(float seconds) {
    isShown = false;
    _openSequence.kill();
    SetUsable(false);
    if (auto* group = get<CanvasGroup>())
        _closeSequence = fadeTo(*group, 0, seconds).boundTo(this).onEnd([this] { SetInitPosition(); });
}
