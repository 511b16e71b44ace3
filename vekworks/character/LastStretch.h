#pragma once
#include <limits>
#include <optional>

#include "vekworks/core/LerpUtils.h"

namespace Vek {

/// The end of a walk to an exact point: the character slows down and is then pulled to the end point.
class LastStretch {
public:
    /// Call it each frame with the remaining distance and the stretch's length. Returns the factor for the speed,
    /// or nothing if the character isn't getting closer. If it `canStop`, it is pulled then, and in the last quarter.
    std::optional<float> Approach(float distance, float length, bool canStop);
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
