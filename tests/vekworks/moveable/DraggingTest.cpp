/*
 * Checks dragging in small scenes written as JSON: objects bound to straight or hinged tracks, and
 * free objects that the pointer picks up. A test loads its scene with play, drives the pointer
 * with press, slide and lift or starts a move by action, and lets game->frames advance the
 * simulation. It then compares positions, the held state and how often an action list has logged
 * its comment. On the tracks of length 4 laid to the right, position p lies at x = -2 + 4p, so 0
 * is at -2, 0.5 at 0 and 1 at 2.
 */
#include "engine/bodies/RigidBody.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actions/TrackActions.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/moveable/Dragging.h"
#include "vekworks/save/remember/RememberScenery.h"

using namespace Vek;
using Engine::Vector2;
using Engine::Vector3;

// ---- Lists

TEST_F(Dragging, ActionsCheckPositionsOnATrack) {
    play(listed({aTrack("Straight", R"("maxDistance": 4, "allTrackSnapData": [{"positionAlong": 1}])", toTheRight),
                 aThing(),
                 R"({"name": "Other", "position": [0, 2, 0], "components": [{"class": "DragTrack_Straight"}]})"}));
    // The checks run outside an action list, so AssignValues is called by hand, with null for the
    // parameters, before the condition is read.
    const auto holds = [&](const std::shared_ptr<ActionTrackCheck>& check) {
        check->AssignValues(nullptr);
        return check->CheckCondition();
    };
    const auto at = [&](float position, IntCondition condition) {
        return holds(ActionTrackCheck::CreateNew(&thing(), position, condition, 0.05f));
    };
    // The object is 0.03 past 0.5, inside the tolerance of 0.05, so it counts as equal. Against
    // 0.4 the gap is 0.13, which counts as different. MoreThan still holds at 0.5, so the
    // tolerance does not blur the ordering.
    thing().RestorePosition(0.53f, 0);
    EXPECT_TRUE(at(0.5f, IntCondition::EqualTo));
    EXPECT_FALSE(at(0.5f, IntCondition::NotEqualTo));
    EXPECT_TRUE(at(0.4f, IntCondition::NotEqualTo));
    EXPECT_TRUE(at(0.5f, IntCondition::MoreThan));
    EXPECT_FALSE(at(0.5f, IntCondition::LessThan));
    // This overload takes a whole number in place of a position and a condition. The only snap
    // point is at 1, far from 0.53, so the check fails.
    EXPECT_FALSE(holds(ActionTrackCheck::CreateNew(&thing(), 0)));
    // The same position and tolerance passed above. Naming another track alone makes the check
    // fail, so a position counts only on the track that the object is on.
    auto onOther = ActionTrackCheck::CreateNew(&thing(), 0.5f, IntCondition::EqualTo, 0.05f);
    onOther->dragTrack = Engine::Scenes::findObject("Other")->get<DragTrack>();
    EXPECT_FALSE(holds(onOther));
}

TEST_F(Dragging, ActionsMoveObjectsUntilTheyAreBlocked) {
    // Two obstacles stand on the way: a bare collider at 0.5 and, behind it, a frozen body at 1.6.
    // The list's move passes the first and is stopped by the second, which lets one scene tell the
    // two kinds of move apart.
    play(listed({aTrack("Straight", R"("maxDistance": 4)", toTheRight), aThing("", body),
                 R"({"name": "List", "components": [{"class": "Cutscene", "actions": [
                {"class": "ActionTrackSet", "dragObject": "Thing", "positionAlong": 1, "speed": 100, "willWait": true},
                {"class": "ActionComment", "commentText": "there"}]}]},
            {"name": "Post", "position": [0.5, 0, 0], "components": [{"class": "BoxCollider"}]},
            {"name": "Wall", "position": [1.6, 0, 0], "components": [{"class": "BoxCollider"},
            {"class": "RigidBody", "frozen": true}]})"}));
    auto& list = *Engine::Scenes::findObject("List")->get<Cutscene>();
    list.Interact();
    // The comment follows a waiting action, so its absence after 30 frames shows that the list is
    // still held up by the move.
    game->frames(30);
    EXPECT_EQ(times("there"), 0);
    game->frames(300);
    EXPECT_EQ(times("there"), 1) << "the move ends when the wall blocks it";
    // 0.6 is one unit short of the wall's centre at 1.6, where the two boxes touch. The goal at x
    // = 2 is never reached, yet the list has gone on.
    EXPECT_NEAR(thing().transform().position().x, 0.6f, 0.1f);

    // With the wall gone, the post is the only thing left that can stop the object.
    Engine::destroy(Engine::Scenes::findObject("Wall"));
    thing().RestorePosition(0, 0);
    const auto careful = ActionTrackSet::CreateNew(&thing(), 1, 200, true, true, 1);
    careful->AssignValues(nullptr);
    careful->Run();
    game->frames(200);
    EXPECT_FALSE(thing().IsAutoMoving());
    const float stopped = thing().transform().position().x;
    EXPECT_NEAR(stopped, -0.55f, 0.1f) << "only a move that checks for obstacles stops at the post";
    // Skipping has to give the same result as running, so the skipped move also ends at the post
    // and not at its goal.
    thing().RestorePosition(0, 0);
    careful->Skip();
    EXPECT_NEAR(thing().transform().position().x, stopped, 0.1f);

    thing().RestorePosition(0, 0);
    list.Interact();
    // The 30 frames put the list in the middle of its waiting move before the rest is skipped.
    // This move does not check for obstacles, so it ends at 1, beyond the post that is still
    // there.
    game->frames(30);
    list.SkipRest();
    game->frames(2);
    EXPECT_NEAR(thing().trackValue, 1, 0.001f) << "skipping completes the move";
}

TEST_F(Dragging, ListsReceiveTheDraggedObject) {
    // The list hides whatever object arrives in its parameter 3, and moveParameterID names that
    // parameter. The renderer can therefore go dark only if the move passes the dragged object
    // along.
    play(listed({aTrack("Straight", byPointer),
                 aThing(R"("interactionOnMove": "Hide", "moveParameterID": 3, "interactionOnDrop": "Hide")",
                        R"({"class": "SpriteRenderer"})"),
                 R"({"name": "Hide", "components": [{"class": "Cutscene", "actionListType": "RunInBackground",
                    "useParameters": true, "parameters": [{"ID": 3, "parameterType": "SceneObject"}],
                    "actions": [{"class": "ActionVisible", "parameterID": 3, "visState": "Invisible"}]}]})"}));
    // Pressing alone is not a move, so the list must not have run yet.
    press({0, 0, 0});
    EXPECT_TRUE(thing().get<Engine::Renderer>()->isEnabled());
    slide({0, 1, 0});
    EXPECT_FALSE(thing().get<Engine::Renderer>()->isEnabled());
}

TEST_F(Dragging, ObstaclesBlockSnapping) {
    // A snap width of 1 covers the whole track, so the object heads for the end at x = 2 without
    // being touched. The post at 1 holds it about one unit short, near 0.
    play(listed(
        {aTrack("Straight",
                R"("maxDistance": 4, "doSnapping": true, "allTrackSnapData": [{"positionAlong": 1, "width": 1}])",
                toTheRight),
         aThing(), R"({"name": "Post", "position": [1, 0, 0], "components": [{"class": "BoxCollider"}]})"}));
    game->frames(200);
    EXPECT_NEAR(thing().transform().position().x, -0.05f, 0.1f);
    Engine::destroy(Engine::Scenes::findObject("Post"));
    // Once the post is gone, a short drag and a release start a new snap, and this one gets
    // through to the end.
    press({-0.05f, 0, 0});
    slide({0.3f, 0, 0}, 10);
    lift();
    game->frames(200);
    EXPECT_NEAR(thing().transform().position().x, 2, 0.01f);
}

TEST_F(Dragging, FastDragMovesTheObjectNotTheCamera) {
    play(listed({aTrack("Straight", listed({byPointer, R"("maxDistance": 4)"}), toTheRight), aThing(),
                 R"({"name": "View", "position": [0, 0, -10], "components": [{"class": "_Camera",
             "isDragControlled": true}]})"}));
    KickStarter::mainCamera()->attachedCamera = Engine::Scenes::findObject("View")->get<_Camera>();
    // The object must come first: its drag leaves it at x = 0, and the camera drag that follows
    // has to leave it there, as the last check shows.
    for (const bool isOnThing : {true, false}) {
        press({-2, isOnThing ? 0 : 3, 0}, 1);
        // The pointer jumps 3 units up within a frame or two. What is dragged depends on where the
        // press began, so the object stays held although the pointer has left it.
        press({-0.5f, 3, 0}, 2);  // the pointer is no longer on the object
        EXPECT_EQ(thing().IsHeld(), isOnThing);
        EXPECT_EQ(KickStarter::playerInput()->GetDragState(), isOnThing ? DragState::Moveable : DragState::_Camera);
        slide({0, 3, 0}, 5);
        lift();
        game->frames(60);
    }
    expectNear(thing().transform().position(), {0, 0, 0}, 0.1f);
}

// ---- Carrying

namespace {

// The table is 1 high around y = -1, so its top is at -0.5 and carries a lamp that starts at the
// origin. The text holds two objects with a comma between them and goes into the scene's list as
// it is. RememberMoveable is there for the test that saves and loads the lamp.
const std::string lampOnATable =
    R"({"name": "Lamp", "components": [{"class": "SphereCollider"}, {"class": "RigidBody"},
        {"class": "Moveable_PickUp"}, {"class": "RememberMoveable", "constantID": 2}]},
        {"name": "Table", "position": [0, -1, 0], "components": [{"class": "BoxCollider", "size": [3, 1, 3]}]})";

}

TEST_F(Dragging, PickUpIsCarriedAndDropped) {
    play(lampOnATable);
    Engine::SceneObject& object = *Engine::Scenes::findObject("Lamp");
    auto& held = *object.get<Moveable_PickUp>();
    const auto isHeld = [&] {
        auto check = ActionMoveableCheck::CreateNew(&held);
        check->AssignValues(nullptr);
        return check->CheckCondition();
    };

    press({0.2f, 0, 0});
    slide({-2, 3, 0});
    EXPECT_TRUE(isHeld());
    EXPECT_EQ(KickStarter::playerInput()->GetDragState(), DragState::Moveable);
    // The lamp was gripped 0.2 right of its centre and keeps that offset: with the pointer at -2,
    // its centre is at -2.2.
    expectNear(object.transform().position(), {-2.2f, 3, 0}, 0.1f);
    lift();
    EXPECT_FALSE(isHeld());
    game->frames(10);
    EXPECT_LT(object.transform().position().y, 2.9f) << "it falls";
}

TEST_F(Dragging, PickUpReleasedInMotionIsThrown) {
    int throws = 0;
    // The listener captures a local counter by reference and is registered on a static event, so
    // it has to be removed before the test ends.
    const int listener = EventManager::OnPickUpThrow.add([&](Moveable_PickUp*) { ++throws; });
    // The counter runs on through both rounds, so the order matters: the threshold of 50 must
    // leave it at 0, then the threshold of 3 must raise it to 1.
    for (const float throwSpeed : {50.0f, 3.0f}) {
        play(lampOnATable);
        Engine::Scenes::findObject("Lamp")->get<Moveable_PickUp>()->throwSpeed = throwSpeed;
        press({0, 0, 0});
        // One frame per step of 0.25 keeps the pointer moving right up to the release, so the lamp
        // still has speed when it is let go.
        for (int i = 1; i <= 12; ++i) press({0.25f * float(i), 1, 0}, 1);
        lift();
        EXPECT_EQ(throws, throwSpeed < 50) << "only if it is fast enough";
    }
    EventManager::OnPickUpThrow.remove(listener);
    EXPECT_GT(Engine::Scenes::findObject("Lamp")->get<Engine::RigidBody>()->velocity.x, 3) << "it flies on";
}

TEST_F(Dragging, PickUpThatLeavesTheScreenIsReleased) {
    play(lampOnATable);
    press({0, 0, 0});
    EXPECT_TRUE(KickStarter::playerInput()->IsDragObjectHeld());
    // The camera moves and the pointer does not, so the release comes from the lamp being out of
    // view and not from any input.
    KickStarter::CameraMain()->transform().setPosition({30, 0, -10});
    game->frames(2);
    EXPECT_FALSE(KickStarter::playerInput()->IsDragObjectHeld()) << "it has left the screen";
}

TEST_F(Dragging, PickUpCloserThanItsMinimumStaysInPlace) {
    play(R"({"name": "Lamp", "components": [{"class": "SphereCollider"}, {"class": "RigidBody"},
        {"class": "Moveable_PickUp", "allowZooming": true, "minZoom": 14, "maxZoom": 20}]})");
    // There is no table here. After 60 frames the lamp has neither fallen nor been pushed away to
    // the minimum distance of 14; the tolerance of 0.6 allows for a small drift.
    press({0, 0, 0}, 60);
    EXPECT_TRUE(KickStarter::playerInput()->IsDragObjectHeld());
    expectNear(Engine::Scenes::findObject("Lamp")->transform().position(), {0, 0, 0}, 0.6f);
}

TEST_F(Dragging, StuckPickUpIsReleased) {
    // The frozen body cannot follow the pointer, and DoNotRelease rules out a release for leaving
    // the screen. What remains is the growing gap between the lamp and the pointer.
    play(R"({"name": "Lamp", "components": [{"class": "SphereCollider"}, {"class": "RigidBody", "frozen": true},
        {"class": "Moveable_PickUp", "offScreenRelease": "DoNotRelease"}]})");
    press({0, 0, 0});
    EXPECT_TRUE(KickStarter::playerInput()->IsDragObjectHeld());
    slide({4, 0, 0});
    EXPECT_FALSE(KickStarter::playerInput()->IsDragObjectHeld());
    // The helper object made for carrying must go with the release, or it would be left behind in
    // the scene.
    EXPECT_FALSE(Engine::Scenes::findObject("Lamp_Hand"));
}

// ---- What can be grabbed

TEST_F(Dragging, GrabsOnlyEnabledObjectsInRange) {
    // Plays a fresh scene for one set of extra settings, presses at the object and tells whether
    // it is held. The pointer is lifted before returning, so that a press does not carry over into
    // the next case.
    const auto grabs = [&](const std::string& more, const std::string& beside = "",
                           const std::string& others = "") {
        play(listed({aTrack("Straight", ""), aThing(more, beside), others}));
        press({0, 0, 0});
        const bool isGrabbed = thing().IsHeld();
        EXPECT_EQ(KickStarter::playerInteraction()->IsMouseOverHotspot(), isGrabbed)
            << "a tap on an object that can't be grabbed makes the character walk there";
        lift();
        return isGrabbed;
    };
    // The plain object is the control: it shows that the later refusals come from the added
    // setting. In turn these are being off, a camera other than the active one, a boundary with
    // nobody in it, and a usable hotspot on the same object.
    EXPECT_TRUE(grabs(""));
    EXPECT_FALSE(grabs(R"("isOn": false)"));
    EXPECT_FALSE(
        grabs(R"("limitToCamera": "Near")", "",
              R"({"name": "Near", "components": [{"class": "Camera", "enabled": false}, {"class": "_Camera"}]})"));
    EXPECT_FALSE(grabs(R"("interactiveBoundary": "Zone")", "",
                       R"({"name": "Zone", "components": [{"class": "InteractiveBoundary"}]})"));
    EXPECT_FALSE(grabs("", R"({"class": "Hotspot", "provideUseInteraction": true, "useButtons": [{}]})"));
}

TEST_F(Dragging, TurningItOffReleasesItAndIsSaved) {
    play(listed({aTrack("Straight", ""), aThing()}));
    press({0, 0, 0});
    thing().object().send("TurnOff");
    EXPECT_FALSE(KickStarter::playerInput()->IsDragObjectHeld());
    const std::string saved = thing().get<RememberMoveable>()->SaveData();
    // It is turned on again first, so that only the loaded data can account for its being off.
    thing().object().send("TurnOn");
    thing().get<RememberMoveable>()->LoadData(saved);
    EXPECT_FALSE(thing().IsOn());
}

// ---- Interruptions and saves

TEST_F(Dragging, PauseOrCutsceneReleasesTheObject) {
    // isPlayed tells whether the drop list runs during the interruption. A pause or a cutscene
    // holds it back until it is over, while switched-off input lets it run at once.
    const struct {
        const char* what;
        std::function<void(bool)> take;
        bool isPlayed;
    } cases[] = {
        {"a pause", [](bool on) { KickStarter::stateHandler().setEnforcePauseMode(on); }, false},
        {"a cutscene", [](bool on) { KickStarter::stateHandler().setEnforceCutsceneMode(on); }, false},
        {"no input", [](bool on) { KickStarter::stateHandler().SetInputSystem(!on); }, true},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        play(listed({aTrack("Straight", listed({byPointer, R"("maxDistance": 4)"}), toTheRight),
                     aThing(R"("interactionOnDrop": "Snapped")")}));
        press({-2, 0, 0});
        slide({0, 0, 0});
        ASSERT_TRUE(thing().IsHeld());
        one.take(true);
        game->frames(20);
        EXPECT_FALSE(thing().IsHeld());
        EXPECT_EQ(times("it snaps"), one.isPlayed);
        const float place = thing().trackValue;
        game->frames(60);
        EXPECT_NEAR(thing().trackValue, place, 0.01f) << "it stays where it was let go";
        // In the first two cases the delayed list runs now, raising the count from 0 to 1. In the
        // third it has already run and must not run again.
        one.take(false);
        game->frames(5);
        EXPECT_EQ(times("it snaps"), 1);
    }
}

TEST_F(Dragging, SnapActionsRunAfterLoadingASaveMidSnap) {
    // The snap point at 0.75 lies at x = -2 + 0.75 * 4 = 1. The release near 0.7 leaves a short
    // way to go, and the save is made before the object gets there.
    const std::string bench = listed(
        {aTrack("Straight",
                listed({byPointer, R"("maxDistance": 4, "doSnapping": true, "snapSpeed": 20, "allTrackSnapData": [
            {"id": 6, "positionAlong": 0.75, "cutsceneOnSnap": "Snapped"}])"}),
                toTheRight),
         aThing()});
    play(bench);
    press({-2, 0, 0});
    slide({0.7f, 0, 0});
    lift();
    EXPECT_EQ(times("it snaps"), 0);
    const std::string saved = thing().get<RememberMoveable>()->SaveData();
    play(bench);
    thing().get<RememberMoveable>()->LoadData(saved);
    game->frames(200);
    expectNear(thing().transform().position(), {1, 0, 0}, 0.001f);
    // Exactly one run: the list must neither be lost with the old scene nor be started by both the
    // load and the arrival.
    EXPECT_EQ(times("it snaps"), 1);
}

TEST_F(Dragging, LoadingCompletesAnAutomaticMove) {
    // The hinge goal of 2.25 is two full turns and a quarter. Its angle is the same as at 0.25, so
    // the saved data has to carry the number of turns as well.
    const struct {
        std::string track;
        float goal;
    } cases[] = {{aTrack("Straight", ""), 1},
                 {aTrack("Hinge", R"("doLoop": true, "limitRevolutions": true, "maxRevolutions": 3)"), 2.25f}};
    for (const auto& [track, goal] : cases) {
        const std::string bench = listed({track, aThing()});
        play(bench);
        thing().AutoMoveAlongTrack(goal, 50, true);
        game->frames(10);
        const std::string saved = thing().get<RememberMoveable>()->SaveData();
        // Makes sure that the save was made in mid-move; otherwise the load would have nothing to
        // complete.
        EXPECT_TRUE(thing().IsAutoMoving());
        play(bench);
        thing().get<RememberMoveable>()->LoadData(saved);
        // Ten frames were too few for the move before, so arriving within five means that loading
        // puts the object at its goal instead of resuming the move.
        game->frames(5);
        EXPECT_NEAR(thing().GetPositionAlong(), goal, 0.001f);
    }
}

TEST_F(Dragging, DisabledObjectStaysOffWhenTheCameraChanges) {
    // The object starts off and is also limited to a camera. Switching to that camera lifts the
    // limit but must not turn the object on.
    play(listed({aTrack("Straight", ""), R"({"name": "Near", "components": [{"class": "Camera", "enabled": false},
        {"class": "_Camera"}]}, {"name": "Thing", "components": [{"class": "BoxCollider"}, {"class": "Moveable_Drag",
        "track": "Track", "limitToCamera": "Near"}, {"class": "RememberMoveable", "constantID": 2,
        "startState": "Off"}]})"}));
    KickStarter::mainCamera()->SetGameCamera(Engine::Scenes::findObject("Near")->get<_Camera>());
    game->frames(5);
    EXPECT_FALSE(thing().IsOn());
    const std::string saved = thing().get<RememberMoveable>()->SaveData();
    thing().TurnOn();
    EXPECT_TRUE(thing().IsOn());
    thing().get<RememberMoveable>()->LoadData(saved);
    EXPECT_FALSE(thing().IsOn());
}

TEST_F(Dragging, ActionDoesNotWaitForADeactivatedObject) {
    play(listed({aTrack("Straight", R"("maxDistance": 4)", toTheRight), aThing("", body),
                 R"({"name": "List", "components": [{"class": "Cutscene", "actions": [
                {"class": "ActionTrackSet", "dragObject": "Thing", "positionAlong": 1, "speed": 100, "willWait": true},
                {"class": "ActionComment", "commentText": "there"}]}]})"}));
    Engine::Scenes::findObject("List")->get<Cutscene>()->Interact();
    game->frames(20);
    EXPECT_EQ(times("there"), 0);
    // An inactive object makes no more progress along its track, so a list that kept waiting for
    // it would never reach the comment.
    thing().object().setActive(false);
    game->frames(5);
    EXPECT_EQ(times("there"), 1);
}

TEST_F(Dragging, SnapsOnLongTracks) {
    // Runs once without a body and once with one, as both must land on the snap point. Halfway
    // along 100 units is y = 50, and the tolerance of 0.01 is a ten-thousandth of the track. At
    // this speed a step could easily carry the object past it.
    for (const std::string& beside : {std::string(), body}) {
        play(listed({aTrack("Straight", R"("maxDistance": 100, "allTrackSnapData": [
                {"id": 6, "positionAlong": 0.5, "cutsceneOnSnap": "Snapped"}])"),
                     aThing("", beside)}));
        track().GetSnapData(6)->MoveTo(thing(), 20000);
        game->frames(600);
        EXPECT_NEAR(thing().transform().position().y, 50, 0.01f);
        EXPECT_EQ(times("it snaps"), 1);
    }
}

TEST_F(Dragging, ValveKeepsTurnsMadeByAnActionWhileHeld) {
    play(
        listed({aTrack("Hinge",
                       listed({byPointer,
                               R"("doLoop": true, "limitRevolutions": true, "maxRevolutions": 2, "radius": 0.5)"})),
                aThing()}));
    // The pointer rests at angle 0, which fits 0, 1 or 2 turns alike. After the action has turned
    // the valve to 1.9, the hand pulls it to the nearest of these, 2, and not back to the 0 where
    // the grip began.
    press({0.4f, 0, 0});
    thing().AutoMoveAlongTrack(1.9f, 2000, false);
    game->frames(200);
    EXPECT_TRUE(thing().IsHeld());
    EXPECT_NEAR(thing().GetPositionAlong(), 2, 0.02f);
}

TEST_F(Dragging, LoadingStopsAFlyingObject) {
    play(lampOnATable);
    Engine::SceneObject& lamp = *Engine::Scenes::findObject("Lamp");
    const std::string saved = lamp.get<RememberMoveable>()->SaveData();
    // The position alone would not be enough: with its speed kept, the lamp would fly off again
    // during the 60 frames after the load.
    lamp.get<Engine::RigidBody>()->velocity = {5, 5, 0};
    game->frames(10);
    lamp.get<RememberMoveable>()->LoadData(saved);
    game->frames(60);
    expectNear(lamp.transform().position(), {0, 0, 0}, 0.1f);
}
