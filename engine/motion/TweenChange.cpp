/*
 * Works out which value a tweened property has after a given part of the time. begin() has to come
 * first: it reads the present value into `from` and turns the goal in `way` into a distance. at()
 * then eases the time, goes that share of the way and adds the hops, punches or shakes that
 * `swing` asks for. The result goes back to the caller, which hands it to the target.
 */
#include "engine/motion/TweenChange.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Engine::Detail {

namespace {

constexpr float pi = std::numbers::pi_v<float>;

/// A pseudo-random number from -1 to 1, fixed for a seed and a place.
float scatter(uint32_t seed, uint32_t place) {
    uint32_t x = seed * 0x9e3779b9u + place * 0x85ebca6bu;
    x = (x ^ (x >> 16)) * 0x7feb352du;
    x = (x ^ (x >> 15)) * 0x846ca68bu;
    // The shift leaves 24 bits, which a float holds exactly, so the quotient runs from 0 to just
    // below 2.
    return float((x ^ (x >> 16)) >> 8) / float(1 << 23) - 1;
}

}

Vector4 TweenChange::present() const {
    Vector4 value(0);
    if (target.value.get) target.value.get(target.self, &value.x);
    return value;
}

void TweenChange::begin() {
    from = first = present();
    for (int i = 0; i < target.value.parts; ++i) way[i] = wayOf(i);
    // `way` is a distance now, and wayOf() must not subtract `from` a second time.
    isRelative = true;  // from now on
}

float TweenChange::wayOf(int part) const {
    if (isRelative) return way[part];
    const float whole = way[part] - from[part];
    // Takes off full turns: from 350 to 10, `whole` is -340, the nearest number of turns is -1,
    // and 20 degrees remain.
    return isShortest ? whole - 360 * std::nearbyint(whole / 360) : whole;
}

float TweenChange::distance() const {
    float squares = 0;
    for (int i = 0; i < target.value.parts; ++i) squares += wayOf(i) * wayOf(i);
    return std::sqrt(squares);
}

/// Moves smoothly from swing to swing. Each goes roughly the opposite way of the one before, and the ends are at rest.
Vector4 TweenChange::shaken(float done) const {
    const auto& [shape, swings, randomness, fades, seed] = swing;
    const int parts = target.value.parts;
    const int directions = int(std::count_if(&way.x, &way.x + parts, [](float w) { return w != 0; }));
    const float start = directions > 1 ? scatter(seed, 0) * pi : 0;
    const auto offset = [&](int number, int i) {
        if (number == 0 || number == swings) return 0.0f;
        const float left = fades ? 1 - float(number) / swings : 1;
        const float angle = start + (180 * number + scatter(seed, number) * randomness) * pi / 180;
        return way[i] * left * (i == 1 && directions > 1 ? std::sin(angle) : std::cos(angle));
    };
    // At the end, 10 swings give 10, which is clamped to 9; `t` is then 1 and the last swing is
    // complete.
    const int present = std::clamp(int(done * swings), 0, swings - 1);
    const float t = clamp01(done * swings - present);
    Vector4 value = from;
    for (int i = 0; i < parts; ++i)
        value[i] += lerp(offset(present, i), offset(present + 1, i), t * t * (3 - 2 * t));
    return value;
}

Vector4 TweenChange::at(float time, float rounds) const {
    const float done = progress(time), part = done * float(swing.count);
    Vector4 value = from + way * (done + rounds);
    switch (swing.shape) {
        case Swing::Shape::Line:
            break;
        case Swing::Shape::Jump: {
            const float hop = part - std::floor(part);
            // The parabola peaks at 1 when `hop` is 0.5, so `strength` is the height itself.
            value[target.value.parts > 1 ? 1 : 0] += swing.strength * 4 * hop * (1 - hop);
            break;
        }
        case Swing::Shape::Punch: {
            const float ways = std::sin(part * pi) * (1 - done);
            // Starts again from `from`, so earlier rounds add nothing to a punch.
            value = from + way * (ways < 0 ? ways * swing.strength : ways);
            break;
        }
        case Swing::Shape::Shake:
            value = shaken(done);
            break;
    }
    if (isSnapped)
        for (int i = 0; i < 4; ++i) value[i] = std::nearbyint(value[i]);
    return value;
}

}
