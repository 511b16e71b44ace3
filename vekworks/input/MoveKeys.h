#pragma once
#include "vekworks/core/LerpUtils.h"

namespace Vek {

class InputDevices;
class PointerDrag;

/// The direction in which the player moves the character, using keys, a pad or a drag. Y is up on the screen.
class MoveKeys {
public:
    /// Reads the input of this frame.
    void Update(const InputDevices& devices, const PointerDrag& drag, float responsiveness);
    /// The direction that this input gives after smoothing, which goes on by a step. Doesn't change Way().
    Engine::Vector2 Next(Engine::Vector2 pushed, float responsiveness);
    void Stop() { way = {0, 0}; }
    Engine::Vector2 Way() const { return way; }
    bool IsRunning() const { return isRunning; }

    /// Call it when the camera cuts to another view: held input keeps its old direction.
    void BeginCameraLockSnap();
    bool IsCameraLockSnapped() const { return cameraLockSnap; }

private:
    Engine::Vector2 way{0, 0};
    LerpUtils::Vector2Lerp lerp{true};
    bool isRunning = false;
    bool cameraLockSnap = false;
};

}
