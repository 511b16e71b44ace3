#pragma once
#include "engine/core/Field.h"
#include "vekworks/core/LerpUtils.h"

namespace Vek {

/// Where a figure looks, and how it turns there: on a flat picture to the left or to the right, elsewhere all round.
class Turning {
public:
    FIELD(float, turnSpeed, 7);              // below 0 at once
    FIELD(float, turningAngleThreshold, 4);  // degrees
    FIELD(float, rootTurningFactor);         // how much of its turning is left to animations that move it

    Engine::Vector3 lookDirection{0};
    float turnFloat = 0;  // how fast it turns: to the left below 0, to the right above

    Engine::Vector3 GetLookDirection() const { return lookDirection; }
    Engine::Quaternion GetFrameRotation() const { return newRotation; }
    /// What of a direction it can look along.
    static Engine::Vector3 AsLook(Engine::Vector3 direction);

protected:
    /// Whether that is another way than before.
    bool LookAlong(Engine::Vector3 direction);
    /// It still has to turn there, by more than that.
    bool HasToTurn(Engine::Vector3 forward, float degrees) const;
    Engine::Quaternion LookRotation() const;

    /// Once a frame, from how it stands now; if it is told to, the long way round.
    void TurnOn(Engine::Quaternion present, float speed, bool isLinear, bool isLongWay);
    void EndTurning();

    Engine::Quaternion newRotation{1, 0, 0, 0};

private:
    float goal = 0;  // radians
    LerpUtils::FloatLerp angleLerp, linearAngleLerp{true}, turnFloatLerp;
};

}
