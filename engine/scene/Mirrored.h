#pragma once
#include "engine/core/Math.h"

namespace Engine {

/// How a rotation looks in a mirror, which a scale below 0 is.
inline Quaternion mirrored(Quaternion rotation, Vector3 scale) {
    const Vector3 side(scale.x < 0 ? -1 : 1, scale.y < 0 ? -1 : 1, scale.z < 0 ? -1 : 1);
    return {rotation.w, rotation.x * side.y * side.z, rotation.y * side.x * side.z, rotation.z * side.x * side.y};
}

}
