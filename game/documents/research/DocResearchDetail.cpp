#include "game/documents/research/DocResearchDetail.h"

#include "engine/motion/Tweens.h"

using namespace Engine;

void DocResearchDetail::SetUsable(bool isUsable) {
    if (CanvasGroup* pane = group()) pane->interactable = pane->blocksPointer = isUsable;
}

void DocResearchDetail::SetInitPosition() {
    if (!_transform) return;
    _transform->setAnchoredPosition({-395, -420});
    _transform->setLocalEuler({0, 0, 50});
}

void DocResearchDetail::Make() {
    if (!_transform || !group() || _openSequence.isAlive()) return;
    _openSequence = Sequence()
                        .append(fadeTo(*group(), 1, 0.2f))
                        .join(anchorTo(*_transform, {0, 0}, 0.3f).ease(Ease::OutBack))
                        .join(spinTo(*_transform, {0, 0, 0}, 0.3f).ease(Ease::OutCubic))
                        .keep()
                        .boundTo(this);
    _closeSequence =
        Sequence().append(fadeTo(*group(), 0, 0.2f)).call([this] { SetInitPosition(); }).keep().boundTo(this);
    _closeSequence.pause();
}

void DocResearchDetail::ShowDetail() {
    Make();
    _closeSequence.pause();
    _openSequence.restart();
    SetUsable(true);
}

void DocResearchDetail::CloseAnimation() {
    Make();
    SetUsable(false);
    _openSequence.pause();
    _closeSequence.restart();
}

void DocResearchDetail::CloseDetail() {
    _openSequence.pause();
    _closeSequence.pause();
    SetUsable(false);
    if (CanvasGroup* pane = group()) pane->alpha = 0;
    SetInitPosition();
}
