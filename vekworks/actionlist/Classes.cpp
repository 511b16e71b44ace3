#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/actionlist/ActionListManager.h"

#include "vekworks/Classes.h"

namespace Vek {

void registerActionList(Engine::Classes& classes) {
    classes.add<ActionList>();
    classes.add<Cutscene>();
    classes.add<ActionListAsset>();
    classes.add<ActionListAssetManager>();
    classes.add<ActionListManager>();
}

}
