#pragma once
#include "engine/core/Curve.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

/// What a fade does while the game is paused: it ends with a clear screen, stops, stops and isn't drawn, or goes on.
ENUMERATION(CameraFadePauseBehaviour, Cancel, Hold, Hide, Continue)

/// The progress of a fade: its opacity in each frame.
class ScreenFade {
public:
    /// If `timeLeft` is below `duration`, the fade starts partway. Without a curve, the default for the type is
    /// used.
    void Start(FadeType newType, float newDuration, float newTimeLeft, CameraFadePauseBehaviour newPauseBehaviour,
               const Engine::Curve& newCurve);
    void Stop() { timeLeft = 0; }
    void Update();
    bool IsRunning() const { return timeLeft > 0; }
    float Alpha() const;  // only valid while running
    float LastAlpha() const { return type == FadeType::fadeIn ? 0 : 1; }
    CameraFadePauseBehaviour PauseBehaviour() const { return pauseBehaviour; }

private:
    FadeType type = FadeType::fadeIn;
    float duration = 0, timeLeft = 0;
    CameraFadePauseBehaviour pauseBehaviour = CameraFadePauseBehaviour::Cancel;
    Engine::Curve curve;
};

}
