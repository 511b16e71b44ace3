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
    for (int i = 0; i < parts; ++i) {
        const float way = change[i] - (isRelative ? 0 : from[i]);
        squares += way * way;
    }
    length = length > 0 ? std::sqrt(squares) / length : 0;
}

void TweenNode::begin() {
    phase = Phase::Waiting;
    if (get) get(self, from);
    measure();
    if (length <= 0 && rounds == Tween::endless) rounds = 1;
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
    if (at < 0) return {0, 0};
    const int64_t present = length > 0 ? int64_t(at / length) : rounds;
    if (rounds != Tween::endless && present >= rounds) return {rounds - 1, 1};
    return {present, length > 0 ? float((at - double(length) * present) / length) : 1};
}

void TweenNode::place(double at) {
    if (!set || phase == Phase::Replaced) return;
    if (std::exchange(phase, Phase::Changing) == Phase::Waiting && !property.empty()) replaceOthers();
    auto [present, part] = momentAt(at);
    if (loop == Tween::Loop::Yoyo && present % 2) part = 1 - part;
    const float earlier = base + (loop == Tween::Loop::Incremental ? float(present) : 0);
    float to[4];
    value(progress(part), earlier, to);
    set(self, to);
}

}
