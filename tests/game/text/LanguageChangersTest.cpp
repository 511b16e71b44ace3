#include "engine/core/ClassOf.h"
#include "engine/motion/TimelinePlayer.h"
#include "engine/motion/Tracks.h"
#include "engine/ui/Label.h"
#include "engine/ui/ListView.h"
#include "engine/ui/Slider.h"
#include "game/LanguageRoom.h"
#include "game/settings/SettingManager.h"
#include "game/text/FontChangers.h"
#include "game/text/FontSizeScaler.h"
#include "game/text/LabelOfLanguage.h"
#include "game/text/LanguageChanger.h"
#include "game/text/LanguageChangers.h"
#include "game/text/LocalizeFontSizeChanger.h"
#include "game/text/TextBaseLine.h"

using namespace Vek;
using Engine::Label;

TEST(LanguageChangers, RestoreFontSettingsForEachLanguage) {
    LanguageRoom game(R"({"name": "Text", "components": [
        {"class": "Label", "text": "25:00", "size": 40, "characterSpacing": 1, "margins": [1, 2, 3, 4]},
        {"class": "FontSizeScaler"},
        {"class": "LocalizeFontSizeChanger", "changeFontSizeDatas": [
            {"language": "English", "fontSize": 30, "isCharacterSpacing": true, "characterSpacing": -3,
             "isBoldReverse": true, "isMarginTop": true, "marginTop": 9},
            {"language": "English", "fontSize": 99},
            {"language": "Korean", "isBoldReverse": true}]}]})");
    auto& text = game.the<Label>("Text");
    auto& changer = game.the<LocalizeFontSizeChanger>("Text");
    struct Case {
        int language;
        float size, spacing;
        bool bold;
        float top;
    };
    // Each language twice, since lists fill their rows repeatedly.
    for (const Case& expected : {Case{0, 44, 1, false, 2},
                                 {1, 33, -3, true, 9},
                                 {2, 44, 1, true, 2},
                                 {1, 33, -3, true, 9},
                                 {12, 44, 1, false, 2}}) {
        Options::SetLanguage(expected.language);
        for (int fill = 0; fill < 2; ++fill) {
            EXPECT_FLOAT_EQ(text.size, expected.size) << expected.language;
            EXPECT_FLOAT_EQ(text.characterSpacing, expected.spacing) << expected.language;
            EXPECT_EQ(text.bold, expected.bold) << expected.language;
            EXPECT_EQ(text.margins, Engine::Vector4(1, expected.top, 3, 4)) << expected.language;
            changer.StartProc();
        }
    }
}

/// A label that chooses its own size keeps to the one that it gets as the largest.
TEST(LanguageChangers, LimitSizesThatFitTheText) {
    LanguageRoom game(R"({"name": "Text", "components": [
        {"class": "Label", "text": "25:00", "size": 10, "autoSize": true, "largestSize": 40},
        {"class": "LocalizeFontSizeChanger", "changeFontSizeDatas": [{"language": "Arabic", "fontSize": 46}]}]})");
    Options::SetLanguage(5);
    EXPECT_FLOAT_EQ(game.the<Label>("Text").largestSize, 46);
    Options::SetLanguage(1);
    EXPECT_FLOAT_EQ(game.the<Label>("Text").largestSize, 40);
}

namespace {

/// Fills rows like the lists of the screens.
class LanguageRows : public Engine::Component, public Engine::ListSource {
public:
    COMPONENT(LanguageRows)
    Engine::ListCell* original = nullptr;
    int rowCount(Engine::ListView&) override { return 40; }
    float rowSize(Engine::ListView&, int) override { return 50; }
    Engine::ListCell& rowCell(Engine::ListView& list, int row) override {
        Engine::ListCell& cell = list.takeCell(*original);
        cell.get<Label>()->text = std::to_string(row);
        cell.get<LocalizeFontChanger>()->StartProc();
        cell.get<LocalizeFontSizeChanger>()->StartProc();
        return cell;
    }
};

}

TEST(LanguageChangers, ResetReusedListRows) {
    Engine::Classes::all().add<LanguageRows>();
    LanguageRoom game(
        R"({"name": "List", "components": [{"class": "RectTransform", "sizeDelta": [200, 300]}, {"class": "Image"}, {"class": "ListView"}]},
        {"name": "Cell", "active": false, "components": [{"class": "RectTransform"}, {"class": "Label", "size": 40, "characterSpacing": 1},
            {"class": "ListCell"}, {"class": "FontSizeScaler"},
            {"class": "LocalizeFontChanger", "IsStartSkip": true, "changeFontDatas": [{"language": "Korean", "fontAsset": "fonts/thin"}]},
            {"class": "LocalizeFontSizeChanger", "IsStartSkip": true, "changeFontSizeDatas": [
                {"language": "Korean", "fontSize": 30, "isBoldReverse": true, "isCharacterSpacing": true, "characterSpacing": -4,
                 "isMarginTop": true, "marginTop": 6}]}]})",
        {{"fonts/thin.json", R"({"class": "Font"})"}});
    auto& list = game.the<Engine::ListView>("List");
    auto& rows = Engine::Scenes::findObject("Page")->add<LanguageRows>();
    rows.original = Engine::Scenes::findObject("Page")->find("Cell")->get<Engine::ListCell>();
    list.setSource(&rows);
    list.reload();
    for (int language = 0; language < 13; ++language) {
        Options::SetLanguage(language);
        const bool isKorean = language == 2;
        for (const float way : {0.0f, 700.0f, 1650.0f, 300.0f}) {
            list.setScroll(way);
            game.frames(2);
            for (const auto& cell : list.cells()) {
                const Label& text = *cell->get<Label>();
                const std::string what = text.text + " in " + std::to_string(language);
                EXPECT_EQ(text.size, isKorean ? 33 : 44) << what;
                EXPECT_EQ(text.bold, isKorean) << what;
                EXPECT_EQ(text.characterSpacing, isKorean ? -4 : 1) << what;
                EXPECT_EQ(text.margins.y, isKorean ? 6 : 0) << what;
                EXPECT_EQ(bool(text.font), isKorean) << what;
            }
        }
    }
}

TEST(LanguageChangers, RoundScaledFontSizesToHalfPoints) {
    const Qarn::UI::FontSizeScaler scaler;
    for (const auto& [size, scaled] :
         {std::pair(10.0f, 11.0f), {15, 16.5f}, {36, 39.5f}, {12.5f, 14}, {17.5f, 19}, {25, 27.5f}, {40, 44}})
        EXPECT_EQ(scaler.GetScaledFontSize(size), scaled) << size;
}

TEST(LanguageChangers, SetFontAndLineSpacingOfAllTextsBelow) {
    LanguageRoom game(
        R"({"name": "Fonts", "components": [{"class": "RectTransform"}, {"class": "FontChangerParent", "fontSettings": "fonts/all"}],
         "children": [{"name": "Text", "components": [{"class": "Label", "lineSpacing": 5}]}]})",
        {{"fonts/all.json", R"({"class": "FontSettings", "changeFontDatas": [
                            {"language": "English", "fontAsset": "fonts/thin", "IsLineSpacing": true, "lineSpacing": -9}]})"},
         {"fonts/thin.json", R"({"class": "Font"})"}});
    const auto& label = game.the<Label>("Text");
    EXPECT_FALSE(label.font);
    Options::SetLanguage(int(LocalizeLanguage::English));
    EXPECT_TRUE(label.font);
    EXPECT_EQ(label.lineSpacing, -9);
    Options::SetLanguage(int(LocalizeLanguage::Arabic));
    EXPECT_FALSE(label.font);
    EXPECT_EQ(label.lineSpacing, -9);  // isn't reset, since authored data relies on it
}

TEST(LanguageChangers, SetTheLastSpacingForTheLanguage) {
    LanguageRoom game(
        R"({"name": "Spaced", "components": [{"class": "Label", "wordSpacing": 2}, {"class": "TranslationTextSpacing",
            "spacingDatas": [{"langID": 1, "spacingData": {"word": 7}}, {"langID": 1, "spacingData": {"word": 8}}]}]})");
    Options::SetLanguage(int(LocalizeLanguage::English));
    EXPECT_EQ(game.the<Label>("Spaced").wordSpacing, 8);
    Options::SetLanguage(int(LocalizeLanguage::Arabic));
    EXPECT_EQ(game.the<Label>("Spaced").wordSpacing, 2);
}

TEST(LanguageChangers, MoveAndScaleForOneLanguageOnly) {
    LanguageRoom game(
        R"({"name": "Place", "components": [{"class": "RectTransform", "anchoredPosition": [10, 20], "sizeDelta": [30, 40]},
            {"class": "LocalizeRectTrChanger", "localizeRectTrDatas": [
                {"language": "English", "anchoredPosOffset": [1, 2], "scale": [2, 2, 2], "IschangeSizey": true, "sizey": 50}]}]})");
    const auto& place = game.the<Engine::RectTransform>("Place");
    Options::SetLanguage(int(LocalizeLanguage::English));
    EXPECT_EQ(place.anchoredPosition(), Engine::Vector2(11, 22));
    EXPECT_EQ(place.sizeDelta(), Engine::Vector2(30, 50));
    EXPECT_EQ(place.localScale().x, 2);
    Options::SetLanguage(int(LocalizeLanguage::Arabic));
    EXPECT_EQ(place.anchoredPosition(), Engine::Vector2(10, 20));
    EXPECT_EQ(place.sizeDelta(), Engine::Vector2(30, 40));
    EXPECT_EQ(place.localScale().x, 1);
}

TEST(LanguageChangers, ShowWhatBelongsToTheLanguage) {
    LanguageRoom game(
        R"({"name": "Switch", "components": [{"class": "LocalizeSceneObjectChanger", "textAR": "Page/Arabic", "textNonAR": "Page/Other"}]},
        {"name": "Arabic"}, {"name": "Other"},
        {"name": "Hint", "components": [{"class": "CanvasGroup"}, {"class": "JapaneseTextOff"}]})");
    const auto isOn = [](const char* name) {
        return Engine::Scenes::findObject("Page")->find(name)->isActiveSelf();
    };
    EXPECT_EQ(game.the<Engine::CanvasGroup>("Hint").alpha, 0) << "the game begins in Japanese";
    EXPECT_TRUE(isOn("Other") && !isOn("Arabic"));
    Options::SetLanguage(int(LocalizeLanguage::Arabic));
    EXPECT_TRUE(isOn("Arabic") && !isOn("Other"));
}

/// A case can have other languages than the game's own, and these in another order.
TEST(LanguageChangers, KnowLanguagesByTheirCodes) {
    LanguageRoom game(
        R"({"name": "Words", "components": [{"class": "Label", "size": 20}, {"class": "LocalizeFontSizeChanger", "changeFontSizeDatas": [
            {"language": "English", "fontSize": 1}, {"language": "Deutsch", "fontSize": 6}, {"language": "Arabic", "fontSize": 5},
            {"language": "TraditionalChinese", "fontSize": 4}, {"language": "SimplifiedChinese", "fontSize": 3}]}]})");
    game.write("managers/speech.json",
               R"({"class": "SpeechManager", "languages": [{"code": "en-GB"}, {"code": "de"}, {"code": "zh-HK"},
        {}, {"code": "zh"}, {"code": "nl"}, {"code": "ar", "isRightToLeft": true}]})");
    game.begin();
    game.open("Room");
    game.frames(2);
    constexpr float sizes[] = {1, 6, 4, 3, 3, 20, 5};
    for (int language = 0; language < int(std::size(sizes)); ++language) {
        Options::SetLanguage(language);
        EXPECT_EQ(game.the<Label>("Words").size, sizes[language]) << language;
        EXPECT_EQ(IsReadFromRight(), language == 6) << language;
    }
    SettingManager::SetGameLanguage("german");
    EXPECT_EQ(Options::GetLanguage(), 1);
}

TEST(LanguageChangers, MirrorLayoutForRightToLeftLanguages) {
    LanguageRoom game(R"(
        {"name": "Row", "components": [{"class": "RectTransform", "sizeDelta": [400, 100]},
            {"class": "ReadingDirection", "pointing": ["Page/Row/Arrow"]}], "children": [
            {"name": "Icon", "components": [{"class": "RectTransform", "anchorMin": [0, 1], "anchorMax": [0, 1], "pivot": [0, 1], "anchoredPosition": [10, -5], "sizeDelta": [50, 50]}]},
            {"name": "Words", "components": [{"class": "RectTransform", "anchorMin": [0, 0], "anchorMax": [1, 1], "anchoredPosition": [30, 0], "sizeDelta": [-80, 0]}]},
            {"name": "Arrow", "components": [{"class": "RectTransform", "anchorMin": [1, 0], "anchorMax": [1, 0], "pivot": [1, 0], "sizeDelta": [20, 20]}]},
            {"name": "Back", "components": [{"class": "RectTransform", "anchoredPosition": [150, 0], "sizeDelta": [20, 20]}, {"class": "ReadingDirection", "movesItself": true}]}]},
        {"name": "Grid", "components": [{"class": "RectTransform", "sizeDelta": [400, 100]}, {"class": "Canvas"},
            {"class": "GridLayout", "cellSize": [100, 100], "spacing": [10, 0], "columns": 3}, {"class": "ReadingDirection"}], "children": [
            {"name": "First", "components": [{"class": "RectTransform"}]}, {"name": "Second", "components": [{"class": "RectTransform"}]},
            {"name": "Beside", "components": [{"class": "RectTransform", "anchoredPosition": [150, 0], "sizeDelta": [20, 20]}, {"class": "LayoutElement", "ignoresLayout": true}]}]},
        {"name": "Column", "components": [{"class": "RectTransform", "sizeDelta": [400, 100]}, {"class": "Canvas"},
            {"class": "VerticalLayout", "setsWidth": false, "setsHeight": false}, {"class": "ReadingDirection"}], "children": [
            {"name": "Line", "components": [{"class": "RectTransform", "sizeDelta": [150, 20]}]}]},
        {"name": "Beginning", "components": [{"class": "RectTransform", "sizeDelta": [400, 100]}, {"class": "Canvas"},
            {"class": "HorizontalLayout", "setsWidth": false, "setsHeight": false}, {"class": "ReadingDirection"}], "children": [
            {"name": "Bullet", "components": [{"class": "RectTransform", "sizeDelta": [20, 20]}]},
            {"name": "Sentence", "components": [{"class": "RectTransform", "sizeDelta": [100, 20]}]}]},
        {"name": "Side", "components": [{"class": "RectTransform", "sizeDelta": [400, 100]}], "children": [
            {"name": "List", "components": [{"class": "RectTransform", "anchoredPosition": [-150, 0], "sizeDelta": [100, 100]},
                {"class": "VerticalLayout"}, {"class": "ReadingDirection", "movesItself": true}]}]},
        {"name": "Volume", "components": [{"class": "RectTransform", "sizeDelta": [400, 100]}, {"class": "Canvas"},
            {"class": "Slider", "handle": "Page/Volume/Grip", "value": 0.25}, {"class": "ReadingDirection"}], "children": [
            {"name": "Grip", "components": [{"class": "RectTransform", "sizeDelta": [20, 20]}]}]},
        {"name": "Book", "components": [{"class": "RectTransform", "sizeDelta": [400, 100]}, {"class": "Canvas"},
            {"class": "ReadingDirection", "pointing": ["Page/Book/Leaves"], "staying": ["Page/Book/Close"]}], "children": [
            {"name": "Close", "components": [{"class": "RectTransform", "anchoredPosition": [150, 0], "sizeDelta": [20, 20]}]},
            {"name": "Leaves", "components": [{"class": "RectTransform", "sizeDelta": [400, 100]}], "children": [
                {"name": "Leaf", "components": [{"class": "RectTransform", "anchoredPosition": [-150, 0], "sizeDelta": [100, 100]},
                    {"class": "ReadingDirection", "pointing": ["Page/Book/Leaves/Leaf"]}]},
                {"name": "Shut", "components": [{"class": "RectTransform", "anchoredPosition": [150, 0], "sizeDelta": [20, 20]}, {"class": "ReadingDirection", "movesItself": true}]}]}]})");
    const auto expectLeft = [&](const char* name, float fromRow) {
        const auto& part = game.the<Engine::RectTransform>(name);
        const auto row = part.parent()->worldCorners(), corners = part.worldCorners();
        const float scale = (row[3].x - row[0].x) / 400;
        EXPECT_NEAR((std::min(corners[0].x, corners[3].x) - row[0].x) / scale, fromRow, 0.01f) << name;
    };
    constexpr int ofTheCase = 13;
    for (const int fromRight : {int(LocalizeLanguage::Arabic), ofTheCase}) {
        Options::SetLanguage(int(LocalizeLanguage::English));
        game.the<Engine::RectTransform>("Sentence").setSizeDelta({100, 20});
        game.frames(2);
        for (const auto& [name, left] : {std::pair("Icon", 10.0f),
                                         {"Words", 70},
                                         {"Arrow", 380},
                                         {"First", 0},
                                         {"Second", 110},
                                         {"Beside", 340},
                                         {"Line", 0},
                                         {"Bullet", 0},
                                         {"Sentence", 20},
                                         {"List", 0},
                                         {"Grip", 90},
                                         {"Close", 340},
                                         {"Back", 340},
                                         {"Shut", 340}})
            expectLeft(name, left);
        EXPECT_EQ(game.the<Engine::RectTransform>("Arrow").localScale().x, 1);
        Options::SetLanguage(fromRight);
        game.frames(2);
        game.the<Engine::RectTransform>("Sentence").setSizeDelta({150, 20});  // as its text changes
        game.frames(2);
        for (const auto& [name, left] : {std::pair("Icon", 340.0f),
                                         {"Words", 10},
                                         {"Arrow", 0},
                                         {"First", 300},
                                         {"Second", 190},
                                         {"Beside", 40},
                                         {"Line", 250},
                                         {"Bullet", 380},
                                         {"Sentence", 230},
                                         {"List", 300},
                                         {"Grip", 290},
                                         {"Close", 340},
                                         {"Back", 40},
                                         {"Shut", 360}})  // from the right, as its page is flipped
            expectLeft(name, left);
        const auto leaf = game.the<Engine::RectTransform>("Leaf").worldCorners();
        EXPECT_LT(leaf[0].x, leaf[3].x) << "its text can be read";
        EXPECT_GT(leaf[0].x, game.the<Engine::RectTransform>("Leaves").worldCorners()[3].x + 0.01f)
            << "the first one lies on the right";
        const auto shut = game.the<Engine::RectTransform>("Shut").worldCorners();
        EXPECT_LT(shut[0].x, shut[3].x) << "so can the key on a button that moves itself";
        EXPECT_EQ(game.the<Engine::RectTransform>("Arrow").localScale().x, -1);
        EXPECT_EQ(game.the<Engine::RectTransform>("Icon").anchoredPosition().y, -5);
    }
}

/// Whatever lies around it: a page that is turned as a whole has already moved it.
TEST(LanguageChangers, MirrorWhatMovesItselfOrPointsOnAnyPage) {
    LanguageRoom game(R"(
        {"name": "Book", "components": [{"class": "RectTransform", "sizeDelta": [400, 100]}, {"class": "ReadingDirection", "pointing": ["Page/Book/Leaves"]}], "children": [
            {"name": "Leaves", "components": [{"class": "RectTransform", "sizeDelta": [400, 100]}], "children": [
                {"name": "Shut", "components": [{"class": "RectTransform", "anchoredPosition": [150, 0], "sizeDelta": [20, 20]}, {"class": "Button", "navigation": {"left": "Page/Book/Leaves/Note"}}, {"class": "ReadingDirection", "movesItself": true}], "children": [
                    {"name": "Key", "components": [{"class": "RectTransform", "anchoredPosition": [6, 0], "sizeDelta": [4, 4]}, {"class": "ReadingDirection", "movesItself": true}]}]},
                {"name": "Next", "components": [{"class": "RectTransform", "pivot": [0, 0.5], "anchoredPosition": [-150, 0], "sizeDelta": [20, 20]},
                    {"class": "ReadingDirection", "movesItself": true, "pointing": ["Page/Book/Leaves/Next"]}]},
                {"name": "Note", "components": [{"class": "RectTransform", "pivot": [0, 0.5], "anchoredPosition": [-150, 0], "sizeDelta": [20, 20]}, {"class": "Button", "navigation": {"right": "Page/Book/Leaves/Shut"}},
                    {"class": "ReadingDirection", "pointing": ["Page/Book/Leaves/Note"]}]}]}]},
        {"name": "Row", "components": [{"class": "RectTransform", "sizeDelta": [400, 100]}, {"class": "ReadingDirection", "pointing": ["Page/Row/Bar"]}], "children": [
            {"name": "Bar", "components": [{"class": "RectTransform", "anchorMin": [0, 0], "anchorMax": [1, 1], "pivot": [0, 0.5], "anchoredPosition": [10, 0], "sizeDelta": [-100, 0]}]}]},
        {"name": "Height", "components": [{"class": "RectTransform"}, {"class": "Slider", "way": "BottomToTop"}, {"class": "ReadingDirection"}]})");
    struct Case {
        const char* name;
        float left, leftInArabic;
        bool isTurned;
    };
    for (const auto language : {LocalizeLanguage::English, LocalizeLanguage::Arabic, LocalizeLanguage::English}) {
        Options::SetLanguage(int(language));
        game.frames(2);
        const bool isArabic = language == LocalizeLanguage::Arabic;
        for (const Case& expected : {Case{"Shut", 340, 40, false},
                                     {"Key", 14, 2, false},
                                     {"Next", 50, 330, true},
                                     {"Note", 50, 330, false},
                                     {"Bar", 10, 90, true}}) {
            const auto& part = game.the<Engine::RectTransform>(expected.name);
            const auto page = part.parent()->worldCorners(), corners = part.worldCorners();
            const float scale = std::abs(page[3].x - page[0].x) / part.parent()->size().x;
            const float left = std::min(corners[0].x, corners[3].x) - std::min(page[0].x, page[3].x);
            EXPECT_NEAR(left / scale, isArabic ? expected.leftInArabic : expected.left, 0.01f) << expected.name;
            EXPECT_EQ(corners[0].x > corners[3].x, isArabic && expected.isTurned) << expected.name;
        }
        EXPECT_EQ(game.the<Engine::Slider>("Height").way, Engine::Slider::Way::BottomToTop);
        const auto &left = game.the<Engine::Selectable>(isArabic ? "Shut" : "Note"),
                   &right = game.the<Engine::Selectable>(isArabic ? "Note" : "Shut");
        EXPECT_EQ(left.navigation.right, &right);
        EXPECT_EQ(right.navigation.left, &left);
    }
    Options::SetLanguage(0);
}

TEST(LanguageChangers, MirrorAPartThatHasAPlaceOfItsOwnInSomeLanguages) {
    LanguageRoom game(R"(
        {"name": "Row", "components": [{"class": "RectTransform", "sizeDelta": [400, 100]}, {"class": "ReadingDirection", "pointing": ["Page/Row/Arrow"]}], "children": [
            {"name": "Sign", "components": [{"class": "RectTransform", "anchoredPosition": [100, 0]}, {"class": "LocalizeRectTrChanger",
                "localizeRectTrDatas": [{"language": "Deutsch", "anchoredPosOffset": [-10, 0]}, {"language": "Arabic", "anchoredPosOffset": [5, 0]}]}]},
            {"name": "Arrow", "components": [{"class": "RectTransform"}, {"class": "LocalizeRectTrChanger",
                "localizeRectTrDatas": [{"language": "Deutsch", "scale": [2, 1, 1]}, {"language": "Arabic", "scale": [2, 1, 1]}]}]}]})");
    const auto &sign = game.the<Engine::RectTransform>("Sign"), &arrow = game.the<Engine::RectTransform>("Arrow");
    for (const auto& [language, place, width] : {std::tuple(LocalizeLanguage::Arabic, -95.0f, -2.0f),
                                                 {LocalizeLanguage::English, 100, 1},
                                                 {LocalizeLanguage::Deutsch, 90, 2},
                                                 {LocalizeLanguage::Arabic, -95, -2}}) {
        Options::SetLanguage(int(language));
        EXPECT_EQ(sign.anchoredPosition().x, place) << int(language);
        EXPECT_EQ(arrow.localScale().x, width) << int(language);
    }
    Options::SetLanguage(0);
}

/// A copy begins with the look for the language, and must not adapt that once more.
TEST(LanguageChangers, KnowTheOriginalLookOfCopies) {
    LanguageRoom game(R"(
        {"name": "Row", "components": [{"class": "RectTransform", "sizeDelta": [400, 100]}, {"class": "ReadingDirection"}], "children": [
            {"name": "Star", "components": [{"class": "RectTransform", "anchoredPosition": [100, 0]}]}]},
        {"name": "Large", "components": [{"class": "Label", "size": 40}, {"class": "FontSizeScaler"}]},
        {"name": "Spaced", "components": [{"class": "Label", "wordSpacing": 2}, {"class": "TranslationTextSpacing",
            "spacingDatas": [{"langID": 5, "spacingData": {"word": 7}}]}]},
        {"name": "Moved", "components": [{"class": "RectTransform", "anchoredPosition": [20, 0]},
            {"class": "LocalizeRectTrChanger", "localizeRectTrDatas": [
                {"language": "Arabic", "anchoredPosOffset": [-10, 0], "IsChangeSizex": true, "sizex": 60}]}]},
        {"name": "Bold", "components": [{"class": "Label", "size": 40}, {"class": "FontSizeScaler"},
            {"class": "LocalizeFontSizeChanger", "changeFontSizeDatas": [{"language": "Arabic", "fontSize": 30, "isBoldReverse": true}]},
            {"class": "LocalizeFontChanger", "changeFontDatas": [{"language": "Arabic", "fontAsset": "fonts/thin"}]}]})",
                      {{"fonts/thin.json", R"({"class": "Font"})"}});
    const auto place = [](const Engine::SceneObject& of) {
        return of.get<Engine::RectTransform>()->anchoredPosition().x;
    };
    const auto look = [&](const Engine::SceneObject& of) {
        std::string all =
            std::to_string(place(of)) + " " + std::to_string(of.get<Engine::RectTransform>()->sizeDelta().x);
        if (!of.children().empty()) all += " star at " + std::to_string(place(*of.children()[0]));
        if (const auto* text = of.get<Label>())
            all += " text " + std::to_string(text->size) + " " + std::to_string(text->wordSpacing) +
                   (text->bold ? " bold" : "") + (text->font ? " thin" : "");
        return all;
    };
    const std::vector<Engine::SceneObject*> originals = Engine::Scenes::findObject("Page")->children();
    std::vector<std::string> atFirst;
    for (const Engine::SceneObject* original : originals) atFirst.push_back(look(*original));
    Options::SetLanguage(5);
    std::vector<Engine::SceneObject*> copies;
    for (Engine::SceneObject* original : originals)
        copies.push_back(&Engine::SceneObject::copy(*original, original->parent()));
    Engine::SceneObject& aside =
        Engine::SceneObject::copy(*Engine::Scenes::findObject("Page/Moved"), originals[0]->parent());
    aside.get<Engine::RectTransform>()->setAnchoredPosition(
        {200, 0});  // before its start, as lists place their copies
    game.frames(2);
    for (size_t i = 0; i < copies.size(); ++i)
        EXPECT_EQ(look(*copies[i]), look(*originals[i])) << originals[i]->name();
    EXPECT_EQ(place(aside), 190);
    Options::SetLanguage(0);
    for (size_t i = 0; i < copies.size(); ++i) EXPECT_EQ(look(*copies[i]), atFirst[i]) << originals[i]->name();
    EXPECT_EQ(place(aside), 200);
    EXPECT_EQ(aside.get<Engine::RectTransform>()->sizeDelta().x, 100);
}

TEST(LanguageChangers, SelectTheTimelineClipOfTheLanguage) {
    LanguageRoom game(
        R"({"name": "Film", "components": [
        {"class": "TimelinePlayer", "timeline": "film", "playsOnStart": false},
        {"class": "LocalizeTimelineChanger", "director": "Page/Film", "targetTrackName": "Title", "targetClipName": "In",
         "localizedClips": [{"language": "English", "clip": "english"}]}]})",
        {{"film.json", R"({"class": "Timeline", "tracks": [{"class": "AnimationTrack", "name": "Title", "clips": [
                            {"class": "AnimationShot", "name": "In", "clip": "japanese"},
                            {"class": "AnimationShot", "name": "Out", "clip": "japanese", "start": 1}]}]})"},
         {"japanese.json", R"({"class": "AnimationClip"})"},
         {"english.json", R"({"class": "AnimationClip"})"}});
    const auto clip = [&](int number) {
        const auto& track = game.the<Engine::TimelinePlayer>("Film").timeline()->tracks.at(0);
        return static_cast<Engine::AnimationShot&>(*track->clips.at(size_t(number))).clip->address();
    };
    Options::SetLanguage(int(LocalizeLanguage::English));
    EXPECT_EQ(clip(0), "english");
    EXPECT_EQ(clip(1), "japanese");
}

TEST(TextBaseLine, ContinuesRuledLinesBelowTheText) {
    LanguageRoom game(R"({"name": "Note", "components": [{"class": "TextBaseLine", "textList": ["Page/Note/Text"],
            "lines": ["Page/Note/Line1"]}], "children": [
        {"name": "Text", "components": [{"class": "RectTransform", "sizeDelta": [800, 400]}, {"class": "Label", "text": "One", "size": 40}]},
        {"name": "Line1", "components": [{"class": "RectTransform"}, {"class": "Image"}]}]})");
    auto& rules = game.the<Qarn::UI::TextBaseLine>("Note");
    auto& text = game.the<Label>("Text");
    rules.AddLineIfNeeded(4);
    ASSERT_EQ(rules.lines.size(), 4u);
    EXPECT_EQ(rules.lines[3]->object().name(), "Line4");
    game.frames(3);
    EXPECT_EQ(text.text, "One\n");
    const auto agree = [&] {
        const auto& lines = text.layout().lines();
        const float pitch = lines[1].descender - lines[0].descender;
        for (int i = 0; i < 4; ++i)
            EXPECT_NEAR(rules.lines[size_t(i)]->anchoredPosition().y, lines[0].descender + float(i) * pitch, 0.01f)
                << i;
    };
    agree();
    text.size = 60;
    game.frames(2);
    agree();
    text.text = "";  // as before a cell is filled
    game.frames(3);
    agree();
}
