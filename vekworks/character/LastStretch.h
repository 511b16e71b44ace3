#pragma once
#include <limits>

#include "vekworks/core/LerpUtils.h"

namespace Vek {

/// The end of a walk to an exact point: the character slows down and is then pulled to the end point.
class LastStretch {
public:
    /// Call it each frame with the remaining distance and the stretch's length. False if the character isn't getting closer.
    /// It is pulled then, and in the last quarter.
    bool Approach(float distance, float length);
    bool IsPulled() const { return isPulled; }
    Engine::Vector3 Pull(Engine::Vector3 place, Engine::Vector3 end, float speed) {
        return lerp.Update(place, end, speed);
    }

private:
    static constexpr float endless = std::numeric_limits<float>::infinity();
    float lastDistance = endless;
    bool isPulled = false;
    LerpUtils::Vector3Lerp lerp;
};

}
