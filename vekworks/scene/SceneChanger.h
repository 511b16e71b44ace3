#pragma once
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"

namespace Engine {
class Scene;
}

namespace Vek {

class SubScene;

/// Changes scenes, and opens others beside the main one.
class SceneChanger : public Engine::Component {
public:
    COMPONENT(SceneChanger)

    static Engine::Scene& CurrentScene();
    static const std::string& CurrentSceneName();
    static int CurrentSceneIndex();

    bool IsLoading() const { return isLoading; }
    bool ChangeScene(int nextSceneIndex, bool saveRoomData, bool forceReload = false, bool doOverlay = false);
    bool ChangeScene(const std::string& nextSceneName, bool saveRoomData, bool forceReload = false,
                     bool doOverlay = false);

    const std::vector<Engine::Ref<SubScene>>& SubScenes() const { return subScenes; }
    bool SubScenesAreOpen() const { return !subScenes.empty(); }
    SubScene* GetSubScene(const Engine::Scene& scene) const;
    void RegisterSubScene(SubScene* subScene);
    void UnregisterSubScene(SubScene* subScene);

    void OnInitPersistentEngine() {}
    void onEnabled() override;
    void onDisabled() override;

    bool isLoading = false;

private:
    bool change(const std::string& nextSceneName, bool forceReload);
    void OnActiveSceneChanged(Engine::Scene* oldScene, Engine::Scene* newScene);
    void OnAfterChangeScene(LoadingGame loadingGame);

    std::vector<Engine::Ref<SubScene>> subScenes;
};

}
