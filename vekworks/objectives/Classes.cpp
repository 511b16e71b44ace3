#include "vekworks/objectives/RuntimeObjectives.h"

#include "engine/core/ClassOf.h"
#include "vekworks/Classes.h"

namespace Vek {

void registerObjectives(Engine::Classes& classes) {
    classes.add<RuntimeObjectives>();
}

}
