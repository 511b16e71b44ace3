/*
 * Hands six action classes to ActionsManager::Register in one call for the given Engine::Classes;
 * a further class joins by extending the template list.
 */
#include "engine/core/ClassOf.h"
#include "vekworks/actions/OptionActions.h"
#include "vekworks/actions/SaveActions.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/managers/ActionsManager.h"

namespace Vek {

void registerSaveActions(Engine::Classes& classes) {
    ActionsManager::Register<ActionSaveHandle, ActionSaveCheck, ActionManageSaves, ActionManageProfiles,
                             ActionOptionSet, ActionEndGame>(classes);
}

}
