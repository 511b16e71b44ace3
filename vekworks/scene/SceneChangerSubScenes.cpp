// Additional scenes, and what saves store about scenes.
#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/scene/SubScene.h"

namespace Vek {

namespace Scenes = Engine::Scenes;

// ---- Additional scenes

SubScene* SceneChanger::GetSubScene(const Engine::Scene& scene) const {
    for (const auto& subScene : subScenes)
        if (subScene && &subScene->object().scene() == &scene) return subScene;
    return nullptr;
}
SubScene* SceneChanger::GetSubScene(int sceneIndex) const {
    for (const auto& subScene : subScenes)
        if (subScene && subScene->SceneIndex() == sceneIndex) return subScene;
    return nullptr;
}
SubScene* SceneChanger::GetSubScene(const std::string& sceneName) const {
    for (const auto& subScene : subScenes)
        if (subScene && subScene->SceneName() == sceneName) return subScene;
    return nullptr;
}

bool SceneChanger::AddSubScene(int sceneIndex) {
    // This covers scenes that are open. One that is still on its way has no SubScene here yet, and
    // Add() refuses it.
    if (sceneIndex == CurrentSceneIndex() || GetSubScene(sceneIndex)) return false;
    const SceneInfo* scene = GetSceneInfo(sceneIndex);
    return scene && scene->Add();
}

bool SceneChanger::AddSubScene(const std::string& sceneName) {
    if (sceneName == CurrentSceneName() || GetSubScene(sceneName)) return false;
    return GetSceneInfo(sceneName).Add();
}

void SceneChanger::RegisterSubScene(SubScene* subScene) {
    if (!subScene) return;
    // Removes entries whose object is gone, because the loop below uses each entry without
    // checking it for null.
    UnregisterSubScene(nullptr);
    // Neither the same object nor a second one for the same scene is entered twice.
    for (const auto& present : subScenes)
        if (present == subScene || present->Id() == subScene->Id()) return;
    subScenes.emplace_back(subScene);
}

/// Only now can an additional scene's objects be found.
void SceneChanger::OnSceneLoaded(Engine::Scene& scene) {
    // Null for the main scene, and for one whose SubScene hasn't been registered yet, so
    // RegisterSubScene has to come first.
    SubScene* subScene = GetSubScene(scene);
    if (!subScene) return;
    KickStarter::saveSystem().SaveNonPlayerData(false);
    KickStarter::levelStorage().ReturnSubSceneData(subScene);
    // Comes last, so that listeners find the scene with its stored data already returned.
    EventManager::Call_OnAddSubScene(subScene);
}

void SceneChanger::UnregisterSubScene(SubScene* subScene) {
    // Whatever is passed, entries that have become null are removed as well. With nullptr, only
    // those are.
    std::erase_if(subScenes, [&](const Engine::Ref<SubScene>& one) { return !one || one == subScene; });
}

bool SceneChanger::RemoveScene(int sceneIndex) {
    // Runs before the number is checked, so the lists are ended even if the scene then can't be
    // removed.
    if (ActionListManager* lists = KickStarter::actionListManager()) lists->KillAllFromScene(sceneIndex);
    if (sceneIndex < 0 || sceneIndex >= Scenes::count()) return false;
    // Null stands for the main scene, which Remove recognises by its name.
    return Remove(sceneIndex == CurrentSceneIndex() ? nullptr : GetSubScene(sceneIndex),
                  {sceneIndex, Scenes::nameOf(sceneIndex), true}, std::to_string(sceneIndex));
}

bool SceneChanger::RemoveScene(const std::string& sceneName) {
    if (ActionListManager* lists = KickStarter::actionListManager()) lists->KillAllFromScene(sceneName);
    return Remove(sceneName == CurrentSceneName() ? nullptr : GetSubScene(sceneName), GetSceneInfo(sceneName),
                  sceneName);
}

bool SceneChanger::Remove(SubScene* subScene, const SceneInfo& scene, const std::string& nameInWarnings) {
    LevelStorage& levels = KickStarter::levelStorage();
    if (subScene) {
        // The data is stored while the scene is still open and registered. The main scene is
        // treated likewise below.
        levels.StoreSubSceneData(subScene);
        UnregisterSubScene(subScene);
    } else if (!scene.IsCurrentActive()) {
        // A scene that is still loading has no state to store, so closing it just drops the load.
        if (!scene.IsBeingAdded()) return false;
    } else if (subScenes.empty()) {
        VekDebug::LogWarning("Cannot remove scene " + nameInWarnings + ", as it is the only one open!");
        return false;
    } else {
        levels.StoreCurrentLevelData();
    }
    KickStarter::saveSystem().SaveNonPlayerData(false);  // who is in there
    // The flag lets the main scene be closed too. It has been checked above that an additional one
    // is there to take its place.
    scene.Close(true);
    return true;
}

// ---- Saving

PlayerData& SceneChanger::SavePlayerData(PlayerData& playerData) const {
    std::string indices, names;
    // While the next scene is loading, the current sub-scenes are in `change`.
    const auto& open = IsLoading() && subScenes.empty() ? change.subScenes : subScenes;
    for (const auto& subScene : open) {
        if (!subScene) continue;
        // Both lists have the same order, so that entries with the same position belong together:
        // scenes 4 "Cellar" and 7 "Attic" give "4|7" and "Cellar|Attic".
        const char* bar = names.empty() ? "" : "|";
        indices += bar + std::to_string(subScene->SceneIndex());
        names += bar + subScene->SceneName();
    }
    playerData.openSubScenes = indices;
    playerData.openSubSceneNames = names;
    return playerData;
}

void SceneChanger::LoadPlayerData(const PlayerData& playerData, bool loadSubScenes) {
    // The list is emptied before the first scene is closed, so the loop runs over its own copy and
    // UnregisterSubScene can't disturb it.
    for (const auto& subScene : std::exchange(subScenes, {}))
        if (subScene) GetSceneInfo(subScene->SceneName()).Close();
    // Scenes that were still being added have no entry in the list, but mustn't open in the loaded
    // game either.
    SceneInfo::CancelAdding();
    if (!loadSubScenes) return;
    // Ignores a prefix.
    const auto lastPart = [](std::string_view entry) { return entry.substr(entry.rfind(':') + 1); };
    const auto numbers = Engine::split(playerData.openSubScenes.text(), '|');
    const auto names = Engine::split(playerData.openSubSceneNames.text(), '|');
    // The lists may differ in length. A missing name becomes empty and a missing or unreadable
    // number -1.
    for (size_t i = 0; i < std::max(numbers.size(), names.size()); ++i) {
        // "x:Cellar" gives "Cellar". Without a colon, rfind returns npos, which becomes 0 when 1
        // is added, so the whole entry is kept.
        const std::string name(i < names.size() ? lastPart(names[i]) : "");
        const int number = i < numbers.size() ? Engine::numberOfText<int>(lastPart(numbers[i])).value_or(-1) : -1;
        // The number is used unless the settings prefer names. With "4|" and "Cellar|Attic", scene
        // 4 is opened by number and "Attic" by name.
        if (number >= 0 && !SceneInfo::IsReferredToByName())
            AddSubScene(number);
        else if (!name.empty())
            AddSubScene(name);
    }
}

MainData& SceneChanger::SaveMainData(MainData& mainData) const {
    // Both are stored, so that the scene can still be recognised if the settings change between
    // number and name.
    mainData.previousSceneIndex = previous.number;
    mainData.previousSceneName = previous.name;
    return mainData;
}

void SceneChanger::LoadMainData(const MainData& mainData) {
    previous = {mainData.previousSceneIndex, mainData.previousSceneName};
}

}
