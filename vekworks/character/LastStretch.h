#pragma once
#include <limits>
#include <optional>

#include "vekworks/core/LerpUtils.h"

namespace Vek {

/// The end of a walk to an exact point: the character slows down and is then pulled to the end point.
class LastStretch {
public:
    /// The factor for the character's speed, given the remaining distance each frame. Empty once it has overshot.
    std::optional<float> Approach(float distance, float length, bool canStop);
    bool IsDrawn() const { return isDrawn; }
    Engine::Vector3 Draw(Engine::Vector3 place, Engine::Vector3 end, float speed) {
        return lerp.Update(place, end, speed);
    }
    void Restart() { lastDistance = endless; }
    void End() { isDrawn = false; }

private:
    static constexpr float endless = std::numeric_limits<float>::infinity();
    float lastDistance = endless;
    bool isDrawn = false;
    LerpUtils::Vector3Lerp lerp;
};

}
