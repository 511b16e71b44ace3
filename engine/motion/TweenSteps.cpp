/*
 * Holds the tweens and callbacks of a sequence in order of time and moves them along with it.
 * Adding a step fixes its start and may lengthen the sequence. seek() turns positions into times
 * within a round and crosses the rounds in between one by one, while travel() brings the steps to
 * where they belong at the new time. Each step remembers its `place` between calls, which is why
 * arm() has to reset it for a new start. After setters and callbacks, a changed `turn` of the
 * sequence ends the work.
 */
#include "engine/motion/TweenSteps.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/frame/Time.h"
#include "engine/motion/TweenNode.h"

namespace Engine::Detail {

using Time::tolerance;

namespace {
constexpr auto beforeStart = TweenNode::beforeStart;
}

// ---- Filling the sequence

void TweenSteps::add(Step step) {
    // Behind those with the same time, so steps that start together run in the order in which they
    // were added.
    steps.insert(std::ranges::upper_bound(steps, step.at, {}, &Step::at), std::move(step));
}

void TweenSteps::wait(float seconds) {
    sequence.length += seconds;
}

void TweenSteps::call(std::function<void()> call) {
    add({sequence.length, {}, std::move(call)});
}

void TweenSteps::append(Tween tween) {
    insert(sequence.length, tween);
}

void TweenSteps::insert(float at, Tween tween) {
    TweenNode* node = TweenNode::of(tween);
    if (!node) return;
    if (node == &sequence || node->sequence || node->hasBegun()) {
        Log::warning("A sequence takes only tweens that have not started, each once");
        return;
    }
    // The delay becomes part of the place: inserted at 2 with a delay of 0.5, the tween starts at
    // 2.5, and join() puts the next one there as well.
    lastAt = at + node->startDelay;
    // A speed needs the way to become a length, and the length is needed below, long before the
    // tween begins and reads its real start.
    if (node->isSpeed && node->change.target.value.get && !node->isOrphan()) foreseeStart(*node);
    node->measure();
    if (node->rounds == Tween::endless) node->rounds = 1;  // otherwise the sequence would never end
    node->sequence = &sequence;
    // At 0, a nested sequence would count as begun, and its steps at 0 would already be reached.
    node->position = beforeStart;
    add({lastAt, tween, nullptr});
    sequence.length = std::max(sequence.length, lastAt + float(node->total()));
}

/// A step begins where those before it leave the value that it changes.
void TweenSteps::foreseeStart(TweenNode& tween) const {
    TweenChange& next = tween.change;
    next.from = next.present();
    for (const Step& step : steps) {
        const TweenNode* one = step.at <= lastAt ? TweenNode::of(step.tween) : nullptr;
        if (!one || one->change.target.self != next.target.self) continue;
        if (one->change.target.value.get != next.target.value.get) continue;
        const TweenChange::Swing::Shape shape = one->change.swing.shape;
        // These end where they began, so they don't move the start of the next tween.
        const bool returns = shape == TweenChange::Swing::Shape::Punch ||
                             shape == TweenChange::Swing::Shape::Shake ||
                             (one->loop == Tween::Loop::Yoyo && one->rounds % 2 == 0);
        // `way` still holds the goal. From 0, a step to 10 and then a relative one by 5 make the
        // next tween start at 15.
        for (int i = 0; i < next.target.value.parts && !returns; ++i)
            next.from[i] = one->change.way[i] + (one->change.isRelative ? next.from[i] : 0);
    }
}

// ---- Moving through it

float TweenSteps::timeInRound(double at) const {
    if (at < 0) return beforeStart;
    const auto [round, part] = sequence.momentAt(at);
    // Some easings leave the range from 0 to 1 on their way, but a round has no steps outside its
    // length.
    return clamp01(sequence.change.progress(sequence.isBackwards(round) ? 1 - part : part)) * sequence.length;
}

bool TweenSteps::seek(double from, double to, bool calls) {
    const float length = sequence.length;
    int64_t round = sequence.momentAt(from).round;
    const int64_t goal = sequence.momentAt(to).round;
    float at = timeInRound(from);
    while (round != goal) {
        const bool on = round < goal;
        // Going on, a normal round ends at its length and a backwards one at 0; going back, it is
        // the other way round.
        const float end = sequence.isBackwards(round) == on ? 0 : length;
        if (!travel(at, end, calls && on)) return false;
        round += on ? 1 : -1;
        at = sequence.isBackwards(round) == on ? length : 0;
        // Goes back to the start of the round in silence, so that the steps restore their start
        // values before the next round.
        if (sequence.loop == Tween::Loop::Restart && !travel(end, at, false)) return false;
        // Here the values stay where they are and only the places are reset; carryOn() then lets
        // each step continue from there.
        if (sequence.loop == Tween::Loop::Incremental) arm(on ? Place::Before : Place::Passed);
    }
    return travel(at, timeInRound(to), calls);
}

/// Callbacks come once, however many rounds are left. So only those that add up are gone through, in silence.
bool TweenSteps::complete() {
    int64_t left = sequence.rounds - 1 - sequence.momentAt(sequence.position).round;
    // Skipping an even number of rounds keeps the direction.
    if (sequence.loop == Tween::Loop::Yoyo) left -= left % 2;
    // With 5 rounds of 2 seconds, 3 is in round 1, so 3 rounds are left and the position becomes
    // 9, in the last round. For a yoyo, 2 are skipped and it becomes 7.
    sequence.position = std::max(sequence.position, 0.0) + double(sequence.length) * double(left);
    if (!sequence.seek(sequence.total(), true)) return false;
    for (; sequence.loop == Tween::Loop::Incremental && left > 0; --left) {
        arm(Place::Before);
        if (!travel(0, sequence.length, false)) return false;
    }
    return true;
}

/// At its very start, a step has begun if time goes forwards.
TweenSteps::Place TweenSteps::Step::placeAt(float time, bool forwards) const {
    const float inside = time - at;
    if (forwards ? inside + tolerance < 0 : inside <= 0) return Place::Before;
    // A callback lasts 0 seconds, so going forwards it changes from Before to Passed without being
    // Inside.
    return inside + tolerance < lasts() ? Place::Inside : Place::Passed;
}

float TweenSteps::Step::lasts() const {
    const TweenNode* node = TweenNode::of(tween);
    return node ? float(node->total()) : 0;
}

/// Moves within a round. Callbacks run only when time goes forward.
bool TweenSteps::travel(float from, float to, bool calls) {
    const uint32_t before = sequence.turn;
    const bool forwards = to >= from;
    for (size_t i = 0; i < steps.size(); ++i) {
        // Backwards, the latest step is undone first, so that an earlier one for the same property
        // has the last word.
        Step& step = steps[forwards ? i : steps.size() - 1 - i];
        // Stored before anything is called, so that hasEnded() of the step is already right inside
        // a callback.
        const Place next = step.placeAt(to, forwards), last = std::exchange(step.place, next);
        // Nothing to do if the sequence stays on the same side of the step. A step that is jumped
        // over goes from Before to Passed and still gets its final value.
        if (next == last && next != Place::Inside) continue;
        TweenNode* tween = TweenNode::of(step.tween);
        if (tween && !tween->isOrphan()) {
            if (last != Place::Inside && sequence.addsUp()) tween->carryOn(forwards);
            const float inside = next == Place::Passed ? step.lasts() : std::max(to - step.at, 0.0f);
            tween->seek(next == Place::Before ? beforeStart : inside, calls);
            if (sequence.turn != before) return false;
            // Looked up again, as a setter may have killed this tween without touching the
            // sequence.
            if (next == Place::Passed && calls && TweenNode::of(step.tween)) tween->tellEnd();
        } else if (forwards && calls) {
            TweenNode::run(step.call);
        }
        if (sequence.turn != before) return false;
    }
    return true;
}

void TweenSteps::arm(Place place) {
    for (Step& step : steps) {
        step.place = place;
        TweenNode* tween = TweenNode::of(step.tween);
        if (!tween) continue;
        // The position has to agree with the place, because the next seek() of a nested sequence
        // starts from it.
        tween->position = place == Place::Before ? beforeStart : tween->total();
        if (tween->steps) tween->steps->arm(place);
    }
}

void TweenSteps::putBack() {
    const uint32_t before = sequence.turn;
    // With steps from 0 to 10 and from 10 to 20, the second puts back 10 and then the first puts
    // back 0.
    for (size_t i = steps.size(); i-- > 0 && sequence.turn == before;)
        if (TweenNode* tween = TweenNode::of(steps[i].tween)) tween->putBack();
}

// ---- Its tweens

void TweenSteps::each(void (TweenNode::*operation)()) const {
    for (const Step& step : steps)
        if (TweenNode* tween = TweenNode::of(step.tween)) (tween->*operation)();
}

bool TweenSteps::isPassed(const TweenNode& tween) const {
    return std::ranges::any_of(steps, [&](const Step& step) {
        return step.place == Place::Passed && TweenNode::of(step.tween) == &tween;
    });
}

std::optional<bool> TweenSteps::areLost() const {
    std::optional<bool> all;
    for (const Step& step : steps) {
        const TweenNode* tween = TweenNode::of(step.tween);
        const std::optional<bool> isLost = tween ? tween->isLost() : std::nullopt;
        // One target that still exists keeps the sequence going. Callbacks and killed tweens have
        // no say, and with nothing else the answer stays nullopt.
        if (isLost == false) return false;
        if (isLost) all = true;
    }
    return all;
}

}
