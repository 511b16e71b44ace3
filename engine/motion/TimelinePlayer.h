#pragma once
#include "engine/motion/Timeline.h"

namespace Engine {

/// Plays a timeline with objects of its scene: {"class": "TimelinePlayer", "timeline": "scenes/arrival",
/// "bindings": [{"name": "Mara", "object": "Stage/Mara"}]}.
class TimelinePlayer : public Component {
public:
    COMPONENT(TimelinePlayer)
    static constexpr int order = -9000;  // after the animators, before all other after-frame callbacks

    /// What happens at the end: None shows nothing any more, Hold keeps the last moment, Loop starts again.
    INNER_ENUMERATION(Wrap, None, Hold, Loop)
    struct Binding {
        FIELD(std::string, name);  // of a track, or of a reference in a clip
        FIELD(Ref<SceneObject>, object);
    };

    FIELD(Wrap, wrap, Wrap::None);
    FIELD(bool, playsOnStart, true);
    FIELD(bool, unscaled, false);
    FIELD(std::vector<Binding>, bindings);

    Timeline* timeline() const { return timeline_; }
    void setTimeline(Timeline* timeline);  // the bindings stay

    void play();   // continues, or starts again if it has ended
    void pause();  // clips and tracks keep their state
    void stop();   // tells the clips and tracks, but doesn't change the time
    /// Jumps to the end: everything that is still to come takes effect now. Clips that only make sense while time
    /// passes, such as speech, can ask isFinishing(). A looping one has no end.
    void finish();
    bool isFinishing() const { return state == State::Finishing; }
    bool isPlaying() const { return state != State::Resting; }
    double time() const { return time_; }
    /// Shown in the next frame if it is playing, else by evaluate(). What starts at this time is still to come.
    void setTime(double time);
    /// For a loaded game: what starts at this time came before it was saved. One that holds its end goes on doing so.
    void restore(double time, bool plays = false);
    double duration() const { return timeline_ ? timeline_->duration() : 0; }
    void evaluate();  // shows the current time once
    void rebuild();   // applies changes made to the timeline's clips

    /// The object of a track: as set by bind(), else from the authored bindings.
    Object* boundTo(const TimelineTrack& track) const;
    void bind(const TimelineTrack& track, Object* object);
    /// Finds what a clip refers to by name: first in the bindings, then by path in the scenes.
    SceneObject* find(std::string_view reference) const;

    void onStart() override;
    void onAfterFrame() override;
    void onDisabled() override;

private:
    enum class State { Resting, Playing, Finishing };
    struct Clip {
        std::shared_ptr<TimelineShot> shot;
        std::unique_ptr<TimelineBehaviour> behaviour;
        float easeIn, easeOut;  // including overlaps
        bool isActive = false;
    };
    struct Track {
        std::shared_ptr<TimelineTrack> data;
        std::vector<Clip> clips;
        std::vector<TimelineInput> inputs;
        std::unique_ptr<TimelineMixer> mixer;
    };

    struct Target {
        Object* object = nullptr;
        bool isGone = false;
    };

    void goOn();
    void build();
    bool leaveClips();
    void show(float seconds);
    Target targetOf(const TimelineTrack& track) const;
    bool place(const Clip& clip, TimelineInput& input, double now) const;
    TimelineFrame frameOf(const Track& track, float seconds);

    HIDDEN_FIELD(Ref<Timeline>, timeline);
    State state = State::Resting;
    double time_ = 0;
    double begun = -1;   // clips that start up to this time have begun; a pause doesn't change that
    int64_t since = -1;  // the frame in which it began to play
    /// The tracks as built for this player, from its first frame until it is stopped.
    std::shared_ptr<std::vector<Track>> graph;
    std::vector<std::pair<Ref<const TimelineTrack>, Ref<Object>>> bound;
};

}
