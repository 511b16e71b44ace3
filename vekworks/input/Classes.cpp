/*
 * Adds the cursor, input, movement and quick-time event components to the class registry that the
 * caller hands in, with one call for each type.
 */
#include "vekworks/Classes.h"

#include "engine/core/ClassOf.h"
#include "vekworks/input/CanvasCursor.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/input/PlayerMovement.h"
#include "vekworks/input/PlayerQTE.h"

namespace Vek {

void registerInput(Engine::Classes& classes) {
    classes.add<CanvasCursor>();
    classes.add<PlayerCursor>();
    classes.add<PlayerInput>();
    classes.add<PlayerMovement>();
    classes.add<PlayerQTE>();
}

}
