#pragma once
#include "vekworks/moveable/DragBase.h"

namespace Vek {

/// A thing that the player holds.
struct HeldObjectData {
    Engine::Ref<DragBase> DragObject;
    Engine::Vector3 DragForce{0};
    bool IgnoreDragState = false;
    bool IgnoreBuiltInDragInput = false;
    int TouchIndex = -1;  // -1 for the pointer
};

}
