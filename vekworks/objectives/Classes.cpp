#include "vekworks/objectives/RuntimeObjectives.h"

#include "vekworks/Classes.h"

namespace Vek {

void registerObjectives(Engine::Classes& classes) {
    classes.add<RuntimeObjectives>();
}

}
