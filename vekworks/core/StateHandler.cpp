#include "vekworks/core/StateHandler.h"

#include <utility>

#include "engine/frame/Time.h"
#include "engine/picture/Immediate.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/Audio.h"
#include "engine/sound/AudioSource.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/camera/BackgroundCamera.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/documents/RuntimeDocuments.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/ArrowPrompt.h"
#include "vekworks/interaction/Highlight.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/interaction/Vek_Trigger.h"
#include "vekworks/inventory/Container.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/moveable/DragBase.h"
#include "vekworks/navigation/FollowSortingMap.h"
#include "vekworks/navigation/NavMeshBase.h"
#include "vekworks/navigation/SortingMap.h"
#include "vekworks/objectives/RuntimeObjectives.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/scenery/BackgroundImage.h"
#include "vekworks/scenery/Parallax2D.h"
#include "vekworks/sound/Soundtrack.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/variables/RuntimeVariables.h"

namespace Vek {

// ---- Game state

GameState StateHandler::gameState() const {
    if (inScriptedPause) return GameState::Paused;
    const ActionListManager* lists = KickStarter::actionListManager();
    if (KickStarter::playerMenus().ArePauseMenusOn())
        return lists && lists->IsGameplayBlockedAndUnfrozen() ? GameState::Cutscene : GameState::Paused;
    if (inScriptedCutscene) return GameState::Cutscene;
    if (const MainCamera* camera = KickStarter::mainCamera(); camera && camera->IsShowingForcedOverlay())
        return GameState::Cutscene;
    if (const PlayerInteraction* interaction = KickStarter::playerInteraction();
        interaction && interaction->inPreInteractionCutscene())
        return GameState::Cutscene;
    if (lists && lists->IsGameplayBlocked()) return GameState::Cutscene;
    if (const PlayerInput* input = KickStarter::playerInput(); input && input->IsInConversation(true))
        return GameState::DialogOptions;
    return GameState::Normal;
}

bool StateHandler::IsInGameplay() const {
    if (isVekDisabled) return false;
    const GameState state = gameState();
    if (state != GameState::DialogOptions) return state == GameState::Normal;
    return KickStarter::settingsManager().allowGameplayDuringConversations;
}

bool StateHandler::IsInCutscene() const {
    return !isVekDisabled && gameState() == GameState::Cutscene;
}
bool StateHandler::IsPaused() const {
    return !isVekDisabled && gameState() == GameState::Paused;
}
bool StateHandler::IsResting(double seconds) const {
    return Engine::Time::now() < lastBusy + seconds;
}
bool StateHandler::CanRun() const {
    return !isVekDisabled && activeKickStarter;
}

// ---- State changes

void StateHandler::AnnounceGameState() {
    const GameState state = gameState();
    if (state == previousUpdateState) return;
    EventManager::Call_OnChangeGameState(previousUpdateState, state);
    previousUpdateState = state;
}

void StateHandler::onEnabled() {
    hear(EventManager::OnInitialiseScene, &StateHandler::OnInitialiseScene);
    hear(EventManager::OnAddSubScene, &StateHandler::OnAddSubScene);
    hear(EventManager::OnEnterGameState, &StateHandler::OnEnterGameState);
    hear(Engine::Immediate::onDraw, &StateHandler::DrawGUI);
}

void StateHandler::OnInitialiseScene() {
    Hold::EndAll();
    AnnounceGameState();
    inScriptedCutscene = false;
}

void StateHandler::OnAddSubScene(SubScene* /*subScene*/) {
    IgnoreNavMeshCollisions();
}

namespace {

void stopTime() {
    Engine::Audio::setPaused(true);
    Engine::Time::setScale(0);
}

Engine::Routine stopTimeNextFrame() {
    co_await Engine::nextFrame();
    stopTime();
}

}

void StateHandler::OnEnterGameState(GameState state) {
    stopAllRoutines();
    if (state == GameState::Paused) {
        if (Engine::Time::now() > 0)
            stopTime();
        else
            startRoutine(stopTimeNextFrame());  // the first frame needs time to pass for its setup
    } else {
        Engine::Audio::setPaused(false);
        const PlayerInput* input = KickStarter::playerInput();
        if (input && Engine::Time::scale() <= 0) Engine::Time::setScale(input->timeScale);  // not after a restart
    }
}

// ---- Registration

#define MEMBER(Type, name)                                     \
    void StateHandler::Register(Type* member) {                \
        if (member && name.add(member)) wasRegistered(member); \
    }                                                          \
    void StateHandler::Unregister(Type* member) {              \
        if (name.remove(member)) wasUnregistered(member);      \
    }
namespace {

void wasRegistered(Engine::Component* /*most kinds*/) {}
void wasUnregistered(Engine::Component* /*most kinds*/) {}

void wasRegistered(Hotspot* hotspot) {
    EventManager::Call_OnRegisterHotspot(hotspot, true);
}
void wasUnregistered(Hotspot* hotspot) {
    EventManager::Call_OnRegisterHotspot(hotspot, false);
}
void wasRegistered(NavMeshBase* navMesh) {
    navMesh->IgnoreNavMeshCollisions();
}
void wasRegistered(BackgroundCamera* camera) {
    camera->UpdateRect();
}
void wasRegistered(FollowSortingMap* follower) {
    follower->UpdateSortingMap();
}

}
VEK_REGISTERED(MEMBER)
#undef MEMBER

void StateHandler::Register(KickStarter* kickStarter) {
    activeKickStarter = kickStarter;
}

void StateHandler::Unregister(KickStarter* kickStarter) {
    if (kickStarter && activeKickStarter == kickStarter) activeKickStarter = nullptr;
}

void StateHandler::RegisterInitialConstantIDs() {
    for (ConstantID* constantID : Engine::Scenes::findAll<ConstantID>()) constantIDManager.Register(constantID);
}

void StateHandler::IgnoreNavMeshCollisions() {
    for (NavMeshBase* navMesh : navMeshBases) navMesh->IgnoreNavMeshCollisions();
}

void StateHandler::UpdateAllMaxVolumes() {
    for (Sound* sound : sounds) sound->SetMaxVolume();
}

// ---- Initialisation

void StateHandler::Initialise(bool rebuildMenus) {
    RegisterInitialConstantIDs();
    GameSpeed::Reset();
    Engine::Scenes::keep(object());

    // The order matters, because later ones use earlier ones. For example, options need languages and variables.
    const auto start = [](auto& component) { component.OnInitPersistentEngine(); };
    start(KickStarter::sceneChanger());
    start(KickStarter::runtimeInventory());
    KickStarter::saveSystem().SetInitialPlayerID();
    start(KickStarter::runtimeLanguages());
    KickStarter::runtimeVariables().TransferFromManager();
    start(KickStarter::options());
    start(KickStarter::levelStorage());
    start(KickStarter::runtimeVariables());
    start(KickStarter::runtimeDocuments());
    start(KickStarter::runtimeObjectives());
    if (rebuildMenus) start(KickStarter::playerMenus());
    KickStarter::playerMenus().RecalculateAll();
}

bool StateHandler::PlayGlobalOnStart() {
    if (std::exchange(runAtLeastOnce, true)) return false;
    KickStarter::playerMenus().ShowEnabledOnStartMenus();
    SettingsManager& settings = KickStarter::settingsManager();
    ActiveInput::Upgrade();
    for (ActiveInput& input : settings.activeInputs) input.SetDefaultState();
    if (gameState() != GameState::Paused) Engine::Audio::setPaused(false);
    if (!settings.actionListOnStart) return false;
    settings.actionListOnStart->Interact();
    return true;
}

// ---- System switches and saving

void StateHandler::ResetSystems() {
    Hold::EndAll();
    off = {};
    inScriptedCutscene = inScriptedPause = false;
    KickStarter::playerMenus().SetManualSaveLock(false);
}

/// Releases held objects, because with input turned off they wouldn't notice that the pointer is released.
void StateHandler::SetInputSystem(bool state) {
    off.input = !state;
    if (!state && KickStarter::playerInput()) KickStarter::playerInput()->LetGo();
}

void StateHandler::SetInteractionSystem(bool state) {
    off.interaction = !state;
    if (!state && KickStarter::playerInteraction()) KickStarter::playerInteraction()->DeselectHotspot(true);
}

void StateHandler::SetDraggableSystem(bool state) {
    off.draggables = !state;
    if (!state && KickStarter::playerInput()) KickStarter::playerInput()->LetGo();
}

MainData& StateHandler::SaveMainData(MainData& mainData) {
    mainData.cursorIsOff = off.cursor;
    mainData.inputIsOff = off.input;
    mainData.interactionIsOff = off.interaction;
    mainData.menuIsOff = off.menu;
    mainData.movementIsOff = off.movement;
    mainData.cameraIsOff = off.camera;
    mainData.triggerIsOff = off.trigger;
    mainData.playerIsOff = off.player;
    if (music) music->SaveMainData(mainData);
    if (ambience) ambience->SaveMainData(mainData);
    KickStarter::runtimeObjectives().SaveGlobalObjectives(mainData);
    return mainData;
}

void StateHandler::LoadMainData(const MainData& mainData) {
    Hold::EndAll();
    KickStarter::playerMenus().SetManualSaveLock(false);  // or it couldn't have been saved
    off = {};
    off.cursor = mainData.cursorIsOff;
    off.input = mainData.inputIsOff;
    off.interaction = mainData.interactionIsOff;
    off.menu = mainData.menuIsOff;
    off.movement = mainData.movementIsOff;
    off.camera = mainData.cameraIsOff;
    off.trigger = mainData.triggerIsOff;
    off.player = mainData.playerIsOff;
    GetMusicEngine()->LoadMainData(mainData);
    GetAmbienceEngine()->LoadMainData(mainData);
    KickStarter::runtimeObjectives().AssignGlobalObjectives(mainData);
}

// ---- The soundtrack

namespace {

template <class T>
T& makeSoundtrack(std::string_view name) {
    Engine::SceneObject& object = Engine::SceneObject::make(name);
    Engine::Scenes::keep(object);
    object.add<Engine::AudioSource>().playsOnCreation = false;
    return object.add<T>();
}

}

void StateHandler::CreateMusicEngine() {
    if (!music) music = &makeSoundtrack<Music>("_Music");
}
void StateHandler::CreateAmbienceEngine() {
    if (!ambience) ambience = &makeSoundtrack<Ambience>("_Ambience");
}
Music* StateHandler::GetMusicEngine() {
    CreateMusicEngine();
    return music;
}
Ambience* StateHandler::GetAmbienceEngine() {
    CreateAmbienceEngine();
    return ambience;
}

}
