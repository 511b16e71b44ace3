/*
 * Checks when the cutscenes of a quest start, by giving the player finds, letting some list end
 * and looking at the items that the cutscenes hand out as traces. A list that ends makes
 * QuestCutScene look at the finds; their own cutscenes follow one by one after a wait, and then
 * the list that ends the scene. Open menus, conversations and other cutscenes delay this, so most
 * checks come in pairs just before and just after an expected moment. The last test covers
 * MenuOffCutScene, which waits for a menu to close.
 */
#include "game/HudGame.h"
#include "game/quests/MenuOffCutScene.h"
#include "game/quests/QuestCutScene.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/actions/FlowActions.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/variables/LocalVariables.h"

using Vek::KickStarter;
namespace Scenes = Engine::Scenes;

namespace {

/// The street ends with a list that starts the next quest. The ticket and the stone trigger lists too.
class Ending : public HudGame {
public:
    // Entry and rumour share an ObjectiveID, entry and otherEntry a kind. Entry alone has both
    // values that the end of the street's quest looks for.
    static constexpr int entry = 50, otherEntry = 51, rumour = 52;  // items
    // These have to match the invID values in the lists below, since has() is how the tests notice
    // that a list has run.
    static constexpr int first = 60, second = 61, ended = 62;       // items that the lists give

    Ending()
        : HudGame(
              R"({"name": "_Cutscenes", "components": [{"class": "QuestCutScene", "_interaction": "Lists/End", "questCutSceneEvents": [
                {"inventoryID": 10, "event_flag_name": "first", "cutscene": "Lists/First", "wait_second": 0.5},
                {"inventoryID": 13, "event_flag_name": "second", "cutscene": "Lists/Second", "wait_second": 0.5}]}]},
            {"name": "Lists", "children": [
                {"name": "Any", "components": [{"class": "Cutscene", "actions": [{"class": "ActionComment"}]}]},
                {"name": "First", "components": [{"class": "Cutscene", "actions": [{"class": "ActionInventorySet", "invAction": "Add", "invID": 60}]}]},
                {"name": "Second", "components": [{"class": "Cutscene", "actions": [{"class": "ActionInventorySet", "invAction": "Add", "invID": 61}]}]},
                {"name": "End", "components": [{"class": "Cutscene", "actions": [
                    {"class": "ActionObjectiveSet", "objectiveID": 2}, {"class": "ActionInventorySet", "invAction": "Add", "invID": 62}]}]}]})",
              R"({"id": 50, "label": "entry", "vars": {"ObjectiveID": 1, "kind": 1007}},
                {"id": 51, "label": "other entry", "vars": {"ObjectiveID": 2, "kind": 1007}},
                {"id": 52, "label": "rumour", "vars": {"ObjectiveID": 1, "kind": 1004}},
                {"id": 60, "label": "first"}, {"id": 61, "label": "second"}, {"id": 62, "label": "end"})",
              R"({"class": "Menu", "title": "ItemGet", "menuSource": "CanvasTemplate", "canvas": "board", "rectTransformID": 100},
                {"class": "Menu", "title": "Bag", "menuSource": "CanvasTemplate", "canvas": "board", "rectTransformID": 100, "pauseWhenEnabled": true})") {
        // The labels are the event_flag_name values from the scene: a flag that is true means that
        // this find's cutscene needn't run any more.
        for (const char* label : {"first", "second"})
            KickStarter::localVariables()->localVars.emplace_back().label = label;
        // New variables are made without an id of their own, so all of them are numbered from 0 in
        // their order.
        for (int id = 0; Vek::GVar & variable : KickStarter::localVariables()->localVars) variable.id = id++;
    }
    // Starts the list and returns; what it does shows after some frames.
    static void run(const char* list) {
        Scenes::findObject(std::string("Lists/") + list)->get<Vek::Cutscene>()->Interact();
    }
    static bool has(int item) { return KickStarter::runtimeInventory().GetCount(item) > 0; }
    /// The player talks to somebody for a second.
    static void talk() {
        // Makes a new object and returns at once, so the test itself has to let the second pass.
        auto& talk = Engine::SceneObject::make("Talk").add<Vek::Cutscene>();
        talk.actions = {Vek::ActionPause::CreateNew(1)};
        talk.Interact();
    }
};

}

TEST(QuestCutScene, EndsTheSceneOnceThePopUpIsClosed) {
    Ending game;
    // With both flags set, the ticket brings no cutscene of its own, and the times below belong to
    // the ending alone.
    for (const char* label : {"first", "second"}) Vek::LocalVariables::GetVariable(label)->setBooleanValue(true);
    game.begin(game.street);
    // Two of the three clues: the ending must not come before the tag is taken as well.
    for (const int clue : {game.ticket, game.rubbing}) game.take(clue);
    game.run("Any");
    game.seconds(3);
    EXPECT_FALSE(game.has(game.ended));
    game.take(game.tag);
    // The pop-up is open before the lists end, so the ending has to wait for it. Meanwhile the
    // player is already held.
    game.menu("ItemGet").TurnOn(false);
    game.run("Any");
    game.run("Any");
    game.seconds(3);
    EXPECT_FALSE(game.has(game.entry));
    EXPECT_FALSE(KickStarter::stateHandler().GetMovementSystem());
    game.menu("ItemGet").TurnOff(false);
    // The ending comes between 1.4 and 1.7 seconds after the pop-up has closed, not after the list
    // has ended.
    game.seconds(1.4f);
    EXPECT_FALSE(game.has(game.entry));
    game.seconds(0.3f);
    EXPECT_TRUE(game.has(game.entry) && game.has(game.ended));
    EXPECT_FALSE(game.has(game.otherEntry) || game.has(game.rumour));
    EXPECT_EQ(game.current(), game.room);  // started by that list
    const Vek::StateHandler& states = KickStarter::stateHandler();
    EXPECT_TRUE(states.GetMovementSystem() && states.CanInteract() && states.GetInputSystem());
    // The trace is taken away, so it would come back if the ending ran a second time.
    KickStarter::runtimeInventory().Remove(game.ended);
    game.run("Any");
    game.seconds(3);
    EXPECT_FALSE(game.has(game.ended));
}

TEST(QuestCutScene, WaitsUntilTheBagIsClosed) {
    Ending game;
    game.begin(game.street);
    game.menu("Bag").TurnOn(false);
    game.seconds(0.5f);
    // The ticket and all three clues are there, so both a cutscene and the ending are due as soon
    // as the bag allows them.
    for (const int clue : {game.ticket, game.rubbing, game.tag}) game.take(clue);  // the last is made in there
    game.run("Any");
    game.seconds(3);
    EXPECT_FALSE(game.has(game.first) || game.has(game.ended));
    EXPECT_TRUE(KickStarter::stateHandler().GetMovementSystem());  // nothing is held: the bag can be closed
    game.take(game.stone);                                         // no list ends after this
    // Closing the bag has to be enough to go on. Two waits of half a second and less than 1.7
    // seconds for the ending fit into the 4 seconds.
    game.menu("Bag").TurnOff(false);
    game.seconds(4);
    EXPECT_TRUE(game.has(game.first) && game.has(game.second) && game.has(game.ended));
}

TEST(QuestCutScene, RestoresControlWhenInterrupted) {
    Ending game;
    game.begin(game.street);
    auto& scene = *Scenes::findObject("_Cutscenes")->get<QuestCutScene>();
    // Brings the scene straight into the state in which it holds the player, without playing up to
    // it.
    scene.questID = game.street;
    scene.CloseInteract(false);
    EXPECT_FALSE(KickStarter::stateHandler().CanInteract());
    // The scene goes away while it holds control, so it has to give control back as it leaves. The
    // quest stays the same, since the ending hasn't run.
    game.open("Room");
    EXPECT_TRUE(KickStarter::stateHandler().CanInteract() && KickStarter::stateHandler().GetMovementSystem());
    EXPECT_EQ(game.current(), game.street);
}

/// Also if another list ends while the first one waits.
TEST(QuestCutScene, RunsItemCutscenesOneAfterAnother) {
    for (const int lists : {1, 2}) {
        SCOPED_TRACE(lists);
        Ending game;
        game.begin(game.street);
        game.take(game.ticket);
        game.take(game.stone);
        // The second round lets another list end 0.1 seconds later, within the first wait. This
        // must neither start a cutscene twice as early nor lose one.
        for (int list = 0; list < lists; ++list) {
            game.run("Any");
            game.seconds(0.1f);
        }
        // At 0.7 or 0.8 seconds the first wait of 0.5 is over, but the second, which starts after
        // it, lasts until 1 second at least. Waits running side by side would have given both
        // items by now.
        game.seconds(0.6f);
        EXPECT_TRUE(game.has(game.first));
        EXPECT_FALSE(game.has(game.second));
        game.seconds(0.7f);
        EXPECT_TRUE(game.has(game.second));
    }
}

/// Otherwise it would talk over them, and the player couldn't go on in them.
TEST(QuestCutScene, EndsTheSceneAfterTheCutscenesOfItsLastFind) {
    Ending game;
    game.begin(game.street);
    const auto pause = std::make_shared<Vek::ActionPause>();
    pause->timeToPause = 2;
    auto& second = *Scenes::findObject("Lists/Second")->get<Vek::Cutscene>();
    // The pause goes in front, so the item arrives when the cutscene is nearly over.
    second.actions.insert(second.actions.begin(), pause);
    for (const int find : {game.stone, game.ticket, game.rubbing, game.tag}) game.take(find);
    game.run("Any");
    // The second cutscene can't start before two waits of half a second, so its pause of 2 seconds
    // is still running at this point. The ending may not even hold the player yet.
    game.seconds(3);
    EXPECT_TRUE(second.IsRunning());
    EXPECT_FALSE(Vek::Hold::isAny() || game.has(game.ended));
    game.seconds(3);
    EXPECT_TRUE(game.has(game.second) && game.has(game.ended));
}

/// The first find starts a tune, whose list never ends.
TEST(QuestCutScene, EndsTheSceneAlthoughACutsceneGoesOnInTheBackground) {
    Ending game;
    game.begin(game.street);
    const auto tune = std::make_shared<Vek::ActionPause>();
    tune->timeToPause = 600;
    auto& first = *Scenes::findObject("Lists/First")->get<Vek::Cutscene>();
    // Here the pause comes last: the item is given first, and then the list goes on far beyond the
    // 5 seconds of the test.
    first.actions.push_back(tune);
    // This type makes the difference to the test before, where the ending waits for a running
    // cutscene.
    first.actionListType = Vek::ActionListType::RunInBackground;
    for (const int find : {game.stone, game.ticket, game.rubbing, game.tag}) game.take(find);
    game.run("Any");
    game.seconds(5);
    EXPECT_TRUE(first.IsRunning());
    EXPECT_TRUE(game.has(game.second) && game.has(game.ended));
}

TEST(QuestCutScene, DoesNotInterruptWhatThePlayerHasBegun) {
    Ending game;
    game.begin(game.street);
    game.take(game.ticket);
    game.run("Any");
    game.seconds(0.2f);
    // The talk lasts from 0.2 to 1.2 seconds, across the moment at 0.5 when the cutscene is due.
    // At 1.1 it is still held back, at 1.5 it has run.
    game.talk();
    game.seconds(0.9f);
    EXPECT_FALSE(game.has(game.first));
    game.seconds(0.4f);
    EXPECT_TRUE(game.has(game.first));

    // Nor does what opens a quest that nobody has given
    auto& scene = *Scenes::findObject("_Cutscenes")->get<QuestCutScene>();
    // The stone hasn't been taken, so the second list can run through this event alone.
    scene._event = Scenes::findObject("Lists/Second")->get<Vek::Cutscene>();
    scene.objectiveID_Event = game.room;
    // Sets the quest directly, without a list that gives it. The wait is longer here: a talk begun
    // after 1 second still comes first and delays the list until it is over.
    Vek::GlobalVariables::SetIntegerValue(Variable::QuestID, game.room);
    game.run("Any");
    game.seconds(1);
    game.talk();
    game.seconds(0.9f);
    EXPECT_FALSE(game.has(game.second));
    game.seconds(0.4f);
    EXPECT_TRUE(game.has(game.second));
}

TEST(QuestCutScene, IsSeenLaterByThoseWhoLeaveBeforeIt) {
    Ending game;
    game.begin(game.street);
    const auto hasRun = [] { return Vek::LocalVariables::GetVariable("first")->BooleanValue(); };
    game.take(game.ticket);
    game.run("Any");
    game.frames(2);
    // The flag is set when the wait begins, half a second before the cutscene runs.
    EXPECT_TRUE(hasRun());
    // Storing during the wait takes the flag back, so the stored scene still has the cutscene to
    // show. Whoever stays sees it all the same, and the flag is set again.
    KickStarter::levelStorage().StoreAllOpenLevelData();
    EXPECT_FALSE(hasRun());
    game.seconds(1);
    EXPECT_TRUE(hasRun() && game.has(game.first));
    // Once the cutscene has run, storing leaves the flag alone.
    KickStarter::levelStorage().StoreAllOpenLevelData();
    EXPECT_TRUE(hasRun());
}

TEST(MenuOffCutScene, RunsOnlyWhenItsOwnMenuCloses) {
    Ending game;
    auto& scene = Engine::SceneObject::make("After").add<MenuOffCutScene>();
    scene.cutScene = Scenes::findObject("Lists/First")->get<Vek::Cutscene>();
    // The wrong name comes first, because the item stays with the player once the list has run.
    // ItemGet is the menu that closes in both rounds.
    for (const char* name : {"Doc", "ItemGet"}) {
        scene.menuName = name;
        Vek::PlayerMenus::GetMenuWithName("ItemGet")->TurnOn(false);
        Vek::PlayerMenus::GetMenuWithName("ItemGet")->TurnOff(false);
        game.frames(2);
        EXPECT_EQ(game.has(game.first), scene.menuName == "ItemGet");
    }
}
