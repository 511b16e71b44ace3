/*
 * Counts down the time left of a fade and reads its opacity from a curve. Start has to run before
 * Alpha, which divides by the duration.
 */
#include "vekworks/camera/ScreenFade.h"

#include "engine/frame/Time.h"

namespace Vek {

using Engine::Curve;

void ScreenFade::Start(FadeType newType, float newDuration, float newTimeLeft,
                       CameraFadePauseBehaviour newPauseBehaviour, const Curve& newCurve) {
    type = newType;
    duration = newDuration;
    timeLeft = newTimeLeft;
    pauseBehaviour = newPauseBehaviour;
    if (!newCurve.isEmpty())
        curve = newCurve;
    else if (type == FadeType::fadeIn)
        curve = Curve::line({0, 0}, {1, 1});
    else
        curve = {{0, 0}, {1, 1}};  // smooth at both ends
}

void ScreenFade::Update() {
    timeLeft -= pauseBehaviour == CameraFadePauseBehaviour::Continue ? Engine::Time::unscaledDelta()
                                                                     : Engine::Time::delta();
}

float ScreenFade::Alpha() const {
    // The elapsed share is stretched to the curve's length: with 1 of 4 seconds left, a curve
    // ending at 2 is read at 1.5.
    const float done = curve.at((1 - timeLeft / duration) * curve.end());
    return Engine::clamp01(type == FadeType::fadeIn ? 1 - done : done);
}

}
