#pragma once
#include "engine/core/Curve.h"
#include "engine/frame/Time.h"

namespace Vek {

/// The time scale of the game while it isn't paused.
class GameSpeed {
public:
    float timeScale = 1;

    /// Ends a running curve. Ignores values of 0 and below.
    void SetTimeScale(float newTimeScale);
    /// Follows the curve in game time, and then keeps its last value.
    void SetTimeCurve(const Engine::Curve& curve);
    bool HasTimeCurve() const { return !timeCurve.isEmpty(); }
    void EndTimeCurve();
    /// The real time since the last frame.
    static float GetDeltaTime() { return Engine::Time::unscaledDelta(); }

protected:
    void UpdateTimeCurve();

private:
    void ApplyTimeScale(float newTimeScale);

    Engine::Curve timeCurve;
    double curveStart = 0;
};

}
