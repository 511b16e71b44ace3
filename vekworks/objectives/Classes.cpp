/*
 * Registers the runtime objectives class with the engine's class list.
 */
#include "vekworks/Classes.h"

#include "engine/core/ClassOf.h"
#include "vekworks/objectives/RuntimeObjectives.h"

namespace Vek {

void registerObjectives(Engine::Classes& classes) {
    classes.add<RuntimeObjectives>();
}

}
