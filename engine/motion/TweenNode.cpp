/*
 * Takes a tween or a whole sequence through its life. step() lets the delay pass, begins the tween
 * and hands each new position to seek(), which shows a value or lets `steps` move the tweens of a
 * sequence; at the end, finish() tells those who wait and then the callback. Setters and callbacks
 * may change the node in the middle of this. supersede() therefore raises `turn`, and the code
 * that called them compares it before it goes on.
 */
#include "engine/motion/TweenNode.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/frame/Time.h"

namespace Engine::Detail {

using Time::tolerance;

// ---- State

std::optional<bool> TweenNode::isLost() const {
    if (change.target.object.isLost() || owner.isLost()) return true;
    if (steps) return steps->areLost();
    return change.target.object ? std::optional(false) : std::nullopt;
}

/// A step has its place in its sequence.
bool TweenNode::hasEnded() const {
    // A sequence moves its steps by seek(), not by finish(), so a step's own `state` doesn't show
    // that it is over.
    return sequence ? sequence->hasEnded() || sequence->steps->isPassed(*this) : state == State::Ended;
}

bool TweenNode::isPlaying() const {
    return !hasEnded() && (sequence ? sequence->isPlaying() : state == State::Playing);
}

// ---- Time

void TweenNode::step(double seconds) {
    const double next = position + seconds;
    // During the delay only the position moves. The start value is read when the delay is over, so
    // changes made until then count.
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
    // Set before seek(), because a setter in there may call supersede(), which has to be able to
    // reset it. It stops short of the end so that the last step comes through here and finishes
    // the tween.
    if (isPlain) plainUntil = length - tolerance;
    seek(std::max(next, 0.0), true);
}

void TweenNode::begin() {
    phase = Phase::Waiting;
    change.begin();
    measure();
    // An endless tween has an infinite total() even when its rounds take no time, so it could not
    // end. One round ends at once.
    if (length <= 0 && rounds == Tween::endless) rounds = 1;
}

void TweenNode::measure() {
    // A way of 6 at a speed of 2 takes 3 seconds. Clearing the flag makes further calls harmless,
    // as a sequence measures its tweens when they are added and begin() does so again.
    if (std::exchange(isSpeed, false)) length = length > 0 ? change.distance() / length : 0;
}

bool TweenNode::seek(double to, bool calls) {
    const uint32_t before = turn;
    if (!hasBegun()) begin();
    const double from = std::exchange(position, to);
    if (steps) return steps->seek(from, to, calls);
    show();
    return turn == before;
}

/// From the end on, it is the end of the last round.
TweenNode::Moment TweenNode::momentAt(double position) const {
    if (position < 0) return {0, 0};
    const int64_t round = length > 0 ? int64_t(position / length) : rounds;
    // With 3 rounds of 2 seconds, 5 gives round 2 and part 0.5, while 6 would be round 3 and
    // becomes the end of round 2.
    if (rounds != Tween::endless && round >= rounds) return {rounds - 1, 1};
    return {round, length > 0 ? float((position - double(length) * round) / length) : 1};
}

// ---- Its value

Vector4 TweenNode::valueAt(double position) const {
    const auto [round, part] = momentAt(position);
    return change.at(isBackwards(round) ? 1 - part : part, loop == Tween::Loop::Incremental ? float(round) : 0);
}

/// Gives the target its value for the present position.
void TweenNode::show() {
    if (!change.target.value.set || phase == Phase::Replaced) return;
    // Others are replaced at the first value after waiting, not when the tween is made, so they
    // keep running during its delay.
    if (std::exchange(phase, Phase::Changing) == Phase::Waiting && !property.empty()) replaceOthers();
    const Vector4 value = valueAt(position);
    change.target.value.set(change.target.self, &value.x);
}

bool TweenNode::addsUp() const {
    return loop == Tween::Loop::Incremental || (sequence && sequence->addsUp());
}

/// Begins at the present value; backwards, it ends there.
void TweenNode::carryOn(bool forwards) {
    if (!hasBegun() || steps) return;
    // For a way from 0 to 10 whose target now stands at 10, `from` moves by 10 and the next round
    // goes from 10 to 20.
    change.from += change.present() - valueAt(forwards ? beforeStart : total());
}

void TweenNode::putBack() {
    if (steps) return steps->putBack();
    if (!hasBegun() || isOrphan()) return;
    // show() would do nothing for a replaced tween. It also leaves the phase at Changing, so
    // Waiting is set once more afterwards, and the next start replaces others again.
    phase = Phase::Waiting;
    change.from = change.first;
    position = beforeStart;
    show();
    phase = Phase::Waiting;
}

// ---- Control

void TweenNode::supersede() {
    ++turn;
    plainUntil = never;
    if (steps) steps->each(&TweenNode::supersede);
}

bool TweenNode::restart(State next) {
    if (sequence) return false;
    supersede();
    // Read after supersede(), so that a difference means that a setter called by putBack() has
    // changed the tween.
    const uint32_t before = turn;
    putBack();
    if (turn != before) return false;
    if (steps) steps->arm();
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
    if (steps ? steps->complete() : seek(total(), true)) finish();
}

void TweenNode::finish() {
    const uint32_t before = turn;
    // Set before the callbacks, which may restart the tween. `turn` then differs, and the node
    // isn't killed.
    state = State::Ended;
    tellEnd();
    if (turn == before && !kept) kill();
}

// ---- Callbacks

/// It can't call itself, whatever it does to its tween.
void TweenNode::run(std::function<void()>& callback) {
    if (!callback) return;
    // While it runs, the member is empty, and the local copy keeps the function alive even if the
    // member is given a new one. That new one stays; otherwise the old one returns, also after a
    // logged exception.
    auto running = std::exchange(callback, nullptr);
    try {
        running();
    } catch (const std::exception& error) {
        Log::error(error.what());
    }
    if (!callback) callback = std::move(running);
}

void TweenNode::tellEnd() {
    tellWaiting(Outcome::Done);
    run(end);
}

void TweenNode::tellWaiting(Outcome outcome) {
    for (TweenWait* wait = std::exchange(waits, nullptr); wait; wait = wait->next) wait->outcome = outcome;
}

}
