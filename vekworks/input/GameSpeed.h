#pragma once
#include "engine/frame/Time.h"
#include "engine/motion/Curve.h"

namespace Vek {

/// How fast the game's time goes while it isn't paused.
class GameSpeed {
public:
    float timeScale = 1;

    /// Ends a curve. 0 and less change nothing.
    void SetTimeScale(float newTimeScale);
    /// Goes through its values in the game's own seconds, and stays at the last.
    void SetTimeCurve(const Engine::Curve& curve);
    bool HasTimeCurve() const { return !timeCurve.isEmpty(); }
    void EndTimeCurve();
    /// Of the real time since the last frame.
    static float GetDeltaTime() { return Engine::Time::unscaledDelta(); }

protected:
    void UpdateTimeCurve();

private:
    void ApplyTimeScale(float newTimeScale);

    Engine::Curve timeCurve;
    double curveStart = 0;
};

}
