#pragma once
#include "engine/core/Field.h"
#include "vekworks/core/LerpUtils.h"

namespace Vek {

/// A character's speed and direction of movement.
class Pace {
public:
    FIELD(float, walkSpeedScale, 2);  // units per second
    FIELD(float, runSpeedScale, 6);
    FIELD(float, reverseSpeedFactor, 1);
    FIELD(float, acceleration, 6);
    FIELD(float, deceleration, 0);  // 0 uses `acceleration`

    bool isRunning = false, isWalking = false;
    bool isReversing = false;

    float MoveSpeed() const { return moveSpeed; }
    bool IsReversing() const { return isReversing; }
    Engine::Vector3 GetMoveDirection() const { return moveDirection; }
    void SetMoveDirection(Engine::Vector3 direction, bool useSmoothing = true);

protected:
    void ApproachSpeed(float speed, float rate) { moveSpeed = moveSpeedLerp.Update(moveSpeed, speed, rate); }
    void Stand();
    float DecelerationRate() const { return deceleration > 0 ? deceleration : acceleration; }
    /// How far it still goes while its speed approaches 0.
    float StoppingWay(float rate) const;
    float RateToStopAfter(float way) const;
    /// How far before an exact destination it begins to slow down.
    float LengthOfStop(float rate) const { return 3 * RunFactor() / rate; }
    float RunFactor() const { return isRunning && walkSpeedScale > 0 ? runSpeedScale / walkSpeedScale : 1; }
    /// Slows the character down if it isn't facing the way it moves.
    void UpdateFacing(Engine::Vector3 forward, Engine::Vector3 way);

    float moveSpeed = 0;  // a multiple of walkSpeedScale
    Engine::Vector3 moveDirection{0};
    float nonFacingFactor = 1;

private:
    LerpUtils::FloatLerp moveSpeedLerp, nonFacingFactorLerp;
};

}
