/*
 * Compares the text helpers with pairs of input and expected output; the comma test also swaps the
 * list of languages.
 */
#include "game/text/ZevCommonFunc.h"

#include "game/LanguageRoom.h"

TEST(ZevCommonFunc, ReplacesWordTagsWithColours) {
    const LanguageRoom room("");
    // An opening tag is replaced only together with a closing tag of its name, so the lone word1
    // in the third case stays as text. In the fourth, the first of two opening tags gets the
    // closing one.
    const std::pair<const char*, const char*> cases[] = {
        {"<word1>A</word1><word1>B</word1>", "<color=#ffc926>A</color><color=#ffc926>B</color>"},
        {"<word2>x</word2> <b>y</b>", "x <color=#ff8080>y</color>"},
        {"<word1>A <word3>B</word3>", "<word1>A <color=#7AE9FF>B</color>"},
        {"<word1>A <word1>B</word1>", "<color=#ffc926>A <word1>B</color>"}};
    for (const auto& [text, shown] : cases) EXPECT_EQ(ZevCommonFunc::CustomTagReplace(text), shown);
}

TEST(ZevCommonFunc, ReplacesCommasWithSpacesOnlyInJapanese) {
    LanguageRoom room("");
    // The number is a place in the list of languages. The new list moves Japanese from 0 to 1, so
    // the replacement has to go by the code.
    const auto shownIn = [](int language) {
        Vek::Options::SetLanguage(language);
        return ZevCommonFunc::CustomTagReplace("右、左");
    };
    EXPECT_EQ(shownIn(0), "右 左");
    EXPECT_EQ(shownIn(1), "右、左");
    room.write("managers/speech.json",
               R"({"class": "SpeechManager", "languages": [{"code": "zh-Hans"}, {"code": "ja"}]})");
    room.begin();
    room.open("Room");
    EXPECT_EQ(shownIn(0), "右、左");
    EXPECT_EQ(shownIn(1), "右 左");
}

TEST(ZevCommonFunc, MapsOnlyKnownEmotionNames) {
    EXPECT_EQ(ZevCommonFunc::GetEmotionValue("怒る"), "angry");
    EXPECT_EQ(ZevCommonFunc::GetEmotionValue("電話泣き"), "phone_sad2");
    EXPECT_EQ(ZevCommonFunc::GetEmotionValue("電話悲鳴"), "");
    EXPECT_EQ(ZevCommonFunc::GetEmotionValue(" 怒る"), "");
}

TEST(ZevCommonFunc, MapsDocumentTypesToNumbers) {
    // Numbers may have spaces around them, names may not: " 人物" is neither a known name nor a
    // number and gives 0.
    const std::pair<const char*, int> cases[] = {
        {"人物", 998},  {"TODO空白", 1001},     {"TODO完了", 1002}, {"日記", 1003}, {"霞譚", 1004}, {"画像", 1005},
        {"調査", 1006}, {"データベース", 1007}, {" 12 ", 12},       {"", 0},        {"  ", 0},      {" 人物", 0}};
    for (const auto& [label, kind] : cases) EXPECT_EQ(ZevCommonFunc::GetDocType(label), kind) << label;
}
