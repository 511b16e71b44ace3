/*
 * Calls ActionsManager::Register three times with the same Engine::Classes, for scene actions,
 * input actions and a mixed group around system, platform and external ones. A new class needs an
 * entry in one of the lists.
 */
#include "engine/core/ClassOf.h"
#include "vekworks/actions/InputActions.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/managers/ActionsManager.h"

namespace Vek {

void registerSceneActions(Engine::Classes& classes) {
    ActionsManager::Register<ActionScene, ActionSceneSwitchPrevious, ActionSceneAdd, ActionSceneCheck,
                             ActionSceneCheckAttribute>(classes);
    ActionsManager::Register<ActionInputCheck, ActionInputActive, ActionQTE>(classes);
    ActionsManager::Register<ActionSystemLock, ActionPlatformCheck, ActionEvent, ActionExternalSequencer,
                             ActionExternalStateMachine>(classes);
}

}
