/*
 * Writes the build time and the game's version into labels when their components start. The time
 * is stored in UTC and only shifted while it is formatted, so the asset stays unchanged. An object
 * without a label is left alone.
 */
#include "game/debug/BuildTimestamp.h"

#include <cmath>

#include "engine/loop/Loop.h"
#include "engine/text/Date.h"
#include "engine/ui/Label.h"

const std::string Revision::name_g = "release_20260402202031_rev_" + std::to_string(NUMBER);

namespace BuildTimestampDisplay {

std::string BuildTimestamp::ToString() const {
    return ToString("MM/dd/yyyy HH:mm:ss", 0);
}

std::string BuildTimestamp::ToString(const std::string& format, double utcOffsetHours) const {
    // An offset of 5.5 hours adds 19800 seconds. Rounding keeps an inexact fraction from losing a
    // second.
    const int shifted = UtcSecond + int(std::lround(utcOffsetHours * 3600));  // may overflow into minutes
    return Engine::Date{UtcYear, UtcMonth, UtcDay, UtcHour, UtcMinute, shifted}.text(format);
}

void BuildTimestampDisplay::onStart() {
    if (auto* label = get<Engine::Label>())
        label->text =
            _buildTimestamp ? _buildTimestamp->ToString(_format, _utcOffsetHours) : "BuildTimestamp is missing";
}

}

void BuildVersion::onStart() {
    if (auto* label = get<Engine::Label>()) label->text = Engine::Loop::version();
}
