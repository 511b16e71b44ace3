#pragma once
#include "engine/motion/Timeline.h"
#include "vekworks/character/Paths.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

/// Plays the bound character's walking animation while the timeline moves it.
class CharacterAnimation2DShot : public Engine::TimelineShot {
public:
    OBJECT_CLASS(CharacterAnimation2DShot)
    FIELD(bool, forceDirection);  // otherwise it faces the way it moves
    FIELD(CharDirection, charDirection, CharDirection::Down);
    FIELD(bool, turnInstantly);
    FIELD(PathSpeed, moveSpeed, PathSpeed::Walk);

    std::unique_ptr<Engine::TimelineBehaviour> makeBehaviour(Engine::TimelinePlayer&) override;
};

class CharacterAnimation2DTrack : public Engine::TimelineTrack {
public:
    OBJECT_CLASS(CharacterAnimation2DTrack)
};

}
