#include "vekworks/Classes.h"
#include "vekworks/actions/FlowActions.h"
#include "vekworks/managers/ActionsManager.h"

namespace Vek {

// A line for each family, in the order in which the catalogue names them.
void registerActions(Engine::Classes& classes) {
    classes.add<Action>();
    ActionsManager::Register<ActionPause, ActionParallel, ActionWaitMultiple, ActionRandomCheck>(classes);
}

}
