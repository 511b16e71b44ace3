#include "vekworks/scene/SceneChanger.h"

#include <imgui.h>

#include <algorithm>

#include "engine/picture/Texture.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/actionlist/RuntimeActionList.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EngineVersionHandler.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/MultiSceneChecker.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/scene/SubScene.h"
#include "vekworks/scenery/Marker.h"
#include "vekworks/sound/Sound.h"
#include "vekworks/speech/Dialog.h"

namespace Vek {

using Engine::Routine;
using Engine::Vector3;
namespace Scenes = Engine::Scenes;

namespace {

constexpr float readyToOpen = 0.9f;  // the progress at which a held scene waits

bool isByAddress() {
    return SceneInfo::IsReferredToByName() && KickStarter::settingsManager().loadScenesByAddress;
}

/// True if the scene must not open as soon as it has loaded.
bool isToBeHeld(bool doOverlay) {
    return !isByAddress() || doOverlay || KickStarter::settingsManager().manualSceneActivation;
}

Engine::SceneLoad beginLoad(const SceneInfo& next, bool isHeld) {
    Engine::SceneLoad load = isByAddress() ? next.OpenByAddressAsync(isHeld) : next.OpenAsync();
    if (isHeld) load.hold();
    return load;
}

}

// ---- Lookup

Engine::Scene& SceneChanger::CurrentScene() {
    return Scenes::active();
}
const std::string& SceneChanger::CurrentSceneName() {
    return Scenes::active().name();
}
int SceneChanger::CurrentSceneIndex() {
    return Scenes::active().buildIndex();
}

void SceneChanger::PopulateBuildSceneData() {
    buildScenes.clear();
    for (int i = 0; i < Scenes::count(); ++i)
        if (const std::string name = Scenes::nameOf(i); !name.empty()) buildScenes.emplace_back(i, name, true);
    if (!Scenes::count()) buildScenes.emplace_back(0, "", true);
}

const SceneInfo* SceneChanger::GetSceneInfo(int sceneIndex) const {
    for (const SceneInfo& scene : buildScenes)
        if (scene.BuildIndex() == sceneIndex) return &scene;
    VekDebug::LogWarning("The scene with build index " + std::to_string(sceneIndex) +
                         " was not found in the Build settings.");
    return nullptr;
}

SceneInfo SceneChanger::GetSceneInfo(const std::string& sceneName, bool requireInBuildSettings) const {
    const bool isListed =
        std::ranges::any_of(buildScenes, [&](const SceneInfo& scene) { return scene.Filename() == sceneName; });
    return {-1, sceneName, isListed || requireInBuildSettings};
}

int SceneChanger::NameToIndex(const std::string& sceneName) const {
    const std::string name = AdvGame::ConvertTokens(sceneName);
    for (const SceneInfo& scene : buildScenes)
        if (scene.Filename() == name) return scene.BuildIndex();
    if (!isByAddress()) VekDebug::LogWarning("The scene named '" + name + "' was not found in the Build settings.");
    return 0;
}

std::string SceneChanger::IndexToName(int sceneIndex) const {
    const SceneInfo* scene = GetSceneInfo(sceneIndex);
    return scene ? scene->Filename() : "";
}

// ---- Leaving the current scene

bool SceneChanger::ChangeScene(int nextSceneIndex, bool saveRoomData, bool forceReload, bool doOverlay) {
    if (nextSceneIndex < 0) return Refuse();
    if (!isLoading && !forceReload && nextSceneIndex == CurrentSceneIndex()) return Refuse();
    const SceneInfo* next = GetSceneInfo(nextSceneIndex);
    return next ? Change(*next, std::to_string(nextSceneIndex), saveRoomData, forceReload, doOverlay) : Refuse();
}

bool SceneChanger::ChangeScene(const std::string& nextSceneName, bool saveRoomData, bool forceReload,
                               bool doOverlay) {
    if (nextSceneName.empty()) return Refuse();
    if (!isLoading && !forceReload && nextSceneName == CurrentSceneName()) return Refuse();
    return Change(GetSceneInfo(nextSceneName), nextSceneName, saveRoomData, forceReload, doOverlay);
}

/// Also discards data that was meant for the next scene.
bool SceneChanger::Refuse() {
    if (!isLoading) relativePosition = Vector3(0);
    return false;
}

bool SceneChanger::RefusesChange() const {
    if (isLoading) VekDebug::LogWarning("Cannot switch scene while another scene-loading operation is underway.");
    return isLoading;
}

bool SceneChanger::Change(const SceneInfo& next, const std::string& nameInWarnings, bool saveRoomData,
                          bool forceReload, bool doOverlay) {
    if (RefusesChange()) return false;
    if (!preload.sceneName.empty() && preload.sceneName != next.Filename()) {
        VekDebug::LogWarning("Opening scene " + nameInWarnings + ", but have preloaded scene " +
                             (next.BuildIndex() < 0 ? preload.sceneName : std::to_string(preload.sceneIndex)) +
                             ".  Preloaded data will be scrapped.");
        DropPreload();
    }
    PrepareSceneForExit(!KickStarter::settingsManager().useAsyncLoading, saveRoomData, doOverlay);
    isLoading = true;  // event listeners must not start another scene change
    EventManager::Call_OnBeforeChangeScene(next.Filename());
    LoadLevel(next, forceReload, doOverlay);
    return true;
}

void SceneChanger::PrepareSceneForExit(bool isInstant, bool saveRoomData, bool doOverlay) {
    // The player can still walk while the next scene is loading, but can't use anything.
    PlayerInteraction* interaction = KickStarter::playerInteraction();
    if (interaction && interaction->GetHotspotMovingTo()) interaction->GiveUpHotspot();
    if (isInstant) {
        if (MainCamera* camera = KickStarter::mainCamera(); camera && !doOverlay) camera->FadeOut(0);
        if (Player* player = KickStarter::player()) {
            player->EndPath();
            player->Halt();
        }
    }
    if (Dialog* dialog = KickStarter::dialog()) dialog->KillDialog(true, true);
    for (Sound* sound : Scenes::findAll<Sound>()) sound->TryDestroy();
    KickStarter::playerMenus().ClearParents();
    if (saveRoomData) {
        KickStarter::levelStorage().StoreAllOpenLevelData();
        SaveSystem& saves = KickStarter::saveSystem();
        saves.SaveNonPlayerData(true);
        saves.SaveCurrentPlayerData();
    }
    departure.subScenes = std::move(subScenes);
    subScenes.clear();
    if (const PlayerInput* input = KickStarter::playerInput()) simulatedCursorPositionOnExit = input->mousePosition;
}

/// Continues the current scene, because the next one can't be opened or the change was cancelled.
void SceneChanger::StayHere(bool isFaulty) {
    loadingProgress = 0;
    relativePosition = Vector3(0);
    textureOnTransition.reset();
    previousGlobalSceneIndex = departure.previousSceneIndex;
    previousGlobalSceneName = departure.previousSceneName;
    const SettingsManager& settings = KickStarter::settingsManager();
    if (settings.IsInLoadingScene()) {  // the previous scene is gone, so it is opened again
        isLoading = SceneInfo(departure.sceneIndex, departure.sceneName, departure.sceneIndex >= 0).Open();
        KickStarter::saveSystem().OnStayInScene(isFaulty);
        return;
    }
    isLoading = false;
    std::erase_if(departure.subScenes, [](const auto& subScene) { return !subScene; });
    subScenes.insert(subScenes.begin(), departure.subScenes.begin(), departure.subScenes.end());
    if (MainCamera* camera = KickStarter::mainCamera()) camera->FadeIn(0);
    for (RuntimeActionList* list : Scenes::findAll<RuntimeActionList>()) list->StayInScene();
    KickStarter::saveSystem().OnStayInScene(isFaulty);
}

void SceneChanger::ResetCurrentScene() {
    if (RefusesChange()) return;
    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    inventory.SetNull();
    inventory.RemoveRecipes();
    const SettingsManager& settings = KickStarter::settingsManager();
    if (MainCamera* camera = KickStarter::mainCamera(); camera && settings.blackOutWhenInitialising)
        camera->ForceOverlayForFrames(6);
    if (Player* player = KickStarter::player()) Engine::destroyNow(&player->object());
    KickStarter::levelStorage().ClearCurrentLevelData();
    if (SceneInfo::IsReferredToByName())
        ChangeScene(CurrentSceneName(), false, true);
    else
        ChangeScene(CurrentSceneIndex(), false, true);
}

void SceneChanger::StopLoading() {
    if (!isLoading) return;
    loading.stop();
    load.drop();
    if (!KickStarter::settingsManager().IsInLoadingScene()) return StayHere(false);
    isLoading = false;
    relativePosition = Vector3(0);
    textureOnTransition.reset();
}

// ---- Loading the next scene

float SceneChanger::GetLoadingProgress() const {
    if (KickStarter::settingsManager().useAsyncLoading) return loadingProgress;
    VekDebug::LogWarning(
        "Cannot get the loading progress because asynchronous loading is not enabled in the Settings Manager.");
    return 0;
}

void SceneChanger::LoadLevel(const SceneInfo& next, bool forceReload, bool doOverlay) {
    loading.stop();  // the previous load may still be finishing, if a scene immediately changes to another
    departure.sceneIndex = CurrentSceneIndex();
    departure.sceneName = CurrentSceneName();
    departure.previousSceneIndex = std::exchange(previousGlobalSceneIndex, departure.sceneIndex);
    departure.previousSceneName = std::exchange(previousGlobalSceneName, departure.sceneName);
    const SettingsManager& settings = KickStarter::settingsManager();
    const bool loadAsync = settings.useAsyncLoading;
    if (settings.useLoadingScreen) {
        if (!preload.sceneName.empty()) {
            VekDebug::LogWarning("Cannot use preloaded scene " + std::to_string(preload.sceneIndex) +
                                 " because the loading scene overrides it - discarding preloaded data.");
            DropPreload();
        }
        const std::string name = settings.loadingSceneIs == ChooseSceneBy::Name
                                     ? settings.loadingSceneName
                                     : IndexToName(settings.loadingScene);
        loading =
            startRoutine(LoadLevelBehindScreen({Scenes::indexOf(name), name, true}, next, loadAsync, doOverlay));
    } else if (!loadAsync || forceReload) {
        loading = startRoutine(LoadLevelImmediately(next, forceReload, doOverlay));
    } else {
        loading = startRoutine(LoadLevelAsync(next, next.Filename() == preload.sceneName, doOverlay));
    }
}

Routine SceneChanger::LoadLevelImmediately(SceneInfo next, bool forceReload, bool doOverlay) {
    isLoading = true;
    co_await Engine::endOfFrame();
    if (!next.Open(forceReload)) {
        StayHere(true);
    } else if (MainCamera* camera = KickStarter::mainCamera(); camera && doOverlay) {
        camera->TakeOverlayScreenshot();  // the new scene opens at the start of the next frame
    }
}

Routine SceneChanger::LoadLevelAsync(SceneInfo next, bool isPreloaded, bool doOverlay) {
    isLoading = true;
    loadingProgress = 0;
    if (CleanMemory) co_await CleanMemory("LoadLevelAsync1_" + next.Filename());
    if (isPreloaded) {
        preload.routine.stop();
        load = std::exchange(preload, Preload()).load;
        load.release();
        co_await FollowLoad(next.Filename(), false, false, 0);
        co_return;
    }
    const bool isHeld = isToBeHeld(doOverlay);
    load = beginLoad(next, isHeld);
    co_await FollowLoad(next.Filename(), isHeld, doOverlay, 0);
}

Routine SceneChanger::LoadLevelBehindScreen(SceneInfo loadingScene, SceneInfo next, bool loadAsync,
                                            bool doOverlay) {
    isLoading = true;
    loadingProgress = 0;
    if (loadingScene.Open()) {
        co_await Engine::nextFrame();
        isLoading = true;  // opening the loading scene doesn't end the scene change
        if (Player* player = KickStarter::player())
            player->Teleport(player->transform().position() + Vector3(0, -10000, 0));  // out of sight
    }
    if (!loadAsync) {
        if (!next.Open()) StayHere(true);
        co_return;
    }
    const SettingsManager& settings = KickStarter::settingsManager();
    if (settings.loadingDelay > 0) co_await Engine::realSeconds(settings.loadingDelay);
    const bool isHeld = isToBeHeld(doOverlay);
    load = beginLoad(next, isHeld);
    co_await FollowLoad(next.Filename(), isHeld, doOverlay, settings.loadingDelay);
}

/// Waits until the scene has loaded or, if `isHeld` is set, until it is ready to open. Otherwise it opens
/// automatically.
Routine SceneChanger::FollowLoad(std::string sceneName, bool isHeld, bool doOverlay, float delay) {
    while (!load.isDone() && !(isHeld && load.progress() >= readyToOpen)) {
        loadingProgress = load.progress();
        co_await Engine::nextFrame();
    }
    if (load.isDone()) {
        if (!load.scene()) StayHere(true);
        co_return;
    }

    if (!isByAddress()) loadingProgress = 1;
    if (doOverlay) {
        co_await Engine::endOfFrame();
        if (MainCamera* camera = KickStarter::mainCamera()) camera->TakeOverlayScreenshot();
    }
    loadingProgress = 1;
    if (KickStarter::settingsManager().manualSceneActivation) {
        completeSceneActivation = false;
        EventManager::Call_OnAwaitSceneActivation(sceneName);
        co_await Engine::until([this] { return completeSceneActivation; });
        completeSceneActivation = false;
    }
    if (delay > 0) co_await Engine::realSeconds(delay);
    co_await Engine::endOfFrame();
    load.release();
}

// ---- Preloading

void SceneChanger::PreloadScene(int nextSceneIndex) {
    if (nextSceneIndex < 0) return;
    if (isByAddress())
        StartPreload({nextSceneIndex, "", true});
    else if (const SceneInfo* next = GetSceneInfo(nextSceneIndex))
        StartPreload(*next);
}

void SceneChanger::PreloadScene(const std::string& nextSceneName) {
    if (!nextSceneName.empty()) StartPreload(GetSceneInfo(nextSceneName));
}

void SceneChanger::StartPreload(const SceneInfo& next) {
    if (isByAddress()) {
        VekDebug::LogWarning("Scene preloading is not currently possible if scenes are loaded via AssetKeys");
        return;
    }
    if (next.Filename() == preload.sceneName) {
        VekDebug::Log("Skipping preload of scene '" +
                      (next.BuildIndex() < 0 ? next.Filename() : std::to_string(next.BuildIndex())) +
                      "' - already preloaded.");
        return;
    }
    DropPreload();
    preload.routine = startRoutine(PreloadLevel(next));
}

void SceneChanger::DropPreload() {
    preload.routine.stop();
    preload.load.drop();
    preload = Preload();
}

Routine SceneChanger::PreloadLevel(SceneInfo next) {
    co_await Engine::until([this] { return !isLoading; });
    loadingProgress = 0;
    Engine::SceneLoad load = next.OpenAsync();
    load.hold();
    preload.load = load;
    preload.sceneIndex = next.BuildIndex();
    preload.sceneName = next.Filename();
    while (!load.isDone() && load.progress() < readyToOpen) {
        loadingProgress = load.progress();
        co_await Engine::nextFrame();
    }
    preload.routine = {};
    if (!load) {
        preload = Preload();
        co_return;
    }
    loadingProgress = 1;
    EventManager::Call_OnCompleteScenePreload(next.Filename());
}

// ---- Data for the next scene

void SceneChanger::SetRelativePosition(const Marker* marker) {
    const Player* player = KickStarter::player();
    if (isLoading) return;  // a scene change is already in progress
    relativePosition = Vector3(0);
    if (!player || !marker) return;
    relativePosition = player->transform().position() - marker->Position();
    if (SceneSettings::IsEngine2D())
        relativePosition.z = 0;
    else if (SceneSettings::IsTopDown())
        relativePosition.y = 0;
}

Vector3 SceneChanger::GetStartPosition(Vector3 playerStartPosition) {
    return playerStartPosition + std::exchange(relativePosition, Vector3(0));
}

void SceneChanger::ForgetPreviousScene() {
    previousGlobalSceneIndex = -1;
    previousGlobalSceneName.clear();
    relativePosition = Vector3(0);
}

int SceneChanger::GetPreviousSceneIndex(bool forPlayer) const {
    if (!forPlayer) return previousGlobalSceneIndex;
    SaveSystem& saves = KickStarter::saveSystem();
    const PlayerData* record = saves.GetPlayerData(saves.CurrentPlayerID());
    return record ? record->previousScene : -1;
}

std::string SceneChanger::GetPreviousSceneName(bool forPlayer) const {
    if (!forPlayer) return previousGlobalSceneName;
    SaveSystem& saves = KickStarter::saveSystem();
    const PlayerData* record = saves.GetPlayerData(saves.CurrentPlayerID());
    return record ? std::string(record->previousSceneName.text()) : "";
}

// ---- Other services

void SceneChanger::ScheduleForDeletion(Engine::SceneObject* object) {
    if (!object || KickStarter::IsEngine(*object)) return;
    ActionList* list = object->get<ActionList>();
    const ActionListManager* lists = KickStarter::actionListManager();
    if (list && lists && lists->IsListRunning(list)) {
        VekDebug::LogWarning(
            "The ActionList '" + object->name() +
                "' is being removed from the scene while running!  Killing it now to prevent hanging.",
            list);
        list->Kill();
    }
    startRoutine(DestroyLater(object));
}

Routine SceneChanger::DestroyLater(Engine::Ref<Engine::SceneObject> object) {
    co_await Engine::endOfFrame();
    Engine::destroyNow(object);
}

void SceneChanger::DrawStatus() const {
    if (subScenes.empty()) return;
    std::string names;
    for (const auto& subScene : subScenes)
        if (subScene) names += (names.empty() ? "" : ", ") + subScene->SceneName();
    ImGui::TextUnformatted(("Active scene: " + EngineVersionHandler::GetCurrentSceneName()).c_str());
    ImGui::TextUnformatted(("Sub-scenes: " + names).c_str());
}

// ---- Events

void SceneChanger::OnInitPersistentEngine() {
    DropPreload();
    ForgetPreviousScene();
    PopulateBuildSceneData();
}

void SceneChanger::onEnabled() {
    hear(EventManager::OnInitialiseScene, &SceneChanger::OnInitialiseScene);
    hear(EventManager::OnAfterChangeScene, &SceneChanger::OnAfterChangeScene);
    hear(Scenes::onActiveChanged, &SceneChanger::OnActiveSceneChanged);
}

void SceneChanger::OnInitialiseScene() {
    loadingProgress = 0;
    const SettingsManager& settings = KickStarter::settingsManager();
    PlayerInput* input = KickStarter::playerInput();
    if (input && settings.inputMethod == InputMethod::KeyboardOrController && simulatedCursorPositionOnExit.x >= 0)
        input->SetSimulatedCursorPosition(simulatedCursorPositionOnExit);
}

/// A list that runs when the scene starts may already have begun another change, so don't reset isLoading here.
void SceneChanger::OnAfterChangeScene(LoadingGame /*loadingGame*/) {
    if (!isLoading) loadingProgress = 0;
    KickStarter::stateHandler().IgnoreNavMeshCollisions();
    if (!isLoading && !preload.routine.isRunning()) DropPreload();
}

void SceneChanger::OnActiveSceneChanged(Engine::Scene* oldScene, Engine::Scene* newScene) {
    isLoading = false;
    loadingProgress = 0;
    if (SubScene* subScene = EngineVersionHandler::GetSceneInstance<SubScene>(*newScene)) subScene->MakeMain();
    if (!oldScene || !oldScene->isLoaded()) return;
    if (MultiSceneChecker* checker = MultiSceneChecker::GetSceneInstance(*oldScene))
        Engine::SceneObject::make("").add<SubScene>().Initialise(*checker);
}

}
