#include "game/Classes.h"

#include "engine/core/ClassOf.h"
#include "game/actions/ActionUnlockAchievement.h"
#include "game/actions/CharacterActions.h"
#include "game/actions/FollowCameraActions.h"
#include "game/actions/OptionMenuActions.h"
#include "game/actions/PlatformActions.h"
#include "game/actions/ScreenActions.h"
#include "game/actions/SoundActions.h"
#include "game/actions/WaitActions.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/managers/ActionsManager.h"

void registerGameActions(Engine::Classes& classes) {
    using namespace Vek;
    ActionsManager::Register<
        ActionOptionOpen, ActionOptionClose, ActionOptionSave, ActionPauseCustom, ActionWaitForLocalVar,
        ActionDefineCheck, ActionUnlockAchievement, ActionPS5StartActivity, ActionPS5EndActivity, ActionSaveMemory,
        ActionSNSGlass, ActionFollowCameraAddTarget, ActionFollowCameraClearTarget, ActionFollowCameraSetSmoothness,
        ActionFollowCameraShake, ActionSceneObject, ActionCanvasGroupFade, ActionCharacterAnimatorChange,
        ActionPlayerFaceDirection, ActionAmbienceAsOneShot, ActionLoadMusic>(classes);
}
