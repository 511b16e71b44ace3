#include "vekworks/moveable/DragBase.h"

#include "engine/core/ClassOf.h"
#include "vekworks/Classes.h"

namespace Vek {

void registerMoveable(Engine::Classes& classes) {
    classes.add<DragBase>();
}

}
