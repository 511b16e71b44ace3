#pragma once
#include <string>

#include "engine/scene/Component.h"

namespace Vek {

class KickStarter;
class LocalVariables;
class MainCamera;
class MultiSceneChecker;
class Player;
class SceneSettings;

/// Stands for a scene that is open beside the main one. What starts a scene is switched off in it until it becomes
/// the main scene itself.
class SubScene : public Engine::Component {
public:
    COMPONENT(SubScene)
    FIELD(bool, selfInitialise, false);  // authored in its scene, not made by the scene's checker

    void Initialise(MultiSceneChecker& multiSceneChecker);
    void MakeMain();

    int SceneIndex() const { return sceneIndex; }
    const std::string& SceneName() const { return sceneName; }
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

/// Marks the scene that is shown while another one loads.
class LoadingScreen : public Engine::Component {
public:
    COMPONENT(LoadingScreen)
};

}
