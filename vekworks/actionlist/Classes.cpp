#include "vekworks/Classes.h"

#include "engine/core/ClassOf.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/actionlist/RuntimeActionList.h"

namespace Vek {

void registerActionList(Engine::Classes& classes) {
    classes.add<ActionList>()
        .operation("Interact", static_cast<void (ActionList::*)()>(&ActionList::Interact))
        .operation("Kill", &ActionList::Kill)
        .operation("Pause", &ActionList::Pause)
        .operation("TurnOn", &ActionList::TurnOn)
        .operation("TurnOff", &ActionList::TurnOff);
    classes.add<Cutscene>();
    classes.add<Interaction>();
    classes.add<DialogueOption>();
    classes.add<RuntimeActionList>();
    classes.add<ActionListAsset>();
    classes.add<ActionListAssetManager>();
    classes.add<ActionListManager>().operation("EndCutscene", &ActionListManager::EndCutscene);
}

}
