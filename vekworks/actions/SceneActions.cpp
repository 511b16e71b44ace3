#include "vekworks/actions/SceneActions.h"

#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/scene/SceneChanger.h"

namespace Vek {

std::shared_ptr<ActionScene> ActionScene::CreateNew_Switch(int newSceneIndex, bool forceReload,
                                                           bool overlayCurrentScreen) {
    auto made = std::make_shared<ActionScene>();
    made->sceneNumber = newSceneIndex;
    made->forceReload = forceReload;
    made->assignScreenOverlay = overlayCurrentScreen;
    return made;
}

std::shared_ptr<ActionScene> ActionScene::CreateNew_Switch(const std::string& newSceneName, bool forceReload,
                                                           bool overlayCurrentScreen) {
    auto made = CreateNew_Switch(-1, forceReload, overlayCurrentScreen);
    made->chooseSceneBy = ChooseSceneBy::Name;
    made->sceneName = newSceneName;
    return made;
}

std::shared_ptr<ActionScene> ActionScene::CreateNew_PreloadOnly(int preloadSceneIndex) {
    auto made = CreateNew_Switch(preloadSceneIndex, false, false);
    made->onlyPreload = true;
    return made;
}

std::shared_ptr<ActionScene> ActionScene::CreateNew_PreloadOnly(const std::string& preloadSceneName) {
    auto made = CreateNew_Switch(preloadSceneName, false, false);
    made->onlyPreload = true;
    return made;
}

template <class Scene>
void ActionScene::GoTo(const Scene& scene) {
    SceneChanger& scenes = *KickStarter::sceneChanger();
    const SettingsManager& settings = *KickStarter::settingsManager();
    if (!onlyPreload) {
        if (relativePosition && runtimeRelativeMarker) scenes.SetRelativePosition(runtimeRelativeMarker);
        scenes.ChangeScene(scene, true, forceReload, assignScreenOverlay);
    } else if (settings.useAsyncLoading) {
        scenes.PreloadScene(scene);
    } else {
        LogWarning(
            settings.useLoadingScreen
                ? "Scenes cannot be preloaded when loading scenes are used in the Settings Manager."
                : "To pre-load scenes, 'Load scenes asynchronously?' must be enabled in the Settings Manager.");
    }
}

float ActionScene::Run() {
    const SceneChanger* scenes = KickStarter::sceneChanger();
    const SettingsManager* settings = KickStarter::settingsManager();
    const bool isByName = chooseSceneBy == ChooseSceneBy::Name;
    if (!scenes || !settings || (isByName ? sceneName.empty() : sceneNumber < 0)) return 0;
    if (SceneInfo::IsReferredToByName()) {
        const std::string name = isByName ? sceneName : scenes->IndexToName(sceneNumber);
        if (!name.empty()) GoTo(name);
    } else {
        // A name that is not in the build table counts as number 0 there, and would lead to the wrong place.
        const int index = isByName ? Engine::Scenes::indexOf(ConvertTokens(sceneName)) : sceneNumber;
        if (index >= 0)
            GoTo(index);
        else
            scenes->NameToIndex(sceneName);  // warns
    }
    return 0;
}

}
