#include "vekworks/options/Options.h"

#include "engine/core/ClassOf.h"
#include "vekworks/Classes.h"

namespace Vek {

void registerOptions(Engine::Classes& classes) {
    classes.add<Options>();
}

}
