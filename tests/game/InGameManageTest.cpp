/*
 * Follows the in-game hint list from taking items to solving a hint. The fixture extends HudGame
 * with a scene, hint items and the HUD menu, and its helpers turn hints and player control into
 * short strings that one comparison can check. The test is a single sequence in game time: its
 * later steps depend on the items taken and the seconds passed before them.
 */
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "game/HudGame.h"
#include "game/hud/InGameManage.h"
#include "game/hud/PlayerSense.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/save/SaveSystem.h"

using Engine::SceneObject;
namespace Scenes = Engine::Scenes;
using Vek::KickStarter;

namespace {

/// The case's own HUD over a street with both sides, and with all kinds of hints.
class Hud : public HudGame {
public:
    // The ids tie the strings together. The memoFlags entry with getID 40 wants items 10 and 11,
    // and names hint item 32 and Lists/Solve, whose first action adds item 40. The entry for 41
    // does the same with item 33 and Lists/Meet, while the one for 42 wants no items and names no
    // list. The extra objects need a comma in front, since the text before them is already a list.
    explicit Hud(const std::string& objects = "")
        : HudGame(R"({"name": "NormalVolume"}, {"name": "_Cutscenes"}, {"name": "Lists", "children": [
                {"name": "Solve", "components": [{"class": "Cutscene", "actions": [
                    {"class": "ActionInventorySet", "invAction": "Add", "invID": 40},
                    {"class": "ActionSystemLock", "movementLock": "Enabled", "interactionLock": "Enabled"}]}]},
                {"name": "Meet", "components": [{"class": "Cutscene", "actions": [
                    {"class": "ActionInventorySet", "invAction": "Add", "invID": 41}]}]}]},
            {"name": "_SetGeometry", "children": [
                {"name": "人物相関図", "children": [{"name": "_Logic", "components": [{"class": "DocResearchItems",
                    "memoFlags": [{"invIDs": [33], "getID": 41, "interaction": "Lists/Meet"}]}]}]},
                {"name": "仮説", "children": [{"name": "_Logic", "components": [{"class": "DocResearchItems",
                    "memoFlags": [{"invIDs": [10, 11], "getID": 40, "fusenID": 32, "interaction": "Lists/Solve"},
                                  {"invIDs": [], "getID": 42, "fusenID": 34}]}]}]},
                {"name": "付箋", "components": [{"class": "InGameInfoManager", "inGameInfoItems": [{"invID": 31, "subIDs": [10, 11]}]}]},
                {"name": "Lamp", "components": [{"class": "BoxShape"}, {"class": "Hotspot"}]}]},
            {"name": "_VirtualGeometry", "children": [{"name": "Tag", "components": [{"class": "BoxShape"}, {"class": "Hotspot"}]}]})" +
                      (objects.empty() ? "" : ", " + objects),
                  R"({"id": 31, "label": "note", "vars": {"ObjectiveID": 1, "viewBadge": true, "hint": "Two things"}},
                {"id": 32, "label": "hypothesis", "vars": {"ObjectiveID": 1, "viewBadge": true, "hint": "Which tram?"}},
                {"id": 33, "label": "person", "vars": {"ObjectiveID": 1, "viewBadge": true, "hint": "Who is it?"}},
                {"id": 34, "label": "unfinished", "vars": {"ObjectiveID": 1, "viewBadge": true, "hint": "And?"}},
                {"id": 40, "label": "glasses"}, {"id": 41, "label": "conductor"}, {"id": 42, "label": "nothing"})",
                  R"({"class": "Menu", "title": "InGame", "menuSource": "CanvasTemplate", "canvas": "menus/inGame",
                      "rectTransformID": 18800, "appearType": "DuringGameplay"})",
                  files()) {
        // With the two frames of the HudGame constructor, at least 32 have passed before a test
        // body starts.
        Scenes::active();
        frames(30);
    }

    static InGameManage& hud() { return *Scenes::findObject("InGame")->get<InGameManage>(); }
    static std::vector<InGameInfoCell*> cells() {
        return Scenes::findObject("InGame/All/Hints/Cells")->getAllBelow<InGameInfoCell>();
    }
    // Matches the whole text and returns the first hit. A missing hint throws, so the test stops
    // with its text in the message instead of going on with a bad reference.
    static InGameInfoCell& cell(const std::string& text) {
        for (InGameInfoCell* cell : cells())
            if (cell->text->text == text) return *cell;
        throw std::runtime_error("there is no hint " + text);
    }
    static bool isReady(const std::string& hint) { return cell(hint).button->isActive(); }
    // Keeps the order of cells(), so comparing the string also checks the sorting; no cells give
    // an empty string.
    static std::string hints() {
        std::string all;
        for (const InGameInfoCell* cell : cells()) all += (all.empty() ? "" : "|") + cell->text->text;
        return all;
    }
    /// She can walk, touch things and press keys.
    static std::string control() {
        // Movement and interaction add a word when they are on, input only when it is off.
        const Vek::StateHandler& states = *KickStarter::stateHandler();
        return std::string(states.GetMovementSystem() ? "walks " : "") + (states.CanInteract() ? "touches " : "") +
               (states.GetInputSystem() ? "" : "without input ") + keymap();
    }
    // What control() gives with movement, interaction and input all on; "Default, InGame" is the
    // part from keymap().
    static constexpr const char* all = "walks touches Default, InGame";

private:
    static Content files() {
        Content content{{"scenes/Room.json", ""}};
        content.clear();
        // menus/inGame.json is the canvas that the InGame menu names without its extension.
        for (const char* name :
             {"menus/inGame.json", "menus/inGame/hint.json", "menus/inGame/thought.json", "menus/inGame/arrow.json",
              "controls/icon.json", "controls/key.json"})
            content.emplace_back(name, fileOfTheCase(name));
        return content;
    }
};

}

TEST(InGameManage, HintsAreSolvedWithWhatTheyWant) {
    Hud game;
    game.begin(1);
    // Item 10 is only one of the two that "Which tram?" wants, so it must not be ready until 11 is
    // taken. Its hint is expected first although 31 was taken before 32.
    for (const int item : {31, 32, 10}) game.take(item);
    KickStarter::eventManager()->Call_OnLoad(Vek::FileAccessState::After, 0);  // the room is no "_Search"
    game.frames(2);
    EXPECT_EQ(game.hints(), "Which tram?|Two things");
    EXPECT_FALSE(game.isReady("Which tram?"));
    game.take(11);
    EXPECT_TRUE(game.isReady("Which tram?"));
    // Counted from taking item 11, the note is red after 1 s, still listed after 2.2 s and gone
    // after 2.8 s.
    game.seconds(1);
    // Use this reference only while the hint is listed; once it is gone, cell() would throw for
    // the same text.
    const InGameInfoCell& note = game.cell("Two things");
    EXPECT_EQ(note.text->colour, Engine::Colour(1, 0, 0, 1));
    game.seconds(1.2f);
    EXPECT_EQ(game.hints(), "Which tram?|Two things");
    game.seconds(0.6f);
    EXPECT_EQ(game.hints(), "Which tram?");

    // Counted from the click, touching is off after 0.1 s, item 40 is still absent after 1.1 s and
    // present after 3.1 s, so the list's reward must not come at once.
    game.cell("Which tram?").button->click();
    game.seconds(0.1f);
    EXPECT_TRUE(game.hud().isFusenProc);
    EXPECT_EQ(game.control().find("touches"), std::string::npos);
    game.seconds(1);
    EXPECT_EQ(KickStarter::runtimeInventory()->GetCount(40), 0);
    game.seconds(2);
    EXPECT_EQ(KickStarter::runtimeInventory()->GetCount(40), 1);
    // Lists/Solve ends with an ActionSystemLock that sets both locks to "Enabled", and full
    // control is expected afterwards.
    EXPECT_EQ(game.control(), game.all);
    EXPECT_FALSE(game.hud().isFusenProc);
}
