#pragma once
#include "engine/core/Math.h"
#include "engine/motion/Timeline.h"

namespace Vek {

/// Turns the bound character's head towards an object.
class HeadTurnShot : public Engine::TimelineShot {
public:
    OBJECT_CLASS(HeadTurnShot)
    FIELD(std::string, headTurnTarget);  // name in the player's bindings, otherwise a path in the scene
    FIELD(Engine::Vector3, localSpaceOffset, 0, 0, 0);

    std::unique_ptr<Engine::TimelineBehaviour> makeBehaviour(Engine::TimelinePlayer& player) override;
};

class HeadTurnTrack : public Engine::TimelineTrack {
public:
    OBJECT_CLASS(HeadTurnTrack)
    std::unique_ptr<Engine::TimelineMixer> makeMixer(Engine::TimelinePlayer&) override;
};

}
