/*
 * Runs the game's actions on scenes, screens, characters and sounds. Run starts the work and
 * returns either 0 to go on at once or Again to be called once more, which it recognises by
 * isRunning. Where an action has its own AssignValues, that comes first, since Run reads what it
 * stored: the time of a fade, or the flag for a sentence with blanks. The scene action hands its
 * work to an ActionScene, and the music action keeps asking the asset manager until a load has
 * ended.
 */
#include "game/actions/PresentationActions.h"

#include <algorithm>

#include "engine/motion/Animator.h"
#include "engine/motion/Tweens.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "game/data/Entity_SceneData.h"
#include "game/data/Variables.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/speech/CharDialogAnimationItem.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/sound/Soundtrack.h"
#include "vekworks/variables/GlobalVariables.h"
#include "vekworks/variables/LocalVariables.h"

namespace Vek {

// ---- Scenes

float ActionSceneObject::Run() {
    const Entity_SceneData* table = Entity_SceneData::Load();
    // Without a table, or with a negative number such as the default -1, no scene is opened and
    // the list goes on.
    if (!table || sceneID < 0) return 0;
    const auto rows = table->InOrder();
    // The number is looked up among the IDs and isn't a position, so the rows may have gaps or
    // change places. If an ID occurs twice, the first row counts.
    const auto row = std::ranges::find(rows, sceneID, &Entity_SceneData::Param::ID);
    if (row == rows.end()) return 0;
    const auto change = ActionScene::CreateNew_Switch((*row)->filename, forceReload, assignScreenOverlay);
    change->AssignParentList(parentList);
    change->onlyPreload = onlyPreload;
    change->relativePosition = relativePosition;
    change->runtimeRelativeMarker = runtimeRelativeMarker;
    return change->Run();
}

// ---- Screens

std::shared_ptr<ActionCanvasGroupFade> ActionCanvasGroupFade::CreateNew(Engine::CanvasGroup* canvasGroup,
                                                                        FadeType fadeType, float transitionTime,
                                                                        bool waitUntilFinish) {
    auto made = std::make_shared<ActionCanvasGroupFade>();
    made->canvasGroupFader = canvasGroup;
    made->fadeType = fadeType;
    made->fadeSpeed = transitionTime;
    made->willWait = waitUntilFinish;
    return made;
}

void ActionCanvasGroupFade::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    const int id = AssignVariableID(parameters, parameterID, variableID);
    // A global variable, or a local one outside an asset list, can replace the entered time. With
    // the other methods, or if no variable is found, fadeSpeed stands.
    const GVar* variable = nullptr;
    if (getVarMethod == GetVarMethod::GlobalVariable)
        variable = GlobalVariables::GetVariable(id, true);
    else if (getVarMethod == GetVarMethod::LocalVariable && !isAssetFile)
        variable = LocalVariables::GetVariable(id, localVariables());
    _fadeSpeed = variable ? variable->FloatValue() : fadeSpeed;
}

float ActionCanvasGroupFade::Run() {
    if (isRunning || !runtimeCanvasGroup) return Done();
    Engine::Ref<Engine::Animator> waiting;
    if (isAnimationChange) waiting = runtimeCanvasGroup->object().getBelow<Engine::Animator>(true);
    // Speed 0 holds the animator at the start of animationState until the fade ends. It then gets
    // speed 1, whatever it had before.
    if (waiting) {
        waiting->speed = 0;
        waiting->play(animationState, -1, 0);
    }
    fade = Engine::fadeTo(*runtimeCanvasGroup, fadeType == FadeType::fadeIn ? 1 : 0, _fadeSpeed).onEnd([waiting] {
        if (waiting) waiting->speed = 1;
    });
    return willWait && _fadeSpeed > 0 ? Again(_fadeSpeed) : 0;
}

// Lets the list see whether the fade still plays and bring it to its end at once. Both functions
// hold their own copy of the tween, so they don't reach back into this action.
Ongoing ActionCanvasGroupFade::GoesOn() const {
    return {runtimeCanvasGroup.get(), [fade = fade](Engine::CanvasGroup&) { return fade.isPlaying(); },
            [fade = fade](Engine::CanvasGroup&) { fade.complete(); }};
}

// ---- Characters

float ActionCharacterAnimatorChange::Run() {
    if (auto* looks = runtimeSpeaker ? runtimeSpeaker->get<CharDialogAnimationItem>() : nullptr)
        looks->useNewAssets = isAnimatorNew;
    return 0;
}

float ActionPlayerFaceDirection::Run() {
    Player* player = KickStarter::player();
    if (!runtimeCharToMove || !player) return Done();
    // Later calls just wait for the turn to finish. The direction isn't worked out again, even if
    // the character moves meanwhile.
    if (isRunning) return player->IsTurning() ? Again() : Done();
    if (!isInstant && player->IsMovingAlongPath()) player->EndPath();
    const float way = runtimeCharToMove->transform().position().x - player->transform().position().x;
    // Only the x positions count. A Player at 4 and a character at 1 give -3, so Left. At equal x
    // the entered direction is kept.
    if (way != 0) direction = way > 0 ? CharDirection::Right : CharDirection::Left;
    player->SetLookDirection(AdvGame::GetCharLookVector(direction), true);
    return willWait && !isInstant ? Again() : 0;
}

// ---- Sounds

namespace {

const MusicStorage* ambienceOf(int trackID) {
    const SettingsManager& settings = KickStarter::settingsManager();
    const auto found = std::ranges::find(settings.ambienceStorages, trackID, &MusicStorage::ID);
    return found == settings.ambienceStorages.end() ? nullptr : &*found;
}

}

std::shared_ptr<ActionAmbienceAsOneShot> ActionAmbienceAsOneShot::CreateNew(int trackID, Engine::Transform* origin,
                                                                            bool waitUntilFinish) {
    auto made = std::make_shared<ActionAmbienceAsOneShot>();
    made->trackID = trackID;
    made->origin = origin;
    made->willWait = waitUntilFinish;
    return made;
}

void ActionAmbienceAsOneShot::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    conversationSentenceFlag = IsSet("ConversationSentenceFlag");
}

float ActionAmbienceAsOneShot::Run() {
    constexpr int silentBesideBlanks = 129;  // the track that is silent while a sentence with blanks is asked
    // The flag holds back track 129 alone, and isForse overrides it. The call after a wait ends
    // here too, so the sound isn't started twice.
    if (isRunning || (trackID == silentBesideBlanks && conversationSentenceFlag && !isForse)) return Done();
    const MusicStorage* track = ambienceOf(trackID);
    if (!track || !track->audioClip) return 0;
    if (runtimeAudioSource)
        runtimeAudioSource->playOnce(track->audioClip, track->relativeVolume);
    else if (VekSoundSupporter* sounds = VekSoundSupporter::s_Instance())
        sounds->AmbiencePlayAsOneShot(trackID, isSchedule);
    return willWait ? Again(track->audioClip->seconds()) : 0;
}

void ActionAmbienceAsOneShot::Skip() {
    isRunning = false;
    const MusicStorage* track = ambienceOf(trackID);
    if (!track || runtimeAudioSource) return;
    // The source that VekSoundSupporter used isn't known here, so it is found by its clip. Sources
    // with a Sound component are passed over, and the search ends at the first match.
    for (Engine::AudioSource* source : Engine::Scenes::findAll<Engine::AudioSource>())
        if (source->clip == track->audioClip && source->isPlaying() && !source->get<Sound>()) return source->stop();
}

float ActionLoadMusic::Run() {
    const VekSoundSupporter* sounds = VekSoundSupporter::s_Instance();
    MusicAssetManager* tracks = sounds ? sounds->MusicAssetManager() : nullptr;
    if (!tracks) return Done();
    if (isRunning) {
        if (tracks->IsLoading(trackID)) return Again();
        // Only a Load with willWaitComplete gets here, as the other cases return 0. A load that
        // isn't waited for can fail without this warning.
        if (!tracks->IsLoaded(trackID)) LogWarning("Music track " + std::to_string(trackID) + " can't be loaded.");
        return Done();
    }
    switch (loadAction) {
        case MusicLoadAction::Load:
            tracks->Load(trackID);
            return willWaitComplete ? Again() : 0;
        case MusicLoadAction::Unload:
            tracks->Unload(trackID);
            break;
        case MusicLoadAction::UnloadAll:
            tracks->UnloadAll();
            break;
        case MusicLoadAction::Preload:
            tracks->Preload();
            break;
    }
    return 0;
}

}
