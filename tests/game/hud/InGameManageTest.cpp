/*
 * Drives the in-game HUD through simulated play and checks which hints it shows, when they can be
 * solved and whether the player gets control back afterwards. The fixture writes a small street as
 * JSON, with three lists that connect hint items to what completes them. Tests then change the
 * inventory, raise save or scene events, press keys and let time pass. Inventory, flags and the
 * current scene are shared state outside the HUD, so the order of taking items and calling load()
 * decides what a test sees. Results are mostly read back as short strings from hints() and
 * control().
 */
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/HudGame.h"
#include "game/data/Variables.h"
#include "game/glasses/PlayerSense.h"
#include "game/hud/InGameInfoCell.h"
#include "game/hud/InGameInput.h"
#include "game/hud/InGameManage.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/character/Player.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneChanger.h"

using Engine::SceneObject;
namespace Scenes = Engine::Scenes;
using Vek::KickStarter;

namespace {

constexpr const char* chooseHint = "u";  // a key

/// The case's own HUD over a street with both sides and all kinds of hints.
class Hud : public HudGame {
public:
    // These take different routes through the lists in the constructor. 31 is complete once 10 and
    // 11 are held, and then leaves by itself. 32 needs the same two but has to be clicked, which
    // runs Lists/Solve. 33 names itself as its requirement, so it can be solved as soon as it is
    // held. 34 requires nothing and has no list to run. 35 stands in no list, and 36 differs by
    // its ObjectiveID of 998, where the others have 1.
    static constexpr int note = 31, hypothesis = 32, person = 33, unfinished = 34, unlisted = 35,
                         ofAllQuests = 36;              // hints
    // Lists/Solve adds 40 and Lists/Meet adds 41, so a count of 1 in the inventory proves that the
    // list of a hint really ran. Both lists also lock movement and interaction without unlocking
    // them, which leaves it to the HUD to give control back.
    static constexpr int glasses = 40, conductor = 41;  // what they give

    explicit Hud(const std::string& objects = "")
        : HudGame(
              listed({R"({"name": "NormalVolume"}, {"name": "_Cutscenes"}, {"name": "Lists", "children": [
                {"name": "Solve", "components": [{"class": "Cutscene", "actions": [
                    {"class": "ActionInventorySet", "invAction": "Add", "invID": 40},
                    {"class": "ActionSystemLock", "movementLock": "Enabled", "interactionLock": "Enabled"}]}]},
                {"name": "Meet", "components": [{"class": "Cutscene", "actions": [
                    {"class": "ActionInventorySet", "invAction": "Add", "invID": 41},
                    {"class": "ActionSystemLock", "movementLock": "Enabled", "interactionLock": "Enabled"}]}]}]},
            {"name": "_SetGeometry", "children": [
                {"name": "人物相関図", "children": [{"name": "_Logic", "components": [{"class": "DocResearchItems",
                    "memoFlags": [{"invIDs": [33], "getID": 41, "interaction": "Lists/Meet"}]}]}]},
                {"name": "仮説", "children": [{"name": "_Logic", "components": [{"class": "DocResearchItems",
                    "memoFlags": [{"invIDs": [10, 11], "getID": 40, "fusenID": 32, "interaction": "Lists/Solve"},
                                  {"invIDs": [], "getID": 42, "fusenID": 34}]}]}]},
                {"name": "付箋", "components": [{"class": "InGameInfoManager", "inGameInfoItems": [{"invID": 31, "subIDs": [10, 11]}]}]},
                {"name": "Lamp", "components": [{"class": "BoxShape"}, {"class": "Hotspot"}]}]},
            {"name": "_VirtualGeometry", "children": [{"name": "Tag", "components": [{"class": "BoxShape"}, {"class": "Hotspot"}]}]})",
                      objects}),
              R"({"id": 31, "label": "note", "vars": {"ObjectiveID": 1, "viewBadge": true, "hint": "Two things"}},
                {"id": 32, "label": "hypothesis", "vars": {"ObjectiveID": 1, "viewBadge": true, "hint": "Which tram?"}},
                {"id": 33, "label": "person", "vars": {"ObjectiveID": 1, "viewBadge": true, "hint": "Who is it?"}},
                {"id": 34, "label": "unfinished", "vars": {"ObjectiveID": 1, "viewBadge": true, "hint": "And?"}},
                {"id": 35, "label": "unlisted", "vars": {"ObjectiveID": 1, "viewBadge": true, "hint": "Where?"}},
                {"id": 36, "label": "all", "vars": {"ObjectiveID": 998, "viewBadge": true, "hint": "Who are they?"}},
                {"id": 40, "label": "glasses"}, {"id": 41, "label": "conductor"}, {"id": 42, "label": "nothing"})",
              R"({"class": "Menu", "title": "InGame", "menuSource": "CanvasTemplate", "canvas": "menus/inGame",
                      "rectTransformID": 18800, "appearType": "DuringGameplay"})",
              files()) {
        frames(30);
    }

    static InGameManage& hud() { return *Scenes::findObject("InGame")->get<InGameManage>(); }
    static std::vector<InGameInfoCell*> cells() {
        return Scenes::findObject("InGame/All/Progress/BesideCounter/Hints/Cells")->getAllBelow<InGameInfoCell>();
    }
    static InGameInfoCell& cell(const std::string& text) {
        for (InGameInfoCell* cell : cells())
            if (cell->plate.text->text == text) return *cell;
        // Throwing ends the test with the missing text in its message, where a null pointer would
        // crash the whole run.
        throw std::runtime_error("there is no hint " + text);
    }
    static bool isReady(const std::string& hint) { return cell(hint).mark.button->isActive(); }
    static std::string hints() {
        std::string all;
        for (const InGameInfoCell* cell : cells()) all += (all.empty() ? "" : "|") + cell->plate.text->text;
        return all;
    }
    /// What she can do: walk, touch things and press keys.
    static std::string control() {
        const Vek::StateHandler& states = KickStarter::stateHandler();
        return std::string(states.GetMovementSystem() ? "walks " : "") + (states.CanInteract() ? "touches " : "") +
               (states.GetInputSystem() ? "" : "without input ") + keymap();
    }
    /// Simulates loading a save, since only scenes named "_Search" show hints at once.
    void load() {
        // Raises the event that follows a load, while scene and inventory stay as they are. The
        // HUD then shows hints for what is held at this moment, so a test has to take its items
        // before.
        Vek::EventManager::Call_OnLoad(Vek::FileAccessState::After, 0);
        frames(2);
    }
    /// A game that was saved in the street.
    void loadInStreet(std::initializer_list<int> held) {
        // The load comes last, since in the street a hint taken afterwards stays hidden until the
        // next load or a suitable room.
        begin(street);
        for (const int item : held) take(item);
        load();
    }
    static constexpr const char* all = "walks touches Default, InGame";
    /// Another room, in which hints appear at once.
    void goOn(const char* room) {
        KickStarter::sceneChanger().ChangeScene(room, false);
        seconds(1);
        ASSERT_EQ(Scenes::active().name(), room);
    }
    static void run(const char* list) { Scenes::findObject(list)->get<Vek::Cutscene>()->Interact(); }

private:
    static Content files() {
        // Both rooms share this content. They have a player, input, dialog and menus but none of
        // the street's lists, so hints shown there can't depend on those lists being present.
        const std::string room = scene(
            R"({"name": "Mara", "components": [{"class": "Player", "turn2DCharactersIn3DSpace": false}]},
               {"name": "Input", "template": "GameInputTemplate"})",
            R"({"class": "Dialog"}, {"class": "MenuSystem"})");
        Content content{{"scenes/Next_Search.json", room}, {"scenes/Last_Search.json", room}};
        for (const char* file : {"menus/inGame.json", "materials/print.json", "shaders/print.frag",
                                 "pictures/portraits/mara_surprise.png"})
            content.push_back({file, fileOfTheCase(file)});
        for (const char* folder : {"menus/inGame", "animations/hud", "controls", "pictures/ui"})
            for (auto& file : folderOfTheCase(folder)) content.push_back(std::move(file));
        return content;
    }
};

}

TEST(InGameManage, SolvesAHintOnceItsItemsAreHeld) {
    Hud game;
    game.begin(game.street);
    for (const int item : {game.note, game.hypothesis, game.ticket}) game.take(item);
    game.load();
    EXPECT_EQ(game.hints(), "Which tram?|Two things");
    EXPECT_FALSE(game.isReady("Which tram?"));
    // This completes both hints at once. The one with a list becomes ready in the same frame,
    // while the note turns red, is still there after 2.2 seconds and has gone after 2.8.
    game.take(game.rubbing);
    EXPECT_TRUE(game.isReady("Which tram?"));
    game.seconds(1);
    EXPECT_EQ(game.cell("Two things").plate.text->colour, Engine::Colour(1, 0, 0, 1));
    game.seconds(1.2f);
    EXPECT_EQ(game.hints(), "Which tram?|Two things");
    game.seconds(0.6f);
    EXPECT_EQ(game.hints(), "Which tram?");

    game.cell("Which tram?").mark.button->click();
    game.seconds(0.1f);
    EXPECT_TRUE(game.hud().hints.isFusenProc());
    EXPECT_EQ(game.control().find("touches"), std::string::npos);
    game.seconds(1);
    EXPECT_EQ(KickStarter::runtimeInventory().GetCount(game.glasses), 0);
    game.seconds(2);
    EXPECT_EQ(KickStarter::runtimeInventory().GetCount(game.glasses), 1);
    // Lists/Solve ends with two locks on, so this equality shows that they were lifted after the
    // list had run.
    EXPECT_EQ(game.control(), game.all);
    EXPECT_FALSE(game.hud().hints.isFusenProc());
    game.seconds(3);
    EXPECT_EQ(game.hints(), "");
    game.load();
    EXPECT_EQ(game.hints(), "") << "they were solved before";
    // This removes the lists themselves, so the HUD can no longer look up there what would solve
    // the hint.
    Engine::destroy(Scenes::findObject("_SetGeometry"));
    game.frames(1);
    game.load();
    EXPECT_EQ(game.hints(), "") << "nor do they come back where nothing solves them";
}

TEST(InGameManage, TapReachesAHintWhileAnotherLeavesAndThingsGoOnAround) {
    // The note leaves within about 3 seconds, so the pause of 9 seconds in this background list is
    // still running when the tap comes. Such a list must not keep hints from being used.
    Hud game(R"({"name": "Girl walks", "components": [{"class": "Cutscene", "actionListType": "RunInBackground",
        "actions": [{"class": "ActionPause", "timeToPause": 9}]}]})");
    game.loadInStreet({game.person, game.note});
    game.seconds(3);
    Scenes::findObject("Girl walks")->get<Vek::Cutscene>()->Interact();
    // The reference has to stay valid while the other cell goes, so the HUD may not rebuild the
    // remaining cells.
    const auto& button = *game.cell("Who is it?").mark.button;
    for (const int item : {game.ticket, game.rubbing}) game.take(item);
    EXPECT_EQ(game.hints(), "Who is it?|Two things");
    for (int frame = 0; frame < 240 && game.cells().size() > 1; ++frame) {
        game.frames(1);
        EXPECT_TRUE(Engine::Look::isWithinReach(button)) << frame;
    }
    EXPECT_EQ(game.hints(), "Who is it?");
    game.tap(Engine::Look::placeOnScreen(button.object()).value());
    EXPECT_TRUE(game.hud().hints.isFusenProc());
}

/// A list can give the last missing item and others in the same frame.
TEST(InGameManage, HintAsksForAttentionOnceWhenSeveralItemsArrive) {
    Hud game;
    game.loadInStreet({game.hypothesis, game.ticket});
    game.seconds(1);
    int asked = 0;
    InGameInfoCell& hint = game.cell("Which tram?");
    hint.ExSublect().listen(&hint, [&](unsigned) { ++asked; });
    // No frame passes between the two items. The rubbing makes the hint solvable and the stone
    // changes the inventory again, so a HUD that announced a ready hint on every change would
    // count 2.
    for (const int item : {game.rubbing, game.stone}) game.take(item);
    game.seconds(3);
    EXPECT_EQ(asked, 1);
}

/// The scene changes while a hint is still asking for attention.
TEST(InGameManage, HintLooksOpenAgainWhereNothingSolvesIt) {
    Hud game;
    game.loadInStreet({game.hypothesis, game.ticket, game.rubbing});
    game.seconds(0.5f);
    const InGameInfoCell& hint = game.cell("Which tram?");
    EXPECT_EQ(hint.plate.text->colour, Engine::Colour(1, 0, 0, 1));
    EXPECT_GT(game.hud().hints.flash->_canvasGroup->alpha, 0);
    const float width = hint.plate.rectTransform->sizeDelta().x;
    Engine::destroy(Scenes::findObject("_SetGeometry/仮説"));
    game.frames(1);
    // The event makes the HUD judge its hints again without a real scene change. What the
    // interrupted animation had set must be undone as well: the mark, the red text, the extra
    // width and the count of selectable hints.
    Vek::EventManager::Call_OnAfterChangeScene(Vek::LoadingGame::No);
    game.seconds(3);
    EXPECT_FALSE(game.isReady("Which tram?"));
    EXPECT_EQ(game.hud().panel.selectableInfos, 0);
    EXPECT_EQ(hint.mark.exclamationCanvasGroup->alpha, 0);
    EXPECT_EQ(hint.plate.text->colour, Engine::Colour(1, 1, 1, 1));
    EXPECT_LT(hint.plate.rectTransform->sizeDelta().x, width) << "it needs no room for its mark";
}

TEST(InGameManage, KeepsAHintWithoutASolution) {
    Hud game;
    game.begin(game.street);
    game.take(game.unlisted);
    game.load();
    game.take(game.tag);
    game.seconds(4);
    EXPECT_EQ(game.hints(), "Where?");

    // The x position shows the answer to a tap. The cell has moved by more than 5 units after 0.08
    // seconds and is back at exactly 0 after 0.28. Control must stay complete meanwhile, as there
    // is nothing to solve.
    const auto place = [&] { return game.cell("Where?").transform().localPosition().x; };
    game.tap(Engine::Look::placeOnScreen(game.cell("Where?").object()).value());
    game.seconds(0.08f);
    EXPECT_GT(place(), 5) << "it answers a tap";
    EXPECT_EQ(game.control(), game.all);
    game.seconds(0.2f);
    EXPECT_EQ(place(), 0);
}

/// Whatever goes wrong with a hint, the player must regain control, and other hints must still work.
TEST(InGameManage, RestoresControlWhenAHintFails) {
    // The four ways fail at different points. The first has no list to run, the second loses its
    // cell 0.1 seconds after the click, the third after 0.6 seconds, and the last lacks a required
    // item when it is clicked.
    for (const std::string way :
         {"without a list", "destroyed at once", "destroyed while it dawns on her", "missing something"}) {
        SCOPED_TRACE(way);
        const bool isUnfinished = way == "without a list";
        Hud game;
        game.begin(game.street);
        for (const int item : {game.ticket, game.rubbing, isUnfinished ? game.unfinished : game.hypothesis})
            game.take(item);
        game.load();
        game.seconds(3);
        InGameInfoCell& hint = game.cell(isUnfinished ? "And?" : "Which tram?");
        // No frame passes between the removal and the click, so the hint is clicked although its
        // requirement has just gone.
        if (way == "missing something") KickStarter::runtimeInventory().Remove(game.rubbing);
        hint.mark.button->click();
        game.seconds(0.1f);
        // Control has to be gone first, or its return below would prove nothing.
        EXPECT_NE(game.control(), game.all);
        if (way == "destroyed while it dawns on her") game.seconds(0.5f);
        if (way.starts_with("destroyed")) Engine::destroy(&hint.object());
        game.seconds(0.5f);
        EXPECT_EQ(game.control(), game.all);
        EXPECT_FALSE(game.hud().hints.isFusenProc());
    }
}

TEST(InGameManage, KeysSelectAmongSolvableHints) {
    Hud game;
    SetFlag(Variable::TutorialTodoView, true);
    game.begin(game.street);
    game.press(chooseHint);
    EXPECT_EQ(game.control(), game.all);  // there is no such hint
    for (const int item : {game.note, game.hypothesis, game.person, game.unfinished, game.ticket, game.rubbing})
        game.take(item);
    game.load();
    game.seconds(3);
    EXPECT_EQ(game.hints(), "And?|Who is it?|Which tram?");
    const auto chosen = [] {
        const SceneObject* selected = Engine::EventSystem::current()->selected();
        return selected ? selected->parent()->get<InGameInfoCell>()->plate.text->text : "";
    };
    // "And?" counts as solvable too, since it requires nothing, although it has no list to run.
    EXPECT_EQ(game.hud().panel.selectableInfos, 3);
    game.press(chooseHint);
    game.frames(15);
    EXPECT_EQ(game.control(), "Default, TODO");
    EXPECT_EQ(chosen(), "And?");
    const SceneObject& beside = game.hud().panel.besideHints->object();
    const auto& key = *beside.find("Guide/Choose/Key")->get<Engine::RectTransform>();
    EXPECT_GT(beside.find("Arrow")->transform().position().x, key.worldCorners()[2].x) << "it hides the key";
    // Holding the key moves the selection once immediately. After 0.25 seconds it has not repeated
    // yet, and within the next second it reaches the last hint.
    game.hold("down");
    EXPECT_EQ(chosen(), "Who is it?");
    game.seconds(0.25f);
    EXPECT_EQ(chosen(), "Who is it?");
    game.seconds(1);
    EXPECT_EQ(chosen(), "Which tram?");
    game.hold("down", false);
    game.press({"return", "escape"});  // neither has an effect
    EXPECT_EQ(game.control(), "Default, TODO");
    game.seconds(0.4f);
    game.press("escape");
    game.frames(2);
    EXPECT_EQ(game.control(), game.all);
    EXPECT_EQ(chosen(), "");

    game.hud().get<InGameInput>()->GlassesButton = nullptr;  // a case without glasses
    game.seconds(0.4f);
    game.press(chooseHint);
    game.frames(15);
    // The selection starts at "And?", so this confirms a hint that has nothing to run, and control
    // has to come back within half a second.
    game.press("return");  // it has no list
    game.seconds(0.5f);
    EXPECT_EQ(game.control(), game.all);

    game.press(chooseHint);
    game.frames(15);
    // One step down leads from "And?" to "Who is it?", whose list gives 41. Of the three solvable
    // hints two are left then.
    game.press("down");
    game.press("return");
    game.seconds(1);
    EXPECT_EQ(KickStarter::runtimeInventory().GetCount(game.conductor), 1);
    EXPECT_EQ(game.control(), game.all);
    EXPECT_EQ(game.hud().panel.selectableInfos, 2);
}

TEST(InGameManage, ListSolvesHintsOneAfterTheOther) {
    // Both hints are solved within one list, and each runs a list of its own that sets locks. In
    // the first test the item came between 1.1 and 3.1 seconds after the click, so 6 seconds leave
    // room for two in a row.
    Hud game(R"({"name": "Both", "components": [{"class": "Cutscene", "actions": [
        {"class": "ActionSolveHint", "invID": 32}, {"class": "ActionSolveHint", "invID": 33}]}]})");
    game.loadInStreet({game.hypothesis, game.person, game.ticket, game.rubbing});
    game.run("Both");
    game.seconds(6);
    EXPECT_EQ(KickStarter::runtimeInventory().GetCount(game.glasses), 1);
    EXPECT_EQ(KickStarter::runtimeInventory().GetCount(game.conductor), 1);
    EXPECT_EQ(game.control(), game.all);
}

/// A quest can end before all of its hints were used. Their marks must disappear too.
TEST(InGameManage, ClearsHintsWhenTheNextQuestBegins) {
    Hud game;
    SetFlag(Variable::TutorialTodoView, true);
    game.loadInStreet({game.hypothesis, game.ticket, game.rubbing});
    game.seconds(3);
    EXPECT_EQ(game.hud().panel.selectableInfos, 1);
    const SceneObject* arrow = game.hud().panel.besideHints->object().find("Arrow");
    EXPECT_TRUE(arrow->isActiveSelf());
    // The tag completes the quest of the street, and another begins in the room while the solvable
    // hint is still unused.
    game.take(game.tag);
    game.begin(game.room);
    game.frames(2);
    EXPECT_EQ(game.hints(), "");
    EXPECT_EQ(game.hud().panel.selectableInfos, 0);
    EXPECT_FALSE(game.hud().tutorial.infoGuide->object().isActive());
    // isActiveSelf() looks at the arrow's own switch, so a hidden parent alone would not satisfy
    // this.
    EXPECT_FALSE(arrow->isActiveSelf());
}

/// As in a loaded game.
TEST(InGameManage, AHintGoesWithItsItem) {
    Hud game;
    game.loadInStreet({game.note, game.person});
    game.seconds(2);
    ASSERT_EQ(game.hints(), "Who is it?|Two things");
    KickStarter::runtimeInventory().Remove(game.note);
    game.seconds(2);
    EXPECT_EQ(game.hints(), "Who is it?");
}

TEST(InGameManage, AHintWaitsAgainForAThingThatIsGivenAway) {
    Hud game;
    game.loadInStreet({game.hypothesis, game.ticket, game.rubbing});
    game.seconds(2);
    // Each round checks the state and then changes it for the next: ready, the rubbing is given
    // away, not ready, it is taken again, ready.
    for (const bool isReady : {true, false, true}) {
        EXPECT_EQ(game.isReady("Which tram?"), isReady);
        isReady ? KickStarter::runtimeInventory().Remove(game.rubbing) : game.take(game.rubbing);
        game.seconds(0.5f);
    }
}

/// For example a hint from the phone, which isn't a room.
TEST(InGameManage, ShowsHintsFromElsewhereInTheNextRoom) {
    Hud game;
    game.loadInStreet({game.unlisted});
    // The name of the street doesn't end in "_Search", so these two are held but not shown until
    // the next room. There the newer ones stand in front: 36, then 31, then 35.
    for (const int hint : {game.note, game.ofAllQuests}) game.take(hint);
    EXPECT_EQ(game.hints(), "Where?");
    game.goOn("Next_Search");
    EXPECT_EQ(game.hints(), "Who are they?|Two things|Where?");
    game.take(game.person);
    EXPECT_EQ(game.hints(), "Who is it?|Who are they?|Two things|Where?");
    game.goOn("Last_Search");
    EXPECT_EQ(game.hints(), "Who is it?|Who are they?|Two things|Where?") << "they go with her as they are";

    // With these three the quest is complete and its hints go. Hint 36 vanishes with them at
    // first, but its ObjectiveID differs from theirs, so the load brings it back while the others
    // stay away.
    for (const int item : {game.ticket, game.rubbing, game.tag}) game.take(item);
    game.frames(2);
    EXPECT_EQ(game.hints(), "") << "the quest is done";
    game.load();
    EXPECT_EQ(game.hints(), "Who are they?") << "those of the quest have gone for good";
    game.goOn("Next_Search");
    EXPECT_EQ(game.hints(), "Who are they?");
}

/// Without a button to take them off, she would see the other side for ever.
TEST(InGameManage, TakesGlassesOffThatAreLost) {
    // Three of the lists clear variable 14 and pause, and two of these end with ActionSenseOff.
    // The fourth shows below that this action also puts the glasses on when they are off. So the
    // HUD may not take them off during the pause of 2 seconds, or the end of the same list would
    // put them on again.
    const char* lists =
        R"({"name": "Taken", "components": [{"class": "Cutscene", "actions": [
            {"class": "ActionVarSet", "variableID": 14, "boolValue": "False"}, {"class": "ActionPause", "timeToPause": 2}]}]},
        {"name": "Taken off", "components": [{"class": "Cutscene", "actions": [
            {"class": "ActionVarSet", "variableID": 14, "boolValue": "False"}, {"class": "ActionPause", "timeToPause": 2}, {"class": "ActionSenseOff"}]}]},
        {"name": "Taken off behind", "components": [{"class": "Cutscene", "actionListType": "RunInBackground", "actions": [
            {"class": "ActionVarSet", "variableID": 14, "boolValue": "False"}, {"class": "ActionPause", "timeToPause": 2}, {"class": "ActionSenseOff"}]}]},
        {"name": "Turned over", "components": [{"class": "Cutscene", "actions": [{"class": "ActionSenseOff"}]}]})";
    for (const char* way : {"Taken", "Taken off", "Taken off behind", "another player"}) {
        SCOPED_TRACE(way);
        Hud game(lists);
        auto& glasses = game.mara().object().add<PlayerSense>();
        SetFlag(Variable::HasGlasses, true);
        game.seconds(1);
        game.hud().buttons.btnSense->click();
        game.seconds(2);
        // A Ref becomes empty when its object is destroyed, so the later check also holds if the
        // former player has gone.
        const Engine::Ref<PlayerSense> worn = &glasses;
        ASSERT_TRUE(IntractIconManager::AreGlassesOn() && worn->nowSense);
        if (std::string_view(way) == "another player")
            KickStarter::setPlayer(&SceneObject::make("Girl").add<Vek::Player>());
        else
            game.run(way);
        game.seconds(4);
        EXPECT_FALSE(IntractIconManager::AreGlassesOn());
        EXPECT_TRUE(!worn || !worn->nowSense);
        EXPECT_EQ(game.control(), game.all);
        game.run("Turned over");  // a story may do so without the button
        game.seconds(3);
        EXPECT_TRUE(IntractIconManager::AreGlassesOn());
    }
}

TEST(InGameManage, NoArrowPointsAtGlassesThatAreOn) {
    Hud game;
    SetFlag(Variable::SenseArrow, true);
    SetFlag(Variable::HasGlasses, true);
    game.seconds(0.3f);
    game.hud().buttons.btnSense->click();
    game.seconds(2);
    EXPECT_TRUE(IntractIconManager::AreGlassesOn());
    EXPECT_FALSE(game.hud().buttons.senseArrow->isActiveSelf());
}

/// For example the list that closes a scene shortly after the last item is found.
TEST(InGameManage, EndsHintSelectionWhenACutsceneStarts) {
    Hud game(R"({"name": "Closing", "components": [{"class": "Cutscene", "actions": [
        {"class": "ActionPause", "timeToPause": 1}]}]})");
    game.loadInStreet({game.hypothesis, game.ticket, game.rubbing});
    game.seconds(3);
    // The cutscene first starts 3 frames after the key, while the selection is still opening, and
    // in the second round after 15 frames, when it is open.
    for (const int early : {1, 0}) {
        SCOPED_TRACE(early);
        game.press(chooseHint);
        game.frames(early ? 3 : 15);
        Scenes::findObject("Closing")->get<Vek::Cutscene>()->Interact();
        game.seconds(0.6f);
        EXPECT_EQ(game.keymap().find("TODO"), std::string::npos);
        game.seconds(2);
        EXPECT_EQ(game.control(), game.all);
        EXPECT_EQ(Scenes::findObject("InGame/All/HintsBack"), nullptr);
    }

    game.press(chooseHint);
    game.frames(15);
    game.take(game.tag);  // the quest is done, and its hints go
    game.frames(2);
    EXPECT_EQ(game.control(), game.all);
}

/// As she begins to think. What is in front then couldn't be used.
TEST(InGameManage, EndsHintSelectionWhenTheHudIsGoneAtOnce) {
    Hud game;
    game.loadInStreet({game.hypothesis, game.ticket, game.rubbing});
    game.seconds(3);
    game.press(chooseHint);
    game.frames(15);
    // The open selection holds the input. ForceOff() has to release it before it returns, since no
    // frame passes in which an animation or a later update could do so.
    EXPECT_TRUE(Vek::Hold::isAny());
    game.menu("InGame").ForceOff();
    EXPECT_FALSE(Vek::Hold::isAny());
}

TEST(InGameManage, BlocksItsButtonsOnlyWhileSomethingHoldsTheInput) {
    Hud game;
    auto &own = *game.hud().buttons.btnOption, &disabled = *game.hud().buttons.btnDoc;
    // This button is off before the hold begins. When the hold ends, the HUD may enable again just
    // what it blocked itself, so this one has to stay off.
    disabled.setEnabled(false);  // by the author
    {
        const Vek::Hold hold;
        game.frames(2);
        EXPECT_FALSE(own.isEnabled());
    }
    game.frames(2);
    EXPECT_TRUE(own.isEnabled());
    EXPECT_FALSE(disabled.isEnabled());
}

TEST(InGameManage, HidesHintsWhileThePlayerWalks) {
    Hud game;
    const auto place = [&] { return game.hud().panel.layout_Panel->anchoredPosition().x; };
    game.seconds(0.5f);
    EXPECT_EQ(place(), 0);
    // The panel is out of the way at x = -445 after 0.6 seconds of walking and back at 0 once she
    // has arrived.
    game.mara().MoveToPoint({4, 0, 0});
    game.seconds(0.6f);
    EXPECT_EQ(place(), -445);
    game.seconds(4);
    EXPECT_EQ(place(), 0);
}

TEST(InGameManage, ButtonsSlideInWhenUnlocked) {
    Hud game;
    const auto& rect = [&](const char* name) {
        return Scenes::findObject(std::string("InGame/All/") + name)
            ->get<Engine::RectTransform>()
            ->anchoredPosition();
    };
    EXPECT_EQ(rect("Notebook"), Engine::Vector2(-148, 0));
    EXPECT_FALSE(game.hud().buttons.sense->object().isActive());
    SetFlag(Variable::HasDocuments, true);
    SetFlag(Variable::HasGlasses, true);
    SetFlag(Variable::PhoneRings, true);
    game.seconds(1);
    EXPECT_EQ(rect("Notebook"), Engine::Vector2(0, 0));
    EXPECT_EQ(rect("Glasses"), Engine::Vector2(0, 0));
    // The phone moves vertically, unlike the notebook: y is 0 while it rings and -190 when it is
    // put away.
    EXPECT_EQ(rect("Phone"), Engine::Vector2(320, 0));
    EXPECT_TRUE(game.hud().buttons.docArrow->isActive());
    game.hud().buttons.btnDoc->click();
    game.hud().buttons.btnSmartphone->click();
    EXPECT_FALSE(game.hud().buttons.docArrow->isActive());
    EXPECT_FALSE(IsSet(Variable::PhoneRings));
    EXPECT_EQ(rect("Phone"), Engine::Vector2(320, -190));
    SetFlag(Variable::PhoneRings, true);
    // A full second lets the phone slide in before the flag is cleared. It has to go away then,
    // although nobody clicked it.
    game.seconds(1);
    SetFlag(Variable::PhoneRings, false);  // the caller gives up
    EXPECT_EQ(rect("Phone"), Engine::Vector2(320, -190));
    SetFlag(Variable::HasDocuments, false);
    EXPECT_FALSE(game.hud().buttons.doc->isActive());
    SetFlag(Variable::HasDocuments, true);
    EXPECT_TRUE(game.hud().buttons.doc->isActive());

    const auto& keys = *game.hud().get<InGameInput>();
    EXPECT_TRUE(keys.bagSign->isActiveSelf());
    keys.bagButton->object().setActive(false);  // a case without a bag
    game.frames();
    EXPECT_FALSE(keys.bagSign->isActiveSelf());

    // Load a game that was saved before all that.
    SetFlag(Variable::HasGlasses, false);
    game.load();
    EXPECT_FALSE(game.hud().buttons.sense->object().isActive());
}

TEST(InGameManage, TakesGlassesOffWhenTheSceneChanges) {
    for (const bool hasTutorial : {false, true}) {
        Hud game(hasTutorial ? R"({"name": "Parts", "children": []})" : "");
        if (hasTutorial)  // a tutorial list without any lines
            SceneObject::make("30_SenseOpen1", Scenes::findObject("_Cutscenes")).add<Vek::Cutscene>();
        game.mara().object().add<PlayerSense>();
        SetFlag(Variable::HasGlasses, true);
        game.seconds(1);
        // A hotspot that isn't deactivated can be found. The lamp is there for bare eyes and the
        // tag for the glasses, so in these checks exactly one of the two is active.
        const auto isFound = [](const char* path) {
            return !Scenes::findObject(path)->get<Vek::Hotspot>()->IsDeactivated();
        };
        const char *lamp = "_SetGeometry/Lamp", *tag = "_VirtualGeometry/Tag";
        game.hud().buttons.btnSense->click();
        game.seconds(0.3f);
        EXPECT_FALSE(game.hud().buttons.btnSense->isActive());
        game.seconds(1.5f);
        EXPECT_TRUE(game.hud().buttons.btnSense->isActive());
        EXPECT_TRUE(IntractIconManager::Instance().IsSenseVirtualOn);
        EXPECT_TRUE(isFound(tag) && !isFound(lamp));
        EXPECT_EQ(game.control(), game.all);
        game.hud().buttons.btnSense->click();
        game.seconds(2);
        EXPECT_TRUE(!isFound(tag) && isFound(lamp));

        // The scene changes while she is putting them on again.
        game.hud().buttons.btnSense->click();
        // With the tutorial list the change comes after 0.3 seconds, in the middle of putting the
        // glasses on. Without it 2 seconds pass, and they are on already.
        game.seconds(hasTutorial ? 0.3f : 2);
        // The glasses have to be off as soon as this returns, with no frame in between. The 2
        // seconds after the second event then give any leftover of the interrupted animation time
        // to show up.
        Vek::EventManager::Call_OnBeforeChangeScene("Room");
        EXPECT_FALSE(IntractIconManager::Instance().IsSenseVirtualOn);
        EXPECT_FALSE(game.mara().get<PlayerSense>()->nowSense);
        Vek::EventManager::Call_OnAfterChangeScene(Vek::LoadingGame::No);
        game.seconds(2);
        EXPECT_TRUE(!isFound(tag) && isFound(lamp));
        EXPECT_EQ(game.control(), game.all);
        EXPECT_TRUE(game.hud().buttons.btnSense->isActive());
    }
}
