/*
 * Registers three inventory classes with the engine and exposes Container's Interact() as an
 * operation under the name "Interact".
 */
#include "vekworks/Classes.h"

#include "engine/core/ClassOf.h"
#include "vekworks/inventory/Container.h"
#include "vekworks/inventory/InvActionList.h"
#include "vekworks/inventory/RuntimeInventory.h"

namespace Vek {

void registerInventory(Engine::Classes& classes) {
    classes.add<Container>().operation("Interact", &Container::Interact);
    classes.add<InvActionList>();
    classes.add<RuntimeInventory>();
}

}
