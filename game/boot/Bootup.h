#pragma once
#include "engine/scene/Scenes.h"

namespace Qarn::Bootup {

/// Starts the game in the boot scene. The scene's other objects are children of a root that stays switched off
/// until the framework can run. At the first start placeholder managers are used, so that something can be shown
/// while the real ones are loading.
class Bootup : public Engine::Component {
public:
    COMPONENT(Bootup)
    HIDDEN_FIELD(Engine::Ref<Engine::SceneObject>, root);

    static constexpr const char* VekReferencesAssets_g = "ReferencesMock";
    static inline bool isFirstBoot_g = true;  // until the framework has been set up for the first time

    /// For starting in another scene: sets up the same singletons, with the real managers.
    static void PassBy();
    /// Creates missing singletons and restarts the framework with the installed managers.
    static void onSceneSetting();
    static void releaseSetting();  // releases those singletons
    /// Makes the next scene repeat all of that.
    static void resetVekworks();

    void onCreated() override;
    void onStart() override;

private:
    Engine::Routine initializeAndLoadScene();
    static void onSceneChanged(Engine::Scene* previous, Engine::Scene* next);
    static inline int sceneListener = 0;
};

}
