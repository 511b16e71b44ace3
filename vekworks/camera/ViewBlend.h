#pragma once
#include <optional>

#include "engine/motion/Curve.h"
#include "vekworks/camera/GameCameraData.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

/// The move from one camera's view to the next one's.
class ViewBlend {
public:
    /// From the view that is seen. If the camera that had it `goesOn`, it is followed meanwhile.
    void SetStart(const GameCameraData& seen, _Camera* camera, bool goesOn);
    bool HasStart() const { return start.has_value(); }
    void Run(float seconds, MoveMethod newMethod, const Engine::Curve& newCurve);
    void Stop();

    bool IsRunning() const { return isRunning; }
    float TimeLeft() const { return timeLeft; }
    _Camera* From() const { return isRunning ? from : nullptr; }
    /// The view of this frame on the way to another one; none where it ends.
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
