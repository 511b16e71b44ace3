/*
 * Sets up rooms with triggers and arrow prompts and checks when their action lists run, by looking
 * for the comments those lists write into the game's messages. Trigger tests move an object into
 * or out of a zone at the origin and then run frames, since a move is noticed as the game updates.
 * Messages pile up until a test clears them, so phases are told apart by clearing or by comparing
 * counts. Arrow tests turn a prompt on and let 40 frames pass before choosing, because a prompt
 * that is still invisible takes no choice.
 */
#include "engine/platform/Screen.h"
#include "vekworks/Finger.h"
#include "vekworks/HotspotGame.h"
#include "vekworks/interaction/ArrowPrompt.h"
#include "vekworks/interaction/Vek_Trigger.h"

using namespace Vek;
using Engine::Scenes::findObject;

namespace {

/// A trigger of two units in the middle of the room. Its list says its name and then waits briefly.
std::string zone(const std::string& more, const std::string& method = "TransformPosition") {
    // With no position given the box reaches from -1 to 1 both ways, so x = 0.5 is inside and x =
    // 5 outside. The pause keeps the list running for a while, which makes a restart too early or
    // a list cut short visible in the counts of the two comments.
    return filled(R"({"name": "Zone", "components": [{"class": "BoxShape", "size": [2, 2], "trigger": true},
        {"class": "Vek_Trigger", "detectionMethod": "$2", "actionListType": "RunInBackground", "actions": [
            {"class": "ActionComment", "commentText": "fires"}, {"class": "ActionPause", "timeToPause": 0.1},
            {"class": "ActionComment", "commentText": "goes on"}], $1}]})",
                  more, method);
}

// Counts the messages that contain the words since the last clearing, so a list that ran twice can
// be told from one that ran once.
int timesSaid(const VekGame& game, const std::string& words) {
    return int(
        std::ranges::count_if(game.messages, [&](const std::string& one) { return one.find(words) != one.npos; }));
}

}

TEST(Triggers, FireOnEnterStayAndExit) {
    // The counts are running totals. For "OnExit" they are 0, 0, 1: nothing on entering or
    // staying, then one firing on leaving, which the last check gets as 1 - 0.
    struct Case {
        const char* type;
        int entered, stayed, left;  // how often it has fired so far
    };
    for (const Case& c : {Case{"OnEnter", 1, 1, 1}, Case{"Continuous", 1, 4, 4}, Case{"OnExit", 0, 0, 1}}) {
        HotspotGame game(zone(filled(R"("triggerType": "$1")", c.type)));
        game.mara().Teleport({0.5f, 0, 0});
        game.frames(3);
        EXPECT_EQ(timesSaid(game, "fires"), c.entered) << c.type;
        game.frames(24);  // long enough for the list to run three times
        // How many runs fit into the wait depends on how the pause falls on the frames, so
        // "Continuous" may have fired 3 to 5 times.
        EXPECT_NEAR(timesSaid(game, "fires"), c.stayed, 1) << c.type;
        // This comment comes after the pause, so hearing it shows that the list gets to its end
        // while the player stays inside.
        EXPECT_EQ(timesSaid(game, "goes on") > 0, c.stayed > 0) << c.type;
        // Measured anew because the count above is inexact; the leaving is then checked exactly by
        // the difference.
        const int before = timesSaid(game, "fires");
        game.mara().Teleport({5, 0, 0});
        game.frames(20);
        EXPECT_EQ(timesSaid(game, "fires") - before, c.left - c.stayed) << c.type;
    }
}

// The same walk through the zone is repeated while game state, trigger and trigger system are
// switched one after another. Each step builds on the one before, so their order matters.
TEST(Triggers, FireOnlyWhenEnabledInTheGameState) {
    HotspotGame game(zone(R"("triggerReacts": "OnlyDuringGameplay")"));
    StateHandler& states = KickStarter::stateHandler();
    // Ends with Mara outside and the list given time to finish, so the next call is a new entry
    // again.
    const auto fires = [&] {
        game.messages.clear();
        game.mara().Teleport({0, 0, 0});
        game.frames(2);
        game.mara().Teleport({5, 0, 0});
        game.frames(10);
        return timesSaid(game, "fires") > 0;
    };
    EXPECT_TRUE(fires());
    states.setEnforceCutsceneMode(true);
    EXPECT_FALSE(fires());
    // Still in cutscene mode, so the walk that was ignored a moment ago must now fire.
    findObject("Zone")->get<Vek_Trigger>()->triggerReacts = TriggerReacts::OnlyDuringCutscenes;
    EXPECT_TRUE(fires());
    states.setEnforceCutsceneMode(false);
    EXPECT_FALSE(fires());
    findObject("Zone")->get<Vek_Trigger>()->triggerReacts = TriggerReacts::DuringCutscenesAndGameplay;
    EXPECT_TRUE(fires());
    // The trigger reacts in both states by now, so silence can come only from the system being
    // off.
    states.SetTriggerSystem(false);
    EXPECT_FALSE(fires());
    states.SetTriggerSystem(true);
    // The system is on again, which leaves the trigger's own switch as the one thing that differs.
    findObject("Zone")->get<Vek_Trigger>()->TurnOff();
    EXPECT_FALSE(fires());
    findObject("Zone")->get<Vek_Trigger>()->TurnOn();
    EXPECT_TRUE(fires());
}

// Mara and the barrel enter one after the other, and the trigger must answer those its filter lets
// through. The object that entered fills parameter 0 of the list.
TEST(Triggers, FilterObjectsAndPassThemToTheActionList) {
    struct Case {
        const char* detects;
        bool player, barrel;
    };
    // Tags and components are lists parted by semicolons. The barrel's tag "Round" is the second
    // entry of "heavy;Round", and Mara matches " Player" although a space stands before it. One
    // matching entry is enough.
    for (const Case& c :
         {Case{R"("detects": "Player")", true, false}, Case{R"("detects": "AnyObject")", true, true},
          Case{R"("detects": "SetObject", "obToDetect": "Barrel")", false, true},
          Case{R"("detects": "AnyObjectWithTag", "detectComponent": "heavy;Round")", false, true},
          Case{R"("detects": "AnyObjectWithComponent", "detectComponent": "Hotspot; Player")", true, false}}) {
        HotspotGame game(
            filled(R"({"name": "Zone", "components": [{"class": "BoxShape", "size": [2, 2], "trigger": true},
            {"class": "Vek_Trigger", "actionListType": "RunInBackground", "useParameters": true,
             "parameters": [{"ID": 0, "parameterType": "SceneObject"}], "actions": [
                {"class": "ActionComment", "commentText": "[param:0] is here"}], $1}]},
            {"name": "Barrel", "tag": "Round", "position": [-5, 5, 0], "components": [
                {"class": "BoxShape"}, {"class": "Body", "kinematic": true}]})",
                   c.detects));
        // The barrel has a shape and a body from its JSON; Mara gets hers here. Being kinematic,
        // she is moved by the test and not by forces.
        game.mara().object().add<Engine::BoxShape>();
        game.mara().object().add<Engine::Body>().kinematic = true;
        game.frames(3);
        game.mara().transform().setPosition({0, 0, 0});
        game.frames(3);
        EXPECT_EQ(game.said("is here") != "", c.player) << c.detects;
        // Mara is still inside when the barrel arrives, so her message has to go before the barrel
        // is judged.
        game.messages.clear();
        findObject("Barrel")->transform().setPosition({0, 0, 0});
        game.frames(3);
        EXPECT_EQ(game.said("is here") != "", c.barrel) << c.detects;
    }
}

// The first entry of fromParameters goes to the first of parameterIDs, so the text with ID 0 lands
// in the asset's parameter 2. It must replace the asset's own value, "nothing".
TEST(Triggers, PassParametersToTheirAsset) {
    HotspotGame game(R"({"name": "Zone", "components": [{"class": "BoxShape", "trigger": true},
        {"class": "Vek_Trigger", "detectionMethod": "TransformPosition", "source": "AssetFile", "assetFile": "lists/say"},
        {"class": "SetTriggerParameters", "initialGUIData": {"parameterIDs": [2], "fromParameters": [
            {"ID": 0, "parameterType": "String", "stringValue": "mind the gap"}]}}]})",
                     "", {{"lists/say.json", R"({"class": "ActionListAsset", "useParameters": true, "parameters": [
                         {"ID": 2, "parameterType": "String", "stringValue": "nothing"}], "actions": [
                         {"class": "ActionComment", "commentText": "The porter says: [param:2]"}]})"}});
    game.mara().Teleport({0, 0, 0});
    game.frames(4);
    EXPECT_NE(game.said("The porter says: mind the gap"), "");
}

TEST(Triggers, WatchWhomeverTheyAreSetTo) {
    // The flags say who sets the trigger off. The fourth row shows that detectsAllPlayers widens
    // detectsPlayer and doesn't replace it: with the latter off, neither Mara nor Jun counts.
    const struct {
        const char *method, *options;
        bool mara, jun, barrel;
    } cases[] = {{"TransformPosition", "", true, false, false},
                 {"TransformPosition", R"("detectsAllPlayers": true)", true, true, false},
                 {"TransformPosition", R"("detectsPlayer": false, "obsToDetect": ["Barrel"])", false, false, true},
                 {"TransformPosition", R"("detectsPlayer": false, "detectsAllPlayers": true)", false, false, false},
                 {"RigidbodyCollision", "", true, false, false},
                 {"RigidbodyCollision", R"("detectsAllPlayers": true)", true, true, false}};
    for (const auto& one : cases) {
        // Shape and body are given in every row, so in the position rows a miss is due to the
        // options and not to a missing body.
        const std::string body = R"({"class": "BoxShape"}, {"class": "Body", "kinematic": true})";
        HotspotGame game(
            listed({zone(one.options, one.method),
                    filled(R"({"name": "Barrel", "position": [5, 5, 0], "components": [$1]})", body),
                    filled(R"({"name": "Jun", "position": [5, 5, 0], "components": [{"class": "Player"}, $1]})",
                           body)}),
            R"("playerSwitching": "Allow")");
        Player& mara = *findObject("Mara")->get<Player>();
        // With two players in the scene, this settles that Mara is the active one. Jun is then
        // noticed only where all players are.
        KickStarter::setPlayer(&mara);
        mara.object().add<Engine::BoxShape>();
        mara.object().add<Engine::Body>().kinematic = true;
        game.frames(3);
        // Puts the object back at (5, 5) and waits for the list to end, so the zone is empty and
        // idle before the next one is tried.
        const auto fires = [&](const char* name) {
            game.messages.clear();
            findObject(name)->transform().setPosition({0, 0, 0});
            game.frames(3);
            findObject(name)->transform().setPosition({5, 5, 0});
            game.frames(12);
            return timesSaid(game, "fires") > 0;
        };
        EXPECT_EQ(fires("Mara"), one.mara) << one.options;
        EXPECT_EQ(fires("Jun"), one.jun) << one.options;
        EXPECT_EQ(fires("Barrel"), one.barrel) << one.options;
    }
}

// Switching off, by the object or by the trigger itself, must leave behind neither a stale visitor
// nor a lost entry in the list of watched objects.
TEST(Triggers, SwitchedOffAndOnAgainTheyFireAsBefore) {
    for (const char* method : {"RigidbodyCollision", "TransformPosition"}) {
        HotspotGame game(listed({zone("", method), R"({"name": "Cat", "position": [5, 5, 0]})"}));
        game.mara().object().add<Engine::Body>().kinematic = true;
        game.mara().object().add<Engine::BoxShape>();
        // A full pass: outside, inside, outside. Starting outside makes the middle step a real
        // entry, so a working trigger fires exactly once.
        const auto fires = [&](const char* name) {
            game.messages.clear();
            for (const float x : {5, 0, 5}) {
                findObject(name)->transform().setPosition({x, 0, 0});
                game.frames(5);
            }
            return timesSaid(game, "fires");
        };
        auto& trigger = *findObject("Zone")->get<Vek_Trigger>();
        // The cat has neither shape nor body, so collisions can't notice it; by position it is
        // seen once it has been added.
        const bool seesCat = trigger.detectionMethod == TriggerDetectionMethod::TransformPosition;
        trigger.AddObjectToDetect(findObject("Cat"));
        EXPECT_EQ(fires("Mara"), 1) << method;
        EXPECT_EQ(fires("Cat"), seesCat);

        // Mara is inside when the object goes inactive and leaves while nobody watches. If the
        // trigger still took her to be inside, her next entry would go unnoticed.
        game.mara().Teleport({0, 0, 0});
        game.frames(5);
        trigger.object().setActive(false);
        game.mara().Teleport({5, 0, 0});
        game.frames(5);
        trigger.object().setActive(true);
        trigger.TurnOff();
        trigger.TurnOn();
        game.frames(5);
        EXPECT_EQ(fires("Mara"), 1) << method;
        EXPECT_EQ(fires("Cat"), seesCat) << "it was added at run time";
        // Turning on again after the removal must not bring the cat back.
        trigger.RemoveObjectToDetect(findObject("Cat"));
        trigger.TurnOn();
        EXPECT_EQ(fires("Cat"), 0);
    }
}

// Mara stands in the zone as it is turned off. That isn't a departure, but after turning on again
// her real one must count, and once.
TEST(Triggers, NobodyLeavesThemByTheirBeingTurnedOff) {
    for (const char* method : {"RigidbodyCollision", "TransformPosition"}) {
        HotspotGame game(zone(R"("triggerType": "OnExit")", method));
        game.mara().object().add<Engine::Body>().kinematic = true;
        game.mara().object().add<Engine::BoxShape>();
        game.mara().Teleport({0, 0, 0});
        game.frames(5);
        auto& trigger = *findObject("Zone")->get<Vek_Trigger>();
        trigger.TurnOff();
        game.frames(5);
        EXPECT_EQ(timesSaid(game, "fires"), 0) << method;
        trigger.TurnOn();
        // Gives the trigger time to find her inside again; without having seen her there it could
        // not tell that she leaves.
        game.frames(5);
        game.mara().Teleport({5, 0, 0});
        game.frames(5);
        EXPECT_EQ(timesSaid(game, "fires"), 1) << method;
    }
}

// The zone lies across the way to the clock at 5. Without cancelling she walks through and uses
// it; with it she stops near the zone's left edge at -1 and the clock stays unused. The trigger
// fires once in both cases.
TEST(Triggers, CanStopThePlayerOnTheWayToAHotspot) {
    for (const bool cancels : {false, true}) {
        HotspotGame game(listed({zone(filled(R"("cancelInteractions": $1)", cancels ? "true" : "false")),
                                 HotspotGame::thing("Clock", 5)}));
        game.tap("Clock");
        // Long enough to reach the clock, so a clock left unused means that she was stopped and
        // not that she is late.
        game.frames(400);
        EXPECT_EQ(timesSaid(game, "fires"), 1);
        EXPECT_EQ(game.said("Clock is used") == "", cancels);
        EXPECT_NEAR(game.mara().transform().position().x, cancels ? -1 : 5, 0.4f);
    }
}

// ---- Arrows

TEST(ArrowPrompts, RunOnceAndOnlyForPresentDirections) {
    HotspotGame game(R"({"name": "Crossing", "components": [{"class": "ArrowPrompt",
            "leftArrow": {"isPresent": true, "linkedCutscene": "Left"}}]},
        {"name": "Nowhere", "components": [{"class": "ArrowPrompt"}]},
        {"name": "Left", "components": [{"class": "Cutscene", "actions": [{"class": "ActionComment", "commentText": "to the left"}]}]})");
    PlayerInput& input = *KickStarter::playerInput();
    // A prompt with no arrow present offers no choice, so it must not become the active one.
    findObject("Nowhere")->get<ArrowPrompt>()->TurnOn();
    EXPECT_FALSE(input.activeArrows);
    ArrowPrompt& prompt = *findObject("Crossing")->get<ArrowPrompt>();
    prompt.TurnOn();
    EXPECT_EQ(input.activeArrows, &prompt);
    prompt.DoLeft();  // too early, while it is invisible
    game.frames(40);
    // By now the prompt is visible, but it has no arrow upwards, so this must neither run anything
    // nor end the prompt.
    prompt.DoUp();
    EXPECT_EQ(game.said("to the left"), "");

    // The left arrow is centred on (128, 360), the place the later tests tap.
    const Engine::Rect place = prompt.GetLeftRect(prompt.SmallSize());
    EXPECT_NEAR(place.x + place.width / 2, 128, 1);
    EXPECT_NEAR(place.y + place.height / 2, 360, 1);
    // The choice ends the prompt at once. The second call finds it over and must not run the
    // cutscene again, hence the count of one below.
    prompt.DoLeft();
    EXPECT_FALSE(input.activeArrows);
    prompt.DoLeft();
    game.frames(40);
    EXPECT_EQ(timesSaid(game, "to the left"), 1);
}

// A prompt turned on while its object is inactive must not block hotspots, yet has to appear by
// itself when the object becomes active.
TEST(ArrowPrompts, AppearOnceTheirObjectIsThere) {
    HotspotGame game(R"({"name": "Crossing", "active": false, "components": [{"class": "ArrowPrompt",
            "leftArrow": {"isPresent": true, "linkedCutscene": "Left"}}]},
        {"name": "Left", "components": [{"class": "Cutscene", "actions": [{"class": "ActionComment", "commentText": "to the left"}]}]})");
    PlayerInput& input = *KickStarter::playerInput();
    // The object is inactive, so the search has to include inactive ones.
    ArrowPrompt& prompt = *Engine::Scenes::findAll<ArrowPrompt>(true).front();
    prompt.TurnOn();
    game.frames(40);
    EXPECT_FALSE(input.ActiveArrowsDisablingHotspots()) << "nobody could choose";
    prompt.object().setActive(true);
    game.frames(40);
    EXPECT_TRUE(input.ActiveArrowsDisablingHotspots());
    prompt.DoLeft();
    EXPECT_NE(game.said("to the left"), "");
}

// Three ways to the same choice. The key "a" gives Horizontal -1, which means left; touch is tried
// with the default input method.
TEST(ArrowPrompts, WorkByKeyTapAndDrag) {
    for (const std::string way : {"key", "tap", "drag"}) {
        const bool isKey = way == "key";
        HotspotGame game(
            R"({"name": "Crossing", "components": [{"class": "ArrowPrompt",
                "leftArrow": {"isPresent": true, "linkedCutscene": "Left"}}]},
            {"name": "Left", "components": [{"class": "Cutscene", "actions": [{"class": "ActionComment", "commentText": "to the left"}]}]})",
            isKey ? R"("inputMethod": "MouseAndKeyboard")" : "",
            {{"input/buttons.json", R"({"class": "InputMaps", "maps": [{"controller": "Keyboard", "bindings": [
                             {"action": "Horizontal", "input": "a", "scale": -1}]}]})"}});
        ArrowPrompt& prompt = *findObject("Crossing")->get<ArrowPrompt>();
        prompt.TurnOn();
        game.frames(40);
        if (isKey) {
            Engine::Input::feedKey("a", true);
        } else {
            const bool isTap = way == "tap";
            const Engine::Vector2 start = isTap ? Engine::Vector2(128, 360) : Engine::Vector2(640, 200);
            Finger finger(game);
            // The tap is a single touch on the arrow. The drag goes left in 19 steps of 12 pixels,
            // from 640 to 412 at height 200, and so doesn't touch the arrow itself: its direction
            // must be enough.
            for (int i = 0; i < (isTap ? 1 : 20); ++i) finger.touch(start - Engine::Vector2(12 * i, 0), 1);
        }
        game.frames(3);
        EXPECT_NE(game.said("to the left"), "") << way;
    }
}

// Both arrows are present, so either could be chosen. The finger goes 150 pixels left and 400 up,
// and the longer part decides.
TEST(ArrowPrompts, DiagonalDragCountsInItsMainDirection) {
    HotspotGame game(R"({"name": "Crossing", "components": [{"class": "ArrowPrompt",
            "leftArrow": {"isPresent": true, "linkedCutscene": "Left"}, "upArrow": {"isPresent": true, "linkedCutscene": "Up"}}]},
        {"name": "Left", "components": [{"class": "Cutscene", "actions": [{"class": "ActionComment", "commentText": "to the left"}]}]},
        {"name": "Up", "components": [{"class": "Cutscene", "actions": [{"class": "ActionComment", "commentText": "up"}]}]})");
    findObject("Crossing")->get<ArrowPrompt>()->TurnOn();
    game.frames(40);
    Finger finger(game);
    finger.touch({640, 200});
    finger.touch({490, 600}, 3);
    EXPECT_NE(game.said("up"), "");
    EXPECT_EQ(game.said("to the left"), "");
}

TEST(ArrowPrompts, AreWhereAndWhatTheirOptionsSay) {
    // The numbers follow from the arrow's usual centre at 128. A positionFactor of 3 moves it to 3
    // * 128 = 384, so a tap at 128 then misses. A tap at 40 is 88 pixels off and misses too, until
    // a scaleFactor of 3 makes the arrow wide enough.
    const struct {
        const char* options;
        int x;  // of a tap, in pixels; 0 presses the key instead
        bool runs;
    } cases[] = {{"", 128, true},
                 {"", 384, false},
                 {"", 0, true},
                 {R"("positionFactor": 3)", 128, false},
                 {R"("positionFactor": 3)", 384, true},
                 {"", 40, false},
                 {R"("scaleFactor": 3)", 40, true},
                 {R"("arrowPromptType": "KeyOnly")", 128, false},
                 {R"("arrowPromptType": "KeyOnly")", 0, true},
                 {R"("arrowPromptType": "ClickOnly")", 128, true},
                 {R"("arrowPromptType": "ClickOnly")", 0, false}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.options + std::to_string(one.x));
        HotspotGame game(
            filled(R"({"name": "Crossing", "components": [{"class": "ArrowPrompt", $1,
                "leftArrow": {"isPresent": true, "linkedCutscene": "Left"}}]},
            {"name": "Left", "components": [{"class": "Cutscene", "actions": [{"class": "ActionComment", "commentText": "to the left"}]}]})",
                   one.options),
            R"("inputMethod": "MouseAndKeyboard")",
            {{"input/buttons.json", R"({"class": "InputMaps", "maps": [{"controller": "Keyboard", "bindings": [
                             {"action": "Horizontal", "input": "a", "scale": -1}]}]})"}});
        findObject("Crossing")->get<ArrowPrompt>()->TurnOn();
        game.frames(40);
        Engine::Input::feedMouse({float(one.x), 360});
        if (one.x > 0)
            Engine::Input::feedMouseButton(0, true);
        else
            Engine::Input::feedKey("a", true);
        game.frames(3);
        EXPECT_EQ(game.said("to the left") != "", one.runs);
    }
}

// With 200 pixels lost on the left, the arrows must keep equal distances from the edges of what
// remains: if the left one starts 60 pixels after the notch, the right one ends 60 before the
// screen does. A fixed aspect ratio must not upset this.
TEST(ArrowPrompts, StandInTheUsableAreaOfTheScreen) {
    for (const char* aspect : {"", R"("aspectRatioEnforcement": "Fixed", "wantedAspectRatio": 1.5)"}) {
        HotspotGame game(R"({"name": "Crossing", "components": [{"class": "ArrowPrompt"}]})", aspect);
        const float width = float(Engine::Screen::width()), notch = 200;
        Engine::Screen::setSafeArea({notch, 0, width - notch, float(Engine::Screen::height())});
        game.frames(2);
        const auto& arrows = *findObject("Crossing")->get<ArrowPrompt>();
        const Engine::Rect left = arrows.GetLeftRect(0.05f), right = arrows.GetRightRect(0.05f);
        EXPECT_GT(left.x, notch) << aspect;
        EXPECT_NEAR(left.x - notch, width - right.x - right.width, 1) << aspect;
        // The safe area belongs to the screen and not to the game, so it would otherwise carry
        // over into the next round and later tests.
        Engine::Screen::setSafeArea({});
    }
}

// The clock needs no walking, so five frames after the tap are enough to tell a blocked hotspot
// from a slow one.
TEST(ArrowPrompts, BlockHotspotsUnlessSetOtherwise) {
    for (const bool blocks : {true, false}) {
        HotspotGame game(
            listed({filled(R"({"name": "Crossing", "components": [{"class": "ArrowPrompt", "disableHotspots": $1,
            "leftArrow": {"isPresent": true}}]})",
                           blocks ? "true" : "false"),
                    HotspotGame::thing("Clock", 0, "", R"("playerAction": "DoNothing")")}));
        findObject("Crossing")->get<ArrowPrompt>()->TurnOn();
        game.frames(40);
        game.tap("Clock");
        game.frames(5);
        EXPECT_EQ(game.said("Clock is used") == "", blocks);
    }
}
