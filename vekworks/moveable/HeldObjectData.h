#pragma once
#include "vekworks/moveable/DragBase.h"

namespace Vek {

/// A held object and how it is held.
struct HeldObjectData {
    Engine::Ref<DragBase> DragObject;
    Engine::Vector3 DragForce{0};
    bool IgnoreDragState = false;         // held regardless of the pointer
    bool IgnoreBuiltInDragInput = false;  // other code calls Drag
    int TouchIndex = -1;                  // -1 for the pointer

    /// Called in every physics step, with the camera's movement since the last one and the pointer's speed and
    /// position in pixels.
    void Drag(Engine::Vector3 deltaCamera, Engine::Vector2 deltaInput, Engine::Vector2 inputPosition);
    /// Releases the object if nothing holds it any more, or if `force` is set. True if it was released.
    bool AttemptRelease(bool force = false);

private:
    bool IsStillHeld() const;
};

}
