#pragma once
#include "engine/core/Math.h"

namespace Vek {

class _Camera;
class MainCamera;

/// A snapshot of a camera's view: everything that the main camera copies each frame.
class GameCameraData {
public:
    Engine::Vector3 position{0};
    Engine::Quaternion rotation{1, 0, 0, 0};
    bool isOrthographic = false;
    float fieldOfView = 0;       // vertical, in degrees
    float orthographicSize = 0;  // half the height of the view
    float focalDistance = 0;
    bool is2D = false;
    Engine::Vector2 perspectiveOffset{0};  // shift of the vanishing point in a 2D view
    bool usePhysicalProperties = false;
    Engine::Vector2 sensorSize{0}, lensShift{0};

    GameCameraData() = default;
    explicit GameCameraData(const MainCamera& mainCamera);
    explicit GameCameraData(_Camera& camera);

    /// Blends this view with another; what can't be blended comes from the other one. Despite its name,
    /// `slerpRotation` interpolates the rotation linearly.
    GameCameraData CreateMix(const GameCameraData& otherData, float otherDataWeight, bool slerpRotation) const;
};

}
