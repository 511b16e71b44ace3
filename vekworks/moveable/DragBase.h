#pragma once
#include "vekworks/core/Registered.h"
#include "vekworks/moveable/Moveable.h"

namespace Vek {

/// A thing that the player can grab.
class DragBase : public Registered<DragBase, Moveable> {
public:
    COMPONENT(DragBase)

    FIELD(float, playerMovementReductionFactor);  // how much slower the player walks with it, from 0 to 1

    virtual void LetGo(bool /*ignoreInteractions*/ = false) {}
    virtual void UpdateMovement() {}
    virtual void _FixedUpdate() {}
    virtual void DrawGrabIcon() {}
};

}
