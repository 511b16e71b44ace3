/*
 * Turns an animator's parameters, layer weights and states into text, and sets them again from it.
 * Save writes parameters in the controller's order and layers by number, so show finds the owner
 * of a value by its index alone. If the controller is saved too, Load finds and sets it first and
 * calls show from the callback; otherwise it calls show at once. onEnabled sets the default
 * parameters unless there is loaded data.
 */
#include "vekworks/save/remember/RememberAnimator.h"

#include <cmath>

#include "engine/core/ClassOf.h"
#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/motion/Animator.h"
#include "vekworks/save/remember/FindAsset.h"

namespace Vek {

using Engine::AnimationController;
using Engine::numberOfText;
using Engine::textOfNumber;

/// Each time, because the animator begins anew, too.
void RememberAnimator::onEnabled() {
    Remember::onEnabled();
    auto* animator = get<Engine::Animator>();
    const AnimationController* controller = animator ? animator->controller() : nullptr;
    // Loaded data goes before the defaults, which would otherwise overwrite restored parameters.
    if (!controller || LoadedData() || !setDefaultParameterValues) return;
    // Defaults belong to parameters by index: with three parameters and two defaults, the third
    // parameter keeps its value.
    for (size_t i = 0; i < std::min(controller->parameters.size(), defaultAnimParameters.size()); ++i) {
        const auto& [name, kind, value] = controller->parameters[i];
        const DefaultAnimParameter& wanted = defaultAnimParameters[i];
        if (kind == AnimationController::Kind::Float) animator->setFloat(name, wanted.floatValue);
        if (kind == AnimationController::Kind::Int) animator->setInt(name, wanted.intValue);
        if (kind == AnimationController::Kind::Bool) animator->setBool(name, wanted.intValue == 1);
    }
}

namespace {

std::string valueOf(const Engine::Animator& animator, const AnimationController::Parameter& parameter) {
    switch (parameter.kind) {
        case AnimationController::Kind::Float:
            return textOfNumber(animator.floatOf(parameter.name));
        case AnimationController::Kind::Int:
            return textOfNumber(animator.intOf(parameter.name));
        case AnimationController::Kind::Bool:
            return animator.boolOf(parameter.name) ? "1" : "0";
        // Other kinds have no value to save but still take a place, so that the values after them
        // keep their index.
        default:
            return "0";
    }
}

// Kinds other than these three are skipped, so the "0" that valueOf writes for them has no effect.
// Text that is empty or can't be read as the number wanted leaves the parameter as it is.
void setValue(Engine::Animator& animator, const AnimationController::Parameter& parameter, std::string_view text) {
    if (text.empty()) return;
    if (parameter.kind == AnimationController::Kind::Bool) animator.setBool(parameter.name, text == "1");
    if (parameter.kind == AnimationController::Kind::Float)
        if (const auto value = numberOfText<float>(text)) animator.setFloat(parameter.name, *value);
    if (parameter.kind == AnimationController::Kind::Int)
        if (const auto value = numberOfText<int>(text)) animator.setInt(parameter.name, *value);
}

void show(Engine::Animator& animator, const AnimatorData& data) {
    if (!animator.controller()) return;
    const auto& parameters = animator.controller()->parameters;
    const auto values = Engine::split(data.parameterData.text(), '|');
    for (size_t i = 0; i < std::min(parameters.size(), values.size()); ++i)
        setValue(animator, parameters[i], values[i]);

    const auto weights = Engine::split(data.layerWeightData.text(), '|');
    // The first layer has no saved weight, so weights[0] is for layer 1. Weights beyond the
    // animator's layers are dropped.
    for (size_t i = 0; i < weights.size() && int(i) + 1 < animator.layerCount(); ++i)
        if (const auto weight = numberOfText<float>(weights[i])) animator.setLayerWeight(int(i) + 1, *weight);

    const auto states = Engine::split(data.stateData.text(), '|');
    for (size_t i = 0; i < states.size() && int(i) < animator.layerCount(); ++i) {
        const auto parts = Engine::split(states[i], ',');
        // Skips pieces that aren't a hash and a time, but i still counts them, so later states
        // stay on their own layers.
        if (parts.size() != 2) continue;
        const auto hash = numberOfText<int>(parts[0]);
        const auto time = numberOfText<float>(parts[1]);
        if (hash && time) animator.play(*hash, int(i), *time);
    }
}

}

void RememberAnimator::Save(AnimatorData& data) {
    const auto* animator = get<Engine::Animator>();
    const AnimationController* controller = animator ? animator->controller() : nullptr;
    if (!controller) return;
    if (saveController) data.controllerID = AssetLoader::GetAssetInstanceID(controller);
    std::string values, weights, states;
    for (const auto& parameter : controller->parameters) values += valueOf(*animator, parameter) + "|";
    for (int layer = 0; layer < animator->layerCount(); ++layer) {
        if (layer) weights += textOfNumber(animator->layerWeight(layer)) + "|";
        const Engine::Animator::State next = animator->next(layer);
        // During a transition, the state that it leads to is saved, not the one being left. An
        // empty name means that there is no next state.
        const Engine::Animator::State state = next.name.empty() ? animator->present(layer) : next;
        double time = state.time;
        // Keeps the time between 0 and 1 once it has run past the end: 2.25 becomes 0.25 if the
        // state loops, and 1, its end, if it doesn't.
        if (time > 1) time = state.loops ? time - std::floor(time) : 1;
        states += textOfNumber(state.hash) + "," + textOfNumber(float(time)) + "|";
    }
    data.parameterData = values;
    data.layerWeightData = weights;
    data.stateData = states;
}

void RememberAnimator::Load(const AnimatorData& data) {
    auto* animator = get<Engine::Animator>();
    if (!animator) return;
    if (!saveController || data.controllerID.empty()) return show(*animator, data);
    // The callback may run after Load has returned, so it holds its own copy of the data and
    // fetches the animator again.
    findAsset<AnimationController>(*this, data.controllerID, [this, data](AnimationController* controller) {
        auto* own = get<Engine::Animator>();
        if (!own) return;
        if (controller) own->setController(controller);
        // Must follow setController, because show matches values to the parameters of the
        // controller then in use. If none was found, that is the animator's present one.
        show(*own, data);
    });
}

}
