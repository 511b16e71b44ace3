#pragma once
#include "engine/motion/Curve.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

ENUMERATION(CameraFadePauseBehaviour, Cancel, Hold, Hide, Continue)

/// The course of a fade: how much of the scene it covers from one frame to the next.
class ScreenFade {
public:
    /// With `timeLeft` below `duration` it begins on the way. Without a curve it has that of its type.
    void Start(FadeType newType, float newDuration, float newTimeLeft, CameraFadePauseBehaviour newPauseBehaviour,
               const Engine::Curve& newCurve);
    void Stop() { timeLeft = 0; }
    void Update();
    bool IsRunning() const { return timeLeft > 0; }
    float Alpha() const;  // while it runs
    float LastAlpha() const { return type == FadeType::fadeIn ? 0 : 1; }
    CameraFadePauseBehaviour PauseBehaviour() const { return pauseBehaviour; }

private:
    FadeType type = FadeType::fadeIn;
    float duration = 0, timeLeft = 0;
    CameraFadePauseBehaviour pauseBehaviour = CameraFadePauseBehaviour::Cancel;
    Engine::Curve curve;
};

}
