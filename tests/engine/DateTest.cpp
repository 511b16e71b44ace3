#include "engine/text/Date.h"

#include <gtest/gtest.h>

#include <array>
#include <cstdlib>
#include <ctime>

#include "Environment.h"
#include "engine/text/TextLayout.h"

using namespace Engine;

namespace {

/// This region exists on every machine.
const bool isPlain = setenv("LC_ALL", "C", 1) == 0;

TEST(DateTest, FormatsByPattern) {
    ASSERT_TRUE(isPlain);
    TextLanguage::set("");
    const Date date{2026, 4, 3, 0, 5, 31};
    const std::pair<const char*, const char*> cases[] = {
        {"MMMM dd, yyyy", "April 03, 2026"},
        {"yyyy/MM/dd HH:mm:ss", "2026/04/03 00:05:31"},
        {"yyyyMMddHHmmss", "20260403000531"},
        {"dddd d MMM yy, h:m tt", "Friday 3 Apr 26, 12:5 AM"},
        {"'day' d \\d \"of M\"", "day 3 d of M"},
        {"'torn", "torn"},
        {"", ""},
    };
    for (const auto& [pattern, text] : cases) EXPECT_EQ(date.text(pattern), text);
    EXPECT_EQ(date.shortDate(), "04/03/2026");
    EXPECT_EQ(date.shortTime(), "00:05");
}

TEST(DateTest, FormatsInThePlayersLanguage) {
    ASSERT_TRUE(isPlain);
    const Date date{2026, 4, 3, 16, 5, 31};
    const std::array<std::string, 3> cases[] = {{"de", "03.04.2026", "16:05"},
                                                {"ja", "2026/04/03", "16:05"},
                                                {"en", "04/03/2026", "4:05\u202fPM"},
                                                {"ar", "03\u200f/04\u200f/2026", "4:05 م"}};
    for (const auto& [language, day, time] : cases) {
        TextLanguage::set(language);
        EXPECT_EQ(date.shortDate(), day);
        EXPECT_EQ(date.shortTime(), time);
    }
    TextLanguage::set("");
}

TEST(DateTest, FollowsTheRegion) {
    const Date date{2026, 4, 3, 16, 5, 31};
    const std::array<std::string, 4> cases[] = {
        {"en_US.UTF-8", "4:05\u202fPM", "04/03/2026 16:05", "Friday, Apr"},
        {"ja_JP.UTF-8", "16:05", "04/03/2026 16:05", "\u91D1\u66DC\u65E5, 4\u6708"},
        {"fi_FI.UTF-8", "16.05", "04.03.2026 16.05", "perjantaina, huhtik."},
        {"ko_KR.UTF-8", "\uC624\uD6C4 4:05", "04.03.2026 16:05", "\uAE08\uC694\uC77C, 4\uC6D4"},
        {"fa_IR", "16:05", "04/03/2026 16:05", "\u062C\u0645\u0639\u0647, \u0622\u0648\u0631\u06CC\u0644"}};
    for (const auto& [region, time, numbers, names] : cases) {
        const Environment here("LC_ALL", region);
        EXPECT_EQ(date.shortTime(region.substr(0, 2)), time);
        EXPECT_EQ(date.text("MM/dd/yyyy HH:mm"), numbers);
        EXPECT_EQ(date.text("dddd, MMM"), names);
    }
}

TEST(DateTest, FollowsLocalTimeZoneAndDaylightSaving) {
    {
        const Environment zone("TZ", "CET-1CEST,M3.5.0,M10.5.0/3");
        tzset();
        const int64_t winter = Date{2026, 1, 31, 23, 30, 0}.ticks(), summer = Date{2026, 7, 31, 23, 30, 0}.ticks();
        EXPECT_EQ(winter, 639054990000000000);
        EXPECT_EQ(Date::local(winter).text("yyyy-MM-dd HH:mm"), "2026-02-01 00:30");
        EXPECT_EQ(Date::local(summer).text("yyyy-MM-dd HH:mm"), "2026-08-01 01:30");
        EXPECT_EQ(Date::local(Date{1969, 12, 31, 23, 59, 59}.ticks() + 5).second, 59);
    }
    tzset();
}

}
