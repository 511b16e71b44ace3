#include "engine/text/Utf.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(Utf, CountsAndCutsInUtf16Units) {
    const std::string text = "a\u00e9\u7d42\U0001F68Bb";  // lengths in UTF-16 units: 1, 1, 1, 2 and 1
    EXPECT_EQ(Utf::length(text), 6);
    EXPECT_EQ(Utf::part(text, 1, 2), "\u00e9\u7d42");
    EXPECT_EQ(Utf::part(text, 3), "\U0001F68Bb");
    EXPECT_EQ(Utf::part(text, -1, 2), "a");
    EXPECT_EQ(Utf::part(text, 9), "");
    EXPECT_EQ(Utf::part(text, 2, 2), "\u7d42\uFFFD");
    EXPECT_EQ(Utf::part(text, 4, 2), "\uFFFDb");
    EXPECT_EQ(Utf::find(text, "b"), 5);
    EXPECT_EQ(Utf::find(text, "a", 1), -1);
    EXPECT_EQ(Utf::toUtf8(Utf::toUtf16(text)), text);
}

TEST(Utf, InvalidBytesBecomeReplacementCharacters) {
    for (const char* broken : {"x\xFFy", "x\xC3y", "x\xED\xA0\x80y", "x\xF0\x9F\x9Ay", "x\xC0\xAFy"}) {
        const std::string repaired = Utf::toUtf8(Utf::toUtf16(broken));
        EXPECT_EQ(repaired.front(), 'x');
        EXPECT_EQ(repaired.back(), 'y');
        EXPECT_NE(repaired.find("\uFFFD"), repaired.npos);
        EXPECT_EQ(Utf::length(broken), Utf::length(repaired));
        EXPECT_EQ(Utf::toUtf16(broken), Utf::toUtf16(repaired));
    }
    EXPECT_EQ(Utf::toUtf8(u"a\xD83D"
                          "b"),
              "a\uFFFDb");
}

TEST(Utf, FindsClustersAndLineBreaksByScript) {
    std::vector<int> starts;
    Utf::findClusters(u"e\u0301\u0915\u094D\u0937\u093F\U0001F468\u200D\U0001F469\u200D\U0001F467!", starts);
    EXPECT_EQ(starts.front(), 0);
    EXPECT_EQ(starts[1], 2);
    EXPECT_EQ(starts.back(), 15);
    EXPECT_EQ(starts[starts.size() - 2], 14);  // the family counts as one character

    std::vector<Utf::LineBreak> breaks;
    const auto positions = [&] {
        std::vector<int> found;
        for (const auto& one : breaks) found.push_back(one.position);
        return found;
    };
    Utf::findLineBreaks(u"last tram\nhome", "en", breaks);
    EXPECT_EQ(positions(), (std::vector{5, 10, 14}));
    EXPECT_TRUE(breaks[1].mandatory);
    EXPECT_FALSE(breaks[0].mandatory);
    Utf::findLineBreaks(u"\u0E23\u0E16\u0E23\u0E32\u0E07\u0E40\u0E17\u0E35\u0E48\u0E22\u0E27", "th", breaks);
    EXPECT_EQ(positions().front(), 2);  // between words, even without a space
    Utf::findLineBreaks(u"\u0E23\u0E16\u0E23\u0E32\u0E07\n", "th", breaks);
    EXPECT_FALSE(breaks.front().mandatory);
    EXPECT_TRUE(breaks.back().mandatory);
    Utf::findLineBreaks(u"\u7D42\u96FB\u3002", "ja", breaks);
    EXPECT_EQ(positions(), (std::vector{1, 3}));  // a line can't begin with a full stop
    Utf::findLineBreaks(u"\u30AD\u30E3\u30C3\u30C1", "ja", breaks);
    EXPECT_EQ(positions(), (std::vector{3, 4}));  // nor with small kana
    Utf::findLineBreaks(u"\uB9C9\uCC28\uB294 \uB5A0\uB09C\uB2E4", "ko", breaks);
    EXPECT_EQ(positions(), (std::vector{4, 7}));  // words aren't broken
}
