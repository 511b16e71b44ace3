#pragma once
#include "engine/motion/Timeline.h"

namespace Vek {

/// Shows a game camera's view, over that of the game while it eases in or out.
class MainCameraShot : public Engine::TimelineShot {
public:
    OBJECT_CLASS(MainCameraShot)
    FIELD(std::string, gameCamera);  // among the player's bindings, else its path in the scene
    FIELD(float, shakeIntensity, 0);

    std::unique_ptr<Engine::TimelineBehaviour> makeBehaviour(Engine::TimelinePlayer& player) override;
};

/// Takes the main camera over while its shots last.
class MainCameraTrack : public Engine::TimelineTrack {
public:
    OBJECT_CLASS(MainCameraTrack)
    FIELD(bool, callCustomEvents);        // others hear of its cameras as of any change of camera
    FIELD(bool, setsCameraAfterRunning);  // the game goes on with the last shot's camera

    std::unique_ptr<Engine::TimelineMixer> makeMixer(Engine::TimelinePlayer&) override;
};

}
