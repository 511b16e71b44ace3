#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace Engine {

/// A moment as a calendar and a clock show it. Texts follow the device's region.
struct Date {
    int year = 1, month = 1, day = 1;
    int hour = 0, minute = 0, second = 0;

    /// `ticks` are those of Time::utcTicks() and Files::lastWriteTicks().
    static Date local(int64_t ticks);
    static Date utc(int64_t ticks);
    int64_t ticks() const;  // 100 ns from the start of year 1 to these numbers, whatever zone they are of

    /// By a pattern as "dddd, MMMM dd, yyyy 'at' HH:mm": d day, M month, y year, H and h hour of 24 and 12, m
    /// minute, s second, t half of the day. Three letters give a name's short form, four the whole one; / and :
    /// become the region's separators; what stands in quotes or after a \ stays.
    std::string text(std::string_view pattern) const;
    /// These two speak the language of the game's texts, whatever the region does.
    std::string shortDate() const;
    std::string shortTime() const;
};

}
