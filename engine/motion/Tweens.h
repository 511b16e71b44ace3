#pragma once

// The usual tweens. A new one takes one line, as shown in Tween.h.
#include "engine/motion/Tween.h"
#include "engine/picture/Material.h"
#include "engine/text/RichText.h"
#include "engine/ui/RectTransform.h"

namespace Engine {

// ---- Places in a scene

inline Tween moveTo(Transform& target, Vector3 to, float seconds) {
    return tween<&Transform::position, &Transform::setPosition>(target, to, seconds);
}
inline Tween moveLocalTo(Transform& target, Vector3 to, float seconds) {
    return tween<&Transform::localPosition, &Transform::setLocalPosition>(target, to, seconds);
}
/// Changes one coordinate, 0 for x: moveLocalTo<0>(door.transform(), 3, 0.5f).
template <int part>
Tween moveLocalTo(Transform& target, float to, float seconds) {
    return tweenPart<&Transform::localPosition, &Transform::setLocalPosition, part>(target, to, seconds);
}

inline Tween scaleTo(Transform& target, Vector3 to, float seconds) {
    return tween<&Transform::localScale, &Transform::setLocalScale>(target, to, seconds);
}
inline Tween scaleTo(Transform& target, float to, float seconds) {
    return scaleTo(target, Vector3(to), seconds);
}

/// In degrees. 0 to 360 is one full turn.
inline Tween spinTo(Transform& target, Vector3 to, float seconds) {
    return tween<&Transform::localEuler, &Transform::setLocalEuler>(target, to, seconds);
}
/// In degrees, the shortest way round.
inline Tween turnTo(Transform& target, Vector3 to, float seconds) {
    return spinTo(target, to, seconds).shortestTurn();
}

// ---- User interface rectangles

inline Tween anchorTo(RectTransform& target, Vector2 to, float seconds) {
    return tween<&RectTransform::anchoredPosition, &RectTransform::setAnchoredPosition>(target, to, seconds);
}
template <int part>
Tween anchorTo(RectTransform& target, float to, float seconds) {
    return tweenPart<&RectTransform::anchoredPosition, &RectTransform::setAnchoredPosition, part>(target, to,
                                                                                                  seconds);
}
inline Tween sizeTo(RectTransform& target, Vector2 to, float seconds) {
    return tween<&RectTransform::sizeDelta, &RectTransform::setSizeDelta>(target, to, seconds);
}
template <int part>
Tween sizeTo(RectTransform& target, float to, float seconds) {
    return tweenPart<&RectTransform::sizeDelta, &RectTransform::setSizeDelta, part>(target, to, seconds);
}

// ---- Colours of sprites, pictures, texts and so on; groups have only an alpha

template <class T>
Tween colourTo(T& target, Colour to, float seconds) {
    return tween<&T::colour>(target, to, seconds);
}
/// Replaces any other fade of the target. To set an alpha at once even so: fadeTo(page, 1, 0).complete()
template <class T>
Tween fadeTo(T& target, float alpha, float seconds) {
    if constexpr (requires { target.alpha; })
        return tween<&T::alpha>(target, alpha, seconds).replacing("alpha");
    else
        return tween<[](T& t) { return t.colour.a; }, [](T& t, float a) { t.colour.a = a; }>(target, alpha, seconds)
            .replacing("alpha");
}

inline Tween materialTo(Material& target, const std::string& name, float to, float seconds) {
    return tween(
               &target, [&target, name] { return target.number(name); },
               [&target, name](float v) { target.set(name, v); }, to, seconds)
        .replacing(name);
}
inline Tween materialTo(Material& target, const std::string& name, Colour to, float seconds) {
    return tween(
               &target, [&target, name] { return target.colour(name); },
               [&target, name](Colour v) { target.set(name, v); }, to, seconds)
        .replacing(name);
}

// ---- Texts

/// Counts in whole numbers.
template <std::derived_from<RichText> T>
Tween countTo(T& label, int from, int to, float seconds) {
    const auto show = [&label, from, to](float share) {  // large numbers don't fit into a float
        label.text = std::to_string(std::lround(from + (double(to) - from) * share));
    };
    return tween(
        &label, [] { return 0.0f; }, show, 1, seconds);
}

/// Changes the look of one character: characterTo<&RichText::Look::offset>(label, 3, {0, 30}, 0.4f).relative().
template <auto part, std::derived_from<RichText> T>
Tween characterTo(T& label, int character, Detail::Tweened<part, RichText::Look> to, float seconds) {
    using V = Detail::Tweened<part, RichText::Look>;
    const auto set = [&label, character](V value) {
        RichText::Look look = label.look(character);
        look.*part = value;
        label.setLook(character, look);
    };
    return tween(
        &label, [&label, character] { return V(label.look(character).*part); }, set, to, seconds);
}
/// Starts from the colour of the whole label.
template <std::derived_from<RichText> T>
Tween characterColourTo(T& label, int character, Colour to, float seconds) {
    const auto get = [&label, character] {
        const RichText::Look& look = label.look(character);
        return look.isColoured ? look.colour : label.colour;
    };
    const auto set = [&label, character](Colour value) {
        RichText::Look look = label.look(character);
        look.colour = value;
        look.isColoured = true;
        label.setLook(character, look);
    };
    return tween(&label, get, set, to, seconds);
}

}
