#include "engine/motion/TweenNode.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/Log.h"
#include "engine/frame/Time.h"

namespace Engine::Detail {

namespace {

using Place = TweenNode::Step::Place;
using Time::tolerance;
constexpr float pi = std::numbers::pi_v<float>;

/// Runs a callback. It can't call itself, whatever it does to its tween.
void run(std::function<void()>& call) {
    if (!call) return;
    auto running = std::exchange(call, nullptr);
    try {
        running();
    } catch (const std::exception& error) {
        Log::error(error.what());
    }
    if (!call) call = std::move(running);
}

/// A pseudo-random number from -1 to 1, fixed for a seed and a place.
float scatter(uint32_t seed, uint32_t place) {
    uint32_t x = seed * 0x9e3779b9u + place * 0x85ebca6bu;
    x = (x ^ (x >> 16)) * 0x7feb352du;
    x = (x ^ (x >> 15)) * 0x846ca68bu;
    return float((x ^ (x >> 16)) >> 8) / float(1 << 23) - 1;
}

}

// ---- Values

void TweenNode::measure() {
    if (!std::exchange(isSpeed, false)) return;
    float present[4] = {};
    if (!isRelative && get) get(self, present);
    float distance = 0;
    for (int i = 0; i < parts; ++i) distance += (change[i] - present[i]) * (change[i] - present[i]);
    length = length > 0 ? std::sqrt(distance) / length : 0;
}

void TweenNode::begin() {
    begun = true;
    measure();
    if (length <= 0 && rounds == Tween::endless) rounds = 1;
    if (get) get(self, from);
    for (int i = 0; i < parts; ++i) {
        if (!isRelative) change[i] -= from[i];
        if (isShortest && !isRelative) change[i] -= 360 * std::nearbyint(change[i] / 360);
    }
    perLength = 1 / length;
}

float TweenNode::progress(float part) const {
    return curve.isEmpty() ? eased(easing, part, overshoot) : curve.at(part);
}

/// Moves smoothly from swing to swing. Each goes roughly the opposite way of the one before, and the ends are at rest.
void TweenNode::shake(float done, float* to) const {
    const int directions = int(std::count_if(change, change + parts, [](float c) { return c != 0; }));
    const float start = directions > 1 ? scatter(seed, 0) * pi : 0;
    const auto offset = [&](int swing, int i) {
        if (swing == 0 || swing == swings) return 0.0f;
        const float left = fades ? 1 - float(swing) / swings : 1;
        const float angle = start + (180 * swing + scatter(seed, swing) * strength) * pi / 180;
        return change[i] * left * (i == 1 && directions > 1 ? std::sin(angle) : std::cos(angle));
    };
    const int present = std::clamp(int(done * swings), 0, swings - 1);
    const float t = clamp01(done * swings - present);
    for (int i = 0; i < parts; ++i)
        to[i] = from[i] + lerp(offset(present, i), offset(present + 1, i), t * t * (3 - 2 * t));
}

void TweenNode::value(float done, float earlier, float* to) const {
    const auto line = [&] {
        for (int i = 0; i < 4; ++i) to[i] = from[i] + change[i] * (done + earlier);
    };
    switch (shape) {
        case Shape::Line:
            line();
            break;
        case Shape::Jump: {
            line();
            const float hop = done * swings - std::floor(done * swings);
            to[parts > 1 ? 1 : 0] += strength * 4 * hop * (1 - hop);
            break;
        }
        case Shape::Punch: {
            const float swing = std::sin(done * swings * pi) * (1 - done);
            for (int i = 0; i < 4; ++i) to[i] = from[i] + change[i] * swing * (swing < 0 ? strength : 1);
            break;
        }
        case Shape::Shake:
            shake(done, to);
            break;
    }
    if (isSnapped)
        for (int i = 0; i < parts; ++i) to[i] = std::nearbyint(to[i]);
}

/// Times are in seconds since the start of the first round. From the end on, it is the end of the last round.
TweenNode::Moment TweenNode::momentAt(double at) const {
    const int64_t present = length > 0 ? int64_t(at / length) : rounds;
    if (rounds != Tween::endless && present >= rounds) return {rounds - 1, 1};
    return {present, length > 0 ? float((at - double(length) * present) / length) : 1};
}

void TweenNode::place(double at) {
    if (!set) return;
    auto [present, part] = momentAt(at);
    if (loop == Tween::Loop::Yoyo && present % 2) part = 1 - part;
    const float earlier = base + (loop == Tween::Loop::Incremental ? float(present) : 0);
    float to[4];
    value(progress(part), earlier, to);
    set(self, to);
}

// ---- Time

void TweenNode::countObjects(int& living, int& lost) const {
    if (object.isLost() || owner.isLost())
        ++lost;
    else if (object)
        ++living;
    for (const Step& step : steps)
        if (const TweenNode* child = of(step.tween)) child->countObjects(living, lost);
}

bool TweenNode::isOrphan() const {
    if (object.isLost() || owner.isLost()) return true;
    if (!isSequence) return false;
    int living = 0, lost = 0;
    countObjects(living, lost);
    return lost && !living;
}

void TweenNode::step(double seconds) {
    position += seconds;
    if (position < -tolerance) return;
    if (isOrphan()) return kill();
    if (!begun) begin();
    const double end = total();
    if (position + tolerance < end)
        keepOn();
    else if (seek(end, true))
        finish();
}

void TweenNode::keepOn() {
    const bool isPlain =
        set && rounds == 1 && shape == Shape::Line && curve.isEmpty() && !isSnapped && !owner && !unscaled;
    if (isPlain) plainUntil = length - tolerance;
    seek(std::max(position, 0.0), true);
}

/// False if a callback changed the tween meanwhile.
bool TweenNode::seek(double at, bool calls) {
    const uint32_t before = turn;
    if (!begun) begin();
    if (!isSequence) {
        place(at);
        return turn == before;
    }
    const auto [goal, part] = momentAt(at);
    const auto isBackwards = [this] { return loop == Tween::Loop::Yoyo && round % 2; };
    while (round != goal) {
        const bool on = round < goal;
        if (!travel(isBackwards() == on ? 0 : length, calls && on)) return false;
        round += on ? 1 : -1;
        if (loop == Tween::Loop::Restart && !travel(on ? 0 : length, false)) return false;
        if (loop == Tween::Loop::Incremental) arm(on ? Place::Before : Place::Passed);
    }
    return travel(clamp01(progress(isBackwards() ? 1 - part : part)) * length, calls);
}

/// Moves a sequence to a time within the current round. Callbacks run only when time goes forward.
bool TweenNode::travel(float to, bool calls) {
    const uint32_t before = turn;
    const float earlier = base * rounds + (loop == Tween::Loop::Incremental ? float(round) : 0);
    const bool forwards = to >= reached;
    reached = to;
    for (size_t i = 0; i < steps.size(); ++i) {
        Step& step = steps[forwards ? i : steps.size() - 1 - i];
        if (forwards && step.at > to + tolerance) break;
        if (step.place == (forwards ? Place::Passed : Place::Before)) continue;

        TweenNode* child = of(step.tween);
        const float lasts = child ? float(child->total()) : 0;
        const bool ends = to - step.at + tolerance >= lasts;
        if (!forwards && ends && to > step.at) continue;  // still past its end
        step.place = Place::Inside;
        if (forwards && ends) step.place = Place::Passed;
        if (!forwards && to <= step.at) step.place = Place::Before;
        if (child && !child->isOrphan()) {
            child->base = earlier;
            child->seek(ends ? lasts : std::max(0.0f, to - step.at), calls);
            if (turn != before) return false;
            if (forwards && ends && calls && of(step.tween)) run(child->end);
        } else if (forwards && calls) {
            run(step.call);
        }
        if (turn != before) return false;
    }
    return true;
}

/// Marks all steps as not yet reached, or as passed, without changing any values.
void TweenNode::arm(Step::Place place) {
    reached = place == Place::Before ? 0 : length;
    for (Step& step : steps) {
        step.place = place;
        if (TweenNode* child = of(step.tween); child && child->isSequence) {
            child->round = place == Place::Before ? 0 : child->rounds - 1;
            child->arm(place);
        }
    }
}

// ---- Control

void TweenNode::supersede() {
    ++turn;
    plainUntil = never;
    for (const Step& step : steps)
        if (TweenNode* child = of(step.tween)) child->supersede();
}

/// Restores the start values of all steps that had begun, in reverse order.
void TweenNode::putBack() {
    round = 0;
    if (!isSequence && begun && !isOrphan()) place(0);
    const uint32_t before = turn;
    for (size_t i = steps.size(); i-- > 0 && turn == before;)
        if (TweenNode* child = of(steps[i].tween)) {
            child->base = base * rounds;
            child->putBack();
        }
}

bool TweenNode::restart(State next) {
    if (nested) return false;
    supersede();
    const uint32_t before = turn;
    putBack();
    if (turn != before) return false;
    arm(Place::Before);
    position = -startDelay;
    state = next;
    since = Time::frame();
    return true;
}

void TweenNode::complete() {
    if (nested || rounds == Tween::endless || (state != State::Playing && state != State::Paused)) return;
    if (isOrphan()) return kill();
    supersede();
    if (!begun) begin();
    if (isSequence) {  // goes to its end once, however many rounds are left
        const bool yoyo = loop == Tween::Loop::Yoyo, isBackwards = yoyo && round % 2,
                   endsAtStart = yoyo && rounds % 2 == 0;
        if (!(isBackwards && endsAtStart) && !travel(length, true)) return;
        if (endsAtStart && !travel(0, false)) return;
        if (loop == Tween::Loop::Incremental && round < rounds - 1) arm(Place::Before);
        round = rounds - 1;
        if (!endsAtStart && !travel(length, false)) return;
    } else if (!seek(total(), true)) {
        return;
    }
    finish();
}

void TweenNode::finish() {
    const uint32_t before = turn;
    position = total();
    state = State::Ended;
    tellWaiting(Outcome::Done);
    run(end);
    if (turn == before && !kept) kill();
}

void TweenNode::tellWaiting(Outcome outcome) {
    for (TweenWait* wait = std::exchange(waits, nullptr); wait; wait = wait->next) wait->outcome = outcome;
}

// ---- Filling a sequence

bool TweenNode::isOpen() const {
    if (isSequence && !begun && !nested) return true;
    Log::warning("A sequence can only be filled before it starts");
    return false;
}

void TweenNode::add(Step step) {
    steps.insert(std::ranges::upper_bound(steps, step.at, {}, &Step::at), std::move(step));
}

void TweenNode::add(float at, Tween tween) {
    TweenNode* child = of(tween);
    if (!child || !isOpen()) return;
    if (child == this || child->nested || child->begun) {
        Log::warning("A sequence takes only tweens that have not started, each once");
        return;
    }
    child->measure();
    if (child->rounds == Tween::endless) child->rounds = 1;  // otherwise the sequence would never end
    child->nested = true;
    lastAt = at + child->startDelay;
    add(Step{lastAt, tween, nullptr});
    length = std::max(length, lastAt + float(child->total()));
}

void TweenNode::add(std::function<void()> call) {
    if (isOpen()) add(Step{length, {}, std::move(call)});
}

}
