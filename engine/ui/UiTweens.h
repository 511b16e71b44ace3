/*
 * Builds tweens by naming, as template arguments, the field or the pair of reader and writer
 * functions through which a property is animated. Each function hands its target, end value and
 * duration to the templates in Tween.h and returns the resulting tween to the caller.
 */
#pragma once

// The usual tweens of rectangles, groups and graphics; see Tween.h.
#include "engine/motion/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

namespace Engine {

inline Tween moveAnchoredTo(RectTransform& target, Vector2 to, float seconds) {
    return tween<&RectTransform::anchoredPosition, &RectTransform::setAnchoredPosition>(target, to, seconds);
}
/// One coordinate, 0 for x.
template <int part>
Tween moveAnchoredTo(RectTransform& target, float to, float seconds) {
    // The part can't be deduced from the arguments, so callers must write it:
    // moveAnchoredTo<0>(rect, 40, 0.2f) moves only x.
    return tweenPart<&RectTransform::anchoredPosition, &RectTransform::setAnchoredPosition, part>(target, to,
                                                                                                  seconds);
}
inline Tween sizeTo(RectTransform& target, Vector2 delta, float seconds) {
    return tween<&RectTransform::sizeDelta, &RectTransform::setSizeDelta>(target, delta, seconds);
}
template <int part>
Tween sizeTo(RectTransform& target, float delta, float seconds) {
    return tweenPart<&RectTransform::sizeDelta, &RectTransform::setSizeDelta, part>(target, delta, seconds);
}

inline Tween fadeTo(CanvasGroup& target, float alpha, float seconds) {
    return tween<&CanvasGroup::alpha>(target, alpha, seconds);
}
// This covers the whole colour including its alpha, so it competes with a fadeTo() on the same
// graphic.
inline Tween colourTo(Graphic& target, Colour to, float seconds) {
    return tween<&Graphic::colour>(target, to, seconds);
}
// A member pointer can't reach a field inside another field, so the alpha of a graphic needs this
// reader and the writer below.
inline float alphaOf(const Graphic& graphic) {
    return graphic.colour.a;
}
inline void setAlpha(Graphic& graphic, float alpha) {
    graphic.colour.a = alpha;
}
/// Its colour stays.
inline Tween fadeTo(Graphic& target, float alpha, float seconds) {
    return tween<&alphaOf, &setAlpha>(target, alpha, seconds);
}
inline Tween fillTo(Image& target, float fraction, float seconds) {
    return tween<&Image::filled>(target, fraction, seconds);
}

}
