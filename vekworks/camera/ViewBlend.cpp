/*
 * Mixes a remembered starting view with the goal camera's current one, by a weight that follows
 * the elapsed time. SetStart must precede Run, as Update mixes from that start.
 */
#include "vekworks/camera/ViewBlend.h"

#include "engine/frame/Time.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/core/AdvGame.h"

namespace Vek {

void ViewBlend::SetStart(const GameCameraData& seen, _Camera* camera, bool goesOn) {
    start = seen;
    from = camera;
    followsFrom = goesOn;
}

void ViewBlend::Run(float seconds, MoveMethod newMethod, const Engine::Curve& newCurve) {
    isRunning = true;
    duration = timeLeft = seconds;
    method = newMethod;
    curve = newMethod == MoveMethod::CustomCurve ? newCurve : Engine::Curve();
}

void ViewBlend::Stop() {
    isRunning = false;
    duration = timeLeft = 0;
    start.reset();
}

std::optional<GameCameraData> ViewBlend::Update(_Camera& goal) {
    timeLeft -= Engine::Time::delta();
    // Leaving here also keeps a duration of zero out of the division below: a Run with 0 seconds
    // ends at the first Update.
    if (timeLeft <= 0) {
        Stop();
        return std::nullopt;
    }
    if (followsFrom && from) start = GameCameraData(*from);
    const float weight = AdvGame::Interpolate(1 - timeLeft / duration, method, curve);
    return start->CreateMix(GameCameraData(goal), weight, method == MoveMethod::Curved);
}

}
