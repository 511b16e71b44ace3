#pragma once
#include <string>

#include "engine/scene/Component.h"
#include "vekworks/scene/SceneInfo.h"

namespace Vek {

class KickStarter;
class LocalVariables;
class MainCamera;
class MultiSceneChecker;
class Player;
class SceneSettings;

/// Represents an additional scene. Its startup components are turned off until it becomes the main scene.
class SubScene : public Engine::Component {
public:
    COMPONENT(SubScene)
    FIELD(bool, selfInitialise, false);  // authored in its scene, not created by MultiSceneChecker

    void Initialise(MultiSceneChecker& multiSceneChecker);
    void MakeMain();

    int SceneIndex() const { return sceneIndex; }
    const std::string& SceneName() const { return sceneName; }
    SceneId Id() const { return {sceneIndex, sceneName}; }
    LocalVariables* localVariables() const { return localVariables_; }
    SceneSettings* sceneSettings() const { return sceneSettings_; }

    void onCreated() override;
    void onDestroyed() override;

private:
    int sceneIndex = -1;
    std::string sceneName;
    Engine::Ref<LocalVariables> localVariables_;
    Engine::Ref<SceneSettings> sceneSettings_;
    Engine::Ref<KickStarter> kickStarter;
    Engine::Ref<MainCamera> mainCamera;
    Engine::Ref<Player> player;
};

/// Identifies the scene that is shown while another one is loading.
class LoadingScreen : public Engine::Component {
public:
    COMPONENT(LoadingScreen)
};

}
