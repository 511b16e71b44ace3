#pragma once
#include "engine/scene/Component.h"

namespace Engine {
class Scene;
}

namespace Vek {

/// Lies on every scene's engine object and starts the scene: as the main one if it is the active scene, else as a
/// sub-scene with its engine object, camera and player switched off.
class MultiSceneChecker : public Engine::Component {
public:
    COMPONENT(MultiSceneChecker)
    static constexpr int order = -1000;        // starts before everything that wants to hear of its scene's start
    static constexpr int createdOrder = 1000;  // needs the cameras and players of its scene

    INNER_ENUMERATION(CallStartupProcess, Start, FirstFrameUpdate)
    FIELD(CallStartupProcess, callStartupProcess, CallStartupProcess::Start);

    /// Set before the first scene opens: where there is an autosave, the game goes on from there in place of it.
    static inline bool goesOnFromAutosave = false;

    static MultiSceneChecker* GetSceneInstance(const Engine::Scene& scene);

    void onCreated() override;
    void onEnabled() override;
    void onStart() override;
    void onFrame() override;
    void onDisabled() override;

private:
    bool TestManagerPresence();
    void RunStartProcess();

    bool runStart = false;
};

}
