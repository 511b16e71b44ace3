/*
 * Adds InputMaps and InputManager, in that order, to the given registry.
 */
#include "engine/Classes.h"

#include "engine/core/ClassOf.h"
#include "engine/input/InputMaps.h"

namespace Engine {

void registerInput(Classes& classes) {
    classes.add<InputMaps>();
    classes.add<InputManager>();
}

}
