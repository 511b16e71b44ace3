#include "vekworks/character/Pace.h"

#include "engine/frame/Time.h"

namespace Vek {

using Engine::Vector3;

void Pace::SetMoveDirection(Vector3 direction, bool useSmoothing) {
    const Vector3 wanted = Engine::unitOf(direction);
    if (wanted == Vector3(0)) return;
    moveDirection =
        useSmoothing ? Engine::lerp(moveDirection, wanted, std::min(Engine::Time::delta() * 12, 1.0f)) : wanted;
}

void Pace::Stand() {
    moveSpeed = 0;
    moveSpeedLerp.Reset();
}

// The speed is a square of the time that is left, and each frame moves at the speed that it ends with.
float Pace::StoppingWay(float rate) const {
    const float seconds = 2 * moveSpeedLerp.PartLeft(0) / rate;
    return moveSpeed * walkSpeedScale * std::max(seconds / 3 - Engine::Time::delta() / 2, 0.0f);
}
float Pace::RateToStopAfter(float way) const {
    return 2 / (3 * (way / (moveSpeed * walkSpeedScale) + Engine::Time::delta() / 2));
}

void Pace::UpdateFacing(Vector3 forward, Vector3 way) {
    const float length = glm::length(way);
    const float facing = length > 1e-3f ? glm::dot(forward, way / length) : 1;
    nonFacingFactor = nonFacingFactorLerp.Update(nonFacingFactor, std::min(facing * facing, 1.0f), 10);
}

}
