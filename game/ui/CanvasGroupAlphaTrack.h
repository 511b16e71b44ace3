#pragma once
#include "engine/motion/Timeline.h"

/// Shows the canvas group as much as it says.
class CanvasGroupAlphaClip : public Engine::TimelineShot {
public:
    OBJECT_CLASS(CanvasGroupAlphaClip)
    FIELD(float, alpha, 1);

    std::unique_ptr<Engine::TimelineBehaviour> makeBehaviour(Engine::TimelinePlayer&) override;
};

/// Fades the canvas group that it is bound to. Between its clips nothing of it is to be seen.
class CanvasGroupAlphaTrack : public Engine::TimelineTrack {
public:
    OBJECT_CLASS(CanvasGroupAlphaTrack)
    std::unique_ptr<Engine::TimelineMixer> makeMixer(Engine::TimelinePlayer&) override;
};
