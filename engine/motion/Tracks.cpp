/*
 * Makes animation, sound and signal clips act on scene objects. Sound and signal behaviours do
 * their work in onPlay(), when the player reaches their shot; animation behaviours mostly remember
 * a weight, and AnimationMixer poses the object from the track's inputs in onFrame(). Behaviours
 * refer to their shot without owning it, so it has to outlive them.
 */
#include "engine/motion/Tracks.h"

#include <cmath>

#include "engine/core/Log.h"
#include "engine/motion/AnimationPose.h"
#include "engine/motion/TimelinePlayer.h"
#include "engine/sound/AudioSource.h"

namespace Engine {

// ---- Animation

namespace {

struct AnimationBehaviour : TimelineBehaviour {
    explicit AnimationBehaviour(const AnimationShot& shot) : shot(shot) {}
    const AnimationShot& shot;
    // The weight last shown. Above 0 while the input's weight is 0, it tells the mixer that the
    // clip has just ended.
    float lastWeight = 0;

    void onPlay(const TimelineFrame& frame) override {
        if (frame.time >= shot.start + shot.duration()) lastWeight = 1;  // all of it fell into one long frame
    }
    // Counts time in lengths of the clip: 3 seconds into a 2-second clip at speed 1 gives 1.5. A
    // length of 0 gives 1 instead of a division by 0.
    AnimationPose::Moment at(double seconds) const {
        const float length = shot.clip->seconds();
        const double time = length > 0 ? seconds * shot.speed / length : 1;
        return {shot.clip, shot.clip->loops, time, time};
    }
};

struct AnimationMixer : TimelineMixer {
    AnimationPose pose;

    AnimationMixer() { pose.startFromPresent(); }
    void onFrame(const TimelineFrame& frame) override {
        const Transform* place = frame.get<Transform>();
        if (!place) return;
        SceneObject& object = place->object();
        const auto each = [&](auto visit) {
            for (const TimelineInput& input : frame.inputs) {
                auto* behaviour = dynamic_cast<AnimationBehaviour*>(input.behaviour);
                if (behaviour && behaviour->shot.clip) visit(*behaviour, input);
            }
        };
        // A clip that has just ended keeps its final pose, or none if it was fading out
        each([&](AnimationBehaviour& behaviour, const TimelineInput& input) {
            if (input.weight > 0 || behaviour.lastWeight <= 0) return;
            // Without easeOut, a clip last shown at 0.8 keeps its final pose, but one at 0.3 is
            // dropped, as is one whose time is back at 0 or before.
            const bool isOut = behaviour.shot.easeOut > 0 || behaviour.lastWeight < 0.5f || input.time <= 0;
            pose.add(object, behaviour.at(input.time), isOut ? 0 : 1);
            behaviour.lastWeight = 0;
        });
        pose.endLayer();
        each([&](AnimationBehaviour& behaviour, const TimelineInput& input) {
            if (input.weight <= 0) return;
            pose.add(object, behaviour.at(input.time), input.weight);
            behaviour.lastWeight = input.weight;
        });
        pose.endLayer();
        pose.show(object);
    }
};

}

std::unique_ptr<TimelineMixer> AnimationTrack::makeMixer(TimelinePlayer&) {
    return std::make_unique<AnimationMixer>();
}

std::unique_ptr<TimelineBehaviour> AnimationShot::makeBehaviour(TimelinePlayer&) {
    return std::make_unique<AnimationBehaviour>(*this);
}

float AnimationShot::duration() const {
    // A length of its own comes first; else a 3-second clip at speed 2 lasts 1.5 seconds. The
    // other checks avoid a missing clip and a division by 0.
    return length > 0 || !clip || speed <= 0 ? length : clip->seconds() / speed;
}

// ---- Sound

namespace {

struct SoundBehaviour : TimelineBehaviour {
    explicit SoundBehaviour(const SoundShot& shot) : shot(shot) {}
    const SoundShot& shot;
    Ref<AudioSource> source;

    void onPlay(const TimelineFrame& frame) override {
        source = frame.get<AudioSource>();
        if (!source) source = frame.player.get<AudioSource>();
        if (!source)
            return Log::warning(frame.player.object().path() + ": a sound of the timeline has no audio source");
        source->clip = shot.clip;
        source->loops = shot.loops;
        // Seeks only if the shot began before this frame, as after a jump into its middle: 5
        // seconds into a looping 2-second sound, it starts at second 1. Without a clip, round is 0
        // and nothing is sought.
        const double time = frame.time - shot.start, round = shot.clip ? shot.clip->seconds() : 0;
        if (round > 0 && time > frame.seconds)
            source->setPosition(int((shot.loops ? std::fmod(time, round) : time) * shot.clip->rate()));
        source->play();
    }
    void onPause(const TimelineFrame&) override {
        // Another shot may have given this source its own clip since; that one must not be
        // stopped.
        if (source && source->clip == shot.clip) source->stop();
    }
};

}

std::unique_ptr<TimelineBehaviour> SoundShot::makeBehaviour(TimelinePlayer&) {
    return std::make_unique<SoundBehaviour>(*this);
}

float SoundShot::duration() const {
    return length > 0 || !clip ? length : clip->seconds();
}

// ---- Signals

namespace {

struct SignalBehaviour : TimelineBehaviour {
    explicit SignalBehaviour(const SignalShot& shot) : shot(shot) {}
    const SignalShot& shot;

    void onPlay(const TimelineFrame& frame) override {
        if (frame.isGone) return;  // it isn't meant for the player's own object
        // A bound component gets the call first, and its object only if the component didn't take
        // it. With nothing bound, the call goes to the player's object.
        auto* component = dynamic_cast<Component*>(frame.bound);
        if (component && Classes::all().call(*component, shot.operation, shot.argument)) return;
        auto* object = component ? &component->object() : dynamic_cast<SceneObject*>(frame.bound);
        (object ? *object : frame.player.object()).call(shot.operation, shot.argument);
    }
};

}

std::unique_ptr<TimelineBehaviour> SignalShot::makeBehaviour(TimelinePlayer&) {
    return std::make_unique<SignalBehaviour>(*this);
}

}
