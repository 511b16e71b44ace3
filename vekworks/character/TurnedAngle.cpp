#include "vekworks/character/TurnedAngle.h"

#include <cmath>
#include <numbers>

namespace Vek {

namespace {

constexpr float wholeTurn = 2 * std::numbers::pi_v<float>;

}

float TurnedAngle::Update(float present, float way, float speed, bool isLinear) {
    // Past half a turn the angle begins anew. It still goes to where it went, or it would slow down there.
    const float wanted = present + way;
    if (std::abs(std::remainder(wanted - goal, wholeTurn)) >= 1e-4f) goal = wanted;
    return (isLinear ? linearLerp : lerp).Update(present, goal, speed);
}

void TurnedAngle::Reset() {
    lerp.Reset();
    linearLerp.Reset();
}

}
