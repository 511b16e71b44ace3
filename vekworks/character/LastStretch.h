#pragma once
#include <limits>
#include <optional>

#include "vekworks/core/LerpUtils.h"

namespace Vek {

/// The end of a walk that has to arrive exactly: slower and slower, and drawn to its place over the last bit.
class LastStretch {
public:
    /// How much of its speed a figure keeps, told each frame how far it still is; none if it has gone past the end.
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
