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

void Pace::UpdateFacing(Vector3 forward, Vector3 way) {
    const float length = glm::length(way);
    const float facing = length > 1e-3f ? glm::dot(forward, way / length) : 1;
    nonFacingFactor = nonFacingFactorLerp.Update(nonFacingFactor, std::min(facing * facing, 1.0f), 10);
}

}
