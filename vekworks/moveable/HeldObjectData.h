#pragma once
#include "vekworks/moveable/DragBase.h"

namespace Vek {

/// A thing that the player holds, and how.
struct HeldObjectData {
    Engine::Ref<DragBase> DragObject;
    Engine::Vector3 DragForce{0};
    bool IgnoreDragState = false;         // it stays held whatever the pointer does
    bool IgnoreBuiltInDragInput = false;  // somebody else calls Drag
    int TouchIndex = -1;                  // -1 for the pointer

    /// Once a physics step, with the camera's way since the last one, and the pointer's place and speed in pixels.
    void Drag(Engine::Vector3 deltaCamera, Engine::Vector2 deltaInput, Engine::Vector2 inputPosition);
    /// Lets go of it unless something still holds it; true when it is no longer held.
    bool AttemptRelease(bool force = false);

private:
    bool IsStillHeld() const;
};

}
