#include "vekworks/Classes.h"
#include "vekworks/actions/FlowActions.h"
#include "vekworks/actions/ListActions.h"
#include "vekworks/actions/ParameterActions.h"
#include "vekworks/actions/TemplateActions.h"
#include "vekworks/actions/VariableFlowActions.h"
#include "vekworks/managers/ActionsManager.h"

namespace Vek {

// A line for each family, in the order in which the catalogue names them.
void registerActions(Engine::Classes& classes) {
    classes.add<Action>();
    ActionsManager::Register<ActionPause, ActionParallel, ActionWaitMultiple, ActionRandomCheck>(classes);
    ActionsManager::Register<ActionRunActionList, ActionCheckActionList, ActionStopActionList,
                             ActionPauseActionList, ActionComment>(classes);
    ActionsManager::Register<ActionParamSet, ActionParamCheck>(classes);
    ActionsManager::Register<ActionVarCopy, ActionVarPopup, ActionVarSequence, ActionVarPreset>(classes);
    ActionsManager::Register<ActionTemplate, ActionCheckTemplate, ActionCheckMultipleTemplate>(classes);
}

}
