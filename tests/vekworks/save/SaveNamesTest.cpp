/*
 * Translates the names of saves between all pairs of six languages, for four dates each, without
 * telling `SaveNames` which language a name is in. A name combines a place, the translated word
 * for a save, a number, the progress and a time.
 */
#include "vekworks/save/SaveNames.h"

#include "vekworks/VekGame.h"
#include "vekworks/save/files/SaveFileHandler_Mobile.h"

using namespace Vek;

TEST(SaveNames, AreToldInAnyLanguage) {
    VekGame game(
        {{"managers/speech.json", R"({"class": "SpeechManager", "languages": [
                             {"code": "ja"}, {"code": "en"}, {"code": "ar"}, {"code": "de"}, {"code": "hi"}, {"code": "ko"}],
                             "lines": [{"lineID": 1, "text": "セーブ", "textType": "Custom",
                                        "translationText": ["Save", "حفظ", "Spielstand", "सहेजा खेल", "저장"]}]})"}},
        R"("saveTimeDisplay": "TimeAndDate", "saveLabels": {"defaultSaveLabel": "セーブ", "saveLabelID": 1})");
    const std::pair<std::string, std::string> languages[] = {
        {"ja", "セーブ"}, {"en", "Save"}, {"ar", "حفظ"}, {"de", "Spielstand"}, {"hi", "सहेजा खेल"}, {"ko", "저장"}};
    // Three of these dates stay valid with day and month swapped, such as 3 April and 4 March, so
    // a wrong order would show. Half past midnight and noon cover the turns of a 12-hour clock.
    const Engine::Date dates[] = {
        {2026, 4, 3, 14, 5}, {2026, 11, 12, 0, 30}, {2027, 12, 31, 12, 0}, {2027, 1, 2, 3, 4}};
    game.open("Room");
    SaveNames names;
    for (const Engine::Date& date : dates)
        for (const auto& [from, word] : languages) {
            const auto nameIn = [&date](const std::string& code, const std::string& called) {
                return "Stop\n" + called + " 3  ★ 1/3" + SaveFileHandler_Mobile::GetTimeString(date, code);
            };
            for (int to = 0; to < int(std::size(languages)); ++to)
                EXPECT_EQ(names.In(to, nameIn(from, word)), nameIn(languages[to].first, languages[to].second));
        }
    // Starting with the word for a save and ending in brackets is not enough: other text comes
    // back unchanged.
    EXPECT_EQ(names.In(3, "Save the cat (twice)"), "Save the cat (twice)");
    EXPECT_EQ(names.In(3, "Save 17"), "Spielstand 12");  // five slots before it are the game's own
}
