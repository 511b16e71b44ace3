#include "vekworks/save/SaveSummary.h"

#include "engine/core/Split.h"
#include "engine/text/Date.h"
#include "vekworks/VekGame.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/files/SaveFile.h"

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
    file.note = SaveNote{"[line:2]", "Who: me|you", "1/3", Engine::Date{2026, 6, 1}.ticks()};
    file.Recall(Engine::split(file.Record(), ':'));
    EXPECT_EQ(SaveSummary(file).Joined(),
              "停留所 · Who: me|you\nセーブ 12  ★ 1/3 (2026)");  // five slots before it are the game's own
    Options::SetLanguage(1);
    EXPECT_EQ(SaveSummary(file).Joined(), "Haltestelle · Who: me|you\nSpielstand 12  ★ 1/3 (2026)");

    file.Recall({"17", "Halt\nSave 17  ★ 1/3 (12/31/2026)"});  // by an older version
    EXPECT_EQ(SaveSummary(file).Joined(), "Halt\nSave 17  ★ 1/3 (12/31/2026)");
}
