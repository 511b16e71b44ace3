#pragma once
#include "engine/motion/Timeline.h"

/// Sets the alpha of a canvas group.
class CanvasGroupAlphaClip : public Engine::TimelineShot {
public:
    OBJECT_CLASS(CanvasGroupAlphaClip)
    FIELD(float, alpha, 1);

    std::unique_ptr<Engine::TimelineBehaviour> makeBehaviour(Engine::TimelinePlayer&) override;
};

/// Fades the canvas group that it is bound to. Between clips, the group is invisible.
class CanvasGroupAlphaTrack : public Engine::TimelineTrack {
public:
    OBJECT_CLASS(CanvasGroupAlphaTrack)
    std::unique_ptr<Engine::TimelineMixer> makeMixer(Engine::TimelinePlayer&) override;
};
