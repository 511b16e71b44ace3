#include "vekworks/Finger.h"
#include "vekworks/HotspotGame.h"
#include "vekworks/interaction/ArrowPrompt.h"
#include "vekworks/interaction/Vek_Trigger.h"

using namespace Vek;
using Engine::Scenes::findObject;

namespace {

/// A trigger of two units in the middle of the room. Its list says its name and then waits briefly.
std::string zone(const std::string& more) {
    return filled(R"({"name": "Zone", "components": [{"class": "BoxShape", "size": [2, 2], "trigger": true},
        {"class": "Vek_Trigger", "detectionMethod": "TransformPosition", "actionListType": "RunInBackground", "actions": [
            {"class": "ActionComment", "commentText": "fires"}, {"class": "ActionPause", "timeToPause": 0.1},
            {"class": "ActionComment", "commentText": "goes on"}], $1}]})",
                  more);
}

int timesSaid(const VekGame& game, const std::string& words) {
    return int(
        std::ranges::count_if(game.messages, [&](const std::string& one) { return one.find(words) != one.npos; }));
}

}

TEST(Triggers, FireOnEnterStayAndExit) {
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
        EXPECT_NEAR(timesSaid(game, "fires"), c.stayed, 1) << c.type;
        EXPECT_EQ(timesSaid(game, "goes on") > 0, c.stayed > 0) << c.type;
        const int before = timesSaid(game, "fires");
        game.mara().Teleport({5, 0, 0});
        game.frames(20);
        EXPECT_EQ(timesSaid(game, "fires") - before, c.left - c.stayed) << c.type;
    }
}

TEST(Triggers, FireOnlyWhenEnabledInTheGameState) {
    HotspotGame game(zone(R"("triggerReacts": "OnlyDuringGameplay")"));
    StateHandler& states = KickStarter::stateHandler();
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
    findObject("Zone")->get<Vek_Trigger>()->triggerReacts = TriggerReacts::OnlyDuringCutscenes;
    EXPECT_TRUE(fires());
    states.setEnforceCutsceneMode(false);
    EXPECT_FALSE(fires());
    findObject("Zone")->get<Vek_Trigger>()->triggerReacts = TriggerReacts::DuringCutscenesAndGameplay;
    EXPECT_TRUE(fires());
    states.SetTriggerSystem(false);
    EXPECT_FALSE(fires());
    states.SetTriggerSystem(true);
    findObject("Zone")->get<Vek_Trigger>()->TurnOff();
    EXPECT_FALSE(fires());
    findObject("Zone")->get<Vek_Trigger>()->TurnOn();
    EXPECT_TRUE(fires());
}

TEST(Triggers, FilterObjectsAndPassThemToTheActionList) {
    struct Case {
        const char* detects;
        bool player, barrel;
    };
    for (const Case& c :
         {Case{R"("detects": "Player")", true, false}, Case{R"("detects": "AnyObject")", true, true},
          Case{R"("detects": "SetObject", "obToDetect": "Barrel")", false, true},
          Case{R"("detects": "AnyObjectWithTag", "detectComponent": "heavy;Round")", false, true},
          Case{R"("detects": "AnyObjectWithComponent", "detectComponent": "Hotspot;Player")", true, false}}) {
        HotspotGame game(
            filled(R"({"name": "Zone", "components": [{"class": "BoxShape", "size": [2, 2], "trigger": true},
            {"class": "Vek_Trigger", "actionListType": "RunInBackground", "useParameters": true,
             "parameters": [{"ID": 0, "parameterType": "SceneObject"}], "actions": [
                {"class": "ActionComment", "commentText": "[param:0] is here"}], $1}]},
            {"name": "Barrel", "tag": "Round", "position": [-5, 5, 0], "components": [
                {"class": "BoxShape"}, {"class": "Body", "kinematic": true}]})",
                   c.detects));
        game.mara().object().add<Engine::BoxShape>();
        game.mara().object().add<Engine::Body>().kinematic = true;
        game.frames(3);
        game.mara().transform().setPosition({0, 0, 0});
        game.frames(3);
        EXPECT_EQ(game.said("is here") != "", c.player) << c.detects;
        game.messages.clear();
        findObject("Barrel")->transform().setPosition({0, 0, 0});
        game.frames(3);
        EXPECT_EQ(game.said("is here") != "", c.barrel) << c.detects;
    }
}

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

// ---- Arrows

TEST(ArrowPrompts, RunOnceAndOnlyForPresentDirections) {
    HotspotGame game(R"({"name": "Crossing", "components": [{"class": "ArrowPrompt",
            "leftArrow": {"isPresent": true, "linkedCutscene": "Left"}}]},
        {"name": "Nowhere", "components": [{"class": "ArrowPrompt"}]},
        {"name": "Left", "components": [{"class": "Cutscene", "actions": [{"class": "ActionComment", "commentText": "to the left"}]}]})");
    PlayerInput& input = *KickStarter::playerInput();
    findObject("Nowhere")->get<ArrowPrompt>()->TurnOn();
    EXPECT_FALSE(input.activeArrows);
    ArrowPrompt& prompt = *findObject("Crossing")->get<ArrowPrompt>();
    prompt.TurnOn();
    EXPECT_EQ(input.activeArrows, &prompt);
    prompt.DoLeft();  // too early, while it is invisible
    game.frames(40);
    prompt.DoUp();
    EXPECT_EQ(game.said("to the left"), "");

    const Engine::Rect place = prompt.GetLeftRect(prompt.SmallSize());
    EXPECT_NEAR(place.x + place.width / 2, 128, 1);
    EXPECT_NEAR(place.y + place.height / 2, 360, 1);
    prompt.DoLeft();
    EXPECT_FALSE(input.activeArrows);
    prompt.DoLeft();
    game.frames(40);
    EXPECT_EQ(timesSaid(game, "to the left"), 1);
}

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
            for (int i = 0; i < (isTap ? 1 : 20); ++i) finger.touch(start - Engine::Vector2(12 * i, 0), 1);
        }
        game.frames(3);
        EXPECT_NE(game.said("to the left"), "") << way;
    }
}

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
