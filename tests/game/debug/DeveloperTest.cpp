/*
 * Drives the developer tools from outside, with held keys, touches and entries of the options
 * panel that are looked up by name. What they did is read back from the global time scale, the
 * language, the notebook's menu or the labels of the items in the inventory. Both fixtures build a
 * complete game from JSON, so a test consists of its data, one or more inputs and the state
 * expected afterwards. The build flag, the time scale and the options outlive a game and have to
 * be put back.
 */
#include "engine/frame/Time.h"
#include "engine/platform/Screen.h"
#include "game/NotebookGame.h"
#include "game/common/DevelopmentBuild.h"
#include "game/data/Variables.h"
#include "game/debug/DebugTimeScaler.h"
#include "game/debug/DeveloperOptions.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/speech/Conversation.h"

using namespace Engine;
using Options = DeveloperOptions;

namespace {

/// A development build whose speed can be changed.
struct Hurry : ScreenInputsGame {
    Hurry()
        : ScreenInputsGame(
              "", R"({"name": "Hurry", "components": [{"class": "DebugTimeScaler"}]})",
              {{"GameInputTemplate.json", R"({"class": "Template", "object": {"name": "GameInput"}})"}}) {
        isDevelopmentBuild = true;
    }
    // Both values are global; a test that ends at 30 times the speed would otherwise hurry the
    // tests after it.
    ~Hurry() {
        isDevelopmentBuild = false;
        Time::setScale(1);
    }
};

/// A game with these items; each belongs to a quest, and may count towards it.
struct OwnedItems : ScreenInputsGame {
    // The items refer to their variables by label: "quest", "counts" and "popUp". The current
    // quest, QuestID, starts as 3, so items with quest 3 belong to it.
    explicit OwnedItems(const std::string& items, const std::string& objects = "")
        : ScreenInputsGame("", objects,
                           {{"managers/inventory.json", filled(R"({"class": "InventoryManager", "invVars": [
                    {"id": 2, "type": "Integer", "label": "quest"}, {"id": 11, "type": "Boolean", "label": "counts"}, {"id": 21, "type": "Boolean", "label": "popUp"}],
                    "items": [$1]})",
                                                               items)},
                            {"managers/variables.json", R"({"class": "VariablesManager", "vars": [
                    {"id": 5, "type": "Boolean", "val": 1}, {"id": 6, "type": "Integer", "label": "QuestID", "val": 3}, {"id": 7, "type": "Boolean"}]})"}}) {
    }

    // The labels are joined in inventory order, so a test also sees in which order the items came.
    static std::string held() {
        std::string labels;
        for (const Vek::InvItem* item : Vek::KickStarter::runtimeInventory().localItems()) labels += item->label;
        return labels;
    }
};

// A flag that is false leaves its place empty: item(1, "a", 3) has the vars {"quest": 3, , }.
// Whatever reads these files has to accept such bare commas.
std::string item(int id, const std::string& label, int quest, bool counts = false, bool popUp = false) {
    return filled(R"({"id": $1, "label": "$2", "vars": {"quest": $3, $4, $5}})", id, label, quest,
                  counts ? R"("counts": true)" : "", popUp ? R"("popUp": true)" : "");
}

}

// ---- Game speed

TEST(DebugTimeScaler, GoesFasterWithEachQuickPress) {
    Hurry game;
    // The flag is read while the game runs: the same key does nothing until it is set again below.
    isDevelopmentBuild = false;
    game.hold("1");
    EXPECT_EQ(Time::scale(), 1);
    game.hold("1", false);
    isDevelopmentBuild = true;
    // Each press soon after the last release goes one step further, 5, 10, 30, and stays at 30.
    // Releasing the key returns to normal speed at once, but the step is remembered for a while.
    for (const float scale : {5, 10, 30, 30}) {
        game.hold("1");
        game.frames(5);
        EXPECT_EQ(Time::scale(), scale);
        game.hold("1", false);
        EXPECT_EQ(Time::scale(), 1);
    }
    // After 40 frames without the key the steps begin again, so the next press gives 5 and not 30.
    game.frames(40);
    game.hold("1");
    EXPECT_EQ(Time::scale(), 5);
}

TEST(DebugTimeScaler, GoesFasterAsTheSecondFingerSlidesUp) {
    Hurry game;
    Input::feedTouch(1, Touch::Phase::Began, {300, 300});
    Input::feedTouch(2, Touch::Phase::Began, {600, 300});
    // The second finger needs a frame at its starting place, because its way is measured from
    // there. A quarter of the screen's height upwards then gives a scale of 10.
    game.frames();
    Input::feedTouch(2, Touch::Phase::Moved, {600, 300 + float(Screen::height()) / 4});
    game.frames();
    EXPECT_EQ(Time::scale(), 10);
    Input::feedTouch(1, Touch::Phase::Ended, {300, 300});
    Input::feedTouch(2, Touch::Phase::Ended, {600, 300});
    game.frames(3);
    EXPECT_EQ(Time::scale(), 1);
}

TEST(DebugTimeScaler, PausesWhenFingersAtBothEdgesAreLifted) {
    Hurry game;
    // Both fingers go down in one frame and up in the next, each 10 pixels from its edge. The same
    // gesture pauses and resumes, so it has to be complete before the scale is compared.
    const auto touchBothEdges = [&] {
        for (const Touch::Phase phase : {Touch::Phase::Began, Touch::Phase::Ended}) {
            Input::feedTouch(1, phase, {10, 300});
            Input::feedTouch(2, phase, {float(Screen::width()) - 10, 300});
            game.frames();
        }
        game.frames(2);
    };
    touchBothEdges();
    EXPECT_EQ(Time::scale(), 0);
    touchBothEdges();
    EXPECT_EQ(Time::scale(), 1);
}

TEST(DebugTimeScaler, LeavesThePausesOfTheGameAlone) {
    Hurry game;
    // No key or finger is involved here, so the scaler must not put its own normal speed in place
    // of the 0.
    Time::setScale(0);
    game.frames(3);
    EXPECT_EQ(Time::scale(), 0);
}

// ---- The panel's entries

TEST(DeveloperOptions, ReadBackWrittenNumbers) {
    const auto& scale = Options::Current().get<Options::Number>("FontScale");
    EXPECT_EQ(scale.get(), 110);
    scale.set(125);
    EXPECT_EQ(scale.get(), 125);
    // The options are shared between tests, and the first expectation relies on 110.
    scale.set(110);
}

TEST(DeveloperOptions, IgnoreDebugModeWithoutSettings) {
    // No game is made in this test, so the switch has nowhere to keep its value and stays off.
    const auto& mode = Options::Current().get<Options::Switch>("IsDebugMode");
    mode.set(true);
    EXPECT_FALSE(mode.get());
}

TEST(DeveloperOptions, ChangingLanguageRebuildsTheOpenNotebook) {
    NotebookGame game;
    game.open();
    // The reference turns empty when its canvas is destroyed. That must have happened as soon as
    // the language is set; the new canvas is compared after a second, with the notebook still
    // open.
    const Ref<Canvas> before = game.menu("Doc").runtimeCanvas;
    Options::Current().get<Options::Number>("ScreenShotWork_CurrentLanguage").set(3);
    EXPECT_FALSE(before);
    game.seconds(1);
    EXPECT_EQ(Vek::Options::GetLanguage(), 3);
    EXPECT_EQ(game.state("Doc"), "on");
    EXPECT_TRUE(game.menu("Doc").runtimeCanvas->object().isActive());
}

TEST(DeveloperOptions, GiveOnlySomeItemsOfTheFirstQuest) {
    std::string items;
    // The items a to f all count and belong to quests 0 and 1 in turn: a, c, e to 0 and b, d, f to
    // 1.
    for (int i = 0; i < 6; ++i) items = listed({items, item(i + 1, std::string(1, char('a' + i)), i % 2, true)});
    OwnedItems game(listed({items, item(10, "X", 0), item(11, "Y", 1), item(12, "Z", 1), item(13, "later", 2)}));
    Options::Current().Press("Debug1");
    // Of the six counting items only the first four are given, so e and f are missing. X, Y and Z
    // don't count and all come along. "later" belongs to quest 2 and waits for the next button,
    // which doesn't bring e and f either.
    EXPECT_EQ(game.held(), "abcdXYZ");
    Options::Current().Press("Debug2_5");
    EXPECT_EQ(game.held(), "abcdXYZlater");
    Options::Current().Press("Debug3");
    EXPECT_TRUE(IsSet(Variable::PhoneRings) && !IsSet(Variable::QuestIsDone));
}

TEST(DeveloperOptions, GiveCurrentQuestItemsOneByOne) {
    OwnedItems game(
        listed({item(1, "a", 3), item(2, "b", 3), item(3, "other", 4), item(4, "c", 3), item(567, "d", 3)}));
    // The player already has b, so it must be skipped and not given twice.
    Vek::KickStarter::runtimeInventory().Add(2);
    Options::Current().Press("GetITems44");
    // The first item comes at once and the next about 3 seconds later: not yet after 2.9, but
    // after 3.1. "other" is left out because its quest is 4. Item 567 isn't given even after 6.1
    // seconds, although its quest is the current one.
    EXPECT_EQ(game.held(), "ba");
    game.seconds(2.9f);
    EXPECT_EQ(game.held(), "ba");
    game.seconds(0.2f);
    EXPECT_EQ(game.held(), "bac");
    game.seconds(3);
    EXPECT_EQ(game.held(), "bac");
}

TEST(DeveloperOptions, GiveItemsFromTheScenesTalksAndPosts) {
    const auto giving = [](int id) { return filled(R"({"class": "ActionInventoryCheckAdd", "invID": $1})", id); };
    const auto object = [](const char* name, const char* list, const std::string& actions) {
        return filled(R"({"name": "$1", "components": [{"class": "$2", "actions": [$3]}]})", name, list, actions);
    };
    const std::string unlockLater =
        R"({"class": "ActionDialogOption", "switchType": "Off", "optionNumber": 0, "linkedConversation": "_SetGeometry/Porter/Talk"})";
    // Two sources give items here. Talk leads to First, which gives item 1, and to Second, which
    // gives item 2; its third option needs item 3. The interactions under SNS are matched to items
    // by the label behind "Interaction: ": "post" has popUp set and "quiet" hasn't.
    OwnedItems game(
        listed({item(1, "first", 3), item(2, "second", 3), item(3, "never", 3), item(4, "post", 3, false, true),
                item(5, "found", 3), item(6, "quiet", 3), item(7, "not found", 3)}),
        filled(
            R"({"name": "_SetGeometry", "children": [
                    {"name": "Porter", "components": [{"class": "NPC"}], "children": [
                        {"name": "Talk", "components": [{"class": "Conversation", "options": [
                            {"ID": 1, "label": "later", "isOn": false, "dialogueOption": "Answers/Second"},
                            {"ID": 2, "label": "now", "dialogueOption": "Answers/First"},
                            {"ID": 3, "label": "with something", "linkToInventory": true, "linkedInventoryID": 3, "dialogueOption": "Answers/Never"}]}]}]},
                    {"name": "SNS", "children": [$1]}]}, {"name": "Answers", "children": [$2]})",
            listed({object("Interaction: post", "Interaction", giving(5)),
                    object("Interaction: quiet", "Interaction", giving(7)), object("Short", "Interaction", "")}),
            listed({object("First", "DialogueOption", listed({giving(1), unlockLater})),
                    object("Second", "DialogueOption", giving(2)), object("Never", "DialogueOption", giving(3))})));
    Options::Current().Press("ProcKaiseki");
    // "second" comes last because its option is off at first and First has to run before it. Of
    // the posts only "found" arrives: "not found" hangs on "quiet", which doesn't pop up. Item 3
    // stays away, since its option asks for the item itself.
    EXPECT_EQ(game.held(), "firstfoundsecond");
    // Option 1 is "now"; it has been used and is switched off.
    EXPECT_FALSE(game.the<Vek::Conversation>("Talk").options[1].isOn);
}
