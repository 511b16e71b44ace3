/*
 * Plays an object's animation, either the states of a controller or clips given directly, both as
 * runs on the same layers. Once a frame, advance() moves the layers on, poses the object, follows
 * at most one transition per layer, poses again if one was taken, and only then raises the events.
 * Events and exits gather in `told` on the way, so that listeners can't disturb the layers while
 * they are being walked. Parameters live in `values`, in the order of the controller's list, and
 * are filled by begin().
 */
#include "engine/motion/Animator.h"

#include <algorithm>

#include "engine/core/Hash.h"
#include "engine/core/Log.h"
#include "engine/frame/Time.h"
#include "engine/scene/Guarded.h"

namespace Engine {

using Controller = AnimationController;
using Time::tolerance;

// States are found by this number; find() compares it with the hash of each name.
int Animator::hashOf(std::string_view name) {
    return int(hash32(name));
}

// ---- The controller

void Animator::onEnabled() {
    begin();
    // Shows the first state at once instead of after the next frame.
    pose();
}

void Animator::setController(Controller* controller) {
    controller_ = controller;
    // If it is inactive, onEnabled() begins the new controller later.
    if (isActive()) {
        begin();
        pose();
    }
}

// Starts from nothing: clips played directly, parameter changes and events not yet told are
// dropped too.
void Animator::begin() {
    const Controller* data = controller();
    values.clear();
    layers.clear();
    told.clear();
    shown.forget();
    if (!data) return;
    for (const auto& parameter : data->parameters) values.push_back(parameter.value);
    for (const auto& layer : data->layers) {
        layers.emplace_back().weight = layer.weight;
        // The run is set directly, so there is no fade and no exit to tell. A layer without states
        // stays empty but keeps its place, so that the indices match the controller's.
        if (!layer.states.empty()) layers.back().runs = {runOf(int(layers.size()) - 1, 0, 0)};
    }
}

const Controller::State* Animator::stateAt(int layer, int state) const {
    const Controller* data = controller();
    // Runs of plain clips have the state -1, and play() can add layers that the controller doesn't
    // have. Both give null.
    if (state < 0 || !data || layer >= int(data->layers.size())) return nullptr;
    const auto& states = data->layers[layer].states;
    return state < int(states.size()) ? &states[state] : nullptr;
}

std::pair<int, int> Animator::find(int hash, int layer) const {
    if (const Controller* data = controller())
        for (int i = 0; i < int(data->layers.size()); ++i) {
            // A negative layer searches all of them, and the first match wins.
            if (layer >= 0 && i != layer) continue;
            const auto& states = data->layers[i].states;
            for (int state = 0; state < int(states.size()); ++state)
                if (hashOf(states[state].name) == hash) return {i, state};
        }
    return {-1, -1};
}

float Animator::lengthOf(std::string_view clip) const {
    if (const Controller* data = controller())
        for (const auto& layer : data->layers)
            for (const auto& state : layer.states)
                if (state.clip && state.clip->name() == clip) return state.clip->seconds();
    return 0;
}

// ---- Parameters

double* Animator::parameter(std::string_view name, Controller::Kind kind) {
    const Controller* data = controller();
    // The kind has to match as well: a Float can't be set as an Int, and trying to gives the
    // warning.
    for (size_t i = 0; data && i < data->parameters.size(); ++i)
        if (data->parameters[i].name == name && data->parameters[i].kind == kind)
            return i < values.size() ? &values[i] : nullptr;  // as authored until it is switched on
    Log::warning(object().path() + ": the animator has no such parameter \"" + std::string(name) + "\"");
    return nullptr;
}

double Animator::parameterValue(std::string_view name, Controller::Kind kind) const {
    const double* value = const_cast<Animator*>(this)->parameter(name, kind);
    // 0 also stands for a parameter that is missing or not yet filled in by begin().
    return value ? *value : 0;
}

void Animator::setFloat(std::string_view name, float value) {
    if (double* present = parameter(name, Controller::Kind::Float)) *present = value;
}
void Animator::setInt(std::string_view name, int value) {
    // A double holds each int exactly, so all kinds can share one list.
    if (double* present = parameter(name, Controller::Kind::Int)) *present = value;
}
void Animator::setBool(std::string_view name, bool value) {
    if (double* present = parameter(name, Controller::Kind::Bool)) *present = value;
}
void Animator::setTrigger(std::string_view name, bool on) {
    // A trigger stays on until a transition that names it is taken, or until it is set to false.
    if (double* present = parameter(name, Controller::Kind::Trigger)) *present = on;
}
float Animator::floatOf(std::string_view name) const {
    return float(parameterValue(name, Controller::Kind::Float));
}
int Animator::intOf(std::string_view name) const {
    return int(parameterValue(name, Controller::Kind::Int));
}
bool Animator::boolOf(std::string_view name) const {
    return parameterValue(name, Controller::Kind::Bool) != 0;
}

// ---- States

Animator::Run Animator::runOf(int layer, int state, double time) const {
    Run run;
    run.state = state;
    if (const Controller::State* data = stateAt(layer, state)) {
        run.clip = data->clip;
        run.loops = data->clip && data->clip->loops;
        run.speed = data->speed;
    }
    // Both times are equal, so that starting in the middle of a clip causes no root motion.
    run.time = run.before = time;
    run.since = Time::frame();
    return run;
}

void Animator::tellExit(int layer, int state) {
    const Controller::State* left = stateAt(layer, state);
    // Only noted here; tell() raises it later. A state of -1 gives null, so callers can pass on
    // what the layer returned.
    if (left && controller()->tellsExits) told.push_back({left->name, {}, true});
}

void Animator::start(int layer, Run run, float fadeSeconds) {
    // Layers above the first can fade in over those below even when they are empty. On an empty
    // first layer a run is there at once.
    tellExit(layer, layers[layer].start(std::move(run), fadeSeconds, layer > 0));
}

void Animator::play(int hash, int layer, std::optional<float> time) {
    const auto [found, state] = find(hash, layer);
    if (found < 0 || found >= int(layers.size())) return;
    auto& runs = layers[found].runs;
    // Without a time, a state that is already the latest isn't begun again; only its fade is cut
    // short. The runs it covers are removed by the next advance().
    if (!time && !runs.empty() && runs.back().state == state) {
        runs.back().faded = 1;
        return;
    }
    start(found, runOf(found, state, time.value_or(0)), 0);
}

void Animator::crossFade(std::string_view name, float seconds, int layer, float time) {
    const auto [found, state] = find(hashOf(name), layer);
    // Unlike play(), this begins the state anew even if it is already the latest.
    if (found >= 0 && found < int(layers.size())) start(found, runOf(found, state, time), seconds);
}

Animator::State Animator::describe(const Run* run, int layer) const {
    const Controller::State* state = run ? stateAt(layer, run->state) : nullptr;
    if (!state) return {};
    return {state->name, hashOf(state->name), run->time, run->clip ? run->clip->seconds() : 0, run->loops};
}

const AnimationLayer& Animator::layerAt(int layer) const {
    // Stands in for a layer that doesn't exist, so that the callers get null runs without
    // checking.
    static const AnimationLayer none;
    return layer >= 0 && layer < int(layers.size()) ? layers[layer] : none;
}

Animator::State Animator::present(int layer) const {
    return describe(layerAt(layer).there(), layer);
}
Animator::State Animator::next(int layer) const {
    // Once a run is alone, it is the present one and there is no next.
    return layerAt(layer).alone() ? State{} : describe(layerAt(layer).latest(), layer);
}

float Animator::layerWeight(int layer) const {
    return layer >= 0 && layer < int(layers.size()) ? layers[layer].weight : 0;
}
void Animator::setLayerWeight(int layer, float weight) {
    // The weight of layer 0 is kept, but pose() always shows that layer in full.
    if (layer >= 0 && layer < int(layers.size())) layers[layer].weight = clamp01(weight);
}

// ---- Clips without a controller

void Animator::play(AnimationClip& clip, Wrap wrap, float fadeSeconds, int layer, SceneObject* part) {
    layer = std::max(layer, 0);
    // Layers are added as needed, so this also works without a controller. The run has no state,
    // so only the layer's own transitions can replace it.
    if (layer >= int(layers.size())) layers.resize(layer + 1);
    Run run;
    run.clip = &clip;
    run.part = part;
    run.loops = wrap == Wrap::Loop;
    run.ends = wrap == Wrap::None;
    run.since = Time::frame();
    start(layer, std::move(run), fadeSeconds);
}

void Animator::show(AnimationClip& clip, float time, int layer) {
    // Hold, because a looping clip would show its start at time 1. Without a fade, the new run is
    // certain to be the last one.
    play(clip, Wrap::Hold, 0, layer);
    Run& run = layers[std::max(layer, 0)].runs.back();
    run.time = run.before = time;
    // Keeps the clip at this moment; isPlaying() then says false.
    run.speed = 0;
    pose();
}

bool Animator::isPlaying(const AnimationClip& clip) const {
    const auto plays = [&](const Run& run) {
        return run.clip == &clip && run.speed != 0 && (run.loops || run.time < 1);
    };
    return isActive() && std::ranges::any_of(layers, [&](const AnimationLayer& layer) {
               return std::ranges::any_of(layer.runs, plays);
           });
}

void Animator::stop(const AnimationClip& clip) {
    // No exit is told, and the object keeps its look until the next pose().
    for (AnimationLayer& layer : layers) layer.stop(clip);
}

void Animator::prepare(AnimationClip& clip) {
    // Looks everything up ahead of time, so that the first pose needn't, and warnings come now.
    shown.prepare(object(), clip);
}
void Animator::forgetClips() {
    shown.forget();
}

// ---- Time

void Animator::onAfterFrame() {
    advance(unscaled ? Time::unscaledDelta() : Time::delta(), Time::frame());
}
void Animator::step(float seconds) {
    // With -1 as the frame, a run that began just now advances too.
    advance(seconds, -1);
}

bool Animator::isInFirstRun(int layer) const {
    const Run* run = layerAt(layer).latest();
    // The product of the speeds must be above 0, or the end would never be reached; endFirstRun()
    // also divides by it.
    return run && run->time + tolerance < 1 && speed * run->speed > 0 && isActive();
}

void Animator::endFirstRun(int layer) {
    if (!isInFirstRun(layer)) return;
    const Run& run = *layerAt(layer).latest();
    // At 0.25 of a 2 s clip with a speed of 1.5, 0.75 * 2 / 1.5 = 1 s is left. This is a full
    // step, so events are told and transitions followed.
    step(float((1 - run.time) * run.seconds() / (speed * run.speed)));
}

void Animator::advance(float seconds, int64_t frame) {
    const AnimationLayer::Tell tellCue = [this](const AnimationClip::Cue& cue) {
        told.push_back({cue.operation, cue.argument, false});
    };
    for (int i = 0; i < int(layers.size()); ++i) {
        layers[i].advance(seconds, speed, frame, tellCue);
        // Has to follow the layer's advance(), as that is where a fade becomes complete.
        tellExit(i, layers[i].endCovered());
    }
    pose();  // show the end of a state before the next one begins
    // Runs that end are removed only after their last moment has been posed, and not while another
    // one is fading in.
    for (AnimationLayer& layer : layers)
        if (const Run* run = layer.alone(); run && run->ends && run->time >= 1) layer.runs.clear();
    const Controller* data = controller();
    bool changes = false;
    // Layers beyond the controller's hold only plain clips and have no transitions.
    for (int i = 0; data && i < int(std::min(layers.size(), data->layers.size())); ++i)
        if (follow(data->layers[i], i)) changes = true;
    if (changes) pose();
    tell();
}

bool Animator::follow(const Controller::Layer& from, int layer) {
    // The layer's own transitions come first and apply even during a fade. Those of a state have
    // to wait until it is alone.
    if (follow(from.transitions, layer)) return true;
    const Run* run = layers[layer].alone();
    const Controller::State* state = run ? stateAt(layer, run->state) : nullptr;
    return state && follow(state->transitions, layer);
}

bool Animator::follow(const std::vector<Controller::Transition>& transitions, int layer) {
    const auto& parameters = controller()->parameters;
    const auto indexOf = [&](const AnimationCondition& condition) {
        // An unknown parameter gives the size of the list, which the test against `values` below
        // turns into a condition that never holds.
        size_t i = 0;
        while (i < parameters.size() && parameters[i].name != condition.parameter) ++i;
        return i;
    };
    const Run *present = layers[layer].there(), *last = layers[layer].latest();
    constexpr float rounding = 1e-5f;
    for (const Controller::Transition& transition : transitions) {
        // The rounding lets a run at 0.999995 pass for an `after` of 1. While the first run is
        // still fading in, no runs have been completed.
        if (transition.after >= 0 && (present ? present->time : 0) + rounding < transition.after) continue;
        if (transition.after < 0 && transition.when.empty()) continue;
        const bool holds = std::ranges::all_of(transition.when, [&](const auto& condition) {
            const size_t i = indexOf(condition);
            return i < values.size() && condition.holds(values[i]);
        });
        const auto [found, state] = holds ? find(hashOf(transition.to), layer) : std::pair(-1, -1);
        // Without the second test, a layer transition whose condition lasts would restart its
        // state in every frame. Triggers aren't used up by a transition passed over here.
        if (found < 0 || (last && state == last->state)) continue;
        for (const AnimationCondition& condition : transition.when)
            if (const size_t i = indexOf(condition); parameters[i].kind == Controller::Kind::Trigger) values[i] = 0;
        // This changes the runs that `present` and `last` point to, so neither may be used
        // afterwards.
        start(layer, runOf(layer, state, 0), transition.seconds);
        return true;
    }
    return false;
}

/// Raises the events last, since listeners may change or end anything here.
void Animator::tell() {
    if (told.empty()) return;
    // A listener may destroy the animator, so the loop checks this before each event.
    const Ref<Animator> self = this;
    std::vector<Told> present;
    // What listeners cause, such as the exit when they call play(), goes into the emptied list and
    // not into the one being walked.
    present.swap(told);
    for (const Told& one : present) {
        if (!self) return;
        if (one.isExit)
            onStateLeft.raise(one.text);
        else
            guarded(*this, [&](auto&) { object().call(one.text, one.argument); });
    }
}

void Animator::pose() {
    // addTo() also marks the times as shown, so a second pose() in the same frame doesn't add the
    // same root motion twice.
    for (size_t i = 0; i < layers.size(); ++i) layers[i].addTo(shown, object(), i == 0 ? 1 : layers[i].weight);
    shown.show(object(), rootMotion);
}

}
