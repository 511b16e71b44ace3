#pragma once
#include "vekworks/core/Registered.h"

namespace Vek {

/// A thing that the player can grab.
class DragBase : public Registered<DragBase> {
public:
    COMPONENT(DragBase)

    virtual void UpdateMovement() {}
    virtual void _FixedUpdate() {}
    virtual void DrawGrabIcon() {}
};

}
