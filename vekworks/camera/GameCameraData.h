#pragma once
#include "engine/core/Math.h"

namespace Vek {

class _Camera;
class MainCamera;

/// A view as it is at one moment: all that the main camera takes over in a frame.
class GameCameraData {
public:
    Engine::Vector3 position{0};
    Engine::Quaternion rotation{1, 0, 0, 0};
    bool isOrthographic = false;
    float fieldOfView = 0;       // degrees from bottom to top
    float orthographicSize = 0;  // half the view's height
    float focalDistance = 0;
    bool is2D = false;
    Engine::Vector2 perspectiveOffset{0};  // of a 2D view's vanishing point
    bool usePhysicalProperties = false;
    Engine::Vector2 sensorSize{0}, lensShift{0};

    GameCameraData() = default;
    explicit GameCameraData(const MainCamera& mainCamera);
    explicit GameCameraData(_Camera& camera);

    /// Between this view and another, which decides what can't be between. The flag asks for the evener but simpler
    /// way to turn.
    GameCameraData CreateMix(const GameCameraData& otherData, float otherDataWeight, bool slerpRotation) const;
};

}
