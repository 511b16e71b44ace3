/*
 * Registers the action types for lists, parameters and variables with the ActionsManager, passing
 * on the class registry that the caller hands in. An action type added to one of these headers
 * must also be named in a Register call here, or this function leaves it out.
 */
#include "engine/core/ClassOf.h"
#include "vekworks/actions/FlowActions.h"
#include "vekworks/actions/ListActions.h"
#include "vekworks/actions/ParameterActions.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/actions/VariableFlowActions.h"
#include "vekworks/managers/ActionsManager.h"

namespace Vek {

void registerListActions(Engine::Classes& classes) {
    ActionsManager::Register<ActionPause, ActionParallel, ActionWaitMultiple, ActionRandomCheck>(classes);
    ActionsManager::Register<ActionRunActionList, ActionCheckActionList, ActionStopActionList,
                             ActionPauseActionList, ActionComment>(classes);
    ActionsManager::Register<ActionParamSet, ActionParamCheck>(classes);
    ActionsManager::Register<ActionVarSet, ActionVarCheck, ActionVarCopy, ActionVarPopup, ActionVarSequence,
                             ActionVarPreset>(classes);
}

}
