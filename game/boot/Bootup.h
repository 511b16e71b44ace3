#pragma once
#include "engine/scene/Scenes.h"

namespace Qarn::Bootup {

/// Begins the game in the boot scene, whose other objects lie below a root that is switched off until the framework
/// can run. The first time it runs on placeholder managers, so that something shows while the real ones are loaded.
class Bootup : public Engine::Component {
public:
    COMPONENT(Bootup)
    HIDDEN_FIELD(Engine::Ref<Engine::SceneObject>, root);

    static constexpr const char* VekReferencesAssets_g = "ReferencesMock";
    static inline bool isFirstBoot_g = true;  // until the framework has been set up once

    /// For a game that opens another scene first: with the same singletons, on the real managers.
    static void PassBy();
    /// Makes the singletons that are missing, and starts the framework anew on the managers that are installed.
    static void onSceneSetting();
    static void releaseSetting();
    /// Does all of that once more when the next scene comes.
    static void resetVekworks();

    void onCreated() override;
    void onStart() override;

private:
    Engine::Routine initializeAndLoadScene();
    static void onSceneChanged(Engine::Scene* previous, Engine::Scene* next);
    static inline int sceneListener = 0;
};

}
