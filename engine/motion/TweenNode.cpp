#include "engine/motion/TweenNode.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/frame/Time.h"

namespace Engine::Detail {

namespace {

using Place = TweenNode::Step::Place;
using Time::tolerance;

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

}

// ---- Time

void TweenNode::countObjects(int& living, int& lost) const {
    if (change.target.object.isLost() || owner.isLost())
        ++lost;
    else if (change.target.object)
        ++living;
    for (const Step& step : steps)
        if (const TweenNode* child = of(step.tween)) child->countObjects(living, lost);
}

bool TweenNode::isOrphan() const {
    if (change.target.object.isLost() || owner.isLost()) return true;
    if (!isSequence) return false;
    int living = 0, lost = 0;
    countObjects(living, lost);
    return lost && !living;
}

/// A step has its place in its sequence.
bool TweenNode::hasEnded() const {
    if (!sequence) return state == State::Ended;
    const auto isOwn = [this](const Step& step) { return of(step.tween) == this; };
    const auto own = std::ranges::find_if(sequence->steps, isOwn);
    return sequence->hasEnded() || (own != sequence->steps.end() && own->place == Place::Passed);
}

bool TweenNode::isPlaying() const {
    return !hasEnded() && (sequence ? sequence->isPlaying() : state == State::Playing);
}

void TweenNode::step(double seconds) {
    const double next = position + seconds;
    if (next < -tolerance) {
        position = next;
        return;
    }
    if (isOrphan()) return kill();
    if (!hasBegun()) begin();
    if (next + tolerance >= total()) {
        if (seek(total(), true)) finish();
        return;
    }
    const bool isPlain = change.isStraight() && phase != Phase::Replaced && rounds == 1 && !owner && !unscaled;
    if (isPlain) plainUntil = length - tolerance;
    seek(std::max(next, 0.0), true);
}

void TweenNode::begin() {
    phase = Phase::Waiting;
    change.begin();
    measure();
    if (length <= 0 && rounds == Tween::endless) rounds = 1;
}

/// Turns a speed into a length.
void TweenNode::measure() {
    if (std::exchange(isSpeed, false)) length = length > 0 ? change.distance() / length : 0;
}

/// From the end on, it is the end of the last round.
TweenNode::Moment TweenNode::momentAt(double at) const {
    if (at < 0) return {0, 0};
    const int64_t round = length > 0 ? int64_t(at / length) : rounds;
    if (rounds != Tween::endless && round >= rounds) return {rounds - 1, 1};
    return {round, length > 0 ? float((at - double(length) * round) / length) : 1};
}

Vector4 TweenNode::valueAt(double at) const {
    const auto [round, part] = momentAt(at);
    return change.at(isBackwards(round) ? 1 - part : part, loop == Tween::Loop::Incremental ? float(round) : 0);
}

/// Gives the target its value for the present position.
void TweenNode::show() {
    if (!change.target.value.set || phase == Phase::Replaced) return;
    if (std::exchange(phase, Phase::Changing) == Phase::Waiting && !property.empty()) replaceOthers();
    const Vector4 value = valueAt(position);
    change.target.value.set(change.target.self, &value.x);
}

/// Goes there from the present position. False if a callback changed the tween meanwhile.
bool TweenNode::seek(double to, bool calls) {
    const uint32_t before = turn;
    if (!hasBegun()) begin();
    const double from = std::exchange(position, to);
    if (!isSequence) {
        show();
        return turn == before;
    }
    int64_t round = momentAt(from).round;
    const int64_t goal = momentAt(to).round;
    float at = timeInRound(from);
    while (round != goal) {
        const bool on = round < goal;
        const float end = isBackwards(round) == on ? 0 : length;
        if (!travel(at, end, calls && on)) return false;
        round += on ? 1 : -1;
        at = isBackwards(round) == on ? length : 0;
        if (loop == Tween::Loop::Restart && !travel(end, at, false)) return false;
        if (loop == Tween::Loop::Incremental) arm(on ? Place::Before : Place::Passed);
    }
    return travel(at, timeInRound(to), calls);
}

// ---- The steps of a sequence

/// Seconds from the start of the first step.
float TweenNode::timeInRound(double at) const {
    if (at < 0) return beforeStart;
    const auto [round, part] = momentAt(at);
    return clamp01(change.progress(isBackwards(round) ? 1 - part : part)) * length;
}

/// Moves the steps within a round. Callbacks run only when time goes forward.
bool TweenNode::travel(float from, float to, bool calls) {
    const uint32_t before = turn;
    const bool forwards = to >= from;
    for (size_t i = 0; i < steps.size(); ++i) {
        Step& step = steps[forwards ? i : steps.size() - 1 - i];
        if (forwards && step.at > to + tolerance) break;
        if (step.place == (forwards ? Place::Passed : Place::Before)) continue;

        TweenNode* child = of(step.tween);
        const float lasts = child ? float(child->total()) : 0;
        const bool ends = to - step.at + tolerance >= lasts;
        if (!forwards && ends && to > step.at) continue;  // still past its end
        const Place last = std::exchange(step.place, forwards && ends ? Place::Passed : Place::Inside);
        if (!forwards && to <= step.at) step.place = Place::Before;
        if (child && !child->isOrphan()) {
            if (last != Place::Inside && addsUp()) child->carryOn(forwards);
            const float inside = ends ? lasts : std::max(to - step.at, 0.0f);
            child->seek(step.place == Place::Before ? beforeStart : inside, calls);
            if (turn != before) return false;
            if (forwards && ends && calls && of(step.tween)) child->tellEnd();
        } else if (forwards && calls) {
            run(step.call);
        }
        if (turn != before) return false;
    }
    return true;
}

/// Whether each round goes on from where the last one has ended.
bool TweenNode::addsUp() const {
    return loop == Tween::Loop::Incremental || (sequence && sequence->addsUp());
}

/// Begins at the present value; backwards, it ends there.
void TweenNode::carryOn(bool forwards) {
    if (!hasBegun() || isSequence) return;
    const Vector4 now = change.present(), then = valueAt(forwards ? beforeStart : total());
    change.from += now - then;
}

/// Marks all steps as not yet reached, or as passed, without changing any values.
void TweenNode::arm(Step::Place place) {
    for (Step& step : steps) {
        step.place = place;
        TweenNode* child = of(step.tween);
        if (!child) continue;
        child->position = place == Place::Before ? beforeStart : child->total();
        child->arm(place);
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
    if (!isSequence && hasBegun() && !isOrphan()) {
        phase = Phase::Waiting;
        change.from = change.first;
        position = beforeStart;
        show();
        phase = Phase::Waiting;
    }
    const uint32_t before = turn;
    for (size_t i = steps.size(); i-- > 0 && turn == before;)
        if (TweenNode* child = of(steps[i].tween)) child->putBack();
}

bool TweenNode::restart(State next) {
    if (sequence) return false;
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
    if (sequence || rounds == Tween::endless || (state != State::Playing && state != State::Paused)) return;
    if (isOrphan()) return kill();
    supersede();
    if (!hasBegun()) begin();
    // Callbacks come once, however many rounds are left. So only those that add up are gone through, in silence.
    int64_t left = isSequence ? rounds - 1 - momentAt(position).round : 0;
    if (loop == Tween::Loop::Yoyo) left -= left % 2;
    position = std::max(position, 0.0) + double(length) * double(left);
    if (!seek(total(), true)) return;
    for (; loop == Tween::Loop::Incremental && left > 0; --left) {
        arm(Place::Before);
        if (!travel(0, length, false)) return;
    }
    finish();
}

void TweenNode::finish() {
    const uint32_t before = turn;
    state = State::Ended;
    tellEnd();
    if (turn == before && !kept) kill();
}

void TweenNode::tellEnd() {
    tellWaiting(Outcome::Done);
    run(end);
}

void TweenNode::tellWaiting(Outcome outcome) {
    for (TweenWait* wait = std::exchange(waits, nullptr); wait; wait = wait->next) wait->outcome = outcome;
}

// ---- Filling a sequence

bool TweenNode::isOpen() const {
    if (isSequence && !hasBegun() && !sequence) return true;
    Log::warning("A sequence can only be filled before it starts");
    return false;
}

void TweenNode::add(Step step) {
    steps.insert(std::ranges::upper_bound(steps, step.at, {}, &Step::at), std::move(step));
}

/// A step begins where those before it leave the value that it changes.
void TweenNode::foreseeStart(TweenNode& child) const {
    TweenChange& next = child.change;
    next.from = next.present();
    for (const Step& step : steps) {
        const TweenNode* one = step.at <= lastAt ? of(step.tween) : nullptr;
        if (!one || one->change.target.self != next.target.self) continue;
        if (one->change.target.value.get != next.target.value.get) continue;
        const TweenChange::Swing::Shape shape = one->change.swing.shape;
        const bool returns = shape == TweenChange::Swing::Shape::Punch ||
                             shape == TweenChange::Swing::Shape::Shake ||
                             (one->loop == Tween::Loop::Yoyo && one->rounds % 2 == 0);
        for (int i = 0; i < next.target.value.parts && !returns; ++i)
            next.from[i] = one->change.way[i] + (one->change.isRelative ? next.from[i] : 0);
    }
}

void TweenNode::add(float at, Tween tween) {
    TweenNode* child = of(tween);
    if (!child || !isOpen()) return;
    if (child == this || child->sequence || child->hasBegun()) {
        Log::warning("A sequence takes only tweens that have not started, each once");
        return;
    }
    lastAt = at + child->startDelay;
    if (child->isSpeed && child->change.target.value.get && !child->isOrphan()) foreseeStart(*child);
    child->measure();
    if (child->rounds == Tween::endless) child->rounds = 1;  // otherwise the sequence would never end
    child->sequence = this;
    child->position = beforeStart;
    add(Step{lastAt, tween, nullptr});
    length = std::max(length, lastAt + float(child->total()));
}

void TweenNode::add(std::function<void()> call) {
    if (isOpen()) add(Step{length, {}, std::move(call)});
}

}
