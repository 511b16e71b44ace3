/*
 * Checks how a save is described to the player: its title, name, date and picture. A `SaveSummary`
 * is built from the `SaveNote` of a file and uses the language and settings of the running game,
 * so each test sets up a `VekGame` and opens a room first. For files whose label holds everything
 * as text, `noteInLabel` recovers such a note from it.
 */
#include "vekworks/save/SaveSummary.h"

#include "engine/picture/Bitmap.h"
#include "engine/picture/Sprite.h"
#include "engine/text/Date.h"
#include "vekworks/VekGame.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/OldLabel.h"
#include "vekworks/save/files/SaveFileHandler_Mobile.h"

using namespace Vek;

TEST(SaveSummary, IsInThePresentLanguage) {
    VekGame game(
        {{"managers/speech.json", R"({"class": "SpeechManager", "languages": [{"code": "ja"}, {"code": "de"}],
                     "lines": [{"lineID": 1, "text": "セーブ", "textType": "MenuElement", "translationText": ["Spielstand"]},
                               {"lineID": 2, "text": "停留所", "textType": "Custom", "translationText": ["Haltestelle"]}]})"}},
        R"("saveTimeDisplay": "CustomFormat", "customSaveFormat": "yyyy",
                    "saveLabels": {"defaultSaveLabel": "セーブ", "saveLabelID": 1})");
    game.open("Room");
    SaveFile file(17, 0, "セーブ 17", "", nullptr, "", 0);
    // `[line:2]` refers to a speech line and is looked up for the summary, while the objective is
    // shown as it stands, with its colon and bar. The date is far from the turn of the year, so a
    // shift between time zones cannot change the 2026 that the format `yyyy` shows.
    file.note = SaveNote{"[line:2]", "Who: me|you", "1/3", Engine::Date{2026, 6, 1}.ticks()};
    EXPECT_EQ(SaveSummary(file).Joined(),
              "停留所 · Who: me|you\nセーブ 12  ★ 1/3 (2026)");  // five slots before it are the game's own
    // The argument is the number of lines to fill. With two, the date stays in brackets behind the
    // name and `date` is empty; with three, it moves to `date` without brackets.
    const SaveSummary two = SaveSummary(file).In(2), three = SaveSummary(file).In(3);
    EXPECT_EQ(two.title + "/" + two.name + "/" + two.date, "停留所 · Who: me|you/セーブ 12  ★ 1/3 (2026)/");
    EXPECT_EQ(three.name + "/" + three.date, "セーブ 12  ★ 1/3/2026");
    // Index 1 is German. The note is unchanged, but a summary made after the switch has the place
    // and the word for a save in the new language.
    Options::SetLanguage(1);
    EXPECT_EQ(SaveSummary(file).Joined(), "Haltestelle · Who: me|you\nSpielstand 12  ★ 1/3 (2026)");
}

TEST(SaveSummary, LabelsOfOlderVersionsTellTheSameInAnyLanguage) {
    VekGame game(
        {{"managers/speech.json", R"({"class": "SpeechManager", "languages": [
                             {"code": "ja"}, {"code": "en"}, {"code": "ar"}, {"code": "de"}, {"code": "hi"}, {"code": "ko"}],
                             "lines": [{"lineID": 1, "text": "セーブ", "textType": "Custom",
                                        "translationText": ["Save", "حفظ", "Spielstand", "सहेजा खेल", "저장"]}]})"}},
        R"("saveTimeDisplay": "TimeAndDate", "saveLabels": {"defaultSaveLabel": "セーブ", "saveLabelID": 1})");
    const std::pair<std::string, std::string> languages[] = {
        {"ja", "セーブ"}, {"en", "Save"}, {"ar", "حفظ"}, {"de", "Spielstand"}, {"hi", "सहेजा खेल"}, {"ko", "저장"}};
    const Engine::Date dates[] = {
        {2026, 4, 3, 14, 5}, {2026, 11, 12, 0, 30}, {2027, 12, 31, 12, 0}, {2027, 1, 2, 3, 4}};
    game.open("Room");
    SaveFile file(3, 0, "", "", nullptr, "", 0);
    for (const Engine::Date& date : dates)
        for (const auto& [code, word] : languages) {
            // The time is written in the language of the label, and `noteInLabel` has to find its
            // way back from the text alone. The ticks must match exactly, so hour and minute must
            // survive as well as the day.
            const std::string time = SaveFileHandler_Mobile::DateText(date, code);
            file.label = "Stop · Who waits?\n" + word + " 3  ★ 1/3 (" + time + ")";
            const auto note = noteInLabel(file);
            ASSERT_TRUE(note) << file.label;
            EXPECT_EQ(note->place + "/" + note->objective + "/" + note->progress, "Stop/Who waits?/1/3");
            EXPECT_EQ(Engine::Date::local(note->time).ticks(), date.ticks()) << file.label;
        }
    // Labels without the full pattern of place, number, progress and time give no note, even if
    // they begin with the word for a save.
    for (const char* own : {"Save the cat (twice)", "Save 4", "Mara's evening"}) {
        file.label = own;
        EXPECT_FALSE(noteInLabel(file)) << own;
    }
}

/// Of the names that a place begins with, the longest counts. An empty one is for all others.
TEST(SaveSummary, ShowsThePictureOfItsPlace) {
    const std::string dot = Engine::Bitmap{1, 1, {255, 255, 0, 255}}.png();
    // The three pictures have identical contents, so the test can tell them apart by name alone.
    // In the settings the empty label comes first and "Hall" precedes "Hallway", so taking the
    // first label that fits would give the wrong picture for "Hallway".
    VekGame game({{"hall.png", dot}, {"hallway.png", dot}, {"any.png", dot}},
                 R"("savePictures": [{"label": "", "picture": "any"}, {"label": "Hall", "picture": "hall"},
                    {"label": "Hallway", "picture": "hallway"}])");
    game.open("Room");
    for (const auto& [place, picture] : {std::pair{"Hall", "hall"},
                                         {"Hallway", "hallway"},
                                         {"Hallway · Who waits?", "hallway"},
                                         {"Street", "any"}}) {
        SaveFile file(3, 0, "", "", nullptr, "", 0);
        file.note = SaveNote{place};
        const SaveSummary summary(file);
        ASSERT_TRUE(summary.picture) << place;
        EXPECT_EQ(summary.picture->name(), picture) << place;
    }
}
