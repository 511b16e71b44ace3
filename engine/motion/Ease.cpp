/*
 * Turns the elapsed fraction of a change into its completed fraction. eased() answers three cases
 * directly and splits the others into a family and a direction by their place in the enumeration.
 * So in() needs only the In curve: Out runs it backwards, and InOut joins two half-size copies.
 */
#include "engine/motion/Ease.h"

#include <algorithm>
#include <cmath>

namespace Engine {

namespace {

constexpr float pi = 3.14159265358979f;

/// The groups of three in Ease, in its order. Each is defined by its In form.
enum class Family { Sine, Quad, Cubic, Quart, Quint, Expo, Circ, Back, Bounce };

float bounce(float t) {  // falls and bounces three times, each time lower
    constexpr float part = 2.75f;
    const auto arch = [t](float middle, float low) {
        // The factor is part squared, so neighbouring arches meet at exactly 1: at t = 1 / part
        // the second gives 0.25 + 0.75.
        return 7.5625f * (t - middle / part) * (t - middle / part) + low;
    };
    if (t < 1 / part) return arch(0, 0);
    if (t < 2 / part) return arch(1.5f, 0.75f);
    if (t < 2.5f / part) return arch(2.25f, 0.9375f);
    return arch(2.625f, 0.984375f);
}

float in(Family family, float t, float overshoot) {
    switch (family) {
        case Family::Sine:
            return t >= 1 ? 1 : 1 - std::cos(t * pi / 2);
        case Family::Quad:
            return t * t;
        case Family::Cubic:
            return t * t * t;
        case Family::Quart:
            return t * t * t * t;
        case Family::Quint:
            return t * t * t * t * t;
        case Family::Expo:
            return t <= 0 ? 0 : std::exp2(10 * (t - 1));
        case Family::Circ:
            return 1 - std::sqrt(std::max(0.0f, 1 - t * t));
        case Family::Back:
            return t * t * ((overshoot + 1) * t - overshoot);
        case Family::Bounce:
            return 1 - bounce(1 - t);
    }
    return t;
}

float flash(float t, float times) {
    const int count = std::max(1, int(std::lround(times)));
    // The cap keeps t = 1 in the last leg. Odd legs run back, so an even count ends at 0 and an
    // odd one at 1.
    const int present = std::min(int(t * count), count - 1);
    const float part = t * count - present;
    const float way = present % 2 ? 1 - part : part;
    return way * (2 - way);
}

}

float eased(Ease ease, float t, float overshoot) {
    if (ease == Ease::OutQuad) return t * (2 - t);  // a shortcut for the usual one
    if (ease == Ease::Linear) return t;
    if (ease == Ease::OutFlash) return flash(t, overshoot);
    // InOutCubic is 8 places after InSine: 8 / 3 gives family 2, Cubic, and the remainder 2 picks
    // the InOut form.
    const int place = int(ease) - int(Ease::InSine);
    const Family family = Family(place / 3);
    switch (place % 3) {
        case 0:
            return in(family, t, overshoot);
        case 1:
            return 1 - in(family, 1 - t, overshoot);
        default:
            if (family == Family::Back) overshoot *= 1.525f;  // makes it overshoot as far as the one-sided forms
            return t < 0.5f ? in(family, 2 * t, overshoot) / 2 : 1 - in(family, 2 - 2 * t, overshoot) / 2;
    }
}

}
