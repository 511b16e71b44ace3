#include "vekworks/Classes.h"

#include "engine/core/ClassOf.h"
#include "vekworks/actions/AnimationActions.h"
#include "vekworks/actions/CameraActions.h"
#include "vekworks/actions/CharacterActions.h"
#include "vekworks/actions/ContainerActions.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/FlowActions.h"
#include "vekworks/actions/HotspotActions.h"
#include "vekworks/actions/InputActions.h"
#include "vekworks/actions/InventoryActions.h"
#include "vekworks/actions/ListActions.h"
#include "vekworks/actions/MenuActions.h"
#include "vekworks/actions/MovementActions.h"
#include "vekworks/actions/ObjectActions.h"
#include "vekworks/actions/ObjectiveActions.h"
#include "vekworks/actions/OptionActions.h"
#include "vekworks/actions/ParameterActions.h"
#include "vekworks/actions/PlaybackActions.h"
#include "vekworks/actions/PlayerActions.h"
#include "vekworks/actions/PlayerLimits.h"
#include "vekworks/actions/SaveActions.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/actions/SceneSettingAction.h"
#include "vekworks/actions/SoundActions.h"
#include "vekworks/actions/SpeechActions.h"
#include "vekworks/actions/SystemActions.h"
#include "vekworks/actions/TemplateActions.h"
#include "vekworks/actions/TrackActions.h"
#include "vekworks/actions/TransformActions.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/actions/VariableFlowActions.h"
#include "vekworks/managers/ActionsManager.h"

namespace Vek {

// One line per group, in the order in which authors see the actions.
void registerActions(Engine::Classes& classes) {
    classes.add<Action>();
    ActionsManager::Register<ActionPause, ActionParallel, ActionWaitMultiple, ActionRandomCheck>(classes);
    ActionsManager::Register<ActionRunActionList, ActionCheckActionList, ActionStopActionList,
                             ActionPauseActionList, ActionComment>(classes);
    ActionsManager::Register<ActionParamSet, ActionParamCheck>(classes);
    ActionsManager::Register<ActionVarSet, ActionVarCheck, ActionVarCopy, ActionVarPopup, ActionVarSequence,
                             ActionVarPreset>(classes);
    ActionsManager::Register<ActionInventorySet, ActionInventoryCheck, ActionInventorySelect,
                             ActionInventoryCheckSelected, ActionInventoryInteraction, ActionInventoryCrafting,
                             ActionInvProperty>(classes);
    ActionsManager::Register<ActionContainerSet, ActionContainerCheck, ActionContainerOpen>(classes);
    ActionsManager::Register<ActionObjectiveSet, ActionObjectiveCheck, ActionObjectiveCheckType>(classes);
    ActionsManager::Register<ActionDocumentCheck, ActionDocumentCollection, ActionDocumentOpen>(classes);
    ActionsManager::Register<ActionMenuState, ActionMenuCheck, ActionMenuSelect, ActionMenuSlotCheck,
                             ActionMenuJournal, ActionMenuSetInputBox>(classes);
    ActionsManager::Register<ActionTemplate, ActionCheckTemplate, ActionCheckMultipleTemplate>(classes);
    ActionsManager::Register<ActionHotspotEnable, ActionInteraction, ActionInteractionCheck, ActionRename>(classes);
    ActionsManager::Register<ActionScene, ActionSceneSwitchPrevious, ActionSceneAdd, ActionSceneCheck,
                             ActionSceneCheckAttribute>(classes);
    ActionsManager::Register<ActionInputCheck, ActionInputActive, ActionQTE>(classes);
    ActionsManager::Register<ActionSystemLock, ActionPlatformCheck, ActionEvent, ActionExternalSequencer,
                             ActionExternalStateMachine>(classes);
    ActionsManager::Register<ActionSpeech, ActionSpeechWait, ActionSpeechStop>(classes);
    ActionsManager::Register<ActionConversation, ActionDialogueEndConversation, ActionDialogOption,
                             ActionDialogOptionRename>(classes);
    ActionsManager::Register<ActionCharPathFind, ActionCharMove, ActionCharFace, ActionCharFaceDirection>(classes);
    ActionsManager::Register<ActionPlayerCheck, ActionPlayerLock, ActionPlayerLockPath, ActionPlayerSwitch,
                             ActionPlayerTeleportInactive>(classes);
    ActionsManager::Register<ActionNavMesh>(classes);
    ActionsManager::Register<ActionMusic, ActionAmbience, ActionSound, ActionSoundShot, ActionVolume,
                             ActionFootstepSounds, ActionMixerSnapshot>(classes);
    ActionsManager::Register<ActionMovie, ActionTimescale, ActionSequencePlayback>(classes);
    ActionsManager::Register<ActionCharAnim, ActionCharRender, ActionCharFollow, ActionCharHold, ActionCharPortrait,
                             ActionCharRename>(classes);
    ActionsManager::Register<ActionSaveHandle, ActionSaveCheck, ActionManageSaves, ActionManageProfiles,
                             ActionOptionSet, ActionEndGame>(classes);
    ActionsManager::Register<ActionCamera, ActionCameraCrossfade, ActionCameraShake, ActionCameraSplit,
                             ActionCameraTP, ActionFade>(classes);
    ActionsManager::Register<ActionTransform, ActionTransformRecord, ActionTeleport, ActionParent,
                             ActionInstantiate>(classes);
    ActionsManager::Register<ActionVisible, ActionVisibleCheck, ActionSpriteFade, ActionTintMap, ActionHighlight,
                             ActionChangeMaterial, ActionSendMessage, ActionObjectCheck, ActionTagCheck>(classes);
    ActionsManager::Register<ActionMoveableCheck, ActionTrackCheck, ActionTrackRegion, ActionTrackSet>(classes);
    ActionsManager::Register<ActionAnim, ActionBlendShape>(classes);
}

}
