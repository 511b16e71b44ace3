#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace Engine {

/// A calendar date and time of day. Texts follow the device's region.
struct Date {
    int year = 1, month = 1, day = 1;
    int hour = 0, minute = 0, second = 0;

    /// `ticks` as given by Time::utcTicks() and Files::lastWriteTicks().
    static Date local(int64_t ticks);
    int64_t ticks() const;  // 100 ns units from the start of year 1 to this date; time zones are ignored

    /// Formats by a pattern such as "dddd, MMMM dd, yyyy 'at' HH:mm": d day, M month, y year, H hour (24), h hour
    /// (12), m minute, s second, tt AM or PM. Three letters give a name's short form, four the full one. / and :
    /// become the region's separators. Quoted text, or a character after a \, is copied as it is.
    std::string text(std::string_view pattern) const;
    /// These two are in the language with this code, "" for that of the game's texts, and in the region's own format if
    /// it speaks that.
    std::string shortDate(std::string_view language = "") const;
    std::string shortTime(std::string_view language = "") const;
};

}
