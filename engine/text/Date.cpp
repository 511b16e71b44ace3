#include "engine/text/Date.h"

#include <langinfo.h>
#include <locale.h>
#include <unicode/smpdtfmt.h>

#include <ctime>
#include <map>
#include <memory>

#include "engine/core/Split.h"
#include "engine/frame/Time.h"
#include "engine/text/TextLayout.h"
#include "engine/text/Utf.h"

namespace Engine {

namespace {

constexpr int64_t aSecond = 10'000'000;

locale_t region() {
    static const locale_t device = newlocale(LC_ALL_MASK, "", nullptr);
    static const locale_t none = newlocale(LC_ALL_MASK, "C", nullptr);
    return device ? device : none;
}

std::string written(const std::tm& moment, const std::string& form) {
    char text[200];
    return {text, strftime_l(text, sizeof text, form.c_str(), &moment, region())};
}

std::tm tmOf(const Date& date) {
    std::tm moment{.tm_sec = date.second,
                   .tm_min = date.minute,
                   .tm_hour = date.hour,
                   .tm_mday = date.day,
                   .tm_mon = date.month - 1,
                   .tm_year = date.year - 1900};
    timegm(&moment);  // computes the day of the week
    return moment;
}

Date dateOf(const std::tm& moment) {
    return {moment.tm_year + 1900, moment.tm_mon + 1, moment.tm_mday, moment.tm_hour, moment.tm_min, moment.tm_sec};
}

std::time_t unixTime(int64_t ticks) {
    return std::time_t((ticks - Time::year1970) / aSecond - ((ticks - Time::year1970) % aSecond < 0));
}

/// The separator in the region's date or time format.
std::string separator(nl_item form) {
    const std::string_view parts = nl_langinfo_l(form, region());
    const size_t at = parts.find_first_of("./-: ", 1);
    return at == parts.npos ? "" : std::string(parts.substr(at, 1));
}

/// "" if the region speaks the language itself.
std::string inLanguage(std::string_view chosen, const Date& date, const char* parts) {
    const std::string language(chosen.empty() ? TextLanguage::current() : chosen);
    const std::string_view named = nl_langinfo_l(_NL_LOCALE_NAME(LC_TIME), region());
    if (language.empty() || named.substr(0, 2) == language.substr(0, 2)) return "";
    static std::map<std::pair<std::string, std::string>, std::unique_ptr<icu::DateFormat>> formats;
    std::unique_ptr<icu::DateFormat>& format = formats[{language, parts}];  // making one takes long
    if (!format) {
        UErrorCode error = U_ZERO_ERROR;
        icu::Locale locale = icu::Locale::forLanguageTag(language, error);
        locale.setKeywordValue("numbers", "latn", error);  // like all other numbers in the game
        format.reset(icu::DateFormat::createInstanceForSkeleton(parts, locale, error));
        if (!format) return "";
        format->setTimeZone(*icu::TimeZone::getGMT());
    }
    icu::UnicodeString written;
    std::string text;
    return format->format(double((date.ticks() - Time::year1970) / 10'000), written).toUTF8String(text);
}

std::string timeForm() {
    std::string form = nl_langinfo_l(T_FMT, region());
    replaceAll(form, "%r", nl_langinfo_l(T_FMT_AMPM, region()));
    replaceAll(form, "%T", "%H:%M:%S");
    return form;
}

std::string digits(int number, size_t least) {
    std::string text = std::to_string(number);
    return text.size() < least ? std::string(least - text.size(), '0') + text : text;
}

/// Formats one pattern letter that is repeated `times` times.
std::string part(const std::tm& moment, char letter, size_t times) {
    switch (letter) {
        case 'd':
            return times > 2 ? written(moment, times == 3 ? "%a" : "%A") : digits(moment.tm_mday, times);
        case 'M':
            return times > 2 ? written(moment, times == 3 ? "%b" : "%B") : digits(moment.tm_mon + 1, times);
        case 'y':
            return digits(times > 2 ? moment.tm_year + 1900 : moment.tm_year % 100, times);
        case 'H':
            return digits(moment.tm_hour, std::min<size_t>(times, 2));
        case 'h':
            return digits((moment.tm_hour + 11) % 12 + 1, std::min<size_t>(times, 2));
        case 'm':
            return digits(moment.tm_min, std::min<size_t>(times, 2));
        case 's':
            return digits(moment.tm_sec, std::min<size_t>(times, 2));
        case 't':
            return Utf::part(written(moment, "%p"), 0, times == 1 ? 1 : -1);
        case '/':
            return separator(D_FMT);
        case ':':
            return separator(T_FMT);
        default:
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
    return timegm(&moment) * aSecond + Time::year1970;
}

std::string Date::text(std::string_view pattern) const {
    const std::tm moment = tmOf(*this);
    std::string all;
    for (size_t at = 0; at < pattern.size();) {
        const char letter = pattern[at];
        size_t end = at + 1;
        if (letter == '\'' || letter == '"') {
            end = std::min(pattern.find(letter, end), pattern.size());
            all += pattern.substr(at + 1, end - at - 1);
            ++end;
        } else if (letter == '\\' && end < pattern.size()) {
            all += pattern[end++];
        } else {
            const bool repeats = letter != '/' && letter != ':';
            while (repeats && end < pattern.size() && pattern[end] == letter) ++end;
            all += part(moment, letter, end - at);
        }
        at = end;
    }
    return all;
}

std::string Date::shortDate(std::string_view language) const {
    if (const std::string text = inLanguage(language, *this, "yMMdd"); !text.empty()) return text;
    std::string form = nl_langinfo_l(D_FMT, region());
    replaceAll(form, "%y", "%Y");
    return written(tmOf(*this), form);
}

std::string Date::shortTime(std::string_view language) const {
    if (const std::string text = inLanguage(language, *this, "jm"); !text.empty()) return text;
    std::string form = timeForm();
    for (const char* seconds : {":%S", ".%S", "%S"}) replaceAll(form, seconds, "");
    return written(tmOf(*this), form);
}

}
