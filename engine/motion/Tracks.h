#pragma once
#include "engine/motion/AnimationClip.h"
#include "engine/motion/Timeline.h"
#include "engine/sound/AudioClip.h"

namespace Engine {

/// Plays animation clips on the bound object, on top of its animator. Overlapping clips blend; a clip that eases in
/// or out blends with the pose from before the timeline.
class AnimationTrack : public TimelineTrack {
public:
    OBJECT_CLASS(AnimationTrack)
    std::unique_ptr<TimelineMixer> makeMixer(TimelinePlayer&) override;
};

class AnimationShot : public TimelineShot {
public:
    OBJECT_CLASS(AnimationShot)
    FIELD(Ref<AnimationClip>, clip);
    FIELD(float, speed, 1);

    std::unique_ptr<TimelineBehaviour> makeBehaviour(TimelinePlayer&) override;
    float duration() const override;  // without a length of its own, that of the animation clip
};

/// Plays sounds through the bound audio source, or the one beside the player, at its volume. Sounds that overlap
/// need separate tracks and sources.
class SoundTrack : public TimelineTrack {
public:
    OBJECT_CLASS(SoundTrack)
};

class SoundShot : public TimelineShot {
public:
    OBJECT_CLASS(SoundShot)
    FIELD(Ref<AudioClip>, clip);
    FIELD(bool, loops, false);

    std::unique_ptr<TimelineBehaviour> makeBehaviour(TimelinePlayer&) override;
    float duration() const override;
};

/// Calls operations on the bound object, or on the player's own, at given times. Each is a moment: a length only makes
/// the timeline longer.
class SignalTrack : public TimelineTrack {
public:
    OBJECT_CLASS(SignalTrack)
};

class SignalShot : public TimelineShot {
public:
    OBJECT_CLASS(SignalShot)
    FIELD(std::string, operation);
    FIELD(Argument, argument);

    std::unique_ptr<TimelineBehaviour> makeBehaviour(TimelinePlayer&) override;
    float duration() const override { return 0; }
};

}
