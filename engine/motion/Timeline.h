#pragma once

// A sequence of clips on tracks; each track is bound to an object.
//
//     {"class": "Timeline", "tracks": [
//         {"class": "AnimationTrack", "name": "Mara", "clips": [
//             {"class": "AnimationShot", "start": 0.5, "length": 2, "easeIn": 0.5, "clip": "mara/walk"}]},
//         {"class": "SoundTrack", "name": "Bell", "clips": [
//             {"class": "SoundShot", "start": 2, "clip": "sounds/bell"}]}]}
//
// A new kind of track needs up to four small classes: the track, its clips (a TimelineShot), what one clip does
// while it plays (a TimelineBehaviour), and how the track combines its clips (a TimelineMixer).
#include <span>

#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

class TimelinePlayer;
class TimelineBehaviour;

/// The state of a clip in the current frame.
struct TimelineInput {
    TimelineBehaviour* behaviour = nullptr;
    float weight = 0;  // 0 outside the clip; rises while it eases in or overlaps the clip before
    double time = 0;   // since its start
    double duration = 0;
};

struct TimelineFrame {
    TimelinePlayer& player;
    Object* bound;   // what the track is bound to: a scene object, a component or null
    bool isGone;     // it is null because that was destroyed
    double time;     // of the timeline
    float seconds;   // since the last frame
    bool isPlaying;  // false if the timeline only shows one moment
    std::span<const TimelineInput> inputs;

    /// The bound object if it is a T, else the T beside it.
    template <class T>
    T* get() const {
        if (T* self = dynamic_cast<T*>(bound)) return self;
        const auto* component = dynamic_cast<const Component*>(bound);
        const SceneObject* object = component ? &component->object() : dynamic_cast<const SceneObject*>(bound);
        return object ? object->get<T>() : nullptr;
    }
};

/// What one clip does in one player.
class TimelineBehaviour {
public:
    virtual ~TimelineBehaviour() = default;
    virtual void onPlay(const TimelineFrame&) {}  // the time has entered the clip, and may even have passed its end
    virtual void onFrame(const TimelineFrame&, const TimelineInput& /*own*/) {}
    virtual void onPause(const TimelineFrame&) {}  // the clip or the player was paused or has ended
};

/// What a track does in one player, after its clips.
class TimelineMixer {
public:
    virtual ~TimelineMixer() = default;
    virtual void onFrame(const TimelineFrame&) {}
    virtual void onStop(const TimelineFrame&) {}
};

/// A clip as it is authored.
class TimelineShot : public Object {
public:
    OBJECT_CLASS(TimelineShot)
    FIELD(std::string, name);
    FIELD(float, start, 0);
    FIELD(float, length, 0);
    FIELD(float, easeIn, 0);  // seconds in which its weight rises at the start; easeOut is for the end
    FIELD(float, easeOut, 0);

    virtual std::unique_ptr<TimelineBehaviour> makeBehaviour(TimelinePlayer&) { return nullptr; }
    /// Some clips know it themselves, such as sounds and signals.
    virtual float duration() const { return length; }
};

class TimelineTrack : public Object {
public:
    OBJECT_CLASS(TimelineTrack)
    FIELD(std::string, name);
    FIELD(std::vector<std::shared_ptr<TimelineShot>>, clips);

    /// Called before the behaviours of the clips are made, so a track can prepare its clips.
    virtual std::unique_ptr<TimelineMixer> makeMixer(TimelinePlayer&) { return nullptr; }
};

class Timeline : public Asset {
public:
    OBJECT_CLASS(Timeline)
    FIELD(float, length, 0);  // 0 for the end of its last clip
    FIELD(std::vector<std::shared_ptr<TimelineTrack>>, tracks);

    void finish() override;  // removes what could not be read
    double duration() const;
};

}
