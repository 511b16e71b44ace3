/*
 * Keeps one time scale, set directly or read from a running curve, and passes it to the engine.
 * Scale and curve are static, so all instances share them.
 */
#include "vekworks/input/GameSpeed.h"

#include "engine/frame/Time.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"

namespace Vek {

void GameSpeed::Reset() {
    timeScale = 1;
    timeCurve = {};
    Engine::Time::setScale(1);
}

void GameSpeed::SetTimeScale(float newTimeScale) {
    if (newTimeScale > 0) timeCurve = {};
    ApplyTimeScale(newTimeScale);
}

void GameSpeed::ApplyTimeScale(float newTimeScale) {
    if (newTimeScale <= 0) return;
    timeScale = newTimeScale;
    // During a pause only the stored value changes, and the engine's scale is left alone.
    if (!KickStarter::stateHandler().IsPaused()) Engine::Time::setScale(newTimeScale);
}

void GameSpeed::SetTimeCurve(const Engine::Curve& curve) {
    timeCurve = curve;
    curveStart = Engine::Time::now();
}

void GameSpeed::UpdateTimeCurve() {
    if (!HasTimeCurve()) return;
    const float passed = float(Engine::Time::now() - curveStart);
    if (passed > timeCurve.end()) return EndTimeCurve();
    ApplyTimeScale(timeCurve.at(passed));
}

float GameSpeed::LastingTimeScale() {
    // A curve that ends at 0.5 leaves 0.5. One that ends at 0 leaves the scale applied last.
    const float last = timeCurve.isEmpty() ? 0 : timeCurve.at(timeCurve.end());
    return last > 0 ? last : timeScale;
}

void GameSpeed::EndTimeCurve() {
    ApplyTimeScale(LastingTimeScale());
    timeCurve = {};
}

}
