/*
 * Slides a speaker's bubble in and out while it fades. StandBy() has to come first, as it sets the
 * place and direction that Come() and Leave() use.
 */
#include "game/speech/Fukidashi.h"

#include "engine/motion/Tweens.h"
#include "engine/ui/Canvas.h"
#include "game/speech/Portraits.h"

using namespace Engine;

void Fukidashi::SetName(const std::string& name) const {
    if (fukiname) fukiname->text = name;
    if (fukiname_AR) fukiname_AR->text = name;
}

void Fukidashi::StandBy(Vector2 inView, Vector2 direction) {
    place = inView;
    wayOut = direction;
    canvasGroup->alpha = 0;
    SlideOut().complete();
}

/// Only along its way.
Tween Fukidashi::SlideTo(Vector2 to, Ease ease) const {
    RectTransform& rect = rectOf(*this);
    // Only one axis moves, so the other coordinate keeps its authored value.
    const Tween slide = wayOut.x != 0 ? anchorTo<0>(rect, to.x, slideTime) : anchorTo<1>(rect, to.y, slideTime);
    return slide.ease(ease);
}

Tween Fukidashi::SlideOut() const {
    // A bubble of 300 by 80 that leaves to the left, (-1, 0), goes to x = -300.
    return SlideTo(wayOut * rectOf(*this).size(), Ease::InSine);
}

void Fukidashi::Come() {
    // A Leave() still under way would otherwise switch the bubble off when it ends.
    moving.kill();
    object().setActive(true);
    canvasGroup->alpha = 0;
    FadeTo(1, slideTime);
    moving = SlideTo(place, Ease::OutSine);
}

void Fukidashi::Leave() {
    moving.kill();
    FadeTo(0, slideTime);
    moving = SlideOut().onEnd([this] { object().setActive(false); });
}

void Fukidashi::FadeTo(float alpha, float seconds) const {
    fadeTo(*canvasGroup, alpha, seconds).ease(Ease::OutSine);
}
