/*
 * Takes the game from one scene to the next and keeps track of what must survive the change.
 * ChangeScene checks a request; Leave then saves the current scene, marks it as being left and
 * begins the load. Later the engine's scene events take over: OnReplacing stores the rooms a last
 * time, and OnActiveSceneChanged enters the new scene or makes a sub-scene the main one. StayHere
 * takes back a change that failed or was cancelled, using what was put aside in `change`.
 */
#include "vekworks/scene/SceneChanger.h"

#include <imgui.h>

#include <algorithm>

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
#include "vekworks/save/Autosave.h"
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

// Scenes without a name are left out but the others keep their numbers, so a position in this list
// isn't a build index. If the build has no scenes, one nameless scene with number 0 stands in.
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

// The result has build index -1 even for a listed scene; look the number up with NameToIndex() if
// it is needed.
SceneInfo SceneChanger::GetSceneInfo(const std::string& sceneName, bool requireInBuildSettings) const {
    const bool isListed =
        std::ranges::any_of(buildScenes, [&](const SceneInfo& scene) { return scene.Filename() == sceneName; });
    return {-1, sceneName, isListed || requireInBuildSettings};
}

// Tokens in the name are replaced before the search. An unknown name gives 0, which is also a
// valid build index.
int SceneChanger::NameToIndex(const std::string& sceneName) const {
    const std::string name = AdvGame::ConvertTokens(sceneName);
    for (const SceneInfo& scene : buildScenes)
        if (scene.Filename() == name) return scene.BuildIndex();
    if (!SceneInfo::AreOpenedByAddress())
        VekDebug::LogWarning("The scene named '" + name + "' was not found in the Build settings.");
    return 0;
}

std::string SceneChanger::IndexToName(int sceneIndex) const {
    const SceneInfo* scene = GetSceneInfo(sceneIndex);
    return scene ? scene->Filename() : "";
}

// ---- Leaving the current scene

bool SceneChanger::ChangeScene(int nextSceneIndex, bool saveRoomData, bool forceReload, bool doOverlay) {
    if (nextSceneIndex < 0) return Refuse();
    // During a change this test is skipped, so that the request reaches Leave() and is refused
    // there with a warning.
    if (!IsLoading() && !forceReload && nextSceneIndex == CurrentSceneIndex()) return Refuse();
    const SceneInfo* next = GetSceneInfo(nextSceneIndex);
    return next ? Leave(*next, std::to_string(nextSceneIndex), saveRoomData, forceReload, doOverlay) : Refuse();
}

bool SceneChanger::ChangeScene(const std::string& nextSceneName, bool saveRoomData, bool forceReload,
                               bool doOverlay) {
    if (nextSceneName.empty()) return Refuse();
    if (!IsLoading() && !forceReload && nextSceneName == CurrentSceneName()) return Refuse();
    return Leave(GetSceneInfo(nextSceneName), nextSceneName, saveRoomData, forceReload, doOverlay);
}

/// Also discards data that was meant for the next scene.
bool SceneChanger::Refuse() {
    // During a change the offset belongs to the scene that is already on its way, so a refused
    // second request must not clear it.
    if (!IsLoading()) relativePosition = Vector3(0);
    return false;
}

bool SceneChanger::RefusesChange() const {
    if (IsLoading()) VekDebug::LogWarning("Cannot switch scene while another scene-loading operation is underway.");
    return IsLoading();
}

bool SceneChanger::Leave(const SceneInfo& next, const std::string& nameInWarnings, bool saveRoomData,
                         bool forceReload, bool doOverlay) {
    if (RefusesChange()) return false;
    // A preload is of use only for the scene it was made for. It is dropped before the load
    // begins, so that the wrong scene's data isn't picked up.
    if (!preload.scene.name.empty() && preload.scene.name != next.Filename()) {
        VekDebug::LogWarning("Opening scene " + nameInWarnings + ", but have preloaded scene " +
                             (next.BuildIndex() < 0 ? preload.scene.name : std::to_string(preload.scene.number)) +
                             ".  Preloaded data will be scrapped.");
        DropPreload();
    }
    // This must come before PrepareSceneForExit(), which ends the dialogue and takes the
    // sub-scenes out of the list.
    if (saveRoomData) Autosave::OnFrame();  // the last chance here
    PrepareSceneForExit(!KickStarter::settingsManager().useAsyncLoading, saveRoomData, doOverlay);
    isLeaving = true;  // event listeners must not start another scene change
    EventManager::Call_OnBeforeChangeScene(next.Filename());
    LoadLevel(next, forceReload, doOverlay);
    return true;
}

void SceneChanger::PrepareSceneForExit(bool isInstant, bool saveRoomData, bool doOverlay) {
    // The player can still walk while the next scene is loading, but can't use anything.
    PlayerInteraction* interaction = KickStarter::playerInteraction();
    if (interaction && interaction->GetHotspotMovingTo()) interaction->GiveUpHotspot();
    // When the load blocks, the screen goes black at once and the player stops. With asynchronous
    // loading the scene stays visible and in motion.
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
    SaveSystem& saves = KickStarter::saveSystem();
    // While the scene is only partly restored, storing its rooms would replace good data with
    // unfinished data.
    change.remembersRooms = saveRoomData && isRestored;  // otherwise what was stored before still holds
    if (change.remembersRooms) KickStarter::levelStorage().StoreAllOpenLevelData();
    // While a saved game is being loaded into a new scene, the state of the scene being left isn't
    // saved.
    if (saveRoomData && saves.loadingGame() != LoadingGame::InNewScene) {
        saves.SaveNonPlayerData(true);
        saves.SaveCurrentPlayerData();
    }
    // The sub-scenes are moved, not dropped: the next scene begins with an empty list,
    // OnReplacing() can still store them, and StayHere() can put them back.
    change.subScenes = std::exchange(subScenes, {});
    if (const PlayerInput* input = KickStarter::playerInput()) simulatedCursorPositionOnExit = input->mousePosition;
}

/// Continues the current scene, because the next one can't be opened (`isFaulty`) or the change was cancelled.
void SceneChanger::StayHere(bool isFaulty) {
    // The rooms stay open, so a later replacement must not store them on behalf of this change.
    change.remembersRooms = false;
    relativePosition = Vector3(0);
    textureOnTransition.reset();
    previous = change.previous;
    SaveSystem& saves = KickStarter::saveSystem();
    if (KickStarter::settingsManager().IsInLoadingScene()) {
        // The former scene is gone, so it is opened again. Whoever cancels a change opens another one.
        const SceneInfo former(change.from.number, change.from.name, change.from.number >= 0);
        // A cancelled change skips Open() and clears both flags. A faulty one tries to reopen the
        // former scene: if that succeeds the flags stay as they are, otherwise they are cleared
        // too.
        if (!isFaulty || !former.Open()) isLeaving = isRestored = false;  // there is nothing to save
        return saves.OnStayInScene(isFaulty);
    }
    isLeaving = false;
    // Sub-scenes may have gone while the next scene was loading, so empty references are removed
    // first. The rest go in front of those added since.
    std::erase_if(change.subScenes, [](const auto& subScene) { return !subScene; });
    subScenes.insert(subScenes.begin(), change.subScenes.begin(), change.subScenes.end());
    // Takes back the instant fade-out from PrepareSceneForExit().
    if (MainCamera* camera = KickStarter::mainCamera()) camera->FadeIn(0);
    for (RuntimeActionList* list : Scenes::findAll<RuntimeActionList>()) list->StayInScene();
    saves.OnStayInScene(isFaulty);
}

void SceneChanger::ResetCurrentScene() {
    // Checked before anything else, because the steps below destroy the player and clear the level
    // data, which can't be undone if ChangeScene() then refuses.
    if (RefusesChange()) return;
    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    inventory.SetNull();
    inventory.RemoveRecipes();
    const SettingsManager& settings = KickStarter::settingsManager();
    if (MainCamera* camera = KickStarter::mainCamera(); camera && settings.blackOutWhenInitialising)
        camera->ForceOverlayForFrames(6);
    if (Player* player = KickStarter::player()) Engine::destroyNow(&player->object());
    KickStarter::levelStorage().ClearCurrentLevelData();
    // The scene is opened by name if it has no build index. Room data isn't saved, or the data
    // just cleared would be stored again, and the reload is forced because the same scene is
    // otherwise refused.
    if (SceneInfo::IsReferredToByName() || CurrentSceneIndex() < 0)
        ChangeScene(CurrentSceneName(), false, true);
    else
        ChangeScene(CurrentSceneIndex(), false, true);
}

void SceneChanger::StopLoading() {
    if (!IsLoading()) return;
    // The routine stops first, so that it can't go on with a load that has been dropped. Only then
    // is the scene put back in order.
    change.routine.stop();
    change.load.drop();
    StayHere(false);
}

// Puts back the former value instead of false, so a call made during a real departure doesn't end
// it.
void SceneChanger::AsIfLeaving(const std::function<void()>& step) {
    const bool wasLeaving = std::exchange(isLeaving, true);
    step();
    isLeaving = wasLeaving;
}

// ---- Data for the next scene

void SceneChanger::SetRelativePosition(const Marker* marker) {
    const Player* player = KickStarter::player();
    if (IsLoading()) return;  // a scene change is already in progress
    relativePosition = Vector3(0);
    if (!player || !marker) return;
    // With the player at (12, 1, 5) and the marker at (10, 0, 4) the offset is (2, 1, 1). It
    // becomes (2, 1, 0) in 2D and (2, 0, 1) from above, so depth or height comes from the next
    // start alone.
    relativePosition = player->transform().position() - marker->Position();
    if (SceneSettings::IsEngine2D())
        relativePosition.z = 0;
    else if (SceneSettings::IsTopDown())
        relativePosition.y = 0;
}

// The offset works once. With (2, 0, 1) stored, a start at (30, 0, 8) gives (32, 0, 9), and the
// next call gives (30, 0, 8) again.
Vector3 SceneChanger::GetStartPosition(Vector3 playerStartPosition) {
    return playerStartPosition + std::exchange(relativePosition, Vector3(0));
}

void SceneChanger::ForgetPreviousScene() {
    previous = {};
    relativePosition = Vector3(0);
}

// For the player this reads the active player's saved record, which can differ from the scene that
// the game itself came from. Without a record the result is -1.
int SceneChanger::GetPreviousSceneIndex(bool forPlayer) const {
    if (!forPlayer) return previous.number;
    SaveSystem& saves = KickStarter::saveSystem();
    const PlayerData* record = saves.GetPlayerData(saves.CurrentPlayerID());
    return record ? record->previousScene : -1;
}

std::string SceneChanger::GetPreviousSceneName(bool forPlayer) const {
    if (!forPlayer) return previous.name;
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
    // Listed at once, though the object lives until the end of the frame, so that
    // IsScheduledForDeletion() can tell others to leave it alone.
    scheduledForDeletion.emplace_back(object);
    startRoutine(DestroyLater(object));
}

// Parts of a scheduled object count as well, since they go with it. References that are already
// empty are passed over.
bool SceneChanger::IsScheduledForDeletion(const Engine::SceneObject& object) const {
    return std::ranges::any_of(scheduledForDeletion, [&](const auto& one) { return one && object.isPartOf(*one); });
}

Routine SceneChanger::DestroyLater(Engine::Ref<Engine::SceneObject> object) {
    co_await Engine::endOfFrame();
    Engine::destroyNow(object);
    // References to destroyed objects compare equal to null, so this clears the entry just handled
    // and any others whose object has gone. Objects still waiting for their own routine stay
    // listed.
    std::erase(scheduledForDeletion, nullptr);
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
    change.remembersRooms = false;  // they belong to the game before
    DropPreload();
    ForgetPreviousScene();
    PopulateBuildSceneData();
}

void SceneChanger::onEnabled() {
    hear(EventManager::OnInitialiseScene, &SceneChanger::OnInitialiseScene);
    hear(EventManager::OnAfterChangeScene, &SceneChanger::OnAfterChangeScene);
    hear(Scenes::onReplacing, &SceneChanger::OnReplacing);
    hear(Scenes::onActiveChanged, &SceneChanger::OnActiveSceneChanged);
    hear(Scenes::onLoaded, &SceneChanger::OnSceneLoaded);
}

/// A scene without a checker has nothing to restore.
void SceneChanger::Enter(const Engine::Scene& scene) {
    isLeaving = false;
    // Until this becomes true, PrepareSceneForExit() stores no rooms for the scene.
    isRestored = !MultiSceneChecker::GetSceneInstance(scene);
}

void SceneChanger::OnInitialiseScene() {
    const SettingsManager& settings = KickStarter::settingsManager();
    PlayerInput* input = KickStarter::playerInput();
    // The cursor returns to where it was when the last scene was left. A negative x means that
    // there is no position to return to.
    if (input && settings.inputMethod == InputMethod::KeyboardOrController && simulatedCursorPositionOnExit.x >= 0)
        input->SetSimulatedCursorPosition(simulatedCursorPositionOnExit);
}

/// A list that runs when the scene starts may already have begun another change.
void SceneChanger::OnAfterChangeScene(LoadingGame /*loadingGame*/) {
    KickStarter::stateHandler().IgnoreNavMeshCollisions();
    // A preload stays if it is still running or if a new change may be about to use it.
    if (!IsLoading() && !preload.routine.isRunning()) DropPreload();
}

/// What lists have done while the next scene was loading counts for the rooms, too.
void SceneChanger::OnReplacing() {
    // The flag is used up here. If one change replaces scenes twice, as with a loading scene in
    // between, the rooms are stored the first time, while they still exist.
    if (!std::exchange(change.remembersRooms, false)) return;
    LevelStorage& levels = KickStarter::levelStorage();
    levels.StoreAllOpenLevelData();
    // These were taken out of the open list on leaving, so they are stored one by one from the
    // change.
    for (const auto& subScene : change.subScenes) levels.StoreSubSceneData(subScene);
}

void SceneChanger::OnActiveSceneChanged(Engine::Scene* oldScene, Engine::Scene* newScene) {
    // A sub-scene is already open and running, so it becomes the main scene without going through
    // Enter() and being restored again.
    if (SubScene* subScene = EngineVersionHandler::GetSceneInstance<SubScene>(*newScene)) {
        subScene->MakeMain();
        SaveSystem& saves = KickStarter::saveSystem();
        PlayerData* record = saves.GetPlayerData(saves.CurrentPlayerID());
        // During a change the player's record is left alone; otherwise it must follow the switch
        // to the scene that is now active.
        if (record && !IsLoading()) record->MoveToOpenScene();
        OnRestored();
    } else if (!KickStarter::settingsManager().IsInLoadingScene()) {
        // A loading scene doesn't get here, so the game still counts as leaving until the real
        // next scene is active.
        Enter(*newScene);
    }
    // An old scene that was unloaded needs nothing more. One that is still loaded lives on as a
    // sub-scene.
    if (!oldScene || !oldScene->isLoaded()) return;
    // This must come before the lookup below, which finds the SubScene made here.
    if (MultiSceneChecker* checker = MultiSceneChecker::GetSceneInstance(*oldScene))
        Engine::SceneObject::make("").add<SubScene>().Initialise(*checker);
    if (SubScene* former = GetSubScene(*oldScene)) {  // it goes on as it is
        KickStarter::saveSystem().SaveNonPlayerData(false);
        EventManager::Call_OnAddSubScene(former);
    }
}

}
