/*
 * Puts spoken lines into the runtime log, opens the log menu and checks the rows it builds: names,
 * texts, translations, heights, scrolling and closing. A small game is read from JSON with two
 * speakers, a list, a row template and a table of translations. Lines, language and current player
 * are set first and the menu is opened last, because the rows are read from the scroller after
 * opening.
 */
#include "engine/scene/SceneReader.h"
#include "engine/ui/Button.h"
#include "game/ScreenInputsGame.h"
#include "game/speech/SpeechLogScroller.h"
#include "game/text/LanguageChanger.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/variables/RuntimeVariables.h"

using namespace Engine;

namespace {

/// A log without graphics, in a scene with Mara.
struct LogGame : ScreenInputsGame {
    // The four labels go in for $1, two for names and two for words, each pair with a
    // right-to-left one. In the translation table the fifth text is the Arabic one; the four
    // before it repeat the original or are empty, so an Arabic result can't come from a wrong
    // column.
    LogGame()
        : ScreenInputsGame(
              R"({"class": "Menu", "title": "SpeechLog", "menuSource": "CanvasTemplate", "canvas": "log", "rectTransformID": 100})",
              R"({"name": "Player", "components": [{"class": "Player", "speechLabel": "Mara", "lineID": 1}]},
                 {"name": "Porter", "components": [{"class": "NPC", "speechLabel": "Porter", "lineID": 2}]})",
              {{"log.json", filled(R"({"class": "Template", "object": {"name": "Log",
                    "components": [{"class": "Canvas"}, {"class": "SpeechLogScroller", "listView": "Log/Lines", "cellTemplate": "Log/Row"},
                        {"class": "SpeechLogInput", "_closeButton": "Log/Close", "_speechLogScroller": "Log"}],
                    "children": [
                        {"name": "Close", "components": [{"class": "Image"}, {"class": "Button"}, {"class": "ConstantID", "constantID": 100}]},
                        {"name": "Lines", "components": [{"class": "RectTransform", "sizeDelta": [600, 900]}, {"class": "ListView"}]},
                        {"name": "Row", "active": false,
                         "components": [{"class": "RectTransform", "anchorMin": [0, 1], "anchorMax": [1, 1], "sizeDelta": [0, 50]},
                            {"class": "SpeechLogCellView", "nameText": "Log/Row/Name", "nameTextAR": "Log/Row/Name AR",
                             "message": "Log/Row/Words", "messageAR": "Log/Row/Words AR", "_lineRectTransform": "Log/Row/Line"}],
                         "children": [$1, {"name": "Line", "components": [{"class": "RectTransform",
                            "sizeDelta": [600, 4]}]}]}]}})",
                                   listed({label("Name", "Label"), label("Name AR", "RightToLeftLabel"),
                                           label("Words", "Label"), label("Words AR", "RightToLeftLabel")}))},
               {"fonts/standard.json", fileOfTheCase("fonts/standard.json")},
               {"girl.json", R"({"class": "Template", "object": {"name": "TheGirl",
                    "components": [{"class": "Player", "speechLabel": "Girl"}]}})"},
               {"managers/speech.json", R"({"class": "SpeechManager", "languages": [{}, {}, {}, {}, {}, {}],
                    "lines": [{"lineID": 1, "text": "Mara", "translationText": ["Mara", "Mara", "Mara", "Mara", "مارا"]},
                        {"lineID": 2, "text": "Porter", "translationText": ["Porter", "Porter", "Porter", "Porter", "الحارس"]},
                        {"lineID": 9, "text": "Still here?", "translationText": ["", "", "", "", "[wait:1]أما زلت هنا؟"]}]})"}}) {
    }
    static std::string label(const std::string& name, const std::string& type) {
        return filled(
            R"({"name": "$1", "components": [{"class": "RectTransform", "anchorMin": [0, 1], "anchorMax": [1, 1],
                "sizeDelta": [0, 30]}, {"class": "$2"}]})",
            name, type);
    }
    // Numbers the lines from 1 and, without a tagged version, logs the plain text in its place.
    void say(const std::string& who, const std::string& text, const std::string& tagged = "") {
        Vek::KickStarter::runtimeVariables().AddToSpeechLog({text, who, ++lines, tagged.empty() ? text : tagged});
    }
    void openLog() {
        menu("SpeechLog").TurnOn();
        // The menu needs some frames to come up before its rows and cells can be read.
        frames(12);
    }
    SpeechLogScroller& scroller() { return *Scenes::findFirst<SpeechLogScroller>(); }
    // Gives name and message of the models, not of the cells, so rows outside the visible part are
    // included.
    std::vector<std::pair<std::string, std::string>> rows() {
        std::vector<std::pair<std::string, std::string>> all;
        for (const SpeechLogModel& one : scroller().Models()) all.emplace_back(one.name, one.message);
        return all;
    }
    int lines = 0;
};

}

TEST(SpeechLogScroller, IsEmptyBeforeAnybodySpeaks) {
    LogGame game;
    game.openLog();
    EXPECT_EQ(game.scroller().listView->count(), 0);
}

TEST(SpeechLogScroller, ShowsWhatWasSaidAndWhoSaidIt) {
    LogGame game;
    game.say("Porter", "It isn't even there.");
    // The plain and the tagged text differ on purpose: the row is expected to come from the tagged
    // one, with word1 turned into a colour. The speaker "Player" is shown by the label of the
    // player in the scene, Mara.
    game.say("Player", "25:00.", "<word1>25:00</word1>.");
    game.openLog();
    EXPECT_EQ(game.rows()[0], std::pair(std::string("Porter"), std::string("It isn't even there.")));
    EXPECT_EQ(game.rows()[1], std::pair(std::string("Mara"), std::string("<color=#ffc926>25:00</color>.")));
}

TEST(SpeechLogScroller, RowsAreAsHighAsTheirLines) {
    LogGame game;
    game.say("Porter", "It isn't even there.");
    game.say(
        "Player",
        "A tram that was rubbed out, and a stop that only stands here after midnight, and a porter who locks his "
        "door and listens. Time to look for what isn't here.");
    // Nobody in the scene is called Narrator, so this row is expected to have an empty name.
    game.say("Narrator", "x");
    game.openLog();
    const std::vector<SpeechLogModel>& rows = game.scroller().Models();
    ListView& list = *game.scroller().listView;
    const auto& cell = static_cast<SpeechLogCellView&>(*list.cell(1));
    const float words = cell.message->preferredHeight();
    // The long text has to wrap in the list, which is 600 wide; at 1.8 times the height of a
    // single line it has at least two.
    EXPECT_GT(words, 1.8f * static_cast<SpeechLogCellView&>(*list.cell(0)).message->preferredHeight());
    // The height is the sum of everything stacked in the cell, from the top padding over name,
    // words and line to the bottom padding. EXPECT_EQ compares the floats exactly, so even the
    // order of the additions can matter.
    EXPECT_EQ(rows[1].size, cell.paddingTop + cell.nameText->rectTransform().size().y + cell.spacing + words +
                                cell.spacing + cell._lineRectTransform->size().y + cell.paddingBottom);
    // Rows follow each other without a gap: the second starts where the first ends.
    EXPECT_EQ(list.start(1), list.start(0) + rows[0].size);
    EXPECT_EQ(rows[2].name, "");
    // The name's label is 30 high, so leaving it out has to save more than 20.
    EXPECT_LT(rows[2].size, rows[0].size - 20) << "a narrator has no name";
}

TEST(SpeechLogScroller, TranslatesNamesAndSkippedLines) {
    LogGame game;
    game.say("Porter", "It isn't even there.");
    game.say("Player", "25:00.");
    Vek::KickStarter::runtimeVariables().AddToSpeechLog({"Still here?", "Porter", 9, ""});  // a skipped line
    // The language changes after the lines were logged, so names and texts have to be translated
    // when the log is shown and not when they are stored.
    Vek::Options::SetLanguage(int(LocalizeLanguage::Arabic));
    game.openLog();
    EXPECT_EQ(game.rows()[0].first, "الحارس");
    EXPECT_EQ(game.rows()[1].first, "مارا");
    EXPECT_EQ(game.rows()[2].second, "أما زلت هنا؟");
    const auto& row = static_cast<SpeechLogCellView&>(*game.scroller().listView->cell(1));
    // In Arabic the right-to-left label takes over and the ordinary one is switched off, so the
    // two don't overlap.
    EXPECT_FALSE(row.nameText->isActive());
    EXPECT_EQ(row.nameTextAR->text, "مارا");
}

TEST(SpeechLogScroller, NamesWhomPlayersWereThen) {
    LogGame game;
    Vek::SettingsManager& settings = Vek::KickStarter::settingsManager();
    settings.playerSwitching = Vek::PlayerSwitching::Allow;
    settings.players.resize(2);
    settings.players[1].ID = 1;
    settings.players[1].playerOb = Assets::load<Template>("girl");  // she isn't in this scene
    // The player is switched around the first line. At opening player 0 is the current one again,
    // so the name Girl can only come from what held when the line was logged.
    Vek::KickStarter::saveSystem().setCurrentPlayerID(1);
    game.say("Player", "That is mine.");
    Vek::KickStarter::saveSystem().setCurrentPlayerID(0);
    game.say("Player", "25:00.");
    game.openLog();
    EXPECT_EQ(game.rows()[0].first, "Girl");
    EXPECT_EQ(game.rows()[1].first, "Mara");
}

TEST(SpeechLogScroller, NamesWhoIsNoLongerThere) {
    for (const bool isGone : {false, true}) {
        LogGame game;
        // Besides the speaker's name the entry keeps the name that was shown, for the case that
        // the speaker can't be found later.
        Vek::KickStarter::runtimeVariables().AddToSpeechLog(
            {.fullText = "It isn't even there.", .speakerName = "Porter", .shownName = "The porter"});
        SceneObject* porter = Scenes::findObject("Porter");
        // An inactive porter still counts as there and gets his translated name. Once he is
        // destroyed the stored name is shown, which stays untranslated even in Arabic.
        isGone ? destroyNow(porter) : porter->setActive(false);
        Vek::Options::SetLanguage(int(LocalizeLanguage::Arabic));
        game.openLog();
        EXPECT_EQ(game.rows()[0].first, isGone ? "The porter" : "الحارس");
    }
}

TEST(SpeechLogScroller, OpensAtTheEndAndWorksByKeys) {
    LogGame game;
    for (int i = 0; i < 60; ++i) game.say("Porter", "Line " + std::to_string(i));
    game.openLog();
    EXPECT_EQ(game.keymap(), "Default, Menu");
    ListView& list = *game.scroller().listView;
    EXPECT_EQ(list.lastVisibleRow(), 59);
    // Far fewer cells than the 60 rows exist: the list makes cells for what is in view, so a cell
    // must not be taken for a row.
    EXPECT_LT(list.cells().size(), 12u);

    const float end = list.scroll();
    game.hold("up");
    game.frames(5);
    // At 1000 units a second 5 frames make 83 and, further down, all 59 make 983; both lie within
    // the 20 allowed around 100 and 1000.
    EXPECT_NEAR(end - list.scroll(), 100, 20) << "a short press counts, too";
    game.frames(54);
    game.hold("up", false);
    EXPECT_NEAR(end - list.scroll(), 1000, 20);
    game.frames(10);
    bool isThere = false;
    game.scroller().JumpToDataIndex(20, [&] { isThere = true; });
    game.frames(10);
    EXPECT_TRUE(isThere);
    // A jump puts the middle of the row at the middle of the visible part, not its top at the
    // upper edge.
    EXPECT_NEAR(list.start(20) + game.scroller().Models()[20].size / 2,
                list.scroll() + static_cast<RectTransform&>(list.transform()).size().y / 2, 2);

    int closed = 0;
    game.the<Button>("Log/Close").onClick.add([&] { ++closed; });
    game.press("escape");
    // The log is already closing or closed by now, so a second escape must not press the button
    // again.
    game.press("escape");
    EXPECT_EQ(closed, 1);
}
