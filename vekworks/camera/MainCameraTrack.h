#pragma once
#include "engine/motion/Timeline.h"

namespace Vek {

/// Shows the view of a game camera, blended with the game's current view while the clip eases in or out.
class MainCameraShot : public Engine::TimelineShot {
public:
    OBJECT_CLASS(MainCameraShot)
    FIELD(std::string, gameCamera);  // name in the player's bindings, otherwise a path in the scene
    FIELD(float, shakeIntensity, 0);

    std::unique_ptr<Engine::TimelineBehaviour> makeBehaviour(Engine::TimelinePlayer& player) override;
};

/// Controls the main camera while one of its shots is playing.
class MainCameraTrack : public Engine::TimelineTrack {
public:
    OBJECT_CLASS(MainCameraTrack)
    FIELD(bool, callCustomEvents);        // raises the camera switch events for its shots
    FIELD(bool, setsCameraAfterRunning);  // keeps the last shot's camera afterwards

    std::unique_ptr<Engine::TimelineMixer> makeMixer(Engine::TimelinePlayer&) override;
};

}
