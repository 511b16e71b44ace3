#pragma once
#include "engine/motion/Timeline.h"

namespace Vek {

/// Shows a blend shape of the bound object. The clip's weight controls the intensity.
class ShapeableShot : public Engine::TimelineShot {
public:
    OBJECT_CLASS(ShapeableShot)
    FIELD(int, groupID);
    FIELD(int, keyID);
    FIELD(int, intensity, 100);

    std::unique_ptr<Engine::TimelineBehaviour> makeBehaviour(Engine::TimelinePlayer&) override;
};

class ShapeableTrack : public Engine::TimelineTrack {
public:
    OBJECT_CLASS(ShapeableTrack)
    std::unique_ptr<Engine::TimelineMixer> makeMixer(Engine::TimelinePlayer&) override;
};

}
