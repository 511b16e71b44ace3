/*
 * Hands the inventory, container, objective and document action classes to the actions manager,
 * each one named as a template argument, so this function registers a further class only once it
 * is added to one of these lists.
 */
#include "engine/core/ClassOf.h"
#include "vekworks/actions/ContainerActions.h"
#include "vekworks/actions/InventoryActions.h"
#include "vekworks/actions/ObjectiveActions.h"
#include "vekworks/managers/ActionsManager.h"

namespace Vek {

void registerInventoryActions(Engine::Classes& classes) {
    ActionsManager::Register<ActionInventorySet, ActionInventoryCheck, ActionInventorySelect,
                             ActionInventoryCheckSelected, ActionInventoryInteraction, ActionInventoryCrafting,
                             ActionInvProperty>(classes);
    ActionsManager::Register<ActionContainerSet, ActionContainerCheck, ActionContainerOpen>(classes);
    ActionsManager::Register<ActionObjectiveSet, ActionObjectiveCheck, ActionObjectiveCheckType>(classes);
    ActionsManager::Register<ActionDocumentCheck, ActionDocumentCollection, ActionDocumentOpen>(classes);
}

}
