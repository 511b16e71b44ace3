#include "game/hud/InGameInfoGuide.h"

#include "engine/motion/Tweens.h"
#include "game/common/Show.h"

using namespace Engine;

// ---- The guide

void InGameInfoGuide::onStart() {
    InputSourceSeeker::OnInputSourceChanged.add(this, &InGameInfoGuide::OnInputSourceChanged);
    SetShown(!InputSourceSeeker::DuringPointerInput());
}

void InGameInfoGuide::OnInputSourceChanged(InputSourceType now, InputSourceType before) {
    SetShown(now != InputSourceType::MouseOrTap || before == InputSourceType::MouseOrTap);
}

void InGameInfoGuide::Change(GuideState state) {
    _guideState = state;
    SetShown(true);
}

void InGameInfoGuide::SetShown(bool isShown) {
    Show(_inGamePanel, isShown && _guideState == GuideState::InGame);
    Show(_TODOPanel, isShown && _guideState == GuideState::Todo);
}

// ---- The light band

void InGameInfoFlash::InfoFlash(RectTransform& hint) {
    const Sequence sweep;
    sweep.append(fadeTo(*_canvasGroup, 1, 0.2f).ease(Ease::OutExpo));
    if (fadesInPlace) {
        lit = &hint;
        sweep.append(fadeTo(*_canvasGroup, 0, 0.5f)).delay(0.2f).boundTo(this);
        return;
    }
    sweep.append(sizeTo(*_rectTransform, {0, 5}, 0.2f).ease(Ease::OutExpo))
        .append(anchorTo<0>(*_rectTransform, -2000, 0.3f).ease(Ease::InCirc));
    sweep.delay(0.2f).boundTo(this).onEnd([this] {
        _canvasGroup->alpha = 0;
        sizeTo(*_rectTransform, {0, 55}, 0.1f);
        anchorTo<0>(*_rectTransform, 0, 0.1f);
    });
}

void InGameInfoFlash::onFrame() {
    if (!lit || _canvasGroup->alpha <= 0) return;
    _rectTransform->setSizeDelta(lit->size());
    _rectTransform->setAnchoredPosition(lit->anchoredPosition());
}
