#pragma once
#include "engine/core/Curve.h"
#include "engine/frame/Time.h"

namespace Vek {

/// The time scale of the game while it isn't paused. It stays the same when the scene changes.
class GameSpeed {
public:
    inline static float timeScale = 1;

    static void Reset();  // for a new game

    /// Ends a running curve. Ignores values of 0 and below.
    void SetTimeScale(float newTimeScale);
    /// Follows the curve in game time, and then keeps its last value.
    void SetTimeCurve(const Engine::Curve& curve);
    bool HasTimeCurve() const { return !timeCurve.isEmpty(); }
    void EndTimeCurve();
    /// The time scale that stays, once a running curve has ended.
    static float LastingTimeScale();
    /// The real time since the last frame.
    static float GetDeltaTime() { return Engine::Time::unscaledDelta(); }

protected:
    void UpdateTimeCurve();

private:
    void ApplyTimeScale(float newTimeScale);

    inline static Engine::Curve timeCurve;
    inline static double curveStart = 0;
};

}
