#pragma once
#include <functional>

#include "engine/motion/AnimationPose.h"

namespace Engine {

/// What an animator plays on one layer. The last run fades in; those before it stay as visible as they were, and play on,
/// until it covers them.
class AnimationLayer {
public:
    using Tell = std::function<void(const AnimationClip::Cue&)>;
    struct Run : AnimationPose::Moment {  // of a state, or of a clip without one
        int state = -1;
        bool isFresh = true;  // not stepped yet
        bool ends = false;    // is removed when the clip is over
        int64_t since = -1;   // the frame in which it began
        float speed = 1;
        float fadeSeconds = 0;
        float faded = 1;  // how far it covers those before it; from 1 on it is there

        float seconds() const { return clip ? clip->seconds() : 1; }  // of one round
        void advance(float passed, int64_t frame, const Tell& tell);
    };
    std::vector<Run> runs;
    float weight = 1;

    // Null if there is none.
    const Run* there() const;  // the first, if it isn't fading in
    const Run* latest() const;
    const Run* alone() const;  // if it is there and no other one fades in

    /// Over other layers, it fades in even if nothing plays on this one. Returns the state that was there and has ended, or
    /// -1, as does endCovered().
    int start(Run run, float fadeSeconds, bool isOverOthers);
    int endCovered();
    void stop(const AnimationClip& clip);

    /// Tells the events on the way. A run that began in this frame doesn't advance yet.
    void advance(float seconds, float speed, int64_t frame, const Tell& tell);
    void addTo(AnimationPose& pose, SceneObject& object, float cover);

private:
    int leave(size_t count);
};

}
