#pragma once
#include "engine/motion/Timeline.h"

namespace Engine {

/// Plays a timeline with objects of its scene: {"class": "TimelinePlayer", "timeline": "scenes/arrival",
/// "bindings": [{"name": "Mara", "object": "Stage/Mara"}]}.
class TimelinePlayer : public Component {
public:
    COMPONENT(TimelinePlayer)
    static constexpr int order = -9000;  // after the animators, before all other after-frame callbacks

    /// What happens at the end: nothing is shown any more, the end stays, or it begins again.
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

    void play();   // on from where it is; from the beginning if that is the end
    void pause();  // clips and tracks stay as they are
    void stop();   // tells the clips and tracks; the time stays
    /// Goes on to its end at once: all that is still to come happens, but nobody hears it. One that loops has none.
    void finish();
    bool isFinishing() const { return finishing; }
    bool isPlaying() const { return state == State::Playing; }
    double time() const { return time_; }
    void setTime(double time);  // seen in the next frame while it plays, else with evaluate()
    double duration() const { return timeline_ ? timeline_->duration() : 0; }
    void evaluate();  // shows the present time once
    void rebuild();   // takes over what has changed in the timeline's clips

    /// A track's object: as it was bound here, else as the bindings say.
    Object* boundTo(const TimelineTrack& track) const;
    void bind(const TimelineTrack& track, Object* object);
    /// What clips refer to by name: among the bindings, else an object of the scenes by its path.
    SceneObject* find(std::string_view reference) const;

    void onStart() override;
    void onAfterFrame() override;
    void onDisabled() override;

private:
    enum class State { Stopped, Paused, Playing };
    struct Clip {
        std::shared_ptr<TimelineShot> shot;
        std::unique_ptr<TimelineBehaviour> behaviour;
        float easeIn, easeOut;  // overlaps included
        bool isActive = false;
    };
    struct Track {
        std::shared_ptr<TimelineTrack> data;
        std::vector<Clip> clips;
        std::vector<TimelineInput> inputs;
        std::unique_ptr<TimelineMixer> mixer;
    };

    void build();
    bool leaveClips();
    void show(float seconds);
    TimelineFrame frameOf(const Track& track, float seconds);

    HIDDEN_FIELD(Ref<Timeline>, timeline);
    State state = State::Stopped;
    bool finishing = false;
    double time_ = 0;
    int64_t since = -1;  // the frame in which it began to play
    double shownUntil = 0;
    /// What the timeline is here, from its first frame until it is stopped.
    std::shared_ptr<std::vector<Track>> graph;
    std::vector<std::pair<Ref<const TimelineTrack>, Ref<Object>>> bound;
};

}
