#pragma once
#include "engine/motion/AnimationClip.h"
#include "engine/motion/Timeline.h"
#include "engine/sound/AudioClip.h"

namespace Engine {

/// Shows animation clips on the bound object, over what its animator does. Overlapping clips blend; one that eases
/// in or out blends with how the object was at the beginning.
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
    float duration() const override;  // without a length of its own, that of the clip
};

/// Plays sounds through the bound audio source, or the one beside the player, as loud as that is. Those that overlap
/// need a track and a source each.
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

/// Calls operations of the bound object, or of the player's own, when their time has come.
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
};

}
