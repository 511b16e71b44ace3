#pragma once
#include "vekworks/core/LerpUtils.h"

namespace Vek {

/// An angle that follows another one round and round. In radians.
class TurnedAngle {
public:
    /// The next one. Once a frame, with the way that is left: below 0 to the left.
    float Update(float present, float way, float speed, bool isLinear);
    void Reset();

private:
    float goal = 0;
    LerpUtils::FloatLerp lerp, linearLerp{true};
};

}
