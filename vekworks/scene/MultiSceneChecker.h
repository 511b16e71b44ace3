#pragma once
#include "engine/scene/Component.h"

namespace Engine {
class Scene;
}

namespace Vek {

/// Belongs on every scene's engine object and starts the scene: either as the main scene or, if another scene is
/// active, as a sub-scene with its engine object, camera and player turned off.
class MultiSceneChecker : public Engine::Component {
public:
    COMPONENT(MultiSceneChecker)
    static constexpr int order = -1000;        // before everything that needs to know about the start
    static constexpr int createdOrder = 1000;  // after the scene's cameras and players

    INNER_ENUMERATION(CallStartupProcess, Start, FirstFrameUpdate)
    FIELD(CallStartupProcess, callStartupProcess, CallStartupProcess::Start);

    /// Set it before the first scene opens. If there is an autosave, it is then loaded instead of the first scene.
    static inline bool goesOnFromAutosave = false;

    static MultiSceneChecker* GetSceneInstance(const Engine::Scene& scene);
    /// Nothing starts without the managers. Reports those that are missing.
    static bool TestManagerPresence();

    void onCreated() override;
    void onEnabled() override;
    void onStart() override;
    void onFrame() override;
    void onDisabled() override;

private:
    bool runStart() const;  // the scene is still to be restored and started
    void RunStartProcess();
};

}
