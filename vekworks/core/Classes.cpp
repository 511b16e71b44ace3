/*
 * Adds component classes of the core to the registry passed in; each class needs its own line in
 * registerCore.
 */
#include "vekworks/Classes.h"

#include "engine/core/ClassOf.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"

namespace Vek {

void registerCore(Engine::Classes& classes) {
    classes.add<ConstantID>();
    classes.add<EventManager>();
    classes.add<KickStarter>();
    classes.add<StateHandler>();
}

}
