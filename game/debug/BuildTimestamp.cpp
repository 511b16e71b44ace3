#include "game/debug/BuildTimestamp.h"

#include <chrono>
#include <cmath>

#include "engine/text/Label.h"

const std::string Revision::name_g = "release_20260402202031_rev_" + std::to_string(NUMBER);

namespace BuildTimestampDisplay {

std::string BuildTimestamp::ToString() const {
    return ToString("MM/dd/yyyy HH:mm:ss", 0);
}

std::string BuildTimestamp::ToString(const std::string& format, double utcOffsetHours) const {
    using namespace std::chrono;
    const sys_days day{year(UtcYear) / UtcMonth / UtcDay};
    const sys_seconds moment =
        day + hours(UtcHour) + minutes(UtcMinute) + seconds(UtcSecond + std::llround(utcOffsetHours * 3600));
    const auto date = floor<days>(moment);
    const year_month_day calendar(date);
    const hh_mm_ss time(moment - date);

    std::string text;
    for (size_t at = 0; at < format.size();) {
        const size_t end = std::min(format.find_first_not_of(format[at], at), format.size());
        const std::string part = format.substr(at, end - at);
        int64_t number = -1;
        if (part == "yyyy") number = int(calendar.year());
        if (part == "MM") number = unsigned(calendar.month());
        if (part == "dd") number = unsigned(calendar.day());
        if (part == "HH") number = time.hours().count();
        if (part == "mm") number = time.minutes().count();
        if (part == "ss") number = time.seconds().count();
        const std::string digits = std::to_string(number);
        text += number < 0 ? part : std::string(part.size() - std::min(part.size(), digits.size()), '0') + digits;
        at = end;
    }
    return text;
}

void BuildTimestampDisplay::onStart() {
    if (auto* label = get<Engine::Label>())
        label->text =
            _buildTimestamp ? _buildTimestamp->ToString(_format, _utcOffsetHours) : "BuildTimestamp is missing";
}

}
