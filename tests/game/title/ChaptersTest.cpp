/*
 * Follows a chosen chapter from the click to its scene: which items are granted for earlier
 * chapters, how chapters are numbered, and how the two pages of the chapter select react while
 * something moves. Chapters supplies small tables of items, scenes and catch-up data, SelectScreen
 * adds the pages, and TheCase loads the full content folder instead. Outcomes are read from shared
 * state, which is the inventory, the global variables and the active scene. Clicks are taken or
 * dropped depending on what is still moving, so the waiting times are part of the screen tests.
 */
#include <set>

#include "engine/ui/EventSystem.h"
#include "engine/ui/LayoutGroups.h"
#include "game/ScreenInputsGame.h"
#include "game/boot/Bootup.h"
#include "game/data/ItemProperty.h"
#include "game/data/Variables.h"
#include "game/title/ChapterList.h"
#include "game/title/ChapterSelectInput.h"
#include "game/title/ChapterSelectManager.h"
#include "game/title/OverMark.h"
#include "game/title/TitleManager.h"
#include "vekworks/Classes.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/FlowActions.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;
using Vek::GlobalVariables;

namespace {

/// Three chapters with one item each, and the chapter select.
class Chapters : public ScreenInputsGame {
public:
    explicit Chapters(const std::string& objects = "", Content more = {})
        : ScreenInputsGame("", objects, with(std::move(more))) {}

    static constexpr int culprit = 6;  // an item

    static int held(int item) { return Vek::KickStarter::runtimeInventory().GetCount(item); }
    // Gives a word for each entry of the inventory, in its order. A second ticket shows up as a
    // second word, because that item has a maxCount of 1 but can be carried multiple times.
    static std::string allHeld() {
        std::string list;
        for (const Vek::InvItem* item : Vek::KickStarter::runtimeInventory().localItems())
            list += (list.empty() ? "" : " ") + item->label;
        return list;
    }
    static std::string scene() { return Scenes::active().name(); }

private:
    // An item's "quest" is matched with the objectives of scenes and chapters: ticket has 7, lamp
    // 8 and culprit 91, while 951 marks the chapters themselves. Neither the chapters nor the
    // scenes are listed by their "order", so a result in file order would fail. Two scenes can't
    // be opened: 1_4_Lost has no row in the scene table, and 1_2_Culprit has a row but no scene
    // file.
    static Content with(Content more) {
        Content own{{"managers/variables.json",
                     R"({"class": "VariablesManager", "vars": [{"id": 13}, {"id": 14}, {"id": 15},
                {"id": 27, "type": "Integer"}, {"id": 101, "type": "Integer"}]})"},
                    {"managers/inventory.json", R"({"class": "InventoryManager", "invVars": [
                {"id": 0, "type": "String", "label": "text"}, {"id": 2, "type": "Integer", "label": "quest"},
                {"id": 3, "type": "Integer", "label": "kind"}, {"id": 4, "type": "String", "label": "scene"},
                {"id": 5, "type": "Integer", "label": "episode"}, {"id": 8, "type": "Integer", "label": "slot"},
                {"id": 13, "type": "Integer", "label": "order"}, {"id": 34, "type": "String", "label": "details"}],
             "items": [
                {"id": 1, "label": "ticket", "maxCount": 1, "canCarryMultiple": true, "vars": {"quest": 7}},
                {"id": 2, "label": "lamp", "vars": {"quest": 8}},
                {"id": 3, "label": "porter", "vars": {"kind": 998}}, {"id": 4, "label": "rumour", "vars": {"kind": 1004}},
                {"id": 5, "label": "entry", "vars": {"kind": 1007}}, {"id": 6, "label": "culprit", "vars": {"quest": 91}},
                {"id": 71, "label": "[CHAPTER]1_1:Stop", "vars": {"quest": 951, "scene": "1_1_Stop", "episode": 1, "slot": 1, "order": 1, "details": "Stop"}},
                {"id": 73, "label": "[CHAPTER]1_3:Lamp", "vars": {"quest": 951, "scene": "1_3_Lamp", "episode": 1, "slot": 2, "order": 3, "details": "Lamp"}},
                {"id": 72, "label": "[CHAPTER]1_2:Room", "vars": {"quest": 951, "scene": "1_2_Room", "episode": 1, "slot": 1, "order": 2, "details": "Room"}},
                {"id": 74, "label": "[CHAPTER]1_4:Lost", "vars": {"quest": 951, "scene": "1_4_Lost", "episode": 1, "slot": 9, "order": 4, "details": "Lost"}}]})"},
                    {"Database/SceneData.json", R"({"class": "Entity_SceneData", "sheets": [{"list": [
                {"ID": 7, "filename": "1_3_Lamp", "order": 4}, {"ID": 5, "filename": "1_1_Stop", "order": 1, "objective_id": 7},
                {"ID": 9, "filename": "1_2_Culprit", "order": 3, "objective_id": 91}, {"ID": 6, "filename": "1_2_Room", "order": 2, "objective_id": 8}]}]})"},
                    {"Database/CatchUp.json", R"({"class": "CatchUpData", "episodes": [{"chapters": [
                {"section": "Stop", "scene": 5},
                {"section": "Room", "scene": 6, "objective": 7, "flags": [13, 14, 15], "labels": ["porter", "rumour", "entry", "nobody"]}]},
                {"chapters": [{"section": "Later", "episode": 2, "scene": 5, "objective": 91}]}],
                "itemsByObjective": [{"objective": 8, "labels": ["porter", "rumour"]}, {"objective": 91, "labels": ["lamp"]}]})"},
                    {"scenes/1_1_Stop.json", Vek::VekGame::scene()},
                    {"scenes/1_2_Room.json", Vek::VekGame::scene()},
                    {"scenes/1_3_Lamp.json", Vek::VekGame::scene()}};
        // The entries of a test come last, so that a path given twice ends up with the test's
        // version: the test of picture numbers replaces managers/inventory.json this way.
        own.insert(own.end(), more.begin(), more.end());
        return own;
    }
};

}

// ---- Items at the start of a chapter

TEST(CatchUp, TitleGrantsMoreThanChapterSelect) {
    Chapters game(R"({"name": "Title", "components": [{"class": "TitleManager"}]},
                     {"name": "Select", "components": [{"class": "ChapterSelectManager"}]})");
    // The number passed along decides whether the scene is opened: 0 only catches up, 1 jumps as
    // well. In func_0_1 the first digit is the episode and the second the chapter, both counted
    // from 0.
    const auto call = [](const char* owner, const char* operation, bool jump) {
        return Scenes::findObject(owner)->call(operation, jump ? 1.0f : 0.0f);
    };
    // The chapter Room asks for objective 7, which is the ticket, and for four labels. Chapter
    // select takes porter and leaves out rumour and entry, of kinds 1004 and 1007; nobody is the
    // label of no item and is passed over.
    EXPECT_TRUE(call("Select", "func_0_1", false));
    EXPECT_EQ(game.allHeld(), "ticket porter");
    EXPECT_TRUE(IsSet(Variable::HasDocuments) && IsSet(Variable::HasGlasses) && IsSet(Variable::HasDocumentMenu));
    EXPECT_TRUE(call("Title", "func_0_1", false));
    EXPECT_EQ(game.allHeld(), "ticket porter ticket rumour entry");  // quest items are given again, all others once
    // This is the chapter Later with objective 91. Only the title turns that into the item whose
    // quest is 91.
    EXPECT_TRUE(call("Select", "func_1_0", false));
    EXPECT_EQ(game.held(game.culprit), 0);
    EXPECT_TRUE(call("Title", "func_1_0", false));
    EXPECT_EQ(game.held(game.culprit), 1);
    EXPECT_EQ(GlobalVariables::GetIntegerValue(Variable::Episode), 2);
    game.frames(5);
    EXPECT_EQ(game.scene(), "Room");
    call("Title", "func_0_1", true);
    game.frames(5);
    EXPECT_EQ(game.scene(), "1_2_Room");
}

namespace {

/// The sample case.
struct TheCase {
    // Members are made before this body runs, so the classes are registered with the loop in
    // place, and before a test loads content that names them.
    TheCase() {
        Vek::registerClasses();
        registerGame();
    }
    // Has to stay above the loop, which takes its path; members are destroyed in reverse, so the
    // folder also outlives the loop.
    const OwnFolder data;
    Loop loop{Settings{.content = SOURCE_DIR "/content", .data = data.path, .headless = true}};
};

}

TEST(CatchUp, EveryChapterOfTheCaseHasValidItemsAndAScene) {
    const TheCase game;
    const CatchUpData& data = *CatchUpData::Load();
    const auto& rows = Entity_SceneData::Load()->sheets[0].list;
    auto* items = Assets::load<Vek::InventoryManager>("managers/inventory");
    // An ASSERT, because the loop below uses the episodes of the data as indices into
    // CatchUp::chapters and would read past its end if the data had more.
    ASSERT_EQ(data.episodes.size(), std::size(CatchUp::chapters));
    std::set<std::string> files;
    for (const auto& row : rows) EXPECT_TRUE(files.insert(row.filename).second) << row.filename;
    for (size_t episode = 0; episode < data.episodes.size(); ++episode) {
        EXPECT_EQ(int(data.episodes[episode].chapters.size()), CatchUp::chapters[episode]);
        for (const CatchUpData::Chapter& chapter : data.episodes[episode].chapters) {
            EXPECT_EQ(std::ranges::count(rows, chapter.scene, &Entity_SceneData::Param::ID), 1) << chapter.scene;
            for (const std::string& label : chapter.labels) EXPECT_TRUE(items->GetItem(label)) << label;
        }
    }
    for (const CatchUpData::Finds& finds : data.itemsByObjective)
        for (const std::string& label : finds.labels) EXPECT_TRUE(items->GetItem(label)) << label;
}

TEST(CatchUp, CatchesUpWithTheWholeCaseWithoutWarnings) {
    TheCase game;
    std::string warnings;
    // The listener keeps a reference to the local string and the event outlives the test, so it
    // has to be removed before the end. It hands the text on unchanged.
    const int listener =
        Vek::EventManager::OnDebugLog.add([&](const std::string& text, Vek::DebugLogType type, Object*, bool) {
            if (type != Vek::DebugLogType::Info) warnings += text + "\n";
            return text;
        });
    Qarn::Bootup::Bootup::PassBy();
    Scenes::open("0_Title");
    game.loop.frames(10);
    for (int episode = 0; episode < int(std::size(CatchUp::chapters)); ++episode)
        for (int chapter = 0; chapter < CatchUp::chapters[episode]; ++chapter)
            EXPECT_TRUE(Scenes::findObject("Title")->call(
                "func_" + std::to_string(episode) + "_" + std::to_string(chapter), 0.0f));
    game.loop.frames(10);
    Vek::EventManager::OnDebugLog.remove(listener);
    EXPECT_EQ(warnings, "");
    EXPECT_EQ(Scenes::active().name(), "0_Title");
    // No warnings could also mean that nothing was granted, so an item from the case has to be
    // held.
    constexpr int halfATicket = 5, aChapter = 74;  // of the case
    EXPECT_GT(Chapters::held(halfATicket), 0);
    EXPECT_EQ(Chapters::held(aChapter), 0) << "chapters themselves aren't given";
}

// ---- The list of chapters

TEST(ChapterSelectData, PictureNumbersSkipSpecialChapters) {
    std::string items;
    // The picture number is the one in the label less the special chapters before it: 2_4 follows
    // one and gets 3, 2_8 follows two and gets 6. A slot of 0 alone doesn't make a chapter
    // special, as 2_9 gets 7. A label without a number gives -1 and takes no number from the
    // others.
    const struct {
        const char* label;
        int icon;
    } chapters[] = {{"[CHAPTER]2_1:a", 1},   {"[CHAPTER]2_2:b", 2}, {"[CHAPTER]2_3:who", 0},
                    {"[CHAPTER]2_4:c", 1},   {"[CHAPTER]2_5:d", 1}, {"no number", 1},
                    {"[CHAPTER]2_7:how", 0}, {"[CHAPTER]2_8:e", 1}, {"[CHAPTER]2_9:f", 0}};
    for (int i = int(std::size(chapters)); i-- > 0;)  // a property defines their order
        items = listed(
            {items,
             filled(R"({"id": $1, "label": "$2", "vars": {"quest": 951, "episode": 2, "slot": $3, "order": $1}})",
                    i, chapters[i].label, chapters[i].icon)});
    const Chapters game("", {{"managers/inventory.json", filled(R"({"class": "InventoryManager", "invVars": [
        {"id": 0, "type": "String", "label": "text"}, {"id": 2, "type": "Integer", "label": "quest"}, {"id": 5, "type": "Integer", "label": "episode"},
        {"id": 8, "type": "Integer", "label": "slot"}, {"id": 13, "type": "Integer", "label": "order"}],
        "items": [$1]})",
                                                                items)}});
    const ChapterSelectData second(2);
    std::vector<std::string> pictures;
    for (const ChapterViewData& chapter : second.ChapterViews()) pictures.push_back(chapter.PictureKey());
    EXPECT_EQ(pictures, (std::vector<std::string>{"chapter_2_1", "chapter_2_2", "chapter_tokutei", "chapter_2_3",
                                                  "chapter_2_4", "chapter_2_-1", "chapter_vanter", "chapter_2_6",
                                                  "chapter_2_7"}));
    EXPECT_TRUE(ChapterSelectData(1).ChapterViews().empty());
}

TEST(OverMark, CountsTheChaptersOfEarlierEpisodes) {
    Chapters game(
        R"({"name": "Lamp", "components": [{"class": "OverMark", "variableID": 101, "chapter": 73}]},
                           {"name": "Bonus", "components": [{"class": "OverMark", "variableID": 101, "least": 2}]})");
    // Moves Lamp to the second episode. Its order 3 is lower than the 4 of Lost, but the episode
    // counts first, so Lost becomes number 3 and Lamp 4. Item 1 is no chapter and gets 0.
    Vek::KickStarter::inventoryManager().GetItem(73)->GetProperty(ItemProperty::Episode)->val = 2;
    const std::pair<int, int> numbers[] = {{71, 1}, {72, 2}, {74, 3}, {73, 4}, {1, 0}};
    for (const auto& [item, number] : numbers) EXPECT_EQ(NumberOfChapter(item), number);
    // Lamp is number 4: with 2 it isn't reached, with 3 it is, but it isn't over yet. Bonus names
    // no chapter and goes by its own limit of 2.
    GlobalVariables::SetIntegerValue(101, 2);
    const auto& lamp = game.the<OverMark>("Lamp");
    EXPECT_FALSE(lamp.IsReached());
    EXPECT_TRUE(game.the<OverMark>("Bonus").IsOver());
    GlobalVariables::SetIntegerValue(101, 3);
    EXPECT_TRUE(lamp.IsReached() && !lamp.IsOver());
}

// ---- The screen

namespace {

/// The two pages in their simplest form.
class SelectScreen : public Chapters {
public:
    // The four chapters have their picture files, so opening the page has none to wait for in
    // vain. The two lists add different amounts so that a sum tells which of them ran: 11 would be
    // one run of each.
    SelectScreen()
        : Chapters(
              objects,
              {{"card.json",
                R"({"class": "Template", "object": {"name": "Card", "components": [{"class": "RectTransform"}, {"class": "Button", "navigation": {"mode": "Explicit"}},
            {"class": "ChapterElement", "_button": "Card", "_loadImageDelay": "Card/Picture", "_titleText": "Card/Title", "_iconImage": "Card/Icon", "_coverImage": "Card/Cover"}],
            "children": [{"name": "Picture", "components": [{"class": "Image"}, {"class": "LoadImageDelay"}]}, {"name": "Icon", "components": [{"class": "Image"}]},
                {"name": "Title", "components": [{"class": "Label"}]}, {"name": "Cover", "components": [{"class": "Image"}]}]}})"},
               {"fonts/standard.json", fileOfTheCase("fonts/standard.json")},
               {"sign.json", R"({"class": "Sprite"})"},
               {"chapter_1_1.json", R"({"class": "Sprite"})"},
               {"chapter_1_2.json", R"({"class": "Sprite"})"},
               {"chapter_1_3.json", R"({"class": "Sprite"})"},
               {"chapter_1_4.json", R"({"class": "Sprite"})"},
               {"chosen.json",
                R"({"class": "ActionListAsset", "actions": [{"class": "ActionVarSet", "variableID": 101, "setVarMethod": "IncreaseByValue", "intValue": 10}]})"},
               {"back.json",
                R"({"class": "ActionListAsset", "actions": [{"class": "ActionVarSet", "variableID": 101, "setVarMethod": "IncreaseByValue", "intValue": 1}]})"}}) {
        seconds(0.5f);
    }

    ChapterSelectManager& manager() { return the<ChapterSelectManager>("Select"); }
    /// The list "back" adds 1, "chosen" adds 10.
    static int listsRun() { return GlobalVariables::GetIntegerValue(101); }
    /// The title of the selected card, or the name of whatever else is selected.
    std::string focus() {
        const SceneObject* object = EventSystem::current()->selected();
        if (!object) return "";
        const auto* card = object->getBelow<ChapterElement>();
        return card ? card->_titleText->text : object->name();
    }
    void chapters() {
        click("Select/Episodes/Strip/One");
        seconds(1.4f);
    }
    // Inactive objects aren't found, so the result names the active pages, and both in a row if a
    // slide has the two of them active.
    std::string shownPage() {
        return std::string(Scenes::findObject("Select/Episodes") ? "episodes" : "") +
               (Scenes::findObject("Select/Chapters") ? "chapters" : "");
    }
    SceneObject& card(int index) { return *Scenes::findObject("Select/Chapters/Strip")->children()[size_t(index)]; }

private:
    // The chapter page begins inactive, transparent and 1500 below. Cards are 300 apart, which
    // puts the strip at -900 for the fourth one. There are two icons, for the slots 1 and 2, so
    // Lost with slot 9 has none.
    static constexpr const char* objects = R"({"name": "Select", "components": [{"class": "Canvas"},
        {"class": "ChapterSelectManager", "_bodyEpisode": "Select/Episodes", "_bodyChapter": "Select/Chapters", "_closeButton": "Select/Close", "_backTitleAsset": "back", "_chapterSelectAsset": "chosen"},
        {"class": "ChapterSelectInput", "_manager": "Select", "_epLeftButton": "Select/Episodes/Left", "_epRightButton": "Select/Episodes/Right",
            "_cpLeftButton": "Select/Chapters/Left", "_cpRightButton": "Select/Chapters/Right", "_returnButton": "Select/Chapters/Back",
            "_closeButton": "Select/Close", "_closeFade": "Select/Close"}],
     "children": [
        {"name": "Episodes", "components": [{"class": "CanvasGroup"}, {"class": "BodyEpisode", "_leftButton": "Select/Episodes/Left",
            "_rightButton": "Select/Episodes/Right", "_episodePanel": "Select/Episodes/Strip"}], "children": [
            {"name": "Left", "components": [{"class": "Button"}]}, {"name": "Right", "components": [{"class": "Button"}]},
            {"name": "Strip", "components": [{"class": "RectTransform"}, {"class": "EpisodePanel", "_rectTransform": "Select/Episodes/Strip", "_interval": 300,
                "_episodeElements": ["Select/Episodes/Strip/One", "Select/Episodes/Strip/Two"]}], "children": [
                {"name": "One", "components": [{"class": "Button"}, {"class": "EpisodeElement", "_button": "Select/Episodes/Strip/One"}]},
                {"name": "Two", "components": [{"class": "Button"}, {"class": "EpisodeElement", "_button": "Select/Episodes/Strip/Two"}]}]}]},
        {"name": "Chapters", "active": false, "components": [{"class": "RectTransform", "anchoredPosition": [0, -1500]}, {"class": "CanvasGroup", "alpha": 0},
            {"class": "BodyChapter", "_leftButton": "Select/Chapters/Left", "_rightButton": "Select/Chapters/Right", "_backButton": "Select/Chapters/Back",
                "_chapterPanel": "Select/Chapters/Strip", "_upFrame": "Select/Chapters/Left"}], "children": [
            {"name": "Left", "components": [{"class": "Button"}]}, {"name": "Right", "components": [{"class": "Button"}]}, {"name": "Back", "components": [{"class": "Button"}]},
            {"name": "Strip", "components": [{"class": "RectTransform"}, {"class": "ChapterPanel", "_rectTransform": "Select/Chapters/Strip", "_interval": 300,
                "_elementTemplate": "card", "_chapterIcons": [{"_image": "sign"}, {"_image": "sign"}]}]}]},
        {"name": "Close", "components": [{"class": "Button"}, {"class": "CanvasGroup"}]}]})";
};

}

// A card that isn't in the middle moves there before its chapter starts, and until it arrives the
// choice can still be cancelled.
TEST(ChapterSelectManager, ClosingCancelsTheChosenChapter) {
    SelectScreen game;
    EXPECT_TRUE(game.manager().OnInput());
    EXPECT_EQ(game.focus(), "One");
    game.chapters();
    EXPECT_EQ(game.shownPage(), "chapters");
    EXPECT_EQ(game.focus(), "Stop");
    EXPECT_EQ(game.card(0).find("Picture")->get<Image>()->sprite->name(), "chapter_1_1");
    EXPECT_TRUE(game.card(2).find("Icon")->isActive());
    EXPECT_FALSE(game.card(3).find("Icon")->isActive());  // there is no ninth icon

    game.card(2).get<Button>()->click();
    // Must be shorter than the move: items are granted within 0.3 seconds of such a click, and
    // Close has to come before that.
    game.seconds(0.15f);
    game.card(0).get<Button>()->click();  // too late: the other one is in the middle, and stays there
    EXPECT_EQ(game.the<ChapterPanel>("Select/Chapters/Strip").currentIndex, 2);
    game.click("Select/Close");  // the card is still moving, so this is accepted
    EXPECT_EQ(game.listsRun(), 1);
    game.seconds(0.5f);
    EXPECT_EQ(game.allHeld(), "");
    EXPECT_EQ(game.scene(), "Room");
}

TEST(ChapterSelectManager, CanBeClosedWhileAPageSlides) {
    SelectScreen game;
    game.click("Select/Episodes/Strip/One");
    game.seconds(0.5f);
    game.click("Select/Close");
    game.seconds(1.5f);
    EXPECT_EQ(game.shownPage(), "chapters");
    EXPECT_EQ(game.manager().ChapterSelectMode(), ChapterSelectMode::None);
    // The card is visible, but the mode None keeps it from being chosen: a choice would have added
    // 10 to the sum.
    game.card(0).get<Button>()->click();
    game.seconds(1);
    EXPECT_EQ(game.listsRun(), 1);
}

/// The stops on an episode's ticket choose a card, and then click the ticket.
TEST(ChapterSelectManager, ForgetsACardThatWasChosenTooEarly) {
    SelectScreen game;
    game.chapters();
    game.click("Select/Chapters/Back");
    game.seconds(0.1f);
    // The page is still sliding away, so this choice is dropped, and the next opening begins at
    // the first card.
    game.the<BodyChapter>("Select/Chapters").StartAt(3);
    game.seconds(1);
    game.chapters();
    EXPECT_EQ(game.focus(), "Stop");
    game.click("Select/Chapters/Back");
    game.seconds(1);
    // Now the page is inactive and has to be reached through its active parent. A choice made in
    // this state is kept until the page opens; 3 means the third card, whose index is 2.
    Scenes::findObject("Select")->find("Chapters")->get<BodyChapter>()->StartAt(3);
    game.chapters();
    EXPECT_EQ(game.focus(), "Lamp");
}

TEST(ChapterSelectManager, GrantsItemsOfAllEarlierScenes) {
    SelectScreen game;
    game.chapters();
    // The scene of Lamp has order 4, so the three rows before it count. Objective 7 gives ticket;
    // 8 gives lamp by its quest and porter by its label; 91 lists lamp, which is held already, and
    // culprit isn't given.
    game.card(2).get<Button>()->click();
    game.seconds(0.3f);
    EXPECT_EQ(game.allHeld(), "ticket lamp porter");  // for 91, only the listed labels, and no rumour
    EXPECT_EQ(game.listsRun(), 10);
    EXPECT_EQ(GlobalVariables::GetIntegerValue(Variable::Episode), 1);
    EXPECT_TRUE(IsSet(Variable::HasDocuments) && IsSet(Variable::HasGlasses) && IsSet(Variable::HasDocumentMenu));
    game.seconds(0.2f);
    EXPECT_EQ(game.scene(), "1_3_Lamp");
}

TEST(ChapterSelectManager, ChapterBeginsAfterItsListHasEnded) {
    SelectScreen game;
    // The manager runs this same loaded object, so the pause added here makes its list last 0.6
    // seconds longer.
    auto* list = Assets::load<Vek::ActionListAsset>("chosen");
    list->actions.push_back(Vek::ActionPause::CreateNew(0.6f));
    game.chapters();
    game.card(2).get<Button>()->click();
    // The list began only after the card had moved, so its pause isn't over after 0.6 seconds.
    game.seconds(0.6f);
    EXPECT_EQ(game.scene(), "Room");
    game.click("Select/Close");  // it's too late for that
    game.seconds(0.8f);
    EXPECT_EQ(game.scene(), "1_3_Lamp");
    EXPECT_EQ(game.listsRun(), 10);
}

TEST(ChapterSelectManager, AllowsAnotherChoiceIfAChapterHasNoScene) {
    SelectScreen game;
    game.chapters();
    for (int i = 0; i < 3; ++i) {
        game.click("Select/Chapters/Right");
        game.seconds(0.4f);
    }
    game.click("Select/Chapters/Right");  // there is none after the last one
    game.seconds(0.4f);
    EXPECT_EQ(game.focus(), "Lost");
    EXPECT_EQ(game.the<RectTransform>("Select/Chapters/Strip").anchoredPosition().x, -900);
    // The scene of Lost has no row in the table, so nothing is granted and the mode returns to
    // Chapter for another choice.
    game.press("return");
    game.seconds(0.5f);
    EXPECT_EQ(game.manager().ChapterSelectMode(), ChapterSelectMode::Chapter);
    EXPECT_EQ(game.focus(), "Lost");
    EXPECT_EQ(game.allHeld(), "");

    // Its scene is in the table, but nobody has written it yet.
    expectWarning("There is no scene \"1_2_Culprit\"");
    // This scene has a row but no file. That must be noticed before items are granted or the list
    // runs, as both are expected to be untouched.
    Vek::KickStarter::inventoryManager().GetItem(74)->GetProperty(ItemProperty::Scene)->textVal = "1_2_Culprit";
    game.press("return");
    game.seconds(0.5f);
    EXPECT_TRUE(game.manager().OnInput());
    EXPECT_EQ(game.allHeld(), "");
    EXPECT_EQ(game.listsRun(), 0);
    game.press("left");
    game.seconds(0.5f);
    game.press("left");
    game.seconds(0.5f);
    // Two steps back from Lost is Room, with order 2. Only Stop comes before it, so its objective
    // 7 gives the ticket alone.
    game.press("return");
    game.seconds(1);
    EXPECT_EQ(game.scene(), "1_2_Room");
    EXPECT_EQ(game.allHeld(), "ticket");
}

TEST(ChapterSelectInput, PressesButtonsOfTheVisiblePage) {
    SelectScreen game;
    game.press("up");  // there is nothing in that direction
    game.hold("right");
    game.seconds(0.2f);
    game.hold("right", false);
    EXPECT_EQ(game.focus(), "Two");
    game.seconds(0.4f);
    game.press("left");
    game.seconds(0.4f);
    game.press("return");
    game.press("escape");  // ignored while the pages slide
    game.seconds(1.4f);
    EXPECT_EQ(game.shownPage(), "chapters");

    game.hold("right");  // one step each time the arrows have stopped
    game.seconds(0.5f);
    game.hold("right", false);
    EXPECT_EQ(game.focus(), "Lamp");
    game.seconds(0.5f);
    EventSystem::current()->select(nullptr);  // as tapping beside the cards does
    game.frames();
    EXPECT_EQ(game.focus(), "Lamp");
    // On the chapter page, escape goes back without running a list; on the episode page it closes
    // the screen and runs "back".
    game.press("escape");
    game.seconds(0.5f);
    EXPECT_EQ(game.shownPage(), "episodes");
    EXPECT_EQ(game.focus(), "One");
    EXPECT_EQ(game.listsRun(), 0);
    game.press("escape");
    EXPECT_EQ(game.listsRun(), 1);

    auto& input = game.the<ChapterSelectInput>("Select");
    using enum InputSourceType;
    // Each row has the new source, the old one and the expected opacity of the close button: it
    // shows for mouse or touch and hides for keyboard and controller, whatever came before.
    for (const auto& [now, before, alpha] :
         {std::tuple(MouseOrTap, Keybord, 1.0f), std::tuple(Keybord, MouseOrTap, 0.0f),
          std::tuple(XInput, Keybord, 0.0f), std::tuple(MouseOrTap, XInput, 1.0f)}) {
        input.OnInputSourceChanged(now, before);
        EXPECT_EQ(input._closeFade->alpha, alpha);
    }
}

TEST(ChapterPanel, ANotchOfTheWheelIsACard) {
    SelectScreen game;
    game.chapters();
    // Scrolling by a negative amount goes to the next card, by a positive one to the one before.
    // The wait lets the strip arrive, so the focus is read at rest.
    const auto turn = [&](float notches) {
        PointerEvent event;
        event.scroll = {0, notches};
        game.the<BodyChapter>("Select/Chapters").onScroll(event);
        game.seconds(0.5f);
        return game.focus();
    };
    EXPECT_EQ(turn(-1), "Room");
    EXPECT_EQ(turn(-0.5f), "Room");  // touchpads send parts of a notch
    // The half from before has to be remembered for this one to complete a step.
    EXPECT_EQ(turn(-0.5f), "Lamp");
    EXPECT_EQ(turn(1), "Room");
}

TEST(ChapterPanel, LoadsPicturesOfNearbyCards) {
    SelectScreen game;
    auto& strip = *Scenes::findObject("Select")->find("Chapters/Strip")->get<ChapterPanel>();
    // A step of two page widths keeps the neighbours of the middle card far outside the page, so
    // their pictures can't be loaded just for being visible.
    strip._interval = 2 * game.the<RectTransform>("Select").rect().width;
    auto& row = strip.object().add<HorizontalLayout>();
    row.setsWidth = row.setsHeight = false;
    row.spacing = strip._interval - 100;
    game.chapters();
    const auto hasPicture = [&](int card) {
        return game.card(card).find("Picture")->get<Image>()->sprite != nullptr;
    };
    EXPECT_TRUE(hasPicture(0) && hasPicture(1));
    EXPECT_FALSE(hasPicture(2) || hasPicture(3));
    game.click("Select/Chapters/Right");
    game.seconds(0.5f);
    // Card 1 is in the middle now, so card 2 is one step away and loaded, while card 3 is two
    // steps away.
    EXPECT_TRUE(hasPicture(2));
    EXPECT_FALSE(hasPicture(3));
}

TEST(ChapterPanel, WaitsNoLongerThanFiveSecondsForAPicture) {
    expectWarning("chapter_1_1");
    SelectScreen game;
    // The constructor has written this file, so it can only be removed now, and must be before the
    // click that loads the pictures.
    std::filesystem::remove(game.contentFolder() + "/chapter_1_1.json");
    game.click("Select/Episodes/Strip/One");
    // With all pictures there, the page would be ready after this time. After 4 more seconds, the
    // wait of at most 5 and the slide are over.
    game.seconds(3);
    EXPECT_EQ(game.manager().ChapterSelectMode(), ChapterSelectMode::None);
    game.seconds(4);
    EXPECT_EQ(game.shownPage(), "chapters");
    game.click("Select/Chapters/Back");
    game.seconds(1);
    game.click("Select/Episodes/Strip/Two");  // has no chapters, so there are no pictures to wait for
    game.seconds(1.2f);
    EXPECT_EQ(game.manager().ChapterSelectMode(), ChapterSelectMode::Chapter);
}
