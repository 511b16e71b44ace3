/*
 * Converts between ticks, calendar fields and text. ICU supplies names, separators and the short
 * formats, while numbers in a pattern are written here. The device's region comes from the
 * environment, and every text from ICU passes through the first written(), which formats in GMT so
 * that the fields appear as they stand. text() walks through its pattern and hands each run of
 * equal letters to part().
 */
#include "engine/text/Date.h"

#include <unicode/smpdtfmt.h>

#include <cstdlib>
#include <ctime>
#include <map>
#include <memory>

#include "engine/frame/Time.h"
#include "engine/text/TextLayout.h"
#include "engine/text/Utf.h"

namespace Engine {

namespace {

constexpr int64_t aSecond = 10'000'000;

// The C library counts months from 0 and years from 1900; dateOf() reverses this.
std::tm tmOf(const Date& date) {
    return {.tm_sec = date.second,
            .tm_min = date.minute,
            .tm_hour = date.hour,
            .tm_mday = date.day,
            .tm_mon = date.month - 1,
            .tm_year = date.year - 1900};
}

Date dateOf(const std::tm& moment) {
    return {moment.tm_year + 1900, moment.tm_mon + 1, moment.tm_mday, moment.tm_hour, moment.tm_min, moment.tm_sec};
}

// Rounds down, also before 1970: one tick earlier gives second -1, where plain division would give
// 0.
std::time_t unixTime(int64_t ticks) {
    return std::time_t((ticks - Time::year1970) / aSecond - ((ticks - Time::year1970) % aSecond < 0));
}

// ---- In the form of a place

/// Whose dates the device writes, such as "de_AT.UTF-8"; "C" for nobody's.
std::string regionName() {
    // The order in which POSIX lets these settings override each other. An empty one counts as not
    // set.
    for (const char* setting : {"LC_ALL", "LC_TIME", "LANG"})
        if (const char* name = std::getenv(setting); name && *name) return name;
    return "C";
}
icu::Locale region() {
    const icu::Locale place = icu::Locale::createCanonical(regionName().c_str());
    // A setting without a country, such as plain "de", doesn't tell a region, so a neutral format
    // with a 24-hour clock is used.
    return *place.getCountry() ? place : icu::Locale::createCanonical("en_US_POSIX@hours=h23");
}

std::string written(const Date& date, icu::DateFormat& format) {
    format.setTimeZone(*icu::TimeZone::getGMT());
    icu::UnicodeString written;
    std::string text;
    // ICU counts milliseconds from 1970, and one of them has 10,000 ticks.
    return format.format(double((date.ticks() - Time::year1970) / 10'000), written).toUTF8String(text);
}

/// The place decides about the order of the parts, and what stands between them.
std::string written(const Date& date, const char* parts, icu::Locale place) {
    static std::map<std::pair<std::string, std::string>, std::unique_ptr<icu::DateFormat>> formats;
    // The key is made before the keyword for digits is added below, so the same place finds its
    // format again. An entry that stays null gives an empty text, and the next call tries once
    // more.
    std::unique_ptr<icu::DateFormat>& format = formats[{place.getName(), parts}];  // making one takes long
    UErrorCode error = U_ZERO_ERROR;
    place.setKeywordValue("numbers", "latn", error);  // like all other numbers in the game
    if (!format) format.reset(icu::DateFormat::createInstanceForSkeleton(parts, place, error));
    return format ? written(date, *format) : "";
}

std::string inLanguage(std::string_view chosen, const char* parts, const Date& date) {
    const std::string language(chosen.empty() ? TextLanguage::current() : chosen);
    // Only the two-letter language counts: with the device at "de_AT", a text in "de-DE" still
    // gets the Austrian format.
    const bool isSpokenHere = language.empty() || language.substr(0, 2) == regionName().substr(0, 2);
    UErrorCode error = U_ZERO_ERROR;
    return written(date, parts, isSpokenHere ? region() : icu::Locale::forLanguageTag(language, error));
}

/// The region's name for a part of the date.
std::string name(const Date& date, const char* part) {
    icu::Locale place = region();
    UErrorCode error = U_ZERO_ERROR;
    // The fields are Gregorian, but some regions prefer another calendar, such as the Buddhist one
    // in Thailand.
    place.setKeywordValue("calendar", "gregorian", error);
    icu::SimpleDateFormat format(part, place, error);
    return U_FAILURE(error) ? "" : written(date, format);
}

/// The first of these signs that the region writes between the numbers. If it names them instead, the usual one.
std::string separator(const Date& date, const char* parts, std::string_view signs) {
    // Formats a whole date or time just to look at its signs: "07.03.2024" gives a dot.
    const std::string numbers = written(date, parts, region());
    const size_t at = numbers.find_first_of(signs);
    return std::string(1, at == numbers.npos ? signs.front() : numbers[at]);
}

// ---- By a pattern

std::string digits(int number, size_t least) {
    // Pads with zeros but never shortens: 7 with at least 2 digits gives "07", 123 stays "123".
    std::string text = std::to_string(number);
    return text.size() < least ? std::string(least - text.size(), '0') + text : text;
}

/// Formats one pattern letter that is repeated `times` times.
std::string part(const Date& date, char letter, size_t times) {
    switch (letter) {
        case 'd':
            return times > 2 ? name(date, times == 3 ? "EEE" : "EEEE") : digits(date.day, times);
        case 'M':
            return times > 2 ? name(date, times == 3 ? "MMM" : "MMMM") : digits(date.month, times);
        case 'y':
            // For 2007, "y" gives "7", "yy" gives "07" and "yyyy" gives "2007".
            return digits(times > 2 ? date.year : date.year % 100, times);
        case 'H':
            return digits(date.hour, std::min<size_t>(times, 2));
        case 'h':
            // Maps 0 to 12, 12 to 12 and 13 to 1, since a 12-hour clock has no 0.
            return digits((date.hour + 11) % 12 + 1, std::min<size_t>(times, 2));
        case 'm':
            return digits(date.minute, std::min<size_t>(times, 2));
        case 's':
            return digits(date.second, std::min<size_t>(times, 2));
        case 't':
            return Utf::part(name(date, "a"), 0, times == 1 ? 1 : -1);
        case '/':
            return separator(date, "yMMdd", "/.-");
        case ':':
            return separator(date, "Hms", ":.");
        default:
            // Spaces, commas and the bytes of other UTF-8 characters end up here and are copied
            // unchanged.
            return std::string(times, letter);
    }
}

}

Date Date::local(int64_t ticks) {
    const std::time_t time = unixTime(ticks);
    std::tm moment{};
    localtime_r(&time, &moment);
    return dateOf(moment);
}

int64_t Date::ticks() const {
    std::tm moment = tmOf(*this);
    // Reads the fields as UTC, so no time zone or summer time shifts them. Fields out of range
    // carry over into the next larger one.
    return timegm(&moment) * aSecond + Time::year1970;
}

std::string Date::text(std::string_view pattern) const {
    std::tm moment = tmOf(*this);
    timegm(&moment);  // the 32nd day is one of the next month
    const Date date = dateOf(moment);
    std::string all;
    for (size_t at = 0; at < pattern.size();) {
        const char letter = pattern[at];
        size_t end = at + 1;
        if (letter == '\'' || letter == '"') {
            // Without a closing quote, the rest of the pattern is copied. The step past the quote
            // may then lead beyond the size, which ends the loop.
            end = std::min(pattern.find(letter, end), pattern.size());
            all += pattern.substr(at + 1, end - at - 1);
            // A backslash at the very end has nothing to protect, so it goes on to part() and is
            // copied itself.
            ++end;
        } else if (letter == '\\' && end < pattern.size()) {
            all += pattern[end++];
        } else {
            // Each separator stands for itself, so "//" gives two of them, while "MMMM" is one
            // full name.
            const bool repeats = letter != '/' && letter != ':';
            while (repeats && end < pattern.size() && pattern[end] == letter) ++end;
            all += part(date, letter, end - at);
        }
        at = end;
    }
    return all;
}

std::string Date::shortDate(std::string_view language) const {
    // This only tells ICU which parts are wanted; their order and the signs between them come from
    // the place.
    return inLanguage(language, "yMMdd", *this);
}
std::string Date::shortTime(std::string_view language) const {
    // In an ICU skeleton, j is the hour on the 12- or 24-hour clock, whichever the place prefers.
    return inLanguage(language, "jm", *this);
}

}
