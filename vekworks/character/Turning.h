#pragma once
#include "engine/core/Field.h"
#include "vekworks/core/LerpUtils.h"

namespace Vek {

/// The direction a character faces, and how it turns: in a 2D scene only left or right, otherwise all around.
class Turning {
public:
    FIELD(float, turnSpeed, 7);              // below 0 turns instantly
    FIELD(float, turningAngleThreshold, 4);  // degrees
    FIELD(float, rootTurningFactor);         // share of the turning that is left to root motion

    Engine::Vector3 lookDirection{0};
    float turnFloat = 0;  // turning speed: negative to the left, positive to the right

    Engine::Vector3 GetLookDirection() const { return lookDirection; }
    Engine::Quaternion GetFrameRotation() const { return newRotation; }
    /// Reduces a direction to one that the character can face.
    static Engine::Vector3 AsLook(Engine::Vector3 direction);

protected:
    /// Returns whether the direction has changed.
    bool LookAlong(Engine::Vector3 direction);
    /// True if it still has to turn by more than this angle.
    bool HasToTurn(Engine::Vector3 forward, float degrees) const;
    Engine::Quaternion LookRotation() const;

    /// Call it once a frame with the current rotation. `isLongWay` turns the longer way round.
    void TurnOn(Engine::Quaternion present, float speed, bool isLinear, bool isLongWay);
    void EndTurning();

    Engine::Quaternion newRotation{1, 0, 0, 0};

private:
    float goal = 0;  // radians
    LerpUtils::FloatLerp angleLerp, linearAngleLerp{true}, turnFloatLerp;
};

}
