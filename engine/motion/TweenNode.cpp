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
    if (target.object.isLost() || owner.isLost())
        ++lost;
    else if (target.object)
        ++living;
    for (const Step& step : steps)
        if (const TweenNode* child = of(step.tween)) child->countObjects(living, lost);
}

bool TweenNode::isOrphan() const {
    if (target.object.isLost() || owner.isLost()) return true;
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
    position += seconds;
    if (position < -tolerance) return;
    if (isOrphan()) return kill();
    if (!hasBegun()) begin();
    const double end = total();
    if (position + tolerance < end)
        keepOn();
    else if (seek(end, true))
        finish();
}

void TweenNode::keepOn() {
    const bool isPlain = target.value.set && phase != Phase::Replaced && rounds == 1 &&
                         swing.shape == Swing::Shape::Line && curve.isEmpty() && !isSnapped && !owner && !unscaled;
    if (isPlain) plainUntil = length - tolerance;
    seek(std::max(position, 0.0), true);
}

/// False if a callback changed the tween meanwhile.
bool TweenNode::seek(double at, bool calls, float earlier) {
    const uint32_t before = turn;
    if (!hasBegun()) begin();
    if (!isSequence) {
        place(at, earlier);
        return turn == before;
    }
    const auto [goal, part] = momentAt(at);
    const auto isBackwards = [this] { return loop == Tween::Loop::Yoyo && round % 2; };
    while (round != goal) {
        const bool on = round < goal;
        if (!travel(isBackwards() == on ? 0 : length, calls && on, earlier)) return false;
        round += on ? 1 : -1;
        if (loop == Tween::Loop::Restart && !travel(on ? 0 : length, false, earlier)) return false;
        if (loop == Tween::Loop::Incremental) arm(on ? Place::Before : Place::Passed);
    }
    return travel(at < 0 ? beforeStart : clamp01(progress(isBackwards() ? 1 - part : part)) * length, calls,
                  earlier);
}

/// Moves a sequence to a time within the current round. Callbacks run only when time goes forward.
bool TweenNode::travel(float to, bool calls, float earlier) {
    const uint32_t before = turn;
    earlier = earlier * float(rounds) + (loop == Tween::Loop::Incremental ? float(round) : 0);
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
        const bool isBefore = !forwards && to <= step.at;
        step.place = isBefore ? Place::Before : forwards && ends ? Place::Passed : Place::Inside;
        if (child && !child->isOrphan()) {
            child->seek(isBefore ? beforeStart : ends ? lasts : std::max(0.0f, to - step.at), calls, earlier);
            if (turn != before) return false;
            if (forwards && ends && calls && of(step.tween)) child->tellEnd();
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
    if (!isSequence && hasBegun() && !isOrphan()) {
        phase = Phase::Waiting;
        place(beforeStart, 0);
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
    if (isSequence) {  // one round is enough, or one there and back, however many are left
        const int64_t left = rounds - 1 - round;
        round += loop == Tween::Loop::Yoyo ? left - left % 2 : left;
    }
    if (!seek(total(), true)) return;
    if (isSequence && loop == Tween::Loop::Incremental) {  // the rounds left out add up in every step
        arm(Place::Before);
        if (!travel(length, false, 0)) return;
    }
    finish();
}

void TweenNode::finish() {
    const uint32_t before = turn;
    position = total();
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
    const TweenTarget& changed = child.target;
    changed.value.get(changed.self, child.from);
    for (const Step& step : steps) {
        const TweenNode* one = step.at <= lastAt ? of(step.tween) : nullptr;
        if (!one || one->target.self != changed.self || one->target.value.get != changed.value.get) continue;
        const bool returns = one->swing.shape == Swing::Shape::Punch || one->swing.shape == Swing::Shape::Shake ||
                             (one->loop == Tween::Loop::Yoyo && one->rounds % 2 == 0);
        for (int i = 0; i < changed.value.parts && !returns; ++i)
            child.from[i] = one->change[i] + (one->isRelative ? child.from[i] : 0);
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
    if (child->isSpeed && child->target.value.get && !child->isOrphan()) foreseeStart(*child);
    child->measure();
    if (child->rounds == Tween::endless) child->rounds = 1;  // otherwise the sequence would never end
    child->sequence = this;
    add(Step{lastAt, tween, nullptr});
    length = std::max(length, lastAt + float(child->total()));
}

void TweenNode::add(std::function<void()> call) {
    if (isOpen()) add(Step{length, {}, std::move(call)});
}

}
