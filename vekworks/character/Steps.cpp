#include "vekworks/character/Steps.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/frame/Time.h"

namespace Vek {

namespace {

constexpr float worthAStep = 0.08f;  // a shorter rest of the way isn't
// Relative to a usual step
constexpr float shortest = 0.25f, longest = 1.25f;
constexpr float fastestChange = 6;  // of a step's length while it is made, a second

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
    const float wanted = WantedLength(rest);
    const bool isNew = hasChanged || length == 0;
    if (!IsNextStanding()) {
        const float change = fastestChange * Engine::Time::delta();
        const float now = isNew ? wanted : std::clamp(wanted, length * (1 - change), length * (1 + change));
        length = std::max(now, gone * 1.6f);
    } else if (isNew) {  // the foot ahead stays where it is
        const float ahead = length - gone;
        length = std::max(runs ? usual.running : usual.walking, ahead * 1.8f);
        gone = length - ahead;
    }
    isLast = rest && *rest + gone < length * 1.1f;
}

float Steps::Phase() const {
    const float part = length > 0 ? std::min(gone / length, 0.999f) : 0;
    return (float(count) + part) / 2;
}

float Steps::WantedLength(std::optional<float> rest) const {
    const auto [walking, running] = usual;
    if (!rest) return runs ? running : walking;
    const float way = gone + *rest;
    if (runs && way > 1.45f * walking) {  // its last step is a walking one
        const float runningSteps = std::max(std::round((way - walking) / running), 1.0f);
        return running * way / (runningSteps * running + walking);
    }
    if (runs) return way;
    const float steps = std::max(std::round(way / walking), 1.0f);
    return way / (way > steps * walking * longest ? steps + 1 : steps);
}

float Steps::Aim(float about) {
    const float part = gone / length;
    constexpr float leaves = 0.44f, lands = 0.66f;  // in between, a runner has no foot on the ground
    if (runs && part > leaves && part < lands) {
        length = about / (1 - part);
        gone = part * length;
        return about;
    }
    const float foot = IsNextStanding() ? length - gone : -gone;  // from the body to where it stands
    float best = about, least = 10;
    for (int steps = 0; steps < 4; ++steps) {
        const float most = float(steps) * usual.walking;
        const float way = foot + std::clamp(about - foot, most * shortest, most * longest);
        const float change = way > worthAStep ? std::abs(std::log(way / about)) : least;
        if (change >= least) continue;
        least = change;
        best = way;
    }
    return best;
}

}
