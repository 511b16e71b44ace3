#include "game/Classes.h"

#include "engine/core/ClassOf.h"
#include "game/hud/ActionBrain.h"
#include "game/hud/ActionSceneTitle.h"
#include "game/hud/ActionSolveHint.h"
#include "game/hud/AwayInPause.h"
#include "game/hud/BrainUIManager.h"
#include "game/hud/CarEmotion.h"
#include "game/hud/FooterControl.h"
#include "game/hud/HintRows.h"
#include "game/hud/InGameInfoCell.h"
#include "game/hud/InGameInfoSuiri.h"
#include "game/hud/InGameInput.h"
#include "game/hud/InGameManage.h"
#include "game/hud/SavingUIAnimation.h"
#include "game/hud/SceneTitleManager.h"
#include "game/hud/SkipButton.h"
#include "game/hud/WithoutMenu.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/managers/ActionsManager.h"

void registerHud(Engine::Classes& classes) {
    classes.add<InGameManage>()
        .operation("CheckMemoFlagGet", &InGameManage::CheckMemoFlagGet)
        .operation("OpenHints", &InGameManage::OpenHints);
    classes.add<InGameInfoManager>();
    classes.add<InGameInfoCell>();
    classes.add<InGameInfoSuiri>();
    classes.add<InGameInfoGuide>();
    classes.add<InGameInfoFlash>();
    classes.add<InfoInput>();
    classes.add<HintRows>();
    classes.add<CarEmotion>().operation("Change", &CarEmotion::Change);
    classes.add<CarEmotionChange>();

    // Used by lists
    classes.add<SkipButton>();
    classes.add<SkipIndicator>()
        .operation("ShowSkip", &SkipIndicator::ShowSkip)
        .operation("HideSkip", &SkipIndicator::HideSkip);
    classes.add<SceneTitleManager>();
    classes.add<MapNameUIAnimator>();
    classes.add<BrainUIManager>();
    classes.add<FooterControl>();
    classes.add<InGameInput>();
    classes.add<WithoutMenu>();
    classes.add<AwayInPause>();
    classes.add<SavingUIAnimation>().operation("ResetPositionAndRotation",
                                               &SavingUIAnimation::ResetPositionAndRotation);
    Vek::ActionsManager::Register<Vek::ActionSceneTitle, Vek::ActionBrain, Vek::ActionSolveHint>(classes);
}
