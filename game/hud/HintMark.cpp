#include "game/hud/HintMark.h"

#include "engine/motion/Tweens.h"
#include "game/common/Show.h"

using namespace Engine;

void HintMark::OnExclamation(bool isShown) {
    Show(button, isShown);
    if (!exclamationCanvasGroup) return;
    Tweens::kill(exclamationCanvasGroup);  // it may still be blinking
    exclamationCanvasGroup->alpha = isShown ? 1 : 0;
}

void HintMark::Blink() {
    CanvasGroup* mark = exclamationCanvasGroup;
    if (!mark) return;
    mark->alpha = 0;
    fadeTo(*mark, 1, 0.5f).ease(Ease::OutExpo).loops(4, Tween::Loop::Yoyo).onEnd([mark] { mark->alpha = 1; });
}

void HintMark::ShowInfo() {
    constexpr float inset = 55;
    Place(inset);
    if (button) button->setEnabled(true);
}

void HintMark::HideInfo() {
    if (button) button->setEnabled(false);
}

void HintMark::LieBeyond(float width) {
    if (exclamationRect) Place(width + exclamationRect->pivot().x * exclamationRect->size().x);
}

void HintMark::Place(float x) {
    constexpr float height = 10;
    if (exclamationRect) exclamationRect->setAnchoredPosition({x, height});
}
