#pragma once

// The usual tweens of places in a scene. What else there is to move has its own beside its class.
#include "engine/motion/Tween.h"
#include "engine/scene/Transform.h"

namespace Engine {

inline Tween moveTo(Transform& target, Vector3 to, float seconds) {
    return tween<&Transform::position, &Transform::setPosition>(target, to, seconds);
}
inline Tween moveLocalTo(Transform& target, Vector3 to, float seconds) {
    return tween<&Transform::localPosition, &Transform::setLocalPosition>(target, to, seconds);
}
/// One coordinate, 0 for x.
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

/// Degrees; as many full turns as the numbers say, so 0 to 360 is one.
inline Tween spinTo(Transform& target, Vector3 to, float seconds) {
    return tween<&Transform::localEuler, &Transform::setLocalEuler>(target, to, seconds);
}
/// Degrees, the shortest way.
inline Tween turnTo(Transform& target, Vector3 to, float seconds) {
    return spinTo(target, to, seconds).shortestTurn();
}

}
