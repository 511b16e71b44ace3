#include "game/Classes.h"

#include "engine/core/ClassOf.h"
#include "game/quests/ActionQuestCheck.h"
#include "game/quests/MenuOffCutScene.h"
#include "game/quests/QuestCutScene.h"
#include "game/quests/QuestSystem.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/managers/ActionsManager.h"

void registerQuests(Engine::Classes& classes) {
    classes.add<Vek::QuestSystem>();
    classes.add<QuestCutScene>();
    classes.add<MenuOffCutScene>();
    Vek::ActionsManager::Register<Vek::ActionQuestCheck>(classes);
}
