#include "game/finds/CountUp.h"

#include "engine/motion/Tweens.h"
#include "game/common/Show.h"

using namespace Engine;

void CountUp::Write(int current, int total) const {
    if (totalCountText) totalCountText->text = "/" + std::to_string(total);
    if (currentCountText) currentCountText->text = std::to_string(current);
    Show(totalCountText, total > 0);
    Show(currentCountText, total > 0);
    if (backgroundImage) backgroundImage->setEnabled(total > 0);  // its object may be the counter's own
}

bool CountUp::CountsAnything() const {
    return !totalCountText || totalCountText->object().isActiveSelf();
}

Routine CountUp::PlayCountUpEffect(bool isInRealTime) {
    if (currentCountText) {
        currentCountText->size = targetSize;
        Tween text = tween<&Label::size>(*currentCountText, originalSize, duration).ease(textEase);
        if (isInRealTime) text.unscaled();
    }
    if (!backgroundImage) co_return;
    backgroundImage->colour = targetColor;
    Tween colour = colourTo(*backgroundImage, originalColor, duration).ease(ease);
    if (isInRealTime) colour.unscaled();
    co_await colour;
}
