#pragma once
#include <optional>

#include "engine/core/Curve.h"
#include "vekworks/camera/GameCameraData.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

/// The transition from one camera's view to another's.
class ViewBlend {
public:
    /// Sets the view to start from. If `goesOn` is set, the old camera is followed during the transition.
    void SetStart(const GameCameraData& seen, _Camera* camera, bool goesOn);
    bool HasStart() const { return start.has_value(); }
    /// Needs a start, which is forgotten when the transition ends.
    void Run(float seconds, MoveMethod newMethod, const Engine::Curve& newCurve);
    void Stop();

    bool IsRunning() const { return isRunning; }
    float TimeLeft() const { return timeLeft; }
    _Camera* From() const { return isRunning ? from : nullptr; }
    /// The blended view for this frame; empty when the transition is over.
    std::optional<GameCameraData> Update(_Camera& goal);

private:
    std::optional<GameCameraData> start;
    Engine::Ref<_Camera> from;
    bool followsFrom = false;
    bool isRunning = false;
    float duration = 0, timeLeft = 0;
    MoveMethod method = MoveMethod::Linear;
    Engine::Curve curve;
};

}
