/*
 * Checks which text a TranslatableText puts on its label as the language and a variable change.
 * The test builds a game from in-memory JSON with one variable, two speech lines and a page of
 * labels, then compares all labels after each change. The expected strings build on each other,
 * since a label that is not updated keeps its earlier text. At the end the game is begun again to
 * cover loading without the player's options.
 */
#include "engine/ui/Label.h"
#include "game/Classes.h"
#include "game/text/LanguageChanger.h"
#include "vekworks/VekGame.h"
#include "vekworks/options/Options.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Vek;

TEST(TranslatableText, UpdatesWithLanguageAndVariables) {
    registerGame();
    // A line of "-1" gives a label without a speech line; its [var:1] is expected to stay
    // unreplaced.
    const auto label = [](const char* name, const char* type, const char* line,
                          const char* more = R"("targetText": "Hour [var:1]")") {
        return filled(
            R"({"name": "$1", "components": [{"class": "$2"}, {"class": "TranslatableText", "speechManagerID": $3, $4}]})",
            name, type, line, more);
    };
    VekGame game(
        {{"managers/variables.json", R"({"class": "VariablesManager", "vars": [
                       {"id": 1, "type": "Integer", "val": 24, "link": "OptionsData", "updateLinkOnStart": true}]})"},
         {"managers/speech.json", R"({"class": "SpeechManager", "languages": [{}, {}, {}, {}, {}, {}], "lines": [
                       {"lineID": 7, "text": "Hour [var:1]", "translationText": ["Uhr [var:1]", "", "", "", "RTL [var:1]"]},
                       {"lineID": 8, "text": "Night", "translationText": ["", "", "", "", ""]}]})"},
         {"scenes/Room.json",
          VekGame::scene(filled(
              R"({"name": "Page", "children": [$1]})",
              listed({label("Text", "Label", "7"),
                      label("Mirrored", "RightToLeftLabel", "7", ""),  // only names its line
                      label("Forced", "Label", "7", R"("targetText": "Hour [var:1]", "isForceTrans": true)"),
                      label("Untranslated", "RightToLeftLabel", "8", ""), label("Plain", "Label", "-1")})))}});
    const auto shown = [] {
        // Reading through RichText lets one loop cover both label classes. An empty entry, as in
        // "; ;", is a label that has received no text.
        std::string all;
        for (const char* name : {"Text", "Mirrored", "Forced", "Plain"})
            all += Engine::Scenes::findObject(name)->get<Engine::RichText>()->text + "; ";
        return all;
    };
    game.open("Room");
    Options::SetLanguage(int(LocalizeLanguage::English));
    EXPECT_EQ(shown(), "Uhr 24; ; Uhr 24; Hour [var:1]; ");
    GlobalVariables::SetIntegerValue(1, 25, true);
    EXPECT_EQ(shown(), "Uhr 25; ; Uhr 25; Hour [var:1]; ");
    Options::SetLanguage(int(LocalizeLanguage::Arabic));
    // In Arabic the plain Label keeps its "Uhr 25", while the RightToLeftLabel and the forced one
    // take the fifth translation.
    EXPECT_EQ(shown(), "Uhr 25; RTL 25; RTL 25; Hour [var:1]; ");
    // Its Arabic translation is empty, so the line's own text is used.
    EXPECT_EQ(Engine::Scenes::findObject("Untranslated")->get<Engine::RichText>()->text, "Night");
    GlobalVariables::SetIntegerValue(1, 26, true);
    EXPECT_EQ(shown(), "Uhr 25; RTL 26; RTL 26; Hour [var:1]; ");
    // Back to 25, which differs from the declared 24, so the final check can tell a kept value
    // from a default.
    GlobalVariables::SetIntegerValue(1, 25, true);

    // The first scene is loaded before the player's settings.
    game.begin();
    Options::optionsData.reset();
    game.messages.clear();
    game.open("Room");
    game.frames();
    // Without options, "Text" shows its targetText with the tag unreplaced.
    EXPECT_EQ(shown(), "Hour [var:1]; RTL 25; RTL 25; Hour [var:1]; ");
    // The streamed message is evaluated only on failure, so front() is not reached on an empty
    // list.
    EXPECT_TRUE(game.complaints.empty()) << game.complaints.front();
}
