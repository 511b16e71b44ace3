/*
 * Registers the actions that move characters, handle players and set the navigation mesh with the
 * given class registry; an action added to one of these headers needs an entry in a list here too.
 */
#include "engine/core/ClassOf.h"
#include "vekworks/actions/MovementActions.h"
#include "vekworks/actions/PlayerActions.h"
#include "vekworks/actions/PlayerLimits.h"
#include "vekworks/actions/SceneSettingAction.h"
#include "vekworks/managers/ActionsManager.h"

namespace Vek {

void registerMovementActions(Engine::Classes& classes) {
    ActionsManager::Register<ActionCharPathFind, ActionCharMove, ActionCharFace, ActionCharFaceDirection>(classes);
    ActionsManager::Register<ActionPlayerCheck, ActionPlayerLock, ActionPlayerLockPath, ActionPlayerSwitch,
                             ActionPlayerTeleportInactive>(classes);
    ActionsManager::Register<ActionNavMesh>(classes);
}

}
