/*
 * Clicks through the title screen and reads the outcome from counters. In the scene that Title
 * builds, each action list adds 1 to a variable and each chapter gives an item of its own, so the
 * variables tell which lists ran and the inventory tells which chapters were caught up with. A
 * developer's title has a panel for jumping to chapters, by dropdowns or by a button for each
 * jump. The last tests set up smaller scenes for the credits and the logo.
 */
#include "engine/core/Split.h"
#include "engine/files/Files.h"
#include "engine/ui/Dropdown.h"
#include "game/ScreenInputsGame.h"
#include "game/common/DevelopmentBuild.h"
#include "game/input/SystemInput.h"
#include "game/settings/SettingManager.h"
#include "game/title/Logo.h"
#include "game/title/StaffRoll.h"
#include "game/title/TitleManager.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;
using Vek::GlobalVariables;
using Words = std::vector<std::string>;

namespace {

/// A title whose lists count their runs in variables. The player's items show which chapters were caught up with.
class Title : public ScreenInputsGame {
public:
    static constexpr int starts = 101, loads = 102, optionsOpened = 103;
    static constexpr int finished = 104;  // completed clearings and resets

    // The base constructor builds the scene, so the flag for a development build has to be set
    // before it; the comma expression does that while the base's arguments are made.
    explicit Title(bool isForDevelopers = true, bool knowsOfClearing = true)
        : ScreenInputsGame("", (isDevelopmentBuild = isForDevelopers, objects()), content(knowsOfClearing)) {
        frames(2);
    }
    // The flag is global and would reach the tests that follow.
    ~Title() { isDevelopmentBuild = false; }

    TitleManager& title() { return the<TitleManager>("Title"); }
    void click(const std::string& name) { ScreenInputsGame::click("Title/" + name); }
    static int counted(int variable) { return GlobalVariables::GetIntegerValue(variable); }
    /// "0:3 1:15" means the first three chapters of the first episode and fifteen of the second.
    static std::string ran() {
        // Adds up items, so the number stands for the first chapters because each gives one item
        // and they are granted from the start. Episodes without an item are left out.
        std::string text;
        for (int episode = 0; episode < 6; ++episode) {
            int count = 0;
            for (int chapter = 0; chapter < CatchUp::chapters[episode]; ++chapter)
                count += Vek::KickStarter::runtimeInventory().GetCount(item(episode, chapter));
            if (count) text += (text.empty() ? "" : " ") + std::to_string(episode) + ":" + std::to_string(count);
        }
        return text;
    }
    static std::string scene() { return Scenes::active().name(); }

private:
    // The same number serves as the scene in the catch-up data: episode 2, chapter 4 gives 304,
    // the ID of 3_5. The step of 100 keeps episodes apart, as none has that many chapters.
    static int item(int episode, int chapter) { return 100 * (episode + 1) + chapter; }

    static std::string list(const std::string& name, int variable) {
        return filled(
            R"({"name": "$1", "components": [{"class": "Interaction", "actions": [{"class": "ActionVarSet",
                "variableID": $2, "setVarMethod": "IncreaseByValue", "intValue": 1}]}]})",
            name, variable);
    }
    static std::string control(const std::string& name, const std::string& type) {
        return filled(R"({"name": "$1", "components": [{"class": "$2"}]})", name, type);
    }
    static std::string objects() {
        // Jumps hangs from the upper edge of View and is as high as its buttons, so an anchored y
        // of 0 means that the list is scrolled to its top. The panel itself begins invisible and
        // takes no clicks.
        Words parts{R"({"name": "Panel",
            "components": [{"class": "CanvasGroup", "alpha": 0, "interactable": false, "blocksPointer": false}],
            "children": [
                {"name": "View",
                 "components": [{"class": "RectTransform", "sizeDelta": [300, 400]},
                                {"class": "ScrollView", "content": "Title/Panel/View/Jumps"}],
                 "children": [
                    {"name": "Jumps", "components": [
                        {"class": "RectTransform", "anchorMin": [0, 1], "anchorMax": [1, 1], "pivot": [0.5, 1]},
                        {"class": "VerticalLayout"}, {"class": "SizeFitter", "vertical": "Preferred"}]}]}]})"};
        for (const char* name : {"Start", "Load", "Options", "Exit", "Debug", "Close", "Open", "OP"})
            parts.push_back(control(name, "Button"));
        for (const char* name : {"Scenes", "Episodes", "Chapters"}) parts.push_back(control(name, "Dropdown"));
        const std::string title = filled(R"({"name": "Title",
            "components": [
                {"class": "Canvas"},
                {"class": "TitleManager",
                 "btnStart": "Title/Start", "btnStartProc": "Starts",
                 "btnLoad": "Title/Load", "btnLoadProc": "Loads",
                 "btnOpt": "Title/Options", "btnOptionProc": "OptionsOpen",
                 "btnExit": "Title/Exit",
                 "canvasDebug": "Title/Panel", "btnDebug": "Title/Debug", "btnDebugClose": "Title/Close",
                 "btnDebugOpen": "Title/Open", "btnDebugOP": "Title/OP",
                 "dropdownScene": "Title/Scenes", "dropdownWa": "Title/Episodes", "dropdownSyo": "Title/Chapters",
                 "transformTitleDebug": "Title/Panel/View/Jumps", "debugScrollRect": "Title/Panel/View",
                 "debugButtonTemplate": "jump"}],
            "children": [$1]})",
                                         joined(parts, ", "));
        // No field of the manager points at ClearComplete and ResetComplete, so it has to find
        // these two by name.
        return joined(Words{list("Starts", starts), list("Loads", loads), list("OptionsOpen", optionsOpened),
                            list("ClearComplete", finished), list("ResetComplete", finished), title},
                      ", ");
    }
    /// Each chapter gives its own item.
    static Content content(bool knowsOfClearing) {
        Words items, episodes;
        for (int episode = 0; episode < 6; ++episode) {
            Words chapters;
            for (int chapter = 0; chapter < CatchUp::chapters[episode]; ++chapter) {
                const std::string id = std::to_string(item(episode, chapter));
                items.push_back(filled(R"({"id": $1, "label": "i$1"})", id));
                chapters.push_back(filled(R"({"section": "s$1", "labels": ["i$2"], "scene": $2})", chapter, id));
            }
            episodes.push_back(filled(R"({"chapters": [$1]})", joined(chapters, ", ")));
        }
        Words variables{R"({"id": 64, "label": "IsFirstClear"})"};
        if (knowsOfClearing) {
            variables.push_back(R"({"id": 63, "label": "IsClear"})");
            variables.push_back(R"({"id": 79, "type": "String", "label": "LibraryData"})");
        }
        for (const int counter : {starts, loads, optionsOpened, finished})
            variables.push_back(filled(R"({"id": $1, "type": "Integer"})", counter));
        // Two rows have a debug_view of 1 and fill the dropdown of scenes, sorted by order: first,
        // then later. Only 1_1, 3_5 and the debug room have a scene file, so a test that opens a
        // scene has to lead to one of these.
        return {{"fonts/standard.json", fileOfTheCase("fonts/standard.json")},
                {"managers/inventory.json",
                 filled(R"({"class": "InventoryManager", "items": [$1]})", joined(items, ", "))},
                {"Database/CatchUp.json",
                 filled(R"({"class": "CatchUpData", "episodes": [$1]})", joined(episodes, ", "))},
                {"Database/SceneData.json", R"({"class": "Entity_SceneData", "sheets": [{"list": [
                    {"ID": 232, "filename": "1_13", "scenename": "later", "order": 2, "debug_view": 1},
                    {"ID": 100, "filename": "1_1", "scenename": "first", "order": 1, "debug_view": 1},
                    {"ID": 304, "filename": "3_5", "order": 3, "debug_view": 2},
                    {"ID": 4, "filename": "0_4"}]}]})"},
                {"managers/variables.json",
                 filled(R"({"class": "VariablesManager", "vars": [$1]})", joined(variables, ", "))},
                {"jump.json",
                 R"({"class": "Template", "object": {
                    "name": "Jump",
                    "components": [{"class": "RectTransform", "sizeDelta": [200, 50]}, {"class": "Button"}],
                    "children": [{"name": "Text", "components": [{"class": "Label"}]}]}})"},
                {"scenes/1_1.json", Vek::VekGame::scene()},
                {"scenes/3_5.json", Vek::VekGame::scene()},
                {"scenes/9_99_DebugRoom_2.json", Vek::VekGame::scene()}};
    }
};

}

TEST(TitleManager, IgnoresRepeatedClicksWithinASecond) {
    // Outside a development build the exit and debug buttons are expected to be gone, and
    // DebugClickProc() must grant nothing.
    Title game(false);
    EXPECT_FALSE(Scenes::findObject("Title/Exit"));
    EXPECT_FALSE(Scenes::findObject("Title/Debug"));
    game.click("Start");
    game.seconds(0.5f);
    game.click("Start");
    EXPECT_EQ(game.counted(game.starts), 1);
    // The accepted click is 1.2 seconds ago after this, so the interval is over and only the
    // disabled button stops the next one.
    game.seconds(0.7f);
    game.the<Button>("Title/Start").setEnabled(false);
    game.click("Start");
    EXPECT_EQ(game.counted(game.starts), 1);
    game.the<Button>("Title/Start").setEnabled(true);  // ignored clicks must not start an interval
    game.click("Start");
    EXPECT_EQ(game.counted(game.starts), 2);
    // Start was clicked just now, and Options and Load still count: the interval belongs to a
    // single button.
    game.click("Options");
    game.click("Load");
    EXPECT_EQ(game.counted(game.loads), 1);
    EXPECT_EQ(game.counted(game.optionsOpened), 1);
    game.title().DebugClickProc();
    EXPECT_EQ(game.ran(), "");
}

TEST(TitleManager, OpensTheDebugPanelUntilAGameIsLoaded) {
    Title game;
    const auto isOpen = [&] { return game.the<CanvasGroup>("Title/Panel").alpha == 1; };
    game.click("Debug");
    EXPECT_TRUE(isOpen());
    EXPECT_EQ(game.keymap(), "Default, Debug");
    game.click("OP");  // works only while the title is idle
    EXPECT_EQ(game.counted(game.starts), 0);
    game.click("Close");
    EXPECT_FALSE(isOpen());
    EXPECT_EQ(game.keymap(), "Default, Title");
    game.click("Load");
    // More than a second, so the guard against repeated clicks can't be what keeps the panel
    // closed.
    game.seconds(1.1f);
    game.click("Debug");
    EXPECT_FALSE(isOpen());
}

TEST(TitleManager, JumpsGrantItemsOfEarlierChapters) {
    // A jump grants the chosen chapter and those before it, but takes from each earlier episode
    // only as many chapters as the chosen one has: 12 for the third, 15 for the second, though the
    // first has 16. The scene of the last case has the ID 200, which is in no row, so the room
    // stays open.
    const struct {
        int episode, chapter;
        const char *ran, *scene;
    } cases[] = {{0, 0, "0:1", "1_1"},
                 {2, 4, "0:12 1:12 2:5", "3_5"},  // the first two are limited to the length of the third one's list
                 {1, 0, "0:15 1:1", "Room"}};
    for (const auto& one : cases) {
        Title game;
        auto& episodes = game.the<Dropdown>("Title/Episodes");
        auto& chapters = game.the<Dropdown>("Title/Chapters");
        EXPECT_EQ(game.the<Dropdown>("Title/Scenes").options.size(), 2u);
        EXPECT_EQ(game.the<Dropdown>("Title/Scenes").options[0].text, "first");
        EXPECT_EQ(episodes.options[5].text, "6話");
        EXPECT_EQ(chapters.options.size(), 16u);
        episodes.change(one.episode);
        // The list of chapters is filled anew for the episode, so a frame has to pass before the
        // chapter is chosen.
        game.frames();
        EXPECT_EQ(int(chapters.options.size()), CatchUp::chapters[one.episode]);
        chapters.change(one.chapter);
        game.click("Open");
        EXPECT_EQ(game.ran(), one.ran);
        game.frames(5);
        EXPECT_EQ(game.scene(), one.scene);
    }
}

TEST(TitleManager, HasAButtonForEachJump) {
    Title game;
    const SceneObject& jumps = *Scenes::findObject("Title/Panel/View/Jumps");
    // There are 81 chapters and one entry more for each of the six episodes. Entry 0 is the first
    // of these, 1 to 16 are the chapters of the first episode, and 17 is the next extra one,
    // before the second episode.
    ASSERT_EQ(jumps.children().size(), 81u + 6);
    const auto label = [&](size_t index) { return jumps.children()[index]->getBelow<Label>()->text; };
    EXPECT_EQ(label(0), "9_99_DebugRoom_2");
    EXPECT_EQ(label(1), "1話 s0");
    EXPECT_EQ(label(18), "2話 s0");
    EXPECT_EQ(game.title().jumps.debugFirstButton, jumps.children()[1]);

    const auto& content = game.the<RectTransform>("Title/Panel/View/Jumps");
    EXPECT_EQ(content.anchoredPosition().y, 0);
    // Button 40 has enough buttons around it to be scrolled to the middle of the view. The first
    // chapter can't get there without a gap above the list, so the list stays at its top.
    jumps.children()[40]->get<Button>()->select();
    const float middle = jumps.children()[40]->transform().position().y;
    EXPECT_NEAR(middle, game.the<RectTransform>("Title/Panel/View").position().y, 1);
    jumps.children()[1]->get<Button>()->select();
    EXPECT_EQ(content.anchoredPosition().y, 0);

    jumps.children()[18]->get<Button>()->click();
    EXPECT_EQ(game.ran(), "0:15 1:1");
    // The entry for the debug room isn't limited by the length of an episode: it grants five whole
    // ones and a chapter of the sixth. Items held from the jump before aren't given twice.
    jumps.children()[17]->get<Button>()->click();
    EXPECT_EQ(game.ran(), "0:16 1:15 2:12 3:12 4:12 5:1");
    game.frames(5);
    EXPECT_EQ(game.scene(), "9_99_DebugRoom_2");
}

TEST(TitleManager, FindsTheChapterOfAScene) {
    Title game;
    TitleManager& title = game.title();
    // Both values count from 0, so 1_13 is episode 0 and chapter 12. A scene that belongs to no
    // chapter gives -1 for both.
    EXPECT_EQ(title.jumps.GetDropdownValuesForSceneId(232), std::pair(0, 12));
    EXPECT_EQ(title.jumps.GetDropdownValuesForSceneId(277), std::pair(5, 12));
    EXPECT_EQ(title.jumps.GetDropdownValuesForSceneId(4), std::pair(-1, -1));
    EXPECT_TRUE(title.SetWaSyo("content/scenes/1_13.json"));
    game.frames(2);
    EXPECT_EQ(game.the<Dropdown>("Title/Chapters").value, 12);
    EXPECT_FALSE(title.SetWaSyo("content/scenes/0_4.json"));
    EXPECT_FALSE(title.SetWaSyo("content/scenes/nowhere.json"));
    EXPECT_EQ(game.the<Dropdown>("Title/Chapters").value, 12);
}

TEST(TitleManager, StoresAndResetsTheClearFlags) {
    const auto isSet = [](const char* label) { return GlobalVariables::GetVariable(label)->BooleanValue(); };
    {
        // The block ends this title before the second one is made with other variables, as both
        // use the same globals.
        Title game;
        game.title().FirstClearProc();
        EXPECT_TRUE(isSet("IsFirstClear"));
        EXPECT_FALSE(isSet("IsClear"));
        game.title().ClearProc();
        EXPECT_TRUE(isSet("IsClear"));
        EXPECT_EQ(game.counted(game.finished), 0);
        game.seconds(0.2f);
        EXPECT_EQ(game.counted(game.finished), 1);
        GlobalVariables::GetVariable("LibraryData")->setTextValue("something");
        // A reset takes back IsClear and empties LibraryData, while IsFirstClear stays set.
        game.title().ResetProc();
        EXPECT_TRUE(isSet("IsFirstClear"));
        EXPECT_FALSE(isSet("IsClear"));
        EXPECT_EQ(GlobalVariables::GetVariable("LibraryData")->TextValue(), "");
        game.seconds(0.2f);
        EXPECT_EQ(game.counted(game.finished), 2);
    }
    // Without IsClear and LibraryData both calls still go through, but neither runs its final
    // list. FirstClearProc() isn't called here, so IsFirstClear comes from these two calls.
    Title game(true, false);
    game.title().ClearProc();
    game.title().ResetProc();
    game.seconds(0.2f);
    EXPECT_TRUE(isSet("IsFirstClear"));
    EXPECT_EQ(game.counted(game.finished), 0);
}

/// A list may show the credits and let them scroll at once.
TEST(PanelScrollTop, ScrollsFromItsFirstFrame) {
    ScreenInputsGame game("",
                          R"({"name": "View", "active": false, "components": [{"class": "Canvas"}], "children": [
        {"name": "Window", "components": [{"class": "RectTransform", "sizeDelta": [300, 200]}]},
        {"name": "Roll", "components": [{"class": "RectTransform", "sizeDelta": [300, 500]},
            {"class": "PanelScrollTop", "_canvas": "View/Window"}]}]})");
    // Has to include inactive objects, since View is switched on only in the next line.
    auto& roll = *Scenes::findFirst<PanelScrollTop>(true);
    roll.object().parent()->setActive(true);
    // Called before the roll has had an active frame; it must nevertheless travel its height of
    // 500 plus the window's 200, which is 700.
    roll.ScrollStart();
    game.seconds(1.1f);
    EXPECT_EQ(rectOf(roll).anchoredPosition().y, 700);
}

// ---- The logo

TEST(LogoInitialize, EnablesInputOnceSavesAreChecked) {
    ScreenInputsGame game("", R"({"name": "Logo", "components": [{"class": "SystemInput"},
                                           {"class": "LogoInitialize", "systemInput": "Logo"}]})");
    EXPECT_TRUE(game.the<SystemInput>("Logo").isInput);
}

TEST(LogoVideoPlayer, StaysCoveredUntilTheFirstFrame) {
    ScreenInputsGame game("",
                          R"({"name": "Page",
            "components": [{"class": "Canvas"}, {"class": "VideoPlayer", "clip": "film", "playsOnCreation": false},
                           {"class": "LogoVideoPlayer", "player": "Page", "coverGroup": "Page/Cover"}],
            "children": [{"name": "Cover", "components": [{"class": "CanvasGroup", "alpha": 0}]}]})",
                          {{"film.webm", Files::readPath(SOURCE_DIR "/tests/data/greys.webm").value()}});
    const auto& cover = game.the<CanvasGroup>("Page/Cover");
    game.the<LogoVideoPlayer>("Page").ManualStart();
    EXPECT_EQ(cover.alpha, 1);
    // Decoding takes an unknown number of frames, so the loop waits for up to 600, and the check
    // after it fails if the cover never went.
    for (int i = 0; i < 600 && cover.alpha > 0; ++i) {
        // A number above 0 would mean that the film had moved on behind the cover.
        EXPECT_LE(game.the<VideoPlayer>("Page").frame(), 0);
        game.frames();
    }
    EXPECT_EQ(cover.alpha, 0);
    EXPECT_TRUE(game.the<VideoPlayer>("Page").isPlaying());
}
