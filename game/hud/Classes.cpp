#include "game/Classes.h"
#include "engine/core/ClassOf.h"
#include "game/hud/BrainUIManager.h"
#include "game/hud/CarEmotion.h"
#include "game/hud/InGameCountUpManager.h"
#include "game/hud/IntractIconManager.h"
#include "game/hud/ItemGetUIManage.h"
#include "game/hud/ObjectManager.h"
#include "game/hud/PlayerSense.h"
#include "game/hud/QuestSystem.h"
#include "game/hud/SceneTitleManager.h"

void registerHud(Engine::Classes& classes) {
    classes.add<Vek::QuestSystem>();
    classes.add<IntractIconManager>()
        .operation("HideBufferObjectIfExist", &IntractIconManager::HideBufferObjectIfExist)
        .operation("sharedMaterialBoolean", &IntractIconManager::sharedMaterialBoolean)
        .operation("SenseVirtualOff", &IntractIconManager::SenseVirtualOff);
    classes.add<CarEmotion>();
    classes.add<CarEmotionChange>();
    classes.add<ObjectManager>().operation("SetInventory", &ObjectManager::SetInventory);
    classes.add<PlayerSense>();
    classes.add<PlayerLight>();
    classes.add<KabeState>().operation("SetDead", &KabeState::SetDead);

    // Finds, titles and the thinking screen
    classes.add<ItemGetUIManage>();
    classes.add<EvidenceGetUIManager>().operation("AnimeStart", &EvidenceGetUIManager::AnimeStart);
    classes.add<DocGetUIManager>();
    classes.add<SceneTitleManager>();
    classes.add<MapNameUIAnimator>();
    classes.add<InGameCountUpManager>();
    classes.add<BrainUIManager>();
}
