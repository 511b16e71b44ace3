#include "game/Classes.h"
#include "engine/core/ClassOf.h"
#include "game/hud/BrainUIManager.h"
#include "game/hud/CarEmotion.h"
#include "game/hud/FooterControl.h"
#include "game/hud/InGameCountUpManager.h"
#include "game/hud/InGameManage.h"
#include "game/hud/IntractIconManager.h"
#include "game/hud/ItemGetUIManage.h"
#include "game/hud/ObjectManager.h"
#include "game/hud/PlayerSense.h"
#include "game/hud/PointClickHorizontal2D.h"
#include "game/hud/QuestCutScene.h"
#include "game/hud/QuestSystem.h"
#include "game/hud/SNSCountUpManager.h"
#include "game/hud/SceneTitleManager.h"
#include "game/hud/SetTargetPlayerCamera2d.h"
#include "game/hud/SkipButton.h"
#include "game/hud/Stages.h"

void registerHud(Engine::Classes& classes) {
    classes.add<Vek::QuestSystem>();
    classes.add<IntractIconManager>()
        .operation("HideBufferObjectIfExist", &IntractIconManager::HideBufferObjectIfExist)
        .operation("sharedMaterialBoolean", &IntractIconManager::sharedMaterialBoolean)
        .operation("SenseVirtualOff", &IntractIconManager::SenseVirtualOff);
    classes.add<InGameManage>().operation("CheckMemoFlagGet", &InGameManage::CheckMemoFlagGet);
    classes.add<InGameInfoManager>();
    classes.add<InGameInfoCell>();
    classes.add<InGameInfoSuiri>();
    classes.add<InGameInfoGuide>();
    classes.add<InGameInfoFlash>();
    classes.add<InfoInput>();
    classes.add<CarEmotion>().operation("Change", &CarEmotion::Change);
    classes.add<CarEmotionChange>();
    classes.add<ObjectManager>().operation("SetInventory", &ObjectManager::SetInventory);
    classes.add<PlayerSense>();
    classes.add<GlassOverlay>();
    classes.add<PlayerLight>();
    classes.add<PointClickHorizontal2D>();
    classes.add<PlayerMoveRestriction>();
    classes.add<PlayerFunction>();

    // Cutscenes
    classes.add<QuestCutScene>();
    classes.add<MenuOffCutScene>();
    classes.add<SetTargetPlayerCamera2d>()
        .operation("SetTarget", &SetTargetPlayerCamera2d::SetTarget)
        .operation("AddTargetPlayer", &SetTargetPlayerCamera2d::AddTargetPlayer)
        .operation("SetTargetHeight", &SetTargetPlayerCamera2d::SetTargetHeight)
        .operation("UpTargetHeight", &SetTargetPlayerCamera2d::UpTargetHeight)
        .operation("RestoreTargetHeight", &SetTargetPlayerCamera2d::RestoreTargetHeight)
        .operation("SetBound300", &SetTargetPlayerCamera2d::SetBound300)
        .operation("RestoreBound", &SetTargetPlayerCamera2d::RestoreBound);
    classes.add<SkipButton>();
    classes.add<SkipIndicator>()
        .operation("ShowSkip", &SkipIndicator::ShowSkip)
        .operation("HideSkip", &SkipIndicator::HideSkip);
    classes.add<KabeState>().operation("SetDead", &KabeState::SetDead);

    // Finds, titles and the thinking screen
    classes.add<ItemGetUIManage>();
    classes.add<EvidenceGetUIManager>().operation("AnimeStart", &EvidenceGetUIManager::AnimeStart);
    classes.add<DocGetUIManager>();
    classes.add<SceneTitleManager>();
    classes.add<MapNameUIAnimator>();
    classes.add<InGameCountUpManager>();
    classes.add<SNSCountUpManager>();
    classes.add<BrainUIManager>();
    classes.add<FooterControl>();

    classes.add<SpecificManager>()
        .operation("TokuteiEffect", &SpecificManager::TokuteiEffect)
        .operation("QuestClear", &SpecificManager::QuestClear)
        .operation("Restart", &SpecificManager::Restart)
        .operation("TokuteiEnsyutu", &SpecificManager::TokuteiEnsyutu)
        .operation("ViewName", &SpecificManager::ViewName);
    classes.add<DisassemblyManager>()
        .operation("StartCandle", &DisassemblyManager::StartCandle)
        .operation("CloseCandle", &DisassemblyManager::CloseCandle)
        .operation("StartNegative", &DisassemblyManager::StartNegative)
        .operation("EndNegative", &DisassemblyManager::EndNegative);
}
