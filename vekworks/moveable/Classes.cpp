#include "vekworks/Classes.h"
#include "engine/core/ClassOf.h"
#include "vekworks/moveable/DragBase.h"

namespace Vek {

void registerMoveable(Engine::Classes& classes) {
    classes.add<Moveable>().operation("Kill", &Moveable::Kill).operation("StopMoving", &Moveable::StopMoving);
    classes.add<DragBase>();
}

}
