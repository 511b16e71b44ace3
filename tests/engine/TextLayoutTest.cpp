#include "engine/text/TextLayout.h"

#include <gtest/gtest.h>

#include <cmath>

#include "HeardLog.h"
#include "engine/StandardFont.h"

using namespace Engine;

namespace {

class TextLayoutTest : public testing::Test {
protected:
    TextLayout& lay(const std::string& text, float width = 400, float height = 300) {
        layout.update(text, style, {0, 0, width, height});
        return layout;
    }
    std::string line(int number) const {
        const auto& one = layout.lines().at(number);
        return Utf::toUtf8(std::u16string_view(layout.markup().text).substr(one.start, one.end - one.start));
    }
    /// The glyph numbers of one character, in drawing order.
    std::vector<uint32_t> glyphsOf(int character) const {
        std::vector<uint32_t> found;
        for (const auto& glyph : layout.glyphs())
            if (glyph.character == character) found.push_back(glyph.id);
        return found;
    }
    float leftOf(int character) const { return layout.cell(character).x; }

    StandardFont font;
    TextStyle style;
    TextLayout layout;
};

}

TEST_F(TextLayoutTest, TagsStyleTextAndAreNotCounted) {
    lay("a<color=#ff0000>b<size=200%>c</color>d</size><size=10>e</size><br>f<link=\"door\">g</link>");
    EXPECT_EQ(layout.markup().text, u"abcde\nfg");
    EXPECT_EQ(layout.count(), 8);
    const auto& markup = layout.markup();
    EXPECT_TRUE(markup.spanAt(1).isColoured);
    EXPECT_EQ(markup.spanAt(2).colour, (Colour{1, 0, 0, 1}));
    EXPECT_FALSE(markup.spanAt(3).isColoured);
    EXPECT_EQ(markup.spanAt(3).scale, 2);
    EXPECT_NEAR(layout.cell(4).height * 3.6f, layout.cell(0).height, 0.01f);
    EXPECT_EQ(layout.lines().size(), 2);
    EXPECT_EQ(markup.links.at(0).target, "door");
    EXPECT_EQ(markup.links.at(0).start, 7);

    lay("<waitfor=1>{fade}<size=162.5%>2</size>/5{/fade}");
    EXPECT_EQ(markup.text, u"2/5");
    EXPECT_EQ(markup.waits.at(0).seconds, 1);
    EXPECT_EQ(markup.fades.at(0).end, 3);
}

TEST_F(TextLayoutTest, UnderlinesHaveNoGaps) {
    lay("<u>a <b>b</b> c </u>\n<u>d</u>");
    float end = leftOf(0);
    for (const TextLayout::Stroke& stroke : layout.strokes()) {
        if (stroke.start > 6) continue;  // the next line
        EXPECT_NEAR(leftOf(stroke.start), end, 0.01f);
        const Rect last = layout.cell(stroke.end - 1);
        end = last.x + last.width;
    }
    EXPECT_EQ(layout.strokes().size(), 4u);
    EXPECT_EQ(layout.strokes()[2].end, 5) << "none below the blank at the end of the line";
}

TEST_F(TextLayoutTest, WarnsOnceOfFaultyTagsAndShowsThem) {
    expectWarning("Text \"");
    const struct {
        const char* source;
        const char16_t* shown;
        int warnings;
    } cases[] = {
        {"2 < 3 and 4 > 3, {so what}", u"2 < 3 and 4 > 3, {so what}", 0},
        {"one <wobble>two</wobble>", u"one <wobble>two</wobble>", 1},
        {"<color=red>never closed", u"never closed", 1},
        {"closed</color> once too often", u"closed once too often", 1},
        {"<color=#12>x</color><size=big>y</size>", u"xy", 2},
        {"the end <b", u"the end <b", 0},
        {"bro\xC3ken", u"bro\xFFFDken", 0},
    };
    for (const auto& one : cases) {
        HeardLog heard;
        EXPECT_EQ(lay(one.source).markup().text, one.shown);
        EXPECT_EQ(std::ssize(heard.lines), one.warnings) << one.source;
        lay("");
        lay(one.source);
        EXPECT_EQ(std::ssize(heard.lines), one.warnings) << one.source;
    }
    HeardLog heard;
    lay(std::string(1'000'000, 'm'));
    EXPECT_EQ(heard.lines.size(), 1u);
    EXPECT_GT(layout.count(), 10'000);
    EXPECT_LT(layout.count(), 200'000);
}

TEST_F(TextLayoutTest, LinesAlignToTheirReadingDirection) {
    const std::pair<const char*, const char*> cases[] = {
        {"en", "left"}, {"ar", "right"}, {"he", "right"}, {"ja", "left"}};
    for (const auto& [language, side] : cases) {
        style.language = language;
        lay("Line 25");  // any font will do
        EXPECT_EQ(layout.lines()[0].left > 200 ? "right" : "left", std::string(side)) << language;
    }
    style.language = "ar";
    style.alignment = TextAlignment::Left;
    lay("Line 25");
    EXPECT_EQ(layout.lines()[0].left, 0);
}

TEST_F(TextLayoutTest, ArabicRunsRightToLeftAndStaysJoined) {
    style.rightToLeft = true;
    style.language = "ar";
    const std::string word = "\u0628\u0628\u0628";  // the same letter three times: initial, medial and final form
    lay(word + " 24 " + word);
    EXPECT_NEAR(leftOf(0) + layout.cell(0).width, 400, 0.01f);
    EXPECT_GT(leftOf(0), leftOf(1));
    EXPECT_GT(leftOf(2), leftOf(4));
    EXPECT_LT(leftOf(4), leftOf(5)) << "digits run from the left";
    EXPECT_GT(leftOf(4), leftOf(7));
    const auto first = glyphsOf(0), middle = glyphsOf(1), last = glyphsOf(2);
    EXPECT_NE(first, middle);
    EXPECT_NE(middle, last);
    EXPECT_NE(first, last);

    // A colour tag inside a word must not separate the letters.
    lay("\u0628<color=red>\u0628</color>\u0628");
    EXPECT_EQ(glyphsOf(0), first);
    EXPECT_EQ(glyphsOf(1), middle);
    EXPECT_EQ(glyphsOf(2), last);

    lay("Last stop?");  // it isn't translated
    EXPECT_LT(leftOf(0), leftOf(9));
    lay("Mara? " + word);
    EXPECT_GT(leftOf(0), leftOf(6)) << "a foreign name comes first, too";

    lay("\u0644\u0627");  // a ligature of two letters
    EXPECT_EQ(layout.unitEnd(0), 2);
    EXPECT_EQ(layout.glyphs().front().end, 2);
}

TEST_F(TextLayoutTest, KeepsSyllablesAndMarksTogether) {
    style.language = "hi";
    lay("\u0915\u094D\u0937\u093F \u0915");  // kṣi: its vowel sign is drawn first
    EXPECT_EQ(layout.unitEnd(0), 4);
    EXPECT_EQ(layout.unitStart(3), 0);
    for (const auto& glyph : layout.glyphs()) EXPECT_TRUE(glyph.end == 4 || glyph.end == 6);

    style.language = "en";
    lay("fi\u0301n office");
    EXPECT_EQ(layout.unitEnd(0), 1) << "letters that are typed one by one are no ligature";
    EXPECT_EQ(layout.unitEnd(1), 3);
}

TEST_F(TextLayoutTest, BreaksLinesByTheRulesOfTheScript) {
    style.size = 20;
    style.language = "en";
    lay("the last tram goes home", 130);
    EXPECT_EQ(line(0), "the last tram ");
    EXPECT_EQ(layout.lines().size(), 2);
    lay("Donaudampfschifffahrt ahoy", 100);
    EXPECT_GT(layout.lines().size(), 2) << "a word longer than its line is broken";
    for (const auto& one : layout.lines()) EXPECT_LE(one.width, 100.1f);

    style.language = "ja";
    const std::string arrival = "\u7740\u304F\u6642\u523B";  // "arriving" and "time", of two letters each
    lay(arrival, 62);
    EXPECT_EQ(layout.lines().at(1).start, 2) << "three letters would fit, but words stay whole";
    lay(arrival + "\u3002", 42);
    EXPECT_EQ(layout.lines().at(2).start, 3) << "unless they are too long; no line begins with a full stop";
    style.language = "th";
    lay("\u0E23\u0E16\u0E23\u0E32\u0E07\u0E2D\u0E2D\u0E01", 60);  // "tram leaves", without a space in between
    EXPECT_EQ(layout.lines().at(1).start, 5);

    EXPECT_EQ(lay("one\ntwo\n").lines().size(), 3);
    EXPECT_EQ(lay("").lines().size(), 0);
    EXPECT_EQ(lay("one\ntwo", 0).lines().size(), 2) << "a box not laid out yet does not break";
}

TEST_F(TextLayoutTest, RubySitsAboveItsBaseAndTakesSpace) {
    style.showsRuby = true;
    style.size = 40;
    const std::string source = "\u7D42<ruby=\u306A\u304C\u3044\u3088\u307F>\u96FB</ruby>\u306F";  // five above one
    lay(source);
    EXPECT_EQ(layout.count(), 3);
    int above = 0;
    float left = INFINITY, right = 0;
    for (const auto& glyph : layout.glyphs()) {
        if (glyph.size == 40) continue;
        ++above;
        EXPECT_EQ(glyph.character, 1);
        EXPECT_EQ(glyph.end, 2) << "it shows with its base";
        EXPECT_GT(glyph.y, layout.lines()[0].baseline + 30);
        left = std::min(left, glyph.x);
        right = std::max(right, glyph.x + glyph.size);
    }
    EXPECT_EQ(above, 5);
    EXPECT_GE(left, leftOf(1) - 2);
    EXPECT_LE(right, leftOf(2) + 2);
    EXPECT_NEAR(layout.cell(1).width, 100, 1);

    const float height = layout.heightAt(400);
    style.showsRuby = false;
    lay(source);
    EXPECT_EQ(layout.glyphs().size(), 3) << "a plain text leaves the reading out";
    EXPECT_LT(layout.heightAt(400), height);
}

TEST_F(TextLayoutTest, MeasuresAgreeWithTheLayout) {
    const std::string text =
        "The <size=150%>last</size> tram leaves after midnight, and nobody has seen it return.";
    style.margins = {10, 5, 20, 7};
    lay(text);
    const float width = layout.preferredWidth();
    EXPECT_EQ(lay(text, width).lines().size(), 1);
    EXPECT_EQ(lay(text, width - 1).lines().size(), 2);
    const float height = layout.heightAt(300);
    lay(text, 300, height);
    EXPECT_NEAR(layout.lines().front().ascender, height - 5, 0.01f);
    EXPECT_NEAR(layout.lines().back().descender, 7, 0.01f);

    style.verticalAlignment = VerticalAlignment::Bottom;
    style.alignment = TextAlignment::Centre;
    lay("<align=right>a</align>\nb", 300, 500);
    EXPECT_NEAR(layout.lines().back().descender, 7, 0.01f);
    EXPECT_NEAR(leftOf(0) + layout.cell(0).width, 280, 0.01f);
    EXPECT_NEAR(layout.cell(2).centre().x, 145, 0.01f);

    style = {};
    const float plain = lay("a b\nc").heightAt(400),
                pitch = layout.lines()[0].baseline - layout.lines()[1].baseline;
    const float wide = leftOf(2);
    style.lineSpacing = 50;
    style.paragraphSpacing = 100;
    style.characterSpacing = 10;
    style.wordSpacing = 20;
    lay("a b\nc");
    EXPECT_NEAR(layout.heightAt(400), plain + 1.5f * style.size, 0.01f);
    EXPECT_NEAR(layout.lines()[0].baseline - layout.lines()[1].baseline, pitch + 1.5f * style.size, 0.01f);
    EXPECT_NEAR(leftOf(2), wide + 0.4f * style.size, 0.01f);
}

TEST_F(TextLayoutTest, AutoSizeIsTheLargestThatFits) {
    style.autoSize = true;
    style.largestSize = 60;
    const std::string text = "The last tram leaves after midnight";
    lay(text, 300, 100);
    EXPECT_LT(layout.size(), 60);
    EXPECT_GT(layout.size(), style.smallestSize);
    EXPECT_LE(layout.heightAt(300), 100.1f);
    const float found = layout.size();
    style.autoSize = false;
    style.size = found + 1;
    const bool stillFits = lay(text, 300, 100).heightAt(300) <= 100;
    EXPECT_FALSE(stillFits);
    style.autoSize = true;
    EXPECT_EQ(lay("tram", 300, 100).size(), 60);

    style.smallestSize = 0.1f;  // as in a scene, whose units are large
    style.largestSize = 0.72f;
    EXPECT_NEAR(lay("tram", 1, 1).preferredWidth(), 1, 0.02f);
}

TEST_F(TextLayoutTest, LanguageSelectsGlyphsOfSharedCharacters) {
    const auto glyphIn = [&](const char* language) {
        TextLanguage::set(language);
        lay("\u9AA8");  // "bone", which looks different in Japan and China
        return std::pair(layout.glyphs().at(0).face, layout.glyphs().at(0).id);
    };
    const auto japanese = glyphIn("ja"), chinese = glyphIn("zh-Hans");
    EXPECT_NE(japanese, chinese);
    EXPECT_EQ(glyphIn("ja"), japanese);
    EXPECT_FALSE(layout.update("\u9AA8", style, {0, 0, 400, 300})) << "nothing has changed";
}

TEST_F(TextLayoutTest, FallsBackToTheStandardFontIfBroken) {
    expectWarning("Font ");
    HeardLog heard;
    Font broken;
    broken.files.push_back({});
    broken.files.back().file = SOURCE_DIR "/CMakeLists.txt";
    broken.files.push_back({});
    broken.files.back().file = "missing.ttf";
    style.font = &broken;
    lay("tram");
    EXPECT_EQ(heard.lines.size(), 2u);
    EXPECT_EQ(layout.glyphs().size(), 4);
    EXPECT_GT(layout.lines().at(0).width, 20);
}

TEST_F(TextLayoutTest, FindsTheBoldLettersThatAFileLacks) {
    const std::string folder = "/usr/share/fonts/truetype/noto/";
    Font font;
    font.files = {{folder + "NotoSans-Regular.ttf", folder + "NotoKufiArabic-Bold.ttf"}};
    style.font = &font;
    for (const bool isStandard : {false, true}) {
        if (isStandard) Font::setStandard(&font);  // then no other file has them
        for (const TextLayout::Glyph& glyph : lay("a <b>tram</b>").glyphs()) EXPECT_NE(glyph.id, 0u);
    }
}

TEST_F(TextLayoutTest, FollowsTheStandardFont) {
    Font serif, empty;  // what that lacks comes from the standard one
    serif.files.push_back({});
    serif.files.back().file = "/usr/share/fonts/truetype/noto/NotoSerif-Regular.ttf";
    for (Font* own : {static_cast<Font*>(nullptr), &empty}) {
        const StandardFont before;
        style.font = own;
        const FontFace* face = lay("tram").glyphs().at(0).face;
        Font::setStandard(&serif);
        EXPECT_NE(lay("tram").glyphs().at(0).face, face);
    }
}
