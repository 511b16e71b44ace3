/*
 * Reads a transition's condition from its text, tests it against a parameter's present value, and
 * warns of transitions that name a missing state or parameter. Animator::follow() asks holds() for
 * each condition with the value it keeps for the parameter.
 */
#include "engine/motion/AnimationController.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Split.h"

namespace Engine {

bool AnimationCondition::holds(double present) const {
    if (test.empty()) return present != 0;
    if (test == "not") return present == 0;
    if (test == "<") return present < value;
    if (test == "<=") return present <= value;
    if (test == ">") return present > value;
    if (test == ">=") return present >= value;
    // read() lets only "==" and "!=" get this far. For "!=" the comparison has to be false: 3
    // against 2 gives false == false, which holds.
    return (float(present) == value) == (test == "==");
}

bool ValueText<AnimationCondition>::read(AnimationCondition& to, const Json& from, Reader&) {
    if (!from.is_string()) return false;
    std::string_view text = trimmed(from.get_ref<const std::string&>());
    to = {};
    if (text.starts_with("not ")) {
        to.test = "not";
        text = trimmed(text.substr(4));
    } else if (const size_t at = text.find_first_of("<>=!"); at != text.npos) {
        const size_t end = text.find_first_not_of("<>=!", at);
        to.test = text.substr(at, end - at);
        const auto value = end == text.npos ? std::nullopt : numberOfText<float>(text.substr(end));
        const auto tests = {"<", "<=", ">", ">=", "==", "!="};
        if (!value || std::ranges::find(tests, to.test) == tests.end()) return false;
        to.value = *value;
        text = trimmed(text.substr(0, at));
    }
    to.parameter = text;
    // Something like "> 1" has no parameter and is refused.
    return !text.empty();
}

void AnimationController::finish() {
    const auto expect = [this](const auto& list, const std::string& name, const char* what) {
        if (std::ranges::none_of(list, [&](const auto& one) { return one.name == name; }))
            Log::warning(address() + ": a transition names the " + what + " \"" + name +
                         "\", which does not exist");
    };
    const auto check = [&](const Layer& layer, const std::vector<Transition>& transitions) {
        for (const Transition& transition : transitions) {
            // Only states of the same layer count. The transition stays in the list, but
            // Animator::follow() passes over it.
            expect(layer.states, transition.to, "state");
            for (const AnimationCondition& condition : transition.when)
                expect(parameters, condition.parameter, "parameter");
        }
    };
    for (const Layer& layer : layers) {
        check(layer, layer.transitions);
        for (const State& state : layer.states) check(layer, state.transitions);
    }
}

}
