#pragma once
#include "engine/motion/AnimationClip.h"

namespace Engine {

/// A condition of a transition: "Speed > 0.1", "Door == 2", "IsOpen", "not IsOpen" or the name of a trigger.
struct AnimationCondition {
    std::string parameter, test;  // the test is "", "not", "<", "<=", ">", ">=", "==" or "!="
    float value = 0;
    bool holds(double present) const;
};
template <>
struct ValueText<AnimationCondition> {
    static bool read(AnimationCondition& to, const Json& from, Reader& reader);
};

/// The states of an animator, and when it goes from one to another:
///
///     {"class": "AnimationController",
///      "parameters": [{"name": "Speed", "kind": "Float"}, {"name": "Wave", "kind": "Trigger"}],
///      "layers": [{"states": [
///          {"name": "idle", "clip": "figure/idle",
///           "transitions": [{"to": "walk", "when": ["Speed > 0.1"], "seconds": 0.1}]},
///          {"name": "walk", "clip": "figure/walk", "transitions": [{"to": "idle", "when": ["Speed <= 0.1"]}]},
///          {"name": "wave", "clip": "figure/wave", "transitions": [{"to": "idle", "after": 1}]}],
///        "transitions": [{"to": "wave", "when": ["Wave"]}]}]}
///
/// A layer begins in its first state. The layer's own transitions apply in every state.
class AnimationController : public Asset {
public:
    OBJECT_CLASS(AnimationController)

    INNER_ENUMERATION(Kind, Float, Int, Bool, Trigger)

    struct Parameter {
        FIELD(std::string, name);
        FIELD(Kind, kind, Kind::Float);
        FIELD(float, value, 0);  // the initial value; 1 for a Bool that is true
    };
    struct Transition {  // needs a condition or an `after`, else it is never taken
        FIELD(std::string, to);
        FIELD(std::vector<AnimationCondition>, when);  // all must hold
        FIELD(float, after, -1);                       // minimum number of runs of the clip; below 0 for none
        FIELD(float, seconds, 0);                      // of the cross-fade
    };
    struct State {
        FIELD(std::string, name);
        FIELD(Ref<AnimationClip>, clip);
        FIELD(float, speed, 1);
        FIELD(std::vector<Transition>, transitions);
    };
    struct Layer {
        FIELD(std::string, name);
        FIELD(float, weight, 1);  // how far it overrides the layers before it
        FIELD(std::vector<State>, states);
        FIELD(std::vector<Transition>, transitions);
    };

    FIELD(std::vector<Parameter>, parameters);
    FIELD(std::vector<Layer>, layers);
    FIELD(bool, tellsExits, true);  // whether its animators report when a state is left

    void finish() override;  // warns of transitions that lead nowhere
};

}
