#include "game/Classes.h"

#include "engine/core/ClassOf.h"
#include "game/finds/DocGetUIManager.h"
#include "game/finds/FindActions.h"
#include "game/finds/InGameCountUpManager.h"
#include "game/finds/ItemGetInput.h"
#include "game/finds/ItemGetUIManage.h"
#include "game/finds/MadeThings.h"
#include "game/finds/SNSCountUpManager.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/managers/ActionsManager.h"

void registerFinds(Engine::Classes& classes) {
    classes.add<ItemGetInput>();
    classes.add<ItemGetUIManage>();
    classes.add<EvidenceGetUIManager>().operation("AnimeStart", &EvidenceGetUIManager::AnimeStart);
    classes.add<DocGetUIManager>();
    classes.add<InGameCountUpManager>();
    classes.add<SNSCountUpManager>();
    classes.add<MadeThings>();
    Vek::ActionsManager::Register<Vek::ActionInventoryCheckAdd, Vek::ActionInventoryMenuWait,
                                  Vek::ActionInventoryDebug>(classes);
}
