#include "game/Classes.h"
#include "engine/core/ClassOf.h"
#include "game/hud/CarEmotion.h"
#include "game/hud/IntractIconManager.h"
#include "game/hud/ObjectManager.h"
#include "game/hud/PlayerSense.h"
#include "game/hud/QuestSystem.h"

void registerHud(Engine::Classes& classes) {
    classes.add<Vek::QuestSystem>();
    classes.add<IntractIconManager>()
        .operation("HideBufferObjectIfExist", &IntractIconManager::HideBufferObjectIfExist)
        .operation("sharedMaterialBoolean", &IntractIconManager::sharedMaterialBoolean)
        .operation("SenseVirtualOff", &IntractIconManager::SenseVirtualOff);
    classes.add<CarEmotion>();
    classes.add<CarEmotionChange>();
    classes.add<ObjectManager>();
    classes.add<PlayerSense>();
    classes.add<PlayerLight>();
    classes.add<KabeState>().operation("SetDead", &KabeState::SetDead);
}
