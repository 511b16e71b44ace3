/*
 * Plays short simulated games to check how hotspots are chosen, walked to, used, given up, hidden,
 * labelled, lit and found near the player. A test builds its scene from JSON snippets, feeds input
 * or calls the managers, lets a number of frames pass and then looks at the state and at the
 * messages the actions left. Those messages pile up until they are cleared and are found by a part
 * of their text, so a check that something was not said covers the whole game so far. Walks, fades
 * and detection advance with the frames, so the frame counts belong to what is tested.
 */
#include <cstdlib>
#include <functional>
#include <random>

#include "Watcher.h"
#include "engine/picture/Renderer.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/play/VirtualPad.h"
#include "vekworks/HotspotGame.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/actions/HotspotActions.h"
#include "vekworks/actions/SpeechActions.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/character/NPC.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/interaction/DetectHotspots.h"
#include "vekworks/interaction/Highlight.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/navigation/NavMeshBase.h"
#include "vekworks/navigation/NavigationEngine.h"
#include "vekworks/navigation/NavigationManager.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/scenery/Marker.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Vek;
using Engine::Scenes::findObject;

namespace {

// A real floor from x -7 to 5 and y -1 to 0.5. Its layer has to be the one that the walking
// settings name, so the two strings are used together.
const char* const ground = R"({"name": "Floor", "layer": "NavMesh", "components": [{"class": "NavigationMesh"},
    {"class": "PolygonShape", "paths": [[[-7, -1], [5, -1], [5, 0.5], [-7, 0.5]]]}]})";
const char* const walking = R"("movementMethod": "PointAndClick", "navMeshLayer": "NavMesh")";

/// Lets the player find what is within this radius.
DetectHotspots& giveReach(Player& player, float radius = 3) {
    // The detector sits on a child of the player, so it travels with her through walks and
    // teleports.
    Engine::SceneObject& reach = Engine::SceneObject::make("Reach", &player.object());
    // Centred on the player, so the radius counts from her own position: at x -6 a radius of 3
    // spans -9 to -3.
    reach.transform().setLocalPosition({0, 0, 0});
    auto& circle = reach.add<Engine::CircleShape>();
    circle.radius = radius;
    circle.trigger = true;
    // The fields above are written directly, so the shape is told of them afterwards.
    circle.changed();
    auto& detector = reach.add<DetectHotspots>();
    player.hotspotDetector = &detector;
    // The body goes on the player and not on the child. Tests that call this function therefore
    // add only shapes to the player, while those that don't call it add a body themselves.
    player.object().add<Engine::Body>().kinematic = true;
    return detector;
}

}

// ---- From a tap to the action list

TEST(Hotspots, TapHighlightsWalksThereAndRunsTheActions) {
    // The name shown differs from the object's name, so the label check below can't pass by
    // falling back on "Clock".
    HotspotGame game(HotspotGame::thing("Clock", 0, R"("hotspotName": "Station clock")"));
    game.tap("Clock");
    EXPECT_EQ(game.interaction().GetActiveHotspot(), &game.hotspot("Clock"));
    EXPECT_EQ(game.interaction().InteractionLabel(), "Station clock");
    EXPECT_EQ(game.interaction().GetHotspotMovingTo(), &game.hotspot("Clock"));
    // Ten frames are enough for the light to pass 0.9 but not for the walk to end, hence no use
    // yet. The state stays Normal because this walk doesn't block the game.
    game.frames(10);
    EXPECT_GT(findObject("Clock")->get<Highlight>()->GetHighlightIntensity(), 0.9f);
    EXPECT_EQ(game.said("is used"), "");
    EXPECT_EQ(KickStarter::stateHandler().gameState(), GameState::Normal);

    // By now she has arrived. Both the target and the active hotspot must be cleared, and the
    // light must have faded to exactly 0 rather than be left on.
    game.frames(300);
    EXPECT_NE(game.said("Clock is used"), "");
    EXPECT_NEAR(game.mara().transform().position().x, 0, 0.4f);
    EXPECT_EQ(game.interaction().GetHotspotMovingTo(), nullptr);
    EXPECT_EQ(game.interaction().GetActiveHotspot(), nullptr);
    EXPECT_EQ(findObject("Clock")->get<Highlight>()->GetHighlightIntensity(), 0);
}

// Runs the same use from two places. From -8 she is beyond the 3 units of staysWithin and walks to
// the marker at 0; from 1.5 she is within them and must stay where she is. In both cases she has
// to end up facing left.
TEST(Hotspots, AreFacedFromNearbyAndAtTheirMarkerAsThatLies) {
    for (const float from : {-8.0f, 1.5f}) {
        HotspotGame game(HotspotGame::thing(
            "Clock", 0, "", R"("playerAction": "WalkToMarker", "faceAfter": true, "staysWithin": 3)"));
        // Turned to point left. Coming from -8 she walks to the right, so facing left at the end
        // can't be left over from the walk and must come from the marker. From 1.5 the clock
        // itself lies to her left.
        findObject("Clock")->get<Hotspot>()->walkToMarker->transform().setEuler({0, 0, 90});
        game.mara().Teleport({from, 0, 0});
        game.frames(2);
        game.tap("Clock");
        game.frames(400);
        EXPECT_NE(game.said("Clock is used"), "");
        // The exact comparison of floats is sound here, since both sides come from the same
        // literal 1.5.
        EXPECT_NEAR(game.mara().transform().position().x, from == 1.5f ? from : 0, 0.4f);
        EXPECT_LT(game.mara().TransformForward().x, -0.9f) << from;
    }
}

// A touch that begins in the last moment of a cutscene is kept and acted on once play resumes,
// while one that begins well before the end is dropped.
TEST(Hotspots, TouchJustBeforeACutsceneEndsStillCounts) {
    for (const bool isMoment : {true, false}) {
        HotspotGame game(
            listed({HotspotGame::thing("Clock", 0), R"({"name": "Thunder", "components": [{"class": "Cutscene",
            "actions": [{"class": "ActionPause", "timeToPause": 1}]}]})"}));
        findObject("Thunder")->get<Cutscene>()->Interact();
        // The pause lasts one second. The state checks show that it is still running after 55
        // frames and over after 30 + 45 = 75, so the first touch starts less than 20 frames before
        // the end and the other at least 25 before it.
        game.frames(isMoment ? 55 : 30);
        ASSERT_EQ(KickStarter::stateHandler().gameState(), GameState::Cutscene);
        Finger finger(game);
        // The finger stays down while these 45 frames pass, so the cutscene ends under it. It is
        // lifted only after the checks, which shows that the touch counted and not the release.
        finger.touch(Finger::onScreen(game.hotspot("Clock").transform().position()), 45);
        ASSERT_EQ(KickStarter::stateHandler().gameState(), GameState::Normal);
        EXPECT_EQ(game.interaction().GetHotspotMovingTo(), isMoment ? &game.hotspot("Clock") : nullptr);
        EXPECT_EQ(game.interaction().GetActiveHotspot(), isMoment ? &game.hotspot("Clock") : nullptr);
        finger.letGo();
    }
}

// Two ways to lose a walk, each with a walk that blocks the game and one that doesn't. A blocking
// walk puts the game in the Cutscene state by itself, so giving it up must also give the control
// back.
TEST(Hotspots, CutsceneOrDestructionCancelsTheWalk) {
    const std::string cutscene = R"({"name": "Thunder", "components": [{"class": "Cutscene", "actions": [
        {"class": "ActionPause", "timeToPause": 0.2}]}]})";
    for (const bool isBlocking : {false, true}) {
        HotspotGame game(
            listed({HotspotGame::thing("Clock", 0, "",
                                       isBlocking ? R"("playerAction": "WalkToMarker", "isBlocking": true)"
                                                  : R"("playerAction": "WalkToMarker")"),
                    HotspotGame::thing("Bell", 4), cutscene}));
        game.tap("Clock");
        game.frames(20);
        EXPECT_EQ(KickStarter::stateHandler().gameState(), isBlocking ? GameState::Cutscene : GameState::Normal);
        // Starts in the middle of the walk and lasts only 0.2 seconds, so the 300 frames that
        // follow would show a walk that resumes after it.
        findObject("Thunder")->get<Cutscene>()->Interact();
        game.frames(300);
        EXPECT_EQ(game.said("is used"), "") << isBlocking;
        EXPECT_EQ(KickStarter::stateHandler().gameState(), GameState::Normal);
        // She stopped on the way, short of the clock at 0. The next walk starts from here.
        EXPECT_LT(game.mara().transform().position().x, -2);

        game.tap("Clock");
        game.frames(20);
        // The target vanishes while she is heading for it. If the blocking walk still waited for
        // it, the state would stay Cutscene and the tap on the bell below would come to nothing.
        Engine::destroy(findObject("Clock"));
        game.frames(5);
        EXPECT_EQ(KickStarter::stateHandler().gameState(), GameState::Normal);
        game.tap("Bell");
        game.frames(400);
        EXPECT_NE(game.said("Bell is used"), "");
        // No message has been cleared in this game, so this covers both walks to the clock.
        EXPECT_EQ(game.said("Clock is used"), "");
    }
}

TEST(Hotspots, ConversationOrTurningOffCancelsTheWalk) {
    const std::string question = R"({"name": "Asked", "components": [{"class": "Conversation", "options": [
        {"ID": 1, "label": "Well?"}, {"ID": 2, "label": "Who?"}]}]})";
    HotspotGame game(listed({HotspotGame::thing("Clock", 0), question}));
    Hotspot& clock = game.hotspot("Clock");
    // Two of these capture the clock by reference, so they are only valid within this test.
    // Turning the hotspot off and hiding its object are separate cases, because both leave the
    // object in existence.
    const std::function<void()> ends[] = {[] { findObject("Asked")->get<Conversation>()->Interact(); },
                                          [&] { clock.TurnOff(); }, [&] { clock.object().setActive(false); }};
    for (const auto& end : ends) {
        // The difference of the pointers is the index, so a failure tells whether case 0, 1 or 2
        // was running.
        SCOPED_TRACE(&end - ends);
        // Each round starts from the same place, since the one before left her part of the way
        // along.
        game.mara().Teleport({-6, 0, 0});
        game.tap("Clock");
        game.frames(20);
        // Stops the test if no walk is under way, as the checks below would then pass without
        // anything having been cancelled.
        ASSERT_TRUE(game.interaction().GetHotspotMovingTo());
        end();
        game.frames(300);
        EXPECT_EQ(game.said("is used"), "");
        EXPECT_LT(game.mara().transform().position().x, -2) << "she stops";
        // Undoes all three cases whichever has run, so that the next round finds the clock shown,
        // turned on and no conversation open.
        clock.object().setActive(true);
        clock.TurnOn();
        KickStarter::playerInput()->EndConversation();
        game.frames(10);
    }
}

// Six ways to interrupt a walk from outside the hotspot. After each of them the target and the
// active hotspot must be gone within three frames, and the use must not follow later on.
TEST(Hotspots, InterruptedWalkNeverUsesThem) {
    // The clock is tapped between two taps on the floor with no frames asked for in between, so
    // the last tap has to win over a use that has hardly begun.
    const auto finger = [](HotspotGame& game) {
        game.tap(Engine::Vector2(-5, 0));
        game.tap("Clock");
        game.tap(Engine::Vector2(-4, 0));
    };
    const auto list = [](HotspotGame& /*game*/) { findObject("Lists")->get<Cutscene>()->Interact(); };
    const std::string halt = R"({"class": "ActionCharPathFind", "charToMove": "Mara", "marker": "Here"})",
                      stop = R"({"class": "ActionCharMove", "charToMove": "Mara", "movePathMethod": "StopMoving"})",
                      teleport = R"({"class": "ActionTeleport", "obToMove": "Mara", "teleporter": "Here"})";
    // The action text is put into the background list named Lists. It stays empty for the cases
    // that interrupt her by code or by finger and don't run that list.
    const struct {
        const char* what;
        std::string action;
        std::function<void(HotspotGame&)> interrupt;
    } ways[] = {
        {"a tap on the floor at once after that on the thing", "", finger},
        {"a background list that sends her elsewhere", halt, list},
        {"one that stops her", stop, list},
        {"one that halts her without a word", "", [](HotspotGame& game) { game.mara().Halt(); }},
        {"a change to another character", "",
         [](HotspotGame&) { KickStarter::setPlayer(&Engine::SceneObject::make("Jun").add<Player>()); }},
        {"a scene that is left while it loads", "",
         [](HotspotGame&) { KickStarter::sceneChanger().ChangeScene("Next", true); }},
    };
    for (const auto& way : ways) {
        HotspotGame game(listed({HotspotGame::thing("Clock", 4),
                                 filled(R"({"name": "Here", "position": [-5, 0, 0],
            "components": [{"class": "Marker"}]}, {"name": "Lists", "components": [{"class": "Cutscene",
            "actionListType": "RunInBackground", "actions": [$1]}]})",
                                        way.action),
                                 ground}),
                         walking, {{"scenes/Next.json", VekGame::scene()}});
        game.tap("Clock");
        game.frames(20);
        // The message names the case. As an assertion it ends the whole test, so the cases after a
        // failing one are not run.
        ASSERT_EQ(game.interaction().GetHotspotMovingTo(), &game.hotspot("Clock")) << way.what;
        way.interrupt(game);
        game.frames(3);
        // Asked for again rather than taken from before, because a change of scene may leave none.
        // The checks are skipped in that case, while the one for the message below still holds.
        if (PlayerInteraction* interaction = KickStarter::playerInteraction()) {
            EXPECT_FALSE(interaction->GetHotspotMovingTo()) << way.what;
            EXPECT_FALSE(interaction->GetActiveHotspot()) << way.what << ": nothing points at it any more";
        }
        // Long enough to reach the clock at 4 if the walk were still on: in other tests a thing at
        // 4 is used within 400 frames.
        game.frames(400);
        EXPECT_EQ(game.said("is used"), "") << way.what;
    }
}

TEST(Hotspots, AreFollowedIfTheyWalkOn) {
    for (const char* action : {"WalkTo", "WalkToMarker"}) {
        HotspotGame game(HotspotGame::thing("Porter", -2, "", filled(R"("playerAction": "$1")", action)));
        Engine::Transform& porter = findObject("Porter")->transform();
        game.tap("Porter");
        // The porter moves 0.03 a frame from -2 until he is at 6, which takes about 267 frames,
        // and then stands still. The loop ends at the first use or after 900 frames.
        for (int i = 0; i < 900 && game.said("is used") == ""; ++i, game.frames())
            if (porter.position().x < 6) porter.setPosition(porter.position() + Engine::Vector3(0.03f, 0, 0));
        EXPECT_NE(game.said("is used"), "") << action;
        // Measured in the frame of the use: she must have caught up with him instead of using him
        // from where he stood when he was tapped.
        EXPECT_LT(porter.position().x - game.mara().transform().position().x, 2.5f) << action;

        // The loop below would end before its first round if the earlier use could still be found.
        game.messages.clear();  // nobody runs for ever after who is faster
        game.tap("Porter");
        // He jumps 14 units to the other side each 200 frames: at 7 for frames 0 to 199, at -7 for
        // 200 to 399, and so on. No chase can settle, yet the use has to come within 3000 frames.
        for (int i = 0; i < 3000 && game.said("is used") == ""; ++i, game.frames())
            porter.setPosition({i % 400 < 200 ? 7 : -7, 2, 0});
        EXPECT_NE(game.said("is used"), "") << action;
    }
}

// With direct control, a newly pushed key ends the walk to a hotspot. A key that was already down
// when the use began must not, or a use started while walking would be given up at once.
TEST(Hotspots, AreLeftAsideOnceAKeyIsPushed) {
    // Static, so that the handler below can read it without capturing anything and never refers to
    // a variable that has gone.
    static float push;
    HotspotGame game(HotspotGame::thing("Clock", 4),
                     R"("inputMethod": "MouseAndKeyboard", "movementMethod": "Direct")");
    KickStarter::playerInput()->InputGetAxisDelegate.add(
        [](std::string_view name) { return name == "Horizontal" ? push : 0.0f; });
    // In the first round no key is down beforehand; in the second one is held at -1 when the use
    // begins, and must be let go and pushed again to count.
    for (const bool isHeldBefore : {false, true}) {
        push = isHeldBefore ? -1 : 0;
        game.frames(10);
        game.interaction().UseHotspot(&game.hotspot("Clock"));
        game.frames(20);
        EXPECT_TRUE(game.interaction().GetHotspotMovingTo()) << "a key that is still held means nothing new";
        // Letting go isn't a new push either, so the walk goes on for the next 20 frames.
        push = 0;
        game.frames(20);
        EXPECT_TRUE(game.interaction().GetHotspotMovingTo());
        const float x = game.mara().transform().position().x;
        // Goes from 0 to -1, which is the new push that ends the walk. She then has to move left
        // by the key, away from the clock at 4.
        push = -1;
        game.frames(30);
        EXPECT_FALSE(game.interaction().GetHotspotMovingTo());
        EXPECT_LT(game.mara().transform().position().x, x);
    }
}

// The second use is started from inside the event that ends the first. What the first still has to
// tidy up must not wipe out the walk that has just begun.
TEST(Hotspots, AreWalkedToEvenIfTheirUseBeginsAsAnotherEnds) {
    HotspotGame game(listed(
        {HotspotGame::thing("Clock", -4, "", R"("playerAction": "DoNothing")"), HotspotGame::thing("Bell", 4)}));
    Engine::SceneObject& listener = Engine::SceneObject::make("Listener");
    bool isFirst = true;
    EventManager::OnHotspotDeselect.add(&listener, [&](Hotspot* left) {
        // The exchange is only reached when the clock is the one left, and gives true just once,
        // so a later deselection of the clock doesn't start the bell again.
        if (left == &game.hotspot("Clock") && std::exchange(isFirst, false))
            game.interaction().UseHotspot(&game.hotspot("Bell"));
    });
    game.interaction().UseHotspot(&game.hotspot("Clock"));
    game.frames(30);
    // The clock's own actions still run although another use began meanwhile. The bell lies at 4
    // and takes a walk, so it can't be done after 30 frames.
    EXPECT_NE(game.said("Clock is used"), "");
    EXPECT_EQ(game.said("Bell is used"), "");
    game.frames(400);
    EXPECT_NE(game.said("Bell is used"), "");
}

TEST(Hotspots, LightUpIfCodeChoosesThem) {
    HotspotGame game(HotspotGame::thing("Clock", 0),
                     R"("hotspotDetection": "CustomScript", "inputMethod": "MouseAndKeyboard")");
    Engine::SceneObject& listener = Engine::SceneObject::make("Listener");
    std::string heard;
    // Every event is written down in order, so a repeated or missing one shows up in the string.
    EventManager::OnHotspotSelect.add(&listener, [&](Hotspot*) { heard += "on "; });
    EventManager::OnHotspotDeselect.add(&listener, [&](Hotspot*) { heard += "off "; });
    Engine::Input::feedMouse({400, 300});
    // The cast gives both entries the same type, without which the list couldn't be deduced. The
    // second round stands for code that chooses nothing.
    for (Hotspot* chosen : {&game.hotspot("Clock"), static_cast<Hotspot*>(nullptr)}) {
        for (int frame = 0; frame < 10; ++frame) {
            // Chosen anew in each frame, as a script would do it. The ten repetitions must raise
            // one event only, hence "on off " at the end and not ten of each.
            game.interaction().SetActiveHotspot(chosen);
            EXPECT_EQ(game.interaction().GetActiveHotspot(), chosen);
            game.frames();
        }
        EXPECT_EQ(game.hotspot("Clock").highlight->GetHighlightIntensity() > 0.5f, chosen != nullptr);
    }
    EXPECT_EQ(heard, "on off ");

    game.interaction().SetActiveHotspot(&game.hotspot("Clock"));
    // Turned off without the script choosing something else, so the hotspot has to be dropped by
    // itself.
    game.hotspot("Clock").TurnOff();
    game.frames(3);
    EXPECT_EQ(game.interaction().GetActiveHotspot(), nullptr) << "it was turned off";
}

/// Set TAPS=500 for a long run.
TEST(Hotspots, RandomTapsNeverUseThemFromADistance) {
    const char* asked = std::getenv("TAPS");
    // Text that isn't a number gives 0 taps. The last check then fails, since 0 uses are not more
    // than 0.
    const int taps = asked ? std::atoi(asked) : 80;
    HotspotGame game(listed({HotspotGame::thing("Clock", -3), HotspotGame::thing("Bell", 1),
                             HotspotGame::thing("Lamp", 4), R"({"name": "Wind", "components": [{"class": "Cutscene",
            "actionListType": "RunInBackground", "actions": [{"class": "ActionCharMove", "charToMove": "Mara",
            "movePathMethod": "StopMoving"}]}]})",
                             ground}),
                     walking);
    // Serves as the owner of the handler for the length of the test.
    Watcher watcher;
    int used = 0;
    // Runs at each arrival and compares her position with the marker of that very hotspot. A use
    // left over from an earlier tap would be caught here, as she would be standing somewhere else.
    EventManager::OnHotspotReach.add(&watcher, [&](Hotspot* hotspot, Button*) {
        ++used;
        EXPECT_NEAR(game.mara().transform().position().x, hotspot->walkToMarker->Position().x, 0.4f)
            << hotspot->object().name() << " after " << used;
    });
    // A fixed seed, and this generator gives the same numbers on each platform, so a failure can
    // be repeated. Adding or moving a draw in the loop changes all the taps that follow.
    std::mt19937 random(25);
    const char* const things[] = {"Clock", "Bell", "Lamp"};
    for (int i = 0; i < taps; ++i) {
        // Of eight values, 0 to 4 tap a thing, 5 and 6 tap the floor and 7 runs the list that
        // stops her. Floor taps fall on -5 to 4; the number is made a float before 5 is taken off,
        // as unsigned arithmetic would wrap below zero.
        const unsigned what = random() % 8;
        if (what < 5)
            game.tap(things[random() % 3]);
        else if (what < 7)
            game.tap(Engine::Vector2(float(random() % 10) - 5, 0));
        else
            findObject("Wind")->get<Cutscene>()->Interact();
        // Three times out of four only 0 to 19 frames pass, so that the next tap often interrupts
        // a walk. Otherwise 150 pass, which lets some of them arrive.
        game.frames(random() % 4 ? int(random() % 20) : 150);
    }
    // Keeps the test from passing because nothing was ever reached: 80 taps give 80 / 12 = 6, so
    // at least 7 uses are needed.
    EXPECT_GT(used, taps / 12);
}

// The clock stands at 7 while the floor ends at 5, so its marker can't be reached. She has to stop
// at the edge and use it from there, rather than keep trying or give up.
TEST(Hotspots, AreUsedFromTheEdgeOfTheFloor) {
    HotspotGame game(listed({HotspotGame::thing("Clock", 7), ground}),
                     listed({walking, R"("pathfindUpdateFrequency": 0.2)"}));
    auto* mesh = findObject("Floor")->get<NavigationMesh>();
    // The floor comes with the added objects, so it is made the mesh of the scene and the engine
    // is reset with it before the first path is asked for.
    KickStarter::sceneSettings()->navMesh = mesh;
    KickStarter::navigationManager()->navigationEngine->OnReset(mesh);
    game.tap("Clock");
    game.frames(500);
    EXPECT_NE(game.said("Clock is used"), "");
    // Half a unit is allowed beyond the edge at 5, well short of the clock at 7.
    EXPECT_LT(game.mara().transform().position().x, 5.5f);
}

// Runs the same steps for both input methods, with only the button that is pressed being
// different.
TEST(Hotspots, WorkByMouseAndByKeys) {
    const VekGame::Content keys{{"input/buttons.json", R"({"class": "InputMaps", "maps": [
        {"controller": "Keyboard", "bindings": [{"action": "InteractionA", "input": "e"}]}]})"}};
    for (const std::string method : {"MouseAndKeyboard", "KeyboardOrController"}) {
        HotspotGame game(HotspotGame::thing("Clock", 0, "", R"("playerAction": "DoNothing")"),
                         filled(R"("inputMethod": "$1")", method), keys);
        const Engine::Vector2 point = game.hotspot("Clock").GetIconScreenPosition();
        const bool isMouse = method == "MouseAndKeyboard";
        const auto press = [&](bool down) {
            // Both branches return nothing; the conditional only picks which of them is called.
            isMouse ? Engine::Input::feedMouseButton(0, down) : Engine::Input::feedKey("e", down);
        };
        // The mouse and the simulated cursor are both put on the clock, so the same steps serve
        // the method that follows the mouse and the one that has a cursor of its own.
        Engine::Input::feedMouse(point);
        KickStarter::playerInput()->SetSimulatedCursorPosition(point);
        game.frames(3);
        EXPECT_EQ(game.interaction().GetActiveHotspot(), &game.hotspot("Clock")) << method;
        // Frames pass after the press and again after the release, so that both changes are seen,
        // whichever of them triggers the use.
        press(true);
        game.frames(3);
        press(false);
        game.frames(3);
        EXPECT_NE(game.said("Clock is used"), "") << method;
    }
}

TEST(Hotspots, WorkByPad) {
    // Declared before the game, so the pad is already there when the game starts and is removed
    // only after the game has ended.
    Engine::VirtualPad pad;
    HotspotGame game(HotspotGame::thing("Clock", 0, "", R"("playerAction": "DoNothing")"),
                     R"("inputMethod": "KeyboardOrController")",
                     {{"input/buttons.json", R"({"class": "InputMaps", "maps": [{"controller": "Pad", "bindings": [
                        {"action": "InteractionA", "input": "a"}, {"action": "CursorHorizontal", "input": "rightx"},
                        {"action": "CursorVertical", "input": "righty", "scale": -1}]}]})"}});
    // The pointer must not start on the clock, or the stick would have nothing to prove.
    EXPECT_FALSE(game.interaction().GetActiveHotspot());
    // SDL reports a stick pushed up as negative. The binding's scale of -1 turns this into +1,
    // which moves the pointer up.
    pad.push(SDL_CONTROLLER_AXIS_RIGHTY, -1);
    // Stops as soon as something is under the pointer, or after 30 frames. The stick is let go
    // right afterwards, because the pointer would otherwise run on past the clock.
    for (int i = 0; i < 30 && !game.interaction().GetActiveHotspot(); ++i) game.frames();
    pad.push(SDL_CONTROLLER_AXIS_RIGHTY, 0);
    game.frames(3);
    ASSERT_TRUE(game.interaction().GetActiveHotspot()) << "the stick moves the pointer up from the middle";
    pad.press(SDL_CONTROLLER_BUTTON_A, true);
    game.frames(3);
    EXPECT_NE(game.said("Clock is used"), "");
}

TEST(Hotspots, RunTheInteractionOfTheSelectedIcon) {
    // The bell is written out by hand, with a button for icon 4 but without the flag
    // provideUseInteraction. With this interaction method the button has to be enough.
    HotspotGame game(
        listed(
            {HotspotGame::thing("Clock", 0, "", R"("playerAction": "DoNothing", "iconID": 4)"),
             R"({"name": "Bell", "position": [4, 2, 0], "components": [{"class": "BoxShape"}, {"class": "Interaction",
                    "actions": [{"class": "ActionComment", "commentText": "Bell is used"}]},
                    {"class": "Hotspot", "useButtons": [{"interaction": "Bell", "iconID": 4}]}]})"}),
        R"("interactionMethod": "ChooseInteractionThenHotspot")",
        {{"managers/cursor.json", R"({"class": "CursorManager", "unhandledCursorInteractions": [null, "lists/no"],
                         "cursorIcons": [{"id": 4, "label": "Wind up"}, {"id": 5, "label": "Push"}]})"},
         {"lists/no.json", R"({"class": "ActionListAsset", "actions": [
                         {"class": "ActionComment", "commentText": "no use"}]})"}});
    PlayerCursor& cursor = *KickStarter::playerCursor();
    game.tap("Clock");
    game.frames(20);
    // No icon has been chosen yet, so the tap does nothing. The text "use" is part of both "is
    // used" and "no use", so one check rules out both.
    EXPECT_EQ(game.said("use"), "");
    // The clock has no button for icon 5. The unhandled lists go by the position of the icon and
    // not by its id: icon 4 is first and has none, icon 5 is second and has lists/no.
    cursor.SetCursorFromID(5);
    game.tap("Clock");
    game.frames(20);
    EXPECT_NE(game.said("no use"), "");
    cursor.SetCursorFromID(4);
    game.tap("Clock");
    game.frames(20);
    EXPECT_NE(game.said("Clock is used"), "");
    game.tap("Bell");
    game.frames(3);
    EXPECT_NE(game.said("Bell is used"), "") << "provideUseInteraction is for the other methods";
}

TEST(Hotspots, RightClickCyclesInteractionsOnTheCursor) {
    for (const int icon : {2, 0, -1}) {  // the others are that of the first interaction, and none
        // The clock gets three buttons: its own with icon 0, a disabled one with icon 1, and one
        // that runs the bell's interaction with the icon of this round. Cycling has to skip the
        // one in the middle.
        HotspotGame game(
            listed({HotspotGame::thing("Clock", -3, "", R"("iconID": 0)",
                                       filled(R"({"interaction": "Bell", "iconID": 1, "isDisabled": true},
                                                              {"interaction": "Bell", "iconID": $1})",
                                              icon)),
                    HotspotGame::thing("Bell", 3)}),
            R"("inputMethod": "MouseAndKeyboard", "interactionMethod": "ChooseHotspotThenInteraction",
            "selectInteractions": "CyclingCursorAndClickingHotspot")");
        const auto click = [&](int button) {
            Engine::Input::feedMouseButton(button, true);
            game.frames(2);
            Engine::Input::feedMouseButton(button, false);
            game.frames(20);
        };
        Engine::Input::feedMouse(game.hotspot("Clock").GetIconScreenPosition());
        game.frames(20);
        // Before any cycling, the left button runs the first interaction.
        click(0);
        EXPECT_NE(game.said("Clock is used"), "");
        EXPECT_EQ(game.said("Bell is used"), "");
        click(1);
        // The right button only moves on to the next interaction. With icon 0 this value is the
        // same for the first and the third button, so only the click below shows which of them is
        // selected.
        EXPECT_EQ(game.interaction().GetActiveUseButtonIconID(), icon);
        EXPECT_EQ(game.said("Bell is used"), "");
        click(0);
        EXPECT_NE(game.said("Bell is used"), "") << icon;
    }
}

TEST(Hotspots, FirstTapOnlySelectsInDoubleTapMode) {
    HotspotGame game(listed({HotspotGame::thing("Clock", 0, "", R"("playerAction": "DoNothing")"),
                             HotspotGame::thing("Bell", 4, "", R"("playerAction": "DoNothing")")}),
                     R"("doubleTapHotspots": true)");
    game.tap("Clock");
    EXPECT_EQ(game.interaction().GetActiveHotspot(), &game.hotspot("Clock"));
    game.frames(20);
    // The second tap lands on another thing, so it selects that one and doesn't count as the
    // second tap on either.
    game.tap("Bell");
    EXPECT_EQ(game.interaction().GetActiveHotspot(), &game.hotspot("Bell"));
    game.frames(20);
    EXPECT_EQ(game.said("is used"), "");
    // This is the second tap on the bell in a row, and the one that uses it.
    game.tap("Bell");
    game.frames(5);
    EXPECT_NE(game.said("Bell is used"), "");
    EXPECT_EQ(game.said("Clock is used"), "");

    game.frames(20);
    game.tap("Clock");
    EXPECT_EQ(game.interaction().InteractionLabel(), "Clock");
    // Turned off while it is only selected. Its label has to go as well, or it would offer
    // something that can't be used.
    game.hotspot("Clock").TurnOff();
    game.frames(2);
    EXPECT_EQ(game.interaction().InteractionLabel(), "") << "it can't be used any more";

    game.tap("Bell");
    game.frames(3);
    ASSERT_EQ(game.interaction().GetActiveHotspot(), &game.hotspot("Bell"));
    // Still turned on but no longer in view, which must also end the selection.
    game.hotspot("Bell").SetOutOfView(true);
    game.frames(3);
    EXPECT_EQ(game.interaction().GetActiveHotspot(), nullptr) << "it has gone with the view";
}

TEST(Hotspots, HideTheirIconWhileTheyAreHidden) {
    HotspotGame game(HotspotGame::thing("Clock", 0, "", R"("iconID": 1)"),
                     R"("hotspotIconDisplay": "Always", "hotspotIcon": "UseIcon", "hotspotDrawing": "WorldSpace",
                        "interactionMethod": "ChooseInteractionThenHotspot", "hideUnhandledHotspots": true)",
                     {{"managers/cursor.json", R"({"class": "CursorManager", "cursorIcons": [
                         {"id": 1, "texture": "curtain"}, {"id": 2, "texture": "curtain"}]})"}});
    // The clock handles icon 1 only, and hotspots without a use for the chosen icon are hidden.
    // Going back to 1 at the end shows that the picture returns and isn't lost by having been
    // hidden.
    for (const int icon : {1, 2, 1}) {
        KickStarter::playerCursor()->SetCursorFromID(icon);
        game.frames(2);
        const auto* picture = findObject("Clock - icon")->get<Engine::SpriteRenderer>();
        EXPECT_EQ(picture->isEnabled(), icon == 1);
    }
    // Copied while the original already has its picture. Two frames later there must be one
    // picture below the copy, and not one that was copied plus one newly made.
    const Engine::SceneObject& copy = Engine::SceneObject::copy(game.hotspot("Clock").object());
    game.frames(2);
    EXPECT_EQ(copy.getAllBelow<Engine::SpriteRenderer>(true).size(), 1u) << "it has no second icon";
}

TEST(Hotspots, OtherItemsRunTheUnhandledActionList) {
    const auto saying = [](const char* text) {
        return filled(
            R"({"class": "ActionListAsset", "actions": [{"class": "ActionComment", "commentText": "$1"}]})", text);
    };
    // The door hands the item to parameter 3, which takes an inventory item, and also names
    // parameter 4, which is a String. Soap has an unhandled list of its own; the fish relies on
    // the general one.
    HotspotGame game(
        listed({R"({"name": "Key list", "components": [{"class": "Interaction", "useParameters": true,
             "parameters": [{"ID": 3, "parameterType": "InventoryItem"}, {"ID": 4, "parameterType": "String"}],
             "actions": [{"class": "ActionComment", "commentText": "opened with [param:3]"}]}]})",
                HotspotGame::thing("Door", 0, R"("provideInvInteraction": true, "invButtons": [
                {"invID": 1, "interaction": "Key list", "invParameterID": 3, "parameterID": 4}])")}),
        "",
        {{"managers/inventory.json", R"({"class": "InventoryManager", "unhandledHotspot": "lists/no", "items": [
                {"id": 1, "label": "key", "carryOnStart": true, "count": 1}, {"id": 2, "label": "fish"},
                {"id": 3, "label": "soap", "unhandledActionList": "lists/slips"}]})"},
         {"lists/no.json", saying("it does not fit")},
         {"lists/slips.json", saying("it slips")}});
    // The item needn't be carried, as a fresh instance is handed over. The pointer passed on is a
    // plain one, so the instance is kept until the three frames are over.
    const auto use = [&](int item) {
        const auto instance = std::make_shared<InvInstance>(item, 1);
        game.interaction().UseInventoryOnHotspot(&game.hotspot("Door"), instance.get());
        game.frames(3);
    };
    use(1);
    // The list's text shows the item's id in place of [param:3], so the key with id 1 gives
    // "opened with 1".
    EXPECT_NE(game.said("opened with 1"), "");
    // Parameter 4 can't take what the button gives it. This is reported, but doesn't keep the list
    // from running.
    EXPECT_NE(game.said("Cannot set the value of parameter 4"), "");
    EXPECT_EQ(game.said("fit"), "");
    // The door knows nothing of item 2, and the item has no list of its own, so the general one
    // runs. Item 3 below has its own list, which goes first.
    use(2);
    EXPECT_NE(game.said("it does not fit"), "");
    use(3);
    EXPECT_NE(game.said("it slips"), "");
    game.hotspot("Door").invButtons[0].isDisabled = true;
    // The fish has already left "it does not fit", which would otherwise satisfy the check for the
    // disabled button.
    game.messages.clear();
    use(1);
    EXPECT_NE(game.said("it does not fit"), "");
}

// ---- Availability

TEST(Hotspots, TurnedOffOnesStayOffWhenTheCameraChanges) {
    HotspotGame game(
        listed({R"({"name": "A", "components": [{"class": "GameCamera2D"}]}, {"name": "B",
                "components": [{"class": "GameCamera2D"}]})",
                HotspotGame::thing("Clock", 0, R"("_limitToCamera": "A")"), HotspotGame::thing("Bell", 4)}),
        R"("interactionMethod": "ChooseInteractionThenHotspot", "hideUnhandledHotspots": true)");
    MainCamera& camera = *KickStarter::mainCamera();
    _Camera *a = findObject("A")->get<_Camera>(), *b = findObject("B")->get<_Camera>();
    Hotspot &clock = game.hotspot("Clock"), &bell = game.hotspot("Bell");
    std::vector<std::string> turned;
    // The camera serves as owner of the handlers. What they collect is compared at the end, so the
    // order of the calls below is part of the test.
    EventManager::OnHotspotTurnOn.add(&camera,
                                      [&](Hotspot* one) { turned.push_back(one->object().name() + " on"); });
    EventManager::OnHotspotTurnOff.add(&camera,
                                       [&](Hotspot* one) { turned.push_back(one->object().name() + " off"); });

    camera.SetGameCamera(a);
    EXPECT_FALSE(clock.IsDeactivated());
    camera.SetGameCamera(b);
    // Two states are kept apart: the wrong camera deactivates the hotspot, but it still counts as
    // turned on. Turning it on again here can't overrule the camera.
    EXPECT_TRUE(clock.IsDeactivated());
    EXPECT_TRUE(clock.IsOn());
    clock.TurnOn();
    EXPECT_TRUE(clock.IsDeactivated());
    clock.TurnOff();
    bell.TurnOff();
    // The clock was turned off while its camera was away. Going back to that camera must not
    // switch it on, nor the bell, which isn't tied to a camera at all.
    camera.SetGameCamera(a);
    game.frames(3);
    EXPECT_TRUE(clock.IsDeactivated());
    EXPECT_FALSE(clock.IsOn());
    EXPECT_TRUE(bell.IsDeactivated());
    clock.TurnOn();
    EXPECT_FALSE(clock.IsDeactivated());
    // Only real changes are reported: those of the camera raise nothing, and neither does turning
    // on the clock while it was on already.
    EXPECT_EQ(turned, (std::vector<std::string>{"Clock off", "Bell off", "Clock on"}));
}

// The carpet covers x 3 to 7 and the clock stands at 0, so being near the clock doesn't help; only
// standing on the carpet counts.
TEST(Hotspots, BoundaryRequiresThePlayerInside) {
    HotspotGame game(listed(
        {R"({"name": "Carpet", "position": [5, 0, 0], "components": [
            {"class": "BoxShape", "size": [4, 4], "trigger": true}, {"class": "InteractiveBoundary"}]})",
         HotspotGame::thing("Clock", 0, R"("interactiveBoundary": "Carpet")", R"("playerAction": "DoNothing")")}));
    // She needs a body and a shape of her own for the carpet to notice that she comes and goes.
    game.mara().object().add<Engine::Body>().kinematic = true;
    game.mara().object().add<Engine::BoxShape>();
    game.frames(5);
    game.tap("Clock");
    EXPECT_EQ(game.interaction().GetActiveHotspot(), nullptr);
    EXPECT_FALSE(game.interaction().IsMouseOverHotspot()) << "the tap is for the ground";
    game.mara().Teleport({5, 0, 0});
    game.frames(5);
    game.tap("Clock");
    game.frames(3);
    EXPECT_NE(game.said("Clock is used"), "");

    // Another character has come there before being active, and Mara leaves meanwhile.
    Player& mara = game.mara();
    Player& jun = Engine::SceneObject::make("Jun").add<Player>();
    jun.object().add<Engine::Body>().kinematic = true;
    jun.object().add<Engine::BoxShape>();
    jun.transform().setPosition({5, 0, 0});
    game.frames(5);
    // Jun was on the carpet before he became the player, so no arrival follows the change. The
    // boundary has to know already that he is there.
    KickStarter::setPlayer(&jun);
    EXPECT_TRUE(game.hotspot("Clock").PlayerIsWithinBoundary());
    // She leaves while she isn't the player. This must be remembered, or the change back would
    // find her still inside.
    mara.Teleport({-6, 0, 0});
    game.frames(5);
    KickStarter::setPlayer(&mara);
    EXPECT_FALSE(game.hotspot("Clock").PlayerIsWithinBoundary());

    // Nobody hears who leaves an area that is off.
    const auto isInside = [&](float x) {
        // Moves her first, then lets frames pass so that the shapes are compared again, and only
        // then asks.
        mara.Teleport({x, 0, 0});
        game.frames(5);
        return game.hotspot("Clock").PlayerIsWithinBoundary();
    };
    EXPECT_TRUE(isInside(5));
    Engine::SceneObject& carpet = *findObject("Carpet");
    carpet.setActive(false);
    // Called only to move her; the answer doesn't matter while the carpet is off.
    isInside(-6);
    carpet.setActive(true);
    // She went away while the carpet was off, so it must not count her from before. The last check
    // shows that it notices her again afterwards.
    EXPECT_FALSE(isInside(-6));
    EXPECT_TRUE(isInside(5));
}

// ---- Labels and highlights

TEST(Hotspots, LabelsNameTheInteraction) {
    HotspotGame game(
        HotspotGame::thing("Clock", 0, R"("canBeLowerCase": true, "hotspotName": "The Clock")", R"("iconID": 2)"),
        "",
        {{"managers/cursor.json", R"({"class": "CursorManager", "addHotspotPrefix": true, "addWalkPrefix": true,
                            "cursorIcons": [{"id": 2, "label": "Wind up"}, {"id": 3, "label": "Push"}]})"},
         {"managers/variables.json", R"({"class": "VariablesManager", "vars": [
                 {"label": "Maker", "id": 1, "type": "String", "textVal": "Work of a Stranger"}]})"}});
    Hotspot& clock = game.hotspot("Clock");
    // The prefix is the label of the button's icon 2. Behind it "The Clock" is put in lower case,
    // as the hotspot allows that.
    EXPECT_EQ(clock.GetFullLabel(0), "Wind up the clock");
    // Without a button that can be used there is no icon label, so the prefix for walking takes
    // its place.
    clock.useButtons[0].isDisabled = true;
    EXPECT_EQ(clock.GetFullLabel(0), "Walk to the clock");
    KickStarter::settingsManager().interactionMethod = Vek_InteractionMethod::ChooseInteractionThenHotspot;
    // With this method the prefix comes from the icon that is passed in, here 3 for "Push",
    // although the clock's only button is disabled.
    EXPECT_EQ(clock.GetFullLabel(0, 3), "Push the clock");
    clock.SetName("Stopped clock", -1);
    EXPECT_EQ(clock.GetFullLabel(0, 3), "Push stopped clock");
    // Only the full label changes the case; the name itself is returned as it was set.
    EXPECT_EQ(clock.GetName(0), "Stopped clock");
    clock.SetName("[var:1]", -1);
    // The variable's text is filled in before the case is changed, so "Work of a Stranger" is
    // lowered too and not just the token.
    EXPECT_EQ(clock.GetFullLabel(0, 3), "Push work of a stranger");
}

namespace {

// The lamp has something to paint and fades in 0.1 seconds. The bulb has a fade time of 0, which
// must mean at once.
const char* const lampAndBulb = R"({"name": "Lamp", "components": [{"class": "SpriteRenderer"},
    {"class": "Highlight", "fadeTime": 0.1, "flashHoldTime": 0.1}]},
    {"name": "Bulb", "components": [{"class": "Highlight", "fadeTime": 0}]})";

}

TEST(Hotspots, NewNameWithoutALineIsNotTranslated) {
    HotspotGame game(
        listed({HotspotGame::thing("Door", 0, R"("hotspotName": "Closed door", "lineID": 4)"),
                HotspotGame::thing("Gate", 3, R"("lineID": 6)")}),
        "", {{"managers/speech.json", R"({"class": "SpeechManager", "languages": [{"name": "en"}, {"name": "de"}],
                         "lines": [{"lineID": 4, "text": "Closed door", "textType": "Hotspot",
                                    "translationText": ["Geschlossene Tür"]},
                                   {"lineID": 5, "text": "Open door", "textType": "Hotspot",
                                    "translationText": ["Offene Tür"]},
                                   {"lineID": 6, "text": "Gate", "textType": "Hotspot", "translationText": ["Tor"]}]})"}});
    Hotspot& door = game.hotspot("Door");
    const struct {
        const char* name;
        int lineID;  // after loading, the hotspot's own stands for none
        const char* german;
        int saved;
    } cases[] = {{"Open door", -1, "Open door", 4},
                 {"Open door", 4, "Open door", 4},
                 {"Open door", 5, "Offene Tür", 5},
                 {"Closed door", 4, "Geschlossene Tür", 4}};
    for (const auto& one : cases) {
        door.SetName(one.name, one.lineID);
        EXPECT_EQ(door.GetName(0), one.name);
        EXPECT_EQ(door.GetName(1), one.german) << one.lineID;
        // A name without a line leaves the number as it is: the first two cases keep 4, the third
        // sets 5 and the last goes back to 4. The cases thus depend on their order.
        EXPECT_EQ(door.displayLineID, one.saved);
    }
    Hotspot& gate = game.hotspot("Gate");  // is named after its object
    // Sets the name and line it already has, as loading does. The line has to be compared with the
    // object's name here, since no other name was given, and must still give "Tor".
    gate.SetName(gate.GetName(0), gate.displayLineID);
    EXPECT_EQ(gate.GetName(1), "Tor") << "after loading";
}

TEST(Highlights, FadeInAndOut) {
    HotspotGame game(lampAndBulb);
    Highlight &lamp = *findObject("Lamp")->get<Highlight>(), &bulb = *findObject("Bulb")->get<Highlight>();
    auto& picture = *findObject("Lamp")->get<Engine::Renderer>();
    // Lives only as long as this test's scope and goes before the game does, so the renderer is
    // made to forget it at the end.
    Engine::Material paint;
    picture.material = &paint;
    lamp.HighlightOn();
    bulb.HighlightOn();
    // Three frames lie within the lamp's fade of 0.1 seconds, so it is in between, while the bulb
    // is already at 1.
    game.frames(3);
    EXPECT_GT(lamp.GetHighlightIntensity(), 0.2f);
    EXPECT_LT(lamp.GetHighlightIntensity(), 0.8f);
    EXPECT_EQ(bulb.GetHighlightIntensity(), 1);
    game.frames(6);
    EXPECT_EQ(lamp.GetHighlightIntensity(), 1);
    // Full light gives a tint of 2. It is put on a material of the renderer's own, so others that
    // share the paint aren't lit.
    EXPECT_EQ(picture.ownMaterial().tint.r, 2);
    const auto& copy = *Engine::SceneObject::copy(picture.object()).get<Engine::Renderer>();
    EXPECT_FALSE(copy.hasOwnMaterial()) << "a copy isn't lit";
    // Changed on the shared material while the lamp uses its own. The change must reach that one
    // within a frame, or a lit object would look different from the rest.
    paint.set("_GreyscaleBlend", 1);  // for all that are painted with it
    game.frames(1);
    EXPECT_EQ(picture.ownMaterial().number("_GreyscaleBlend"), 1);
    lamp.HighlightOff();
    game.frames(9);
    EXPECT_EQ(lamp.GetHighlightIntensity(), 0);
    // Once it is dark again, the renderer goes back to the shared material instead of keeping its
    // own with a tint of 1.
    EXPECT_FALSE(picture.hasOwnMaterial());
    picture.material = nullptr;
}

// Three nested highlights act on one picture, that of the cup. The brightest decides the tint;
// they neither add up nor overwrite each other.
TEST(Highlights, LeaveNoLightOnWhatTheyShare) {
    HotspotGame game(R"({"name": "Kitchen", "components": [{"class": "Highlight"}], "children": [
        {"name": "Cupboard", "components": [{"class": "Highlight", "fadeTime": 0.1}], "children": [
        {"name": "Cup", "components": [{"class": "SpriteRenderer"}, {"class": "Highlight", "fadeTime": 0.1}]}]}]})");
    Highlight *kitchen = findObject("Kitchen")->get<Highlight>(),
              *cupboard = findObject("Kitchen/Cupboard")->get<Highlight>(),
              *cup = findObject("Kitchen/Cupboard/Cup")->get<Highlight>();
    auto& picture = *cup->get<Engine::Renderer>();
    // Tried in both orders, so the result can't depend on whether the parent or the child is
    // updated first.
    for (const auto& [first, second] : {std::pair(cupboard, cup), {cup, cupboard}}) {
        first->HighlightOn();
        game.frames(9);
        first->HighlightOff();
        second->HighlightOn();
        // One frame after the change the first is still above 0.7 and the second has hardly begun,
        // so the tint has to stay above 1.7. If the one updated last decided, it could drop to
        // almost 1.
        game.frames(1);
        EXPECT_GT(picture.ownMaterial().tint.r, 1.7f) << "the brighter one is seen";
        game.frames(9);
        EXPECT_EQ(picture.ownMaterial().tint.r, 2);
        second->HighlightOff();
        game.frames(9);
        EXPECT_FALSE(picture.hasOwnMaterial());
    }
    for (Highlight* brightest : {kitchen, cupboard, cup}) {
        float light = 0.1f;
        // One gets 1 and the others 0.2 and 0.3, as the light grows by 0.1 before it is used. The
        // tint must be exactly 2 whichever of the three is the bright one.
        for (Highlight* one : {kitchen, cupboard, cup}) one->SetMinHighlight(one == brightest ? 1 : light += 0.1f);
        game.frames(2);
        EXPECT_EQ(picture.ownMaterial().tint.r, 2);
    }
    for (Highlight* one : {kitchen, cupboard, cup}) one->SetMinHighlight(0);
    game.frames(2);
    EXPECT_FALSE(picture.hasOwnMaterial());
}

TEST(Highlights, FlashOnceOrPulse) {
    HotspotGame game(lampAndBulb);
    Highlight& lamp = *findObject("Lamp")->get<Highlight>();
    // A flash takes 0.1 seconds to rise, is held for 0.1 and falls for 0.1. The first check lies
    // in the hold, the second after the fall.
    lamp.Flash();
    game.frames(10);
    EXPECT_EQ(lamp.GetHighlightIntensity(), 1);
    game.frames(12);
    EXPECT_EQ(lamp.GetHighlightIntensity(), 0);
    lamp.Pulse();
    lamp.Flash();  // it goes on pulsing
    // The checks after 7, 13 and 19 frames find it bright, dim and bright again. A flash in place
    // of the pulse would still be held after 13 and dark after 19.
    game.frames(7);
    EXPECT_GT(lamp.GetHighlightIntensity(), 0.8f);
    game.frames(6);
    EXPECT_LT(lamp.GetHighlightIntensity(), 0.3f);
    game.frames(6);
    EXPECT_GT(lamp.GetHighlightIntensity(), 0.7f);
    lamp.SetMinHighlight(0.5f);
    // The minimum is a floor even for switching off at once, so 0.5 remains and not 0.
    lamp.HighlightOffInstant();
    EXPECT_EQ(lamp.GetHighlightIntensity(), 0.5f);
}

// ---- Hotspots near the player

TEST(HotspotDetectors, FindAndCycleHotspotsInRange) {
    HotspotGame game(
        listed({HotspotGame::thing("Near", -4), HotspotGame::thing("Nearer", -5), HotspotGame::thing("Far", 4)}),
        R"("hotspotDetection": "PlayerVicinity")");
    DetectHotspots& detector = giveReach(game.mara());
    game.frames(5);
    EXPECT_EQ(detector.GetAllDetectedHotspots().size(), 2u);
    EXPECT_EQ(detector.NearestHotspot(), &game.hotspot("Nearer"));
    EXPECT_EQ(detector.GetSelected(), &game.hotspot("Nearer"));
    // It is on the screen but out of her reach, and in this mode a tap doesn't get past that.
    game.tap("Far");
    EXPECT_EQ(game.interaction().GetActiveHotspot(), nullptr);
    KickStarter::settingsManager().hotspotsInVicinity = HotspotsInVicinity::CycleMultiple;
    Hotspot* first = detector.GetSelected();
    // There are two in range, so one step has to change the selection and a second one brings it
    // back to the first.
    detector.CycleHotspots(true);
    EXPECT_NE(detector.GetSelected(), first);
    detector.CycleHotspots(true);
    EXPECT_EQ(detector.GetSelected(), first);
    KickStarter::settingsManager().hotspotsInVicinity = HotspotsInVicinity::NearestFirst;
    // At -3.5 Near is 0.5 away and Nearer 1.5, so the order by distance is now the other way
    // round.
    game.mara().MoveToPoint({-3.5f, 0, 0});
    game.frames(200);
    EXPECT_EQ(detector.GetSelected(), &game.hotspot("Near"));
    detector.CycleHotspots(false);
    EXPECT_EQ(detector.GetSelected(), &game.hotspot("Nearer"));
    // No frame passes before the check, so a hotspot that is turned off is dropped at once and the
    // other one takes its place.
    game.hotspot("Nearer").TurnOff();
    EXPECT_EQ(detector.GetSelected(), &game.hotspot("Near"));

    game.mara().Teleport({40, 0, 0});
    game.frames(5);
    EXPECT_EQ(detector.GetSelected(), nullptr);
}

TEST(HotspotDetectors, SelectOnlyWhatCanBeFoundNow) {
    HotspotGame game(
        listed(
            {HotspotGame::thing("Clock", -5, R"("_limitToCamera": "Near")"), HotspotGame::thing("Vase", -4.5f),
             HotspotGame::thing("Lamp", -4), HotspotGame::thing("Porter", 6), HotspotGame::thing("Conductor", 60),
             R"({"name": "Near", "position": [0, 0, -10], "components": [{"class": "Camera"}, {"class": "GameCamera2D"}]},
                   {"name": "Far", "position": [0, 0, -10], "components": [{"class": "Camera"}, {"class": "GameCamera2D"}]})"}),
        R"("hotspotsInVicinity": "NearestFirst")");
    const auto lookThrough = [&](const char* camera) {
        KickStarter::mainCamera()->SetGameCamera(findObject(camera)->get<_Camera>());
        game.frames(5);
    };
    lookThrough("Near");
    // As characters these two can be found beyond the radius of 4, as long as they are in sight.
    // The porter at 6 is, the conductor at 60 isn't.
    for (const char* name : {"Porter", "Conductor"}) game.hotspot(name).object().add<NPC>();
    DetectHotspots& detector = giveReach(game.mara(), 4);
    game.frames(5);
    // Four steps, with frames in between so that a choice has to last. It needs something to be
    // selected at each step, as the name is read without a check.
    const auto round = [&] {
        std::string names;
        for (int i = 0; i < 4; ++i) {
            detector.CycleHotspots(true);
            game.frames(2);
            names += detector.GetSelected()->object().name() + " ";
        }
        return names;
    };
    detector.Select(&game.hotspot("Porter"));  // who is far away, but in sight
    // Starting from the porter, the first step wraps round to the clock. The conductor must not
    // come up.
    EXPECT_EQ(round(), "Clock Vase Lamp Porter ");
    // One candidate is destroyed and the selected one belongs to the camera that is now left, so
    // the selection has to pass to the lamp and the round shrinks to two.
    Engine::destroy(&game.hotspot("Vase").object());
    detector.Select(&game.hotspot("Clock"));
    lookThrough("Far");
    EXPECT_EQ(detector.GetSelected(), &game.hotspot("Lamp"));
    EXPECT_EQ(round(), "Porter Lamp Porter Lamp ");

    // What the player leaves while somebody else is played is out of reach when they are played again, even if they were
    // hidden meanwhile.
    Player& mara = game.mara();
    for (const bool isHidden : {false, true}) {
        mara.Teleport({-5, 0, 0});
        game.frames(5);
        KickStarter::setPlayer(&Engine::SceneObject::make("Jun").add<Player>());
        mara.object().setActive(!isHidden);
        // Moved after she has been hidden, in the second round, so that her detector can't notice
        // the lamp being left behind.
        mara.Teleport({60, 0, 0});
        game.frames(5);
        mara.object().setActive(true);
        KickStarter::setPlayer(&mara);
        EXPECT_FALSE(detector.IsHotspotInTrigger(&game.hotspot("Lamp")));
    }
}

TEST(HotspotDetectors, ForgetWhatWasLeftWhileSomebodyElseWasPlayed) {
    HotspotGame game(HotspotGame::thing("Clock", -5),
                     R"("inputMethod": "MouseAndKeyboard", "hotspotDetection": "PlayerVicinity",
                        "hotspotsInVicinity": "ShowAll")");
    Player& mara = game.mara();
    Player& jun = Engine::SceneObject::make("Jun").add<Player>();
    jun.transform().setPosition({40, 0, 0});
    const DetectHotspots& reach = giveReach(mara);
    // Jun gets a reach of his own, so it is his surroundings and not hers that decide the light
    // while he is played.
    giveReach(jun);
    const auto& light = *findObject("Clock")->get<Highlight>();
    game.frames(20);
    // In this mode whatever is in reach is lit, without being pointed at by the mouse.
    EXPECT_EQ(light.GetHighlightIntensity(), 1);
    KickStarter::setPlayer(&jun);
    game.frames(20);
    EXPECT_EQ(light.GetHighlightIntensity(), 0) << "Jun is far away";
    // From her place near the clock to 8, which is 13 away from it, while Jun is played. Nothing
    // of the clock may remain in her detector when she is back.
    mara.Teleport({8, 0, 0});
    game.frames(5);
    KickStarter::setPlayer(&mara);
    game.frames(5);
    EXPECT_FALSE(reach.IsHotspotInTrigger(&game.hotspot("Clock")));
    // Forgetting it must not be for good: once she returns to it, the clock is found as before.
    mara.Teleport({-6, 0, 0});
    game.frames(5);
    EXPECT_TRUE(reach.IsHotspotInTrigger(&game.hotspot("Clock")));

    // Hidden, moved and shown again with no frame in between, so the detector gets no chance to
    // see her leave step by step.
    mara.object().setActive(false);
    mara.Teleport({40, 0, 0});
    mara.object().setActive(true);
    game.frames(5);
    EXPECT_FALSE(reach.IsHotspotInTrigger(&game.hotspot("Clock"))) << "left while hidden";
}

TEST(HotspotDetectors, OfferNothingWhoseBoundaryThePlayerHasLeft) {
    for (const auto mode :
         {HotspotsInVicinity::NearestOnly, HotspotsInVicinity::CycleMultiple, HotspotsInVicinity::NearestFirst}) {
        // The carpet covers x -6.5 to -3.5 and the clock stands at -3. From -5 and from -1 it is 2
        // units away, within the reach of 3 both times, so only the boundary makes the difference.
        HotspotGame game(listed({R"({"name": "Carpet", "position": [-5, 0, 0], "components": [
            {"class": "BoxShape", "size": [3, 4], "trigger": true}, {"class": "InteractiveBoundary"}]})",
                                 HotspotGame::thing("Clock", -3, R"("interactiveBoundary": "Carpet")")}),
                         R"("hotspotDetection": "PlayerVicinity")");
        KickStarter::settingsManager().hotspotsInVicinity = mode;
        DetectHotspots& reach = giveReach(game.mara());
        game.mara().object().add<Engine::BoxShape>();
        // Goes back to -5 at the end, to show that the clock is offered again after it was
        // withdrawn.
        for (const float x : {-5.0f, -1.0f, -5.0f}) {
            game.mara().Teleport({x, 0, 0});
            game.frames(5);
            EXPECT_EQ(reach.GetSelected(), x == -5 ? &game.hotspot("Clock") : nullptr) << int(mode);
        }
    }
}

TEST(HotspotDetectors, OfferNothingThatHasNoUseForTheChosenIcon) {
    HotspotGame game(listed({HotspotGame::thing("Clock", -5, "", R"("iconID": 5)"),
                             HotspotGame::thing("Vase", -4, "", R"("iconID": 4)")}),
                     R"("interactionMethod": "ChooseInteractionThenHotspot", "hideUnhandledHotspots": true,
                        "hotspotDetection": "PlayerVicinity")",
                     {{"managers/cursor.json", R"({"class": "CursorManager", "cursorIcons": [
                         {"id": 4, "label": "Take"}, {"id": 5, "label": "Wind up"}]})"}});
    DetectHotspots& reach = giveReach(game.mara());
    // Both things are in reach in both rounds, so the chosen icon alone decides. Starting with the
    // vase shows that the selection also moves over when its icon is no longer the chosen one.
    for (const auto& [icon, name] : {std::pair(4, "Vase"), std::pair(5, "Clock")}) {
        KickStarter::playerCursor()->SetCursorFromID(icon);
        game.frames(5);
        EXPECT_EQ(reach.GetSelected(), &game.hotspot(name));
    }
}

TEST(HotspotDetectors, KeepTheChosenOneWhenAnotherIsLeft) {
    HotspotGame game(
        listed({HotspotGame::thing("Clock", -8), HotspotGame::thing("Vase", -5), HotspotGame::thing("Lamp", -4)}),
        R"("hotspotDetection": "PlayerVicinity", "hotspotsInVicinity": "CycleMultiple")");
    DetectHotspots& reach = giveReach(game.mara());
    game.frames(5);
    while (reach.GetSelected() != &game.hotspot("Vase")) reach.CycleHotspots(true);
    // From -4 the clock at -8 is out of reach, while the vase and the lamp stay. The list gets
    // shorter, and the selection has to follow the vase and not its former place in the list.
    game.mara().Teleport({-4, 0, 0});
    game.frames(5);
    EXPECT_EQ(reach.GetAllDetectedHotspots().size(), 2u);
    EXPECT_EQ(reach.GetSelected(), &game.hotspot("Vase"));

    // Also if that was the last in the list, and another one comes.
    while (reach.GetSelected() != &game.hotspot("Lamp")) reach.CycleHotspots(true);
    // The selected one goes and leaves the vase. When the lamp comes back, it must not take the
    // selection again.
    game.hotspot("Lamp").TurnOff();
    EXPECT_EQ(reach.GetSelected(), &game.hotspot("Vase"));
    game.hotspot("Lamp").TurnOn();
    game.frames(3);
    EXPECT_EQ(reach.GetAllDetectedHotspots().size(), 2u);
    EXPECT_EQ(reach.GetSelected(), &game.hotspot("Vase"));
}

TEST(HotspotDetectors, KnowWhetherATalkHasQuestionsLeft) {
    HotspotGame game(listed({HotspotGame::thing("Porter", -5), R"({"name": "Questions", "components": [
        {"class": "ConstantID", "constantID": 91}, {"class": "Conversation", "options": [{"ID": 1, "isOn": true}]}]})"}));
    const DetectHotspots& detector = giveReach(game.mara());
    game.frames(5);
    const auto talk = Action::CreateNew<ActionConversation>();
    // The action names the conversation by its constant ID and not by a pointer, so the detector
    // has to look it up to judge the talk.
    talk->constantID = 91;
    Hotspot& porter = game.hotspot("Porter");
    porter.GetFirstUseButton()->interaction->actions = {talk};
    EXPECT_FALSE(detector.IsSpent(porter));
    // That was the only option, so nothing is left to ask and the porter counts as spent.
    findObject("Questions")->get<Conversation>()->options.front().hasBeenChosen = true;
    EXPECT_TRUE(detector.IsSpent(porter));
}

// One long scene for the order in which things are offered. The parts build on each other:
// positions, flags and what has been used carry over unless they are set back, so a new part has
// to look at what the earlier ones left.
TEST(HotspotDetectors, OfferWhatIsAtHandThenWhatCanBeUsedThenWhatIsFaced) {
    const std::string look = R"("playerAction": "DoNothing", "iconID": 1)", use = R"("playerAction": "DoNothing")";
    HotspotGame game(listed({HotspotGame::thing("Picture", -4, "", look), HotspotGame::thing("Door", -1, "", use),
                             HotspotGame::thing("Moon", 2, "", look), HotspotGame::thing("Shelf", 4, "", use)}),
                     R"("hotspotsInVicinity": "NearestFirst")");
    // Makes icon 1 the one for looking. Picture and Moon thereby count as things to look at, Door
    // and Shelf as things to use.
    KickStarter::cursorManager().lookCursor_ID = 1;
    // Put up at height 8, yet within the reach, which is 20 high. So it competes with the others
    // and has to lose by distance.
    game.hotspot("Moon").transform().setPosition({2, 8, 0});
    const auto addBox = [](Engine::SceneObject& object, Engine::Vector2 size) {
        auto& box = object.add<Engine::BoxShape>();
        box.size = size;
        box.trigger = true;
        box.changed();
    };
    addBox(game.mara().object(), {0.8f, 4});
    game.mara().object().add<Engine::Body>().kinematic = true;
    Engine::SceneObject& reach = Engine::SceneObject::make("Reach", &game.mara().object());
    // The reach is 5.4 wide and its centre lies 0.7 ahead, so it spans x - 2 to x + 3.4. More is
    // found in front of her than behind.
    reach.transform().setLocalPosition({0.7f, 0, 0});
    addBox(reach, {5.4f, 20});
    auto& detector = reach.add<DetectHotspots>();
    game.mara().hotspotDetector = &detector;
    // Puts her at x, lets the detector catch up for five frames and gives the name of what it
    // selects, or an empty text for nothing.
    const auto selectedAt = [&](float x) {
        game.mara().Teleport({x, 0, 0});
        game.frames(5);
        const Hotspot* selected = detector.GetSelected();
        return selected ? selected->object().name() : "";
    };
    // At -4 she stands at Picture, which beats Door 3 away. At -3 neither is at hand, so Door wins
    // as it can be used, though Picture is nearer. At 0.6 Shelf ahead at 3.4 beats Door behind at
    // 1.6.
    for (const auto& [x, name] : {std::pair{-4.0f, "Picture"}, {-3.0f, "Door"}, {0.6f, "Shelf"}})
        EXPECT_EQ(selectedAt(x), name) << x;

    // What is in the sky is far away.
    for (const char* name : {"Door", "Shelf"}) game.hotspot(name).TurnOff();
    // Picture is 2.4 behind her. Moon is 3.6 across but also 8 up, so it is the farther of the
    // two.
    EXPECT_EQ(selectedAt(-1.6f), "Picture");
    for (const char* name : {"Door", "Shelf"}) game.hotspot(name).TurnOn();

    // A way out is only for who walks up to it.
    Hotspot& picture = game.hotspot("Picture");
    game.hotspot("Door").leadsAway = true;
    EXPECT_EQ(selectedAt(0.3f), "Shelf") << "the player has just come through the door";
    // With Shelf off, only Moon competes, and that is just for looking. A way out is thus put last
    // among what can be used, but isn't left out.
    game.hotspot("Shelf").TurnOff();
    game.hotspot("Moon").transform().setPosition({2.8f, 0, 0});
    EXPECT_EQ(selectedAt(0.3f), "Door") << "nothing else can be used";
    game.hotspot("Moon").transform().setPosition({2, 8, 0});
    game.hotspot("Shelf").TurnOn();
    game.mara().isSteered = true;
    game.frames(5);
    // Steered, she gets Door 1.3 away rather than Shelf 3.7 away, the opposite of the check above
    // at the same place. At -3.6 Picture is at hand, 0.4 away.
    for (const auto& [x, name] : {std::pair{0.3f, "Door"}, {-3.6f, "Picture"}}) EXPECT_EQ(selectedAt(x), name) << x;
    game.hotspot("Door").leadsAway = game.mara().isSteered = false;

    // What has been used may need another try.
    Hotspot& shelf = game.hotspot("Shelf");
    game.hotspot("Door").transform().setPosition({3.2f, 0, 0});
    // Reports the use without walking there, so the detector takes Shelf as used. Standing at it
    // must still offer it, and not Door 0.8 away.
    EventManager::Call_OnHotspotReach(&shelf, shelf.GetFirstUseButton());
    detector.Select(nullptr);
    EXPECT_EQ(selectedAt(4), "Shelf");
    game.hotspot("Door").transform().setPosition({-1, 0, 0});

    // After a look, nobody is led through the room: it stays, or gives way to what lies beside, until the player walks on.
    EventManager::Call_OnHotspotReach(&picture, picture.GetFirstUseButton());
    // With Door 3 away Picture stays selected although it has been looked at; with Door beside it,
    // 0.4 away, it gives way.
    for (const auto& [x, name] : {std::pair{-1.0f, "Picture"}, {-3.6f, "Door"}}) {
        game.hotspot("Door").transform().setPosition({x, 0, 0});
        EXPECT_EQ(selectedAt(-4), name) << x;
    }
    game.hotspot("Door").transform().setPosition({-1, 0, 0});
    game.mara().isSteered = true;
    game.frames(5);
    EXPECT_EQ(selectedAt(-4), "Picture");
    for (const char* name : {"Door", "Shelf"}) game.hotspot(name).TurnOff();
    // At this very place Picture won over Moon before. Now Picture has been looked at and Moon
    // hasn't.
    EXPECT_EQ(selectedAt(-1.6f), "Moon") << "which is new";

    // What only this view reveals comes before what can be used, also once the player has passed it.
    game.hotspot("Shelf").TurnOn();
    picture.transform().setPosition({2, 0, 0});
    picture.isRevealed = true;
    // From 3.8 Picture lies 1.8 behind and Shelf only 0.2 ahead, yet Picture wins. At 5.4 the
    // reach begins at 3.4, so Picture at 2 has dropped out and Shelf is left.
    for (const auto& [x, name] : {std::pair{0.6f, "Picture"}, {3.8f, "Picture"}, {5.4f, "Shelf"}})
        EXPECT_EQ(selectedAt(x), name) << x;
    picture.isRevealed = false;
    game.hotspot("Shelf").TurnOff();

    // What would only repeat what has been said isn't new, and nothing to stop at, until it has another line.
    Hotspot& moon = game.hotspot("Moon");
    moon.transform().setPosition({1.4f, 0, 0});
    EXPECT_EQ(selectedAt(1.4f), "Moon");
    // Adds a variable with ID 9 and tells the detector to keep there which lines have been said.
    GlobalVariables::GetAllVars().emplace_back().id = detector.saidVariableID = 9;
    const auto line = std::make_shared<ActionSpeech>();
    line->lineID = 7;
    moon.GetFirstUseButton()->interaction->actions = {line};
    // Each round checks first and speaks afterwards. In the second round 17 has been said, which
    // must not be taken for 7 although it contains that digit.
    for (const int said : {17, 7}) {
        EXPECT_EQ(selectedAt(1.4f), "Moon") << said;
        EventManager::Call_OnStartSpeech(nullptr, nullptr, "", said);
    }
    EXPECT_EQ(selectedAt(1.4f), "Picture");
    // The same action now has a line that hasn't been said, so Moon is new again without anything
    // being reset.
    line->lineID = 8;
    EXPECT_EQ(selectedAt(1.4f), "Moon");

    // What does the same has been looked at, too, unless its list is told what it is for.
    game.mara().isSteered = false;
    picture.GetFirstUseButton()->interaction->actions = {line};
    // Picture now has the same action as Moon, so looking at Picture counts for both.
    EventManager::Call_OnHotspotReach(&picture, picture.GetFirstUseButton());
    EXPECT_NE(selectedAt(1.4f), "Moon");
    // A parameter tells the shared list which thing it is run for, so the same actions may give
    // something else and Moon is offered again.
    moon.GetFirstUseButton()->parameterID = 0;
    EXPECT_EQ(selectedAt(1.4f), "Moon");
    game.mara().isSteered = true;
    for (Hotspot* one : {&picture, &moon}) one->GetFirstUseButton()->interaction->actions.clear();

    // Nobody is met behind the player's back.
    moon.transform().setPosition({4.5f, 0, 0});
    picture.object().add<NPC>();
    // At 1.4 Picture is 0.6 ahead. At 3.6 it is 1.6 behind, still in reach, but as a character it
    // is passed over for Moon 0.9 ahead.
    for (const auto& [x, name] : {std::pair{1.4f, "Picture"}, {3.6f, "Moon"}}) EXPECT_EQ(selectedAt(x), name) << x;

    // Who comes along is met, too, but only once.
    moon.object().add<NPC>().FollowAssign(&game.mara(), true, 9, 9, 9, false);
    EXPECT_EQ(selectedAt(3.6f), "Moon");
    game.mara().isSteered = false;
    // Once the follower has been met, the same place gives Picture, even though it lies behind.
    EventManager::Call_OnHotspotReach(&moon, moon.GetFirstUseButton());
    EXPECT_EQ(selectedAt(3.6f), "Picture");
}

// ---- Actions that change hotspots

TEST(HotspotActions, ChangeHotspotsAndTheirInteractions) {
    HotspotGame game(HotspotGame::thing("Clock", 0));
    Hotspot& clock = game.hotspot("Clock");
    // Values are assigned before the run, as the last part below shows: there the name comes from
    // a parameter. Null stands for no parameters.
    const auto run = [](const std::shared_ptr<Action>& action) {
        action->AssignValues(nullptr);
        action->Run();
    };
    run(ActionHotspotEnable::CreateNew(&clock, ChangeType::Disable));
    EXPECT_FALSE(clock.IsOn());
    run(ActionHotspotEnable::CreateNew(&clock, ChangeType::Enable));
    EXPECT_TRUE(clock.IsOn());
    run(ActionRename::CreateNew(&clock, "Watch", 7));
    EXPECT_EQ(clock.GetName(0), "Watch");
    EXPECT_EQ(clock.displayLineID, 7);

    const auto isEnabled = [&](InteractionType type, int number) {
        const auto check = ActionInteractionCheck::CreateNew(&clock, type, number);
        check->AssignValues(nullptr);
        return check->CheckCondition();
    };
    run(ActionInteraction::CreateNew(&clock, ChangeType::Disable, InteractionType::Use, 0));
    EXPECT_FALSE(isEnabled(InteractionType::Use, 0));
    run(ActionInteraction::CreateNew(&clock, ChangeType::Enable, InteractionType::Use, 0));
    EXPECT_TRUE(isEnabled(InteractionType::Use, 0));
    // Number 9 doesn't matter here: the check for examining neither fails nor reports a missing
    // button.
    EXPECT_TRUE(isEnabled(InteractionType::Examine, 9));
    EXPECT_EQ(game.said("because it doesn't exist"), "");
    // The clock has a single use button, so number 1 is out of range. The answer is false along
    // with a message, and the inventory number -1 below is likewise reported and changes nothing.
    EXPECT_FALSE(isEnabled(InteractionType::Use, 1));
    EXPECT_NE(game.said("Cannot check Hotspot Clock's Use button 1 because it doesn't exist!"), "");
    run(ActionInteraction::CreateNew(&clock, ChangeType::Disable, InteractionType::Inventory, -1));
    EXPECT_NE(game.said("Cannot change Hotspot Clock's Inventory button -1 because it doesn't exist!"), "");

    const auto rename = ActionRename::CreateNew(&clock, "Watch", 7);
    // The new name now comes from parameter 0, so "Bell" replaces the "Watch" written in the
    // action.
    rename->newNameParameterID = 0;
    std::vector<ActionParameter> parameters{ActionParameter(0)};
    parameters[0].parameterType = ParameterType::String;
    parameters[0].SetValue(std::string("Bell"));
    KickStarter::speechManager().lines = {{.lineID = 7, .text = "Watch"}};
    rename->AssignValues(&parameters);
    rename->Run();
    EXPECT_EQ(clock.GetName(0), "Bell");
    EXPECT_EQ(clock.displayLineID, -1) << "that line translates another name";
}
