#include "vekworks/character/Steps.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "engine/frame/Time.h"

namespace Vek {

namespace {

constexpr float worthAStep = 0.08f;  // in units; a shorter rest of the way isn't
constexpr float fastestChange = 6;   // of a step's length while it is made: so many times the length in a second

// Relative to a usual step
constexpr float shortest = 0.25f, longest = 1.25f;
constexpr float worthRunning = 1.45f;  // a runner walks a shorter way to the end

// While a step is made, its length changes only so far that the body stays about where it is between the feet: the whole is at
// least so many times what lies behind the body, or before it.
constexpr float timesGone = 1.6f, timesAhead = 1.8f;

constexpr float nearlyAStep = 1.1f;  // a way to the end that the present step covers

// The part of a running step in which no foot is on the ground
constexpr float leaves = 0.44f, lands = 0.66f;

}

void Steps::Begin() {
    count = 0;
    gone = length = 0;
}

void Steps::Advance(float way, std::optional<float> rest, bool isRunning, Usual lengths) {
    usual = lengths;
    const bool hasChanged = std::exchange(runs, isRunning) != isRunning;
    gone += way;
    if (length > 0 && gone >= length && rest.value_or(1) > worthAStep) {
        gone -= length;
        length = 0;
        ++count;
    }
    const bool isNew = hasChanged || length == 0;
    if (!IsNextStanding())
        Stretch(WantedLength(rest), isNew);
    else if (isNew)
        StretchBehind();
    isLast = rest && *rest + gone < length * nearlyAStep;
}

/// The foot ahead is still in the air, so it can land nearer or farther away.
void Steps::Stretch(float wanted, bool atOnce) {
    const float change = fastestChange * Engine::Time::delta();
    if (!atOnce) wanted = std::clamp(wanted, length * (1 - change), length * (1 + change));
    length = std::max(wanted, gone * timesGone);
}

/// The foot ahead stays where it is.
void Steps::StretchBehind() {
    const float ahead = length - gone;
    length = std::max(runs ? usual.running : usual.walking, ahead * timesAhead);
    gone = length - ahead;
}

float Steps::Phase() const {
    const float part = length > 0 ? std::min(gone / length, 0.999f) : 0;
    return (float(count) + part) / 2;
}

float Steps::WantedLength(std::optional<float> rest) const {
    const auto [walking, running] = usual;
    if (!rest) return runs ? running : walking;
    const float way = gone + *rest;
    if (runs && way > worthRunning * walking) {  // its last step is a walking one
        const float runningSteps = std::max(std::round((way - walking) / running), 1.0f);
        return running * way / (runningSteps * running + walking);
    }
    if (runs) return way;
    const float steps = std::max(std::round(way / walking), 1.0f);
    return way / (way > steps * walking * longest ? steps + 1 : steps);
}

float Steps::Aim(float about) {
    const float part = gone / length;
    if (runs && part > leaves && part < lands) {  // it lands at the end
        length = about / (1 - part);
        gone = part * length;
        return about;
    }
    const float foot = IsNextStanding() ? length - gone : -gone;  // from the body to where it stands
    float best = about, least = std::numeric_limits<float>::infinity();
    for (int steps = 0; steps < 4; ++steps) {
        const float usualWay = float(steps) * usual.walking;
        const float way = foot + std::clamp(about - foot, usualWay * shortest, usualWay * longest);
        if (way <= worthAStep) continue;
        const float change = std::abs(std::log(way / about));
        if (change >= least) continue;
        least = change;
        best = way;
    }
    return best;
}

}
