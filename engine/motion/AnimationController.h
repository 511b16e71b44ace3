#pragma once
#include "engine/motion/AnimationClip.h"

namespace Engine {

/// What has to hold before a state follows: "Speed > 0.1", "Door == 2", "IsOpen", "not IsOpen" or the name of a
/// trigger.
struct AnimationCondition {
    std::string parameter, test;  // the test is "", "not", "<", "<=", ">", ">=", "==" or "!="
    float value = 0;
    bool holds(double present) const;
};
template <>
struct ValueText<AnimationCondition> {
    static bool read(AnimationCondition& to, const Json& from, Reader& reader);
};

/// What an animator can do and when it does it:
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
/// A layer begins with its first state. Its own transitions hold in whatever state it is.
class AnimationController : public Asset {
public:
    OBJECT_CLASS(AnimationController)

    INNER_ENUMERATION(Kind, Float, Int, Bool, Trigger)

    struct Parameter {
        FIELD(std::string, name);
        FIELD(Kind, kind, Kind::Float);
        FIELD(float, value, 0);  // at the beginning; 1 for a Bool that is true
    };
    struct Transition {
        FIELD(std::string, to);
        FIELD(std::vector<AnimationCondition>, when);  // all of them
        FIELD(float, after, -1);                       // not before so many runs of the clip; below 0 at any time
        FIELD(float, seconds, 0);                      // in which one state fades into the other
    };
    struct State {
        FIELD(std::string, name);
        FIELD(Ref<AnimationClip>, clip);
        FIELD(float, speed, 1);
        FIELD(std::vector<Transition>, transitions);
    };
    struct Layer {
        FIELD(std::string, name);
        FIELD(float, weight, 1);  // how far it covers the layers before it
        FIELD(std::vector<State>, states);
        FIELD(std::vector<Transition>, transitions);
    };

    FIELD(std::vector<Parameter>, parameters);
    FIELD(std::vector<Layer>, layers);
    FIELD(bool, tellsExits, true);  // whether its animators say when a state is left

    void finish() override;  // names what leads nowhere
};

}
