#pragma once
#include "vekworks/core/LerpUtils.h"

namespace Vek {

class InputDevices;
class PointerDrag;

/// Where the player pushes the figure: with keys, a pad, or a drag of the pointer. Y is up the screen.
class MoveKeys {
public:
    void Update(const InputDevices& devices, const PointerDrag& drag, float responsiveness);
    /// Where a push leads.
    Engine::Vector2 Next(Engine::Vector2 pushed, float responsiveness);
    void Stop() { way = {0, 0}; }
    Engine::Vector2 Way() const { return way; }
    bool IsRunning() const { return isRunning; }

    /// The camera turned at once: what is pushed now goes on meaning the way it meant before.
    void BeginCameraLockSnap();
    bool IsCameraLockSnapped() const { return cameraLockSnap; }

private:
    Engine::Vector2 way{0, 0};
    LerpUtils::Vector2Lerp lerp{true};
    bool isRunning = false;
    bool cameraLockSnap = false;
};

}
