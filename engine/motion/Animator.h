#pragma once
#include <optional>

#include "engine/frame/Event.h"
#include "engine/motion/AnimationController.h"
#include "engine/motion/AnimationLayer.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

/// Plays the states of a controller on its object and the children. A state changes only what its clip names.
/// Switching the object off and on starts from the beginning.
class Animator : public Component {
public:
    COMPONENT(Animator)
    static constexpr int order = -10000;  // before all other after-frame callbacks

    FIELD(float, speed, 1);
    FIELD(bool, unscaled, false);    // ignores the time scale
    FIELD(bool, rootMotion, false);  // the clip moves the object on from where it is

    AnimationController* controller() const { return controller_; }
    void setController(AnimationController* controller);  // starts from the authored states and parameters

    /// The playback of a state. The time counts runs of the clip: 2.5 is the middle of the third.
    struct State {
        std::string_view name;  // "" for none
        int hash = 0;
        double time = 0;
        float length = 0;  // in seconds
        bool loops = false;
    };
    static int hashOf(std::string_view name);  // the same in every run and version

    /// Layer -1 means the first layer that has the state. Without a time, a state that is already playing just goes
    /// on.
    void play(std::string_view state, int layer = -1, std::optional<float> time = {}) {
        play(hashOf(state), layer, time);
    }
    void play(int hash, int layer = -1, std::optional<float> time = {});
    void crossFade(std::string_view state, float seconds, int layer = -1, float time = 0);
    bool has(std::string_view state, int layer = -1) const { return find(hashOf(state), layer).first >= 0; }
    State present(int layer = 0) const;
    State next(int layer = 0) const;  // during a cross-fade, the state that is fading in

    int layerCount() const { return int(layers.size()); }
    float layerWeight(int layer) const;
    void setLayerWeight(int layer, float weight);
    float lengthOf(std::string_view clip) const;  // in seconds, by the clip's name; 0 if no state has it

    // Set parameters while the animator is on: switching it on restores the authored values. An unknown one is a
    // warning.
    void setFloat(std::string_view parameter, float value);
    void setInt(std::string_view parameter, int value);
    void setBool(std::string_view parameter, bool value);
    void setTrigger(std::string_view parameter, bool on = true);  // stays on until a transition has used it
    float floatOf(std::string_view parameter) const;
    int intOf(std::string_view parameter) const;
    bool boolOf(std::string_view parameter) const;

    // Can be called by name from data
    void playState(std::string state) { play(state); }
    void trigger(std::string parameter) { setTrigger(parameter); }

    /// Advances by this many seconds now and shows the result; 0 just shows what was last asked for.
    void step(float seconds);
    /// The latest state or clip of the layer has not played to its end once yet.
    bool isInFirstRun(int layer) const;
    /// Jumps to that end, with all events on the way.
    void endFirstRun(int layer);

    // Clips without a controller. When one ends, it releases what it has changed (None), stays (Hold) or starts
    // again (Loop). With `part`, it moves only that object and its children.
    enum class Wrap { None, Hold, Loop };
    void play(AnimationClip& clip, Wrap wrap, float fadeSeconds = 0, int layer = 0, SceneObject* part = nullptr);
    void show(AnimationClip& clip, float time, int layer = 0);  // freezes it there, from 0 to 1
    void stop(const AnimationClip& clip);                       // everything keeps its current pose
    bool isPlaying(const AnimationClip& clip) const;
    void prepare(AnimationClip& clip);  // looks up what the clip changes, before it begins
    void forgetClips();                 // drops those lookups; clips that are playing repeat them

    /// Raised with the state's name, once the cross-fade to the next state is complete.
    Event<const std::string&> onStateLeft;

    void onEnabled() override;
    void onAfterFrame() override;

private:
    using Run = AnimationLayer::Run;
    struct Told {
        std::string text;
        Argument argument;
        bool isExit;
    };

    void begin();
    std::pair<int, int> find(int hash, int layer) const;  // layer and state
    const AnimationController::State* stateAt(int layer, int state) const;
    State describe(const Run* run, int layer) const;
    const AnimationLayer& layerAt(int layer) const;  // an empty one if there is none
    Run runOf(int layer, int state, double time) const;
    void start(int layer, Run run, float fadeSeconds);
    void tellExit(int layer, int state);
    double* parameter(std::string_view name, AnimationController::Kind kind);
    double parameterValue(std::string_view name, AnimationController::Kind kind) const;

    void advance(float seconds, int64_t frame);
    bool follow(const AnimationController::Layer& from, int layer);
    bool follow(const std::vector<AnimationController::Transition>& transitions, int layer);
    void pose();
    void tell();

    HIDDEN_FIELD(Ref<AnimationController>, controller);
    std::vector<double> values;  // of the parameters, in order
    std::vector<AnimationLayer> layers;
    AnimationPose shown;
    std::vector<Told> told;  // events to raise once the pose is applied
};

}
