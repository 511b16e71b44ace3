#include "vekworks/scene/SceneChanger.h"

#include <algorithm>

#include "engine/scene/Scenes.h"
#include "vekworks/core/EngineVersionHandler.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/MultiSceneChecker.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/SubScene.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/save/SaveSystem.h"

namespace Vek {

namespace Scenes = Engine::Scenes;

Engine::Scene& SceneChanger::CurrentScene() {
    return Scenes::active();
}
const std::string& SceneChanger::CurrentSceneName() {
    return Scenes::active().name();
}
int SceneChanger::CurrentSceneIndex() {
    return Scenes::active().buildIndex();
}

// ---- Changing the main scene

bool SceneChanger::ChangeScene(int nextSceneIndex, bool /*saveRoomData*/, bool forceReload, bool /*doOverlay*/) {
    return nextSceneIndex >= 0 && change(Scenes::nameOf(nextSceneIndex), forceReload);
}

bool SceneChanger::ChangeScene(const std::string& nextSceneName, bool /*saveRoomData*/, bool forceReload,
                               bool /*doOverlay*/) {
    return change(nextSceneName, forceReload);
}

bool SceneChanger::change(const std::string& nextSceneName, bool forceReload) {
    if (nextSceneName.empty()) return false;
    if (isLoading) {
        VekDebug::LogWarning("Cannot switch scene while another scene-loading operation is underway.");
        return false;
    }
    if (!forceReload && nextSceneName == CurrentSceneName()) return false;
    subScenes.clear();
    if (EventManager* events = KickStarter::eventManager()) events->Call_OnBeforeChangeScene(nextSceneName);
    isLoading = Scenes::open(nextSceneName);
    return true;
}

// ---- Scenes beside the main one

SubScene* SceneChanger::GetSubScene(const Engine::Scene& scene) const {
    for (const auto& subScene : subScenes)
        if (subScene && &subScene->object().scene() == &scene) return subScene;
    return nullptr;
}

void SceneChanger::RegisterSubScene(SubScene* subScene) {
    if (!subScene || std::find(subScenes.begin(), subScenes.end(), subScene) != subScenes.end()) return;
    subScenes.emplace_back(subScene);
    if (KickStarter::saveSystem()) KickStarter::saveSystem()->SaveNonPlayerData(false);
    if (KickStarter::levelStorage()) KickStarter::levelStorage()->ReturnSubSceneData(subScene);
    if (EventManager* events = KickStarter::eventManager()) events->Call_OnAddSubScene(subScene);
}

void SceneChanger::UnregisterSubScene(SubScene* subScene) {
    std::erase_if(subScenes, [&](const Engine::Ref<SubScene>& one) { return !one || one == subScene; });
}

// ---- What others say

void SceneChanger::onEnabled() {
    EventManager::OnAfterChangeScene.add(this, &SceneChanger::OnAfterChangeScene);
    Scenes::onActiveChanged.add(this, &SceneChanger::OnActiveSceneChanged);
}

void SceneChanger::onDisabled() {
    EventManager::OnAfterChangeScene.remove(this, &SceneChanger::OnAfterChangeScene);
    Scenes::onActiveChanged.remove(this, &SceneChanger::OnActiveSceneChanged);
}

void SceneChanger::OnAfterChangeScene(LoadingGame /*loadingGame*/) {
    isLoading = false;
    if (KickStarter::stateHandler()) KickStarter::stateHandler()->IgnoreNavMeshCollisions();
}

void SceneChanger::OnActiveSceneChanged(Engine::Scene* oldScene, Engine::Scene* newScene) {
    isLoading = false;
    if (SubScene* subScene = EngineVersionHandler::GetSceneInstance<SubScene>(*newScene)) subScene->MakeMain();
    if (!oldScene || !oldScene->isLoaded()) return;
    if (MultiSceneChecker* checker = MultiSceneChecker::GetSceneInstance(*oldScene))
        Engine::SceneObject::make("").add<SubScene>().Initialise(*checker);
}

}
