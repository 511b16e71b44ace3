// The values that a tween gives to what it changes.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/motion/TweenNode.h"

namespace Engine::Detail {

namespace {

constexpr float pi = std::numbers::pi_v<float>;

/// A pseudo-random number from -1 to 1, fixed for a seed and a place.
float scatter(uint32_t seed, uint32_t place) {
    // Unsigned numbers wrap on overflow, so the same seed and place give the same bits everywhere.
    uint32_t x = seed * 0x9e3779b9u + place * 0x85ebca6bu;
    x = (x ^ (x >> 16)) * 0x7feb352du;
    x = (x ^ (x >> 15)) * 0x846ca68bu;
    return float((x ^ (x >> 16)) >> 8) / float(1 << 23) - 1;
}

}

/// Turns a speed into a length, by the way from `from`.
void TweenNode::measure() {
    if (!std::exchange(isSpeed, false)) return;
    float squares = 0;
    for (int i = 0; i < target.value.parts; ++i) {
        // `change` still holds the goal here unless the tween is relative. From (0, 0) to (3, 4)
        // the way is 5, which a speed of 10 covers in 0.5 seconds.
        const float way = change[i] - (isRelative ? 0 : from[i]);
        squares += way * way;
    }
    length = length > 0 ? std::sqrt(squares) / length : 0;
}

void TweenNode::begin() {
    phase = Phase::Waiting;
    if (target.value.get) target.value.get(target.self, from);
    // Has to come after `from` is read and before the loop below, which turns `change` into a
    // distance; measure() would otherwise subtract `from` twice.
    measure();
    // Endless rounds without length would keep total() infinite, so one has to do.
    if (length <= 0 && rounds == Tween::endless) rounds = 1;
    for (int i = 0; i < target.value.parts; ++i) {
        if (!isRelative) change[i] -= from[i];
        // From 10 to 350, the change of 340 loses one full turn and becomes -20.
        if (isShortest && !isRelative) change[i] -= 360 * std::nearbyint(change[i] / 360);
    }
}

float TweenNode::progress(float part) const {
    return curve.isEmpty() ? eased(easing, part, overshoot) : curve.at(part);
}

/// Moves smoothly from swing to swing. Each goes roughly the opposite way of the one before, and the ends are at rest.
void TweenNode::shake(float done, float* to) const {
    const auto& [shape, swings, randomness, fades, seed] = swing;
    const int parts = target.value.parts;
    const int directions = int(std::count_if(change, change + parts, [](float c) { return c != 0; }));
    // With a single direction the angle starts at 0, so that the cosine gives the full swing along
    // it.
    const float start = directions > 1 ? scatter(seed, 0) * pi : 0;
    const auto offset = [&](int number, int i) {
        if (number == 0 || number == swings) return 0.0f;
        const float left = fades ? 1 - float(number) / swings : 1;
        // Half a turn per swing, give or take up to `randomness` degrees. Without randomness, in
        // one direction and with 10 fading swings, swing 1 reaches -0.9 of the change and swing 2
        // reaches 0.8.
        const float angle = start + (180 * number + scatter(seed, number) * randomness) * pi / 180;
        return change[i] * left * (i == 1 && directions > 1 ? std::sin(angle) : std::cos(angle));
    };
    // When `done` is 1, the product equals `swings`; the clamp keeps it in the last swing, whose
    // end is at rest.
    const int present = std::clamp(int(done * swings), 0, swings - 1);
    const float t = clamp01(done * swings - present);
    for (int i = 0; i < parts; ++i)
        to[i] = from[i] + lerp(offset(present, i), offset(present + 1, i), t * t * (3 - 2 * t));
}

void TweenNode::value(float done, float earlier, float* to) const {
    const auto line = [&] {
        // `earlier` counts whole ways already gone, so after 2 rounds that add up, half of the
        // third is 2.5 times the change.
        for (int i = 0; i < 4; ++i) to[i] = from[i] + change[i] * (done + earlier);
    };
    const float part = done * float(swing.count);
    switch (swing.shape) {
        case Swing::Shape::Line:
            line();
            break;
        case Swing::Shape::Jump: {
            line();
            const float hop = part - std::floor(part);
            // With 2 hops, a quarter of the way is the middle of the first: `hop` is 0.5 and the
            // full `strength` is added.
            to[target.value.parts > 1 ? 1 : 0] += swing.strength * 4 * hop * (1 - hop);
            break;
        }
        case Swing::Shape::Punch: {
            const float way = std::sin(part * pi) * (1 - done);
            // With a count of 3 and `done` at 0.5, the sine is -1 and the fading halves it. A
            // strength of 0.4 then leaves -0.2 of the change.
            for (int i = 0; i < 4; ++i) to[i] = from[i] + change[i] * way * (way < 0 ? swing.strength : 1);
            break;
        }
        case Swing::Shape::Shake:
            shake(done, to);
            break;
    }
    if (isSnapped)
        for (int i = 0; i < target.value.parts; ++i) to[i] = std::nearbyint(to[i]);
}

/// Times are in seconds since the start of the first round. From the end on, it is the end of the last round.
TweenNode::Moment TweenNode::momentAt(double at) const {
    if (at < 0) return {0, 0};
    const int64_t present = length > 0 ? int64_t(at / length) : rounds;
    // The end of the last round belongs to it, not to a round after it, so a yoyo keeps its
    // direction there.
    if (rounds != Tween::endless && present >= rounds) return {rounds - 1, 1};
    return {present, length > 0 ? float((at - double(length) * present) / length) : 1};
}

void TweenNode::place(double at, float earlier) {
    if (!target.value.set || phase == Phase::Replaced) return;
    if (std::exchange(phase, Phase::Changing) == Phase::Waiting && !property.empty()) replaceOthers();
    auto [present, part] = momentAt(at);
    // Turned round before the easing, so a way back retraces the way there exactly.
    if (loop == Tween::Loop::Yoyo && present % 2) part = 1 - part;
    if (loop == Tween::Loop::Incremental) earlier += float(present);
    // A straight way fills four numbers however many parts the target has, so the buffer can't be
    // smaller.
    float to[4];
    value(progress(part), earlier, to);
    target.value.set(target.self, to);
}

}
