/*
 * Registers the Options component with the engine's table of classes.
 */
#include "vekworks/Classes.h"

#include "engine/core/ClassOf.h"
#include "vekworks/options/Options.h"

namespace Vek {

void registerOptions(Engine::Classes& classes) {
    classes.add<Options>();
}

}
