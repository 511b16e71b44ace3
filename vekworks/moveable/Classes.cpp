/*
 * Adds the draggable objects and their tracks to the engine's class registry, and makes four
 * operations callable by name.
 */
#include "vekworks/Classes.h"

#include "engine/core/ClassOf.h"
#include "vekworks/moveable/DragTracks.h"
#include "vekworks/moveable/JointBreaker.h"
#include "vekworks/moveable/Moveable_Drag.h"
#include "vekworks/moveable/Moveable_PickUp.h"

namespace Vek {

void registerMoveable(Engine::Classes& classes) {
    classes.add<Moveable>().operation("Kill", &Moveable::Kill).operation("StopMoving", &Moveable::StopMoving);
    // TurnOn and TurnOff are overloaded, so the casts pick the versions without parameters, which
    // also set isOn.
    classes.add<DragBase>()
        .operation("TurnOn", static_cast<void (DragBase::*)()>(&DragBase::TurnOn))
        .operation("TurnOff", static_cast<void (DragBase::*)()>(&DragBase::TurnOff));
    classes.add<Moveable_Drag>();
    classes.add<Moveable_PickUp>();
    classes.add<JointBreaker>();
    classes.add<DragTrack>();
    classes.add<DragTrack_Straight>();
    classes.add<DragTrack_Curved>();
    classes.add<DragTrack_Hinge>();
}

}
