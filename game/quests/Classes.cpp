#include "game/Classes.h"

#include "engine/core/ClassOf.h"
#include "game/quests/InGameCountUpManager.h"
#include "game/quests/ItemGetInput.h"
#include "game/quests/ItemGetUIManage.h"
#include "game/quests/QuestCutScene.h"
#include "game/quests/QuestSystem.h"
#include "game/quests/SNSCountUpManager.h"

void registerQuests(Engine::Classes& classes) {
    classes.add<ItemGetInput>();
    classes.add<Vek::QuestSystem>();
    classes.add<QuestCutScene>();
    classes.add<MenuOffCutScene>();
    classes.add<ItemGetUIManage>();
    classes.add<EvidenceGetUIManager>().operation("AnimeStart", &EvidenceGetUIManager::AnimeStart);
    classes.add<DocGetUIManager>();
    classes.add<InGameCountUpManager>();
    classes.add<SNSCountUpManager>();
}
