#include "Silence.h"
#include "engine/bodies/RigidBody.h"
#include "engine/input/Input.h"
#include "engine/picture/Camera.h"
#include "engine/sound/AudioSource.h"
#include "vekworks/VekGame.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actions/TrackActions.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/moveable/DragTracks.h"
#include "vekworks/moveable/Moveable_PickUp.h"
#include "vekworks/save/remember/RememberScenery.h"

using namespace Vek;
using Engine::Vector2;
using Engine::Vector3;
using Phase = Engine::Touch::Phase;

namespace {

const std::string body = R"(, {"class": "RigidBody", "drag": 4})";

/// A bench before the camera, ten units high on the screen, where somebody plays by finger.
struct Dragging : testing::Test {
    static std::string aTrack(const std::string& kind, const std::string& more, const std::string& place = "") {
        return R"({"name": "Track")" + place + R"(, "components": [{"class": "DragTrack_)" + kind + R"(")" + more +
               R"(}, {"class": "RememberTrack", "constantID": 1}]})";
    }
    /// On "Track", one unit large.
    static std::string aThing(const std::string& more = "", const std::string& beside = "",
                              const std::string& place = "") {
        return R"({"name": "Thing")" + place + R"(, "components": [{"class": "BoxCollider"})" + beside +
               R"(, {"class": "Moveable_Drag", "track": "Track")" + more +
               R"(}, {"class": "RememberMoveable", "constantID": 2}]})";
    }
    void play(const std::string& objects, const std::string& inputMethod = "TouchScreen") {
        game.reset();
        game = std::make_unique<VekGame>(
            TestGame::Content{
                {"game.json", R"({"layers": ["Default", "Ignore Raycast", "Hotspot"]})"},
                {"DragCollider.json",
                 R"({"class": "Template", "object": {"name": "End", "components": [{"class": "BoxCollider", "size": [1, 1, 0.1]}]}})"},
                {"click.wav", silence(60)},
                {"input/buttons.json", R"({"class": "InputMaps", "maps": [{"controller": "Keyboard", "bindings": [
                    {"action": "InteractionA", "input": "e"}, {"action": "CursorHorizontal", "input": "right"}]}]})"},
                {"scenes/Room.json",
                 R"({"objects": [{"name": "Engine", "components": [{"class": "KickStarter"}, {"class": "MultiSceneChecker"},
                    {"class": "SceneSettings"}, {"class": "EventManager"}, {"class": "PlayerInput"}, {"class": "PlayerInteraction"},
                    {"class": "ActionListManager"}, {"class": "LocalVariables"}]},
                    {"name": "Camera", "tag": "MainCamera", "position": [0, 0, -10], "components": [
                        {"class": "Camera", "orthographic": true, "orthographicSize": 5}, {"class": "MainCamera", "fadeTexture": "curtain"}]},
                    {"name": "Snapped", "components": [{"class": "Cutscene", "actionListType": "RunInBackground",
                        "actions": [{"class": "ActionComment", "commentText": "it snaps"}]}]},
                    {"name": "Moved", "components": [{"class": "Cutscene", "actionListType": "RunInBackground",
                        "actions": [{"class": "ActionComment", "commentText": "it moves"}]}]}, )" +
                     objects + "]}"}},
            R"(, "inputMethod": ")" + inputMethod +
                R"(", "movementMethod": "PointAndClick", "actionCommentLogging": "Always")");
        game->open("Room");
        game->frames(10);
    }

    static Moveable_Drag& thing() { return *Engine::Scenes::findObject("Thing")->get<Moveable_Drag>(); }
    static DragTrack& track() { return *Engine::Scenes::findObject("Track")->get<DragTrack>(); }
    static Vector2 onScreen(Vector3 place) { return Vector2(KickStarter::CameraMain()->worldToScreen(place)); }
    void touch(Phase phase, Vector3 place) {
        finger = place;
        Engine::Input::feedTouch(0, phase, onScreen(place));
        game->frames();
    }
    void press(Vector3 place) {
        touch(Phase::Began, place);
        game->frames(4);
    }
    void slide(Vector3 to, int frames = 30) {
        for (int i = 1; i <= frames; ++i)
            touch(Phase::Moved, Engine::lerp(finger, to, 1.0f / float(frames - i + 1)));
        game->frames(20);
    }
    void lift() {
        touch(Phase::Ended, finger);
        game->frames(2);
    }
    int times(const std::string& words) const { return int(std::ranges::count(game->messages, words)); }
    static void expectNear(Vector3 seen, Vector3 expected, float by = 0.05f) {
        EXPECT_LT(glm::distance(seen, expected), by) << seen.x << " " << seen.y << " " << seen.z;
    }

    std::unique_ptr<VekGame> game;
    Vector3 finger{0};
};

const std::string byPointer = R"(, "dragMovementCalculation": "CursorPosition")";
const std::string toTheRight = R"(, "position": [-2, 0, 0], "rotation": [0, 0, -90])";

}

// ---- Dragging along tracks

TEST_F(Dragging, AThingStaysBelowTheFingerAsFarAsItsTrackGoes) {
    for (const std::string& beside : {std::string(), body}) {
        SCOPED_TRACE(beside.empty() ? "without a body" : "with a body");
        play(aTrack("Straight", byPointer + R"(, "maxDistance": 4)", toTheRight) + ", " +
             aThing(R"(, "interactionOnMove": "Moved")", beside));
        expectNear(thing().transform().position(), {-2, 0, 0});
        press({-1.7f, 0.2f, 0});
        EXPECT_TRUE(thing().IsHeld());
        EXPECT_EQ(times("it moves"), 0);
        slide({-0.7f, 3, 0});
        expectNear(thing().transform().position(), {-1, 0, 0});
        EXPECT_EQ(times("it moves"), 1);
        slide({9, 0, 0});
        expectNear(thing().transform().position(), {2, 0, 0});
        lift();
        EXPECT_FALSE(thing().IsHeld());
        game->frames(30);
        EXPECT_NEAR(thing().GetPositionAlong(), 1, 0.01f);
        EXPECT_EQ(times("it moves"), 1);
    }
}

TEST_F(Dragging, AMouseAndKeysDragToo) {
    const std::string bench =
        aTrack("Straight", byPointer + R"(, "maxDistance": 4)", R"(, "rotation": [0, 0, -90])") + ", " + aThing();
    play(bench, "MouseAndKeyboard");
    Engine::Input::feedMouse(onScreen({0, 0, 0}));
    Engine::Input::feedMouseButton(0, true);
    game->frames(10);
    Engine::Input::feedMouse(onScreen({1, 0, 0}));
    game->frames(20);
    expectNear(thing().transform().position(), {1, 0, 0});
    Engine::Input::feedMouseButton(0, false);
    game->frames(3);
    EXPECT_FALSE(thing().IsHeld());

    play(bench, "KeyboardOrController");  // its cursor begins in the middle
    Engine::Input::feedKey("e", true);
    game->frames(10);
    EXPECT_TRUE(thing().IsHeld());
    Engine::Input::feedKey("right", true);
    game->frames(20);
    EXPECT_GT(thing().transform().position().x, 1);
    Engine::Input::feedKey("right", false);
    Engine::Input::feedKey("e", false);
    game->frames(3);
    EXPECT_FALSE(thing().IsHeld());
}

TEST_F(Dragging, APushTakesItAsFarAsItsWeightAndTheTrackLet) {
    float light = 0;
    for (const char* mass : {"1", "4"}) {
        play(aTrack("Straight", R"(, "maxDistance": 100)", toTheRight) + ", " +
             aThing(std::string(R"(, "simulatedMass": )") + mass));
        press({-2, 0, 0});
        slide({-1, 3, 0}, 10);
        const float way = thing().transform().position().x + 2;
        EXPECT_GT(way, 0.1f);
        if (light > 0) {
            EXPECT_NEAR(way, light / 4, light / 10);
        }
        light = way;
    }
}

TEST_F(Dragging, AValveCountsItsTurnsAndStopsAtTheLast) {
    for (const std::string& beside : {std::string(), body}) {
        SCOPED_TRACE(beside.empty() ? "without a body" : "with a body");
        play(aTrack(
                 "Hinge",
                 byPointer + R"(, "doLoop": true, "limitRevolutions": true, "maxRevolutions": 2, "radius": 0.5)") +
             ", " + aThing("", beside));
        const auto turn = [&](float turns) {
            const float from = std::atan2(finger.y, finger.x);
            const int steps = int(std::abs(turns) * 60);
            for (int i = 1; i <= steps; ++i) {
                const float angle = from + turns * 6.2831853f * float(i) / float(steps);
                touch(Phase::Moved, {0.4f * std::cos(angle), 0.4f * std::sin(angle), 0});
            }
            game->frames(10);
        };
        press({0.4f, 0, 0});
        turn(1.25f);
        EXPECT_EQ(thing().revolutions, 1);
        EXPECT_NEAR(thing().GetPositionAlong(), 1.25f, 0.03f);
        EXPECT_NEAR(thing().transform().euler().z, 90, 10);
        turn(2);
        EXPECT_NEAR(thing().GetPositionAlong(), 2, 0.01f);
        turn(-3);
        EXPECT_NEAR(thing().GetPositionAlong(), 0, 0.01f);
    }
}

TEST_F(Dragging, EveryTrackTakesItsThingAlong) {
    const struct {
        const char* kind;
        const char* more;
        Vector3 half;  // where the thing is halfway, and its turn
        Vector3 turn;
    } tracks[]{
        {"Straight", R"(, "maxDistance": 3)", {0, 1.5f, 0}, {0, 0, 0}},
        {"Straight",
         R"(, "maxDistance": 3, "rotationType": "Screw", "screwThread": 0.5)",
         {0, 1.5f, 0},
         {0, 90, 0}},
        {"Straight", R"(, "maxDistance": 3.1415927, "rotationType": "Roll")", {0, 1.5708f, 0}, {180, 0, 0}},
        {"Straight", R"(, "maxDistance": 0)", {0, 0, 0}, {0, 0, 0}},
        {"Curved", R"(, "maxAngle": 180, "radius": 2)", {0, 2, 0}, {0, 0, 90}},
        {"Curved", R"(, "doLoop": true, "radius": 2)", {-2, 0, 0}, {0, 0, 180}},
        {"Hinge", R"(, "maxAngle": 90)", {0, 0, 0}, {0, 0, 45}},
    };
    for (const auto& one : tracks) {
        SCOPED_TRACE(std::string(one.kind) + one.more);
        play(aTrack(one.kind, one.more) + ", " + aThing());
        thing().AutoMoveAlongTrack(0.5f, 200, true);
        EXPECT_EQ(thing().IsAutoMoving(), true);
        game->frames(400);
        EXPECT_FALSE(thing().IsAutoMoving());
        expectNear(thing().transform().position(), one.half, 0.01f);
        EXPECT_GT(std::abs(glm::dot(thing().transform().rotation(), Engine::rotationOf(one.turn))), 0.9999f);
        thing().AutoMoveAlongTrack(1, 0, true);
        EXPECT_FALSE(thing().IsAutoMoving()) << "at once";
        game->frames(2);
        EXPECT_NEAR(thing().trackValue, track().Length() > 0 && !track().Loops() ? 1 : 0, 0.001f);
    }
}

TEST_F(Dragging, WithoutATrackItIsMovedAndTurnedAbout) {
    const std::string track = aTrack("Straight", "") + ", ";
    const std::string lists = R"(, "interactionOnMove": "Moved", "interactionOnDrop": "Snapped")";
    for (const std::string& beside :
         {std::string(), std::string(R"(, {"class": "RigidBody", "useGravity": false})")}) {
        SCOPED_TRACE(beside.empty() ? "without a body" : "with a body");
        play(track + aThing(R"(, "dragMode": "MoveAlongPlane")" + lists, beside));
        press({0.2f, 0.2f, 0});
        EXPECT_EQ(times("it moves"), 1);
        slide({2, -1, 0});
        expectNear(thing().transform().position(), {1.8f, -1.2f, 0});
        EXPECT_EQ(times("it snaps"), 0);
        lift();
        EXPECT_EQ(times("it snaps"), 1);

        play(
            track + R"({"name": "Slope", "rotation": [45, 0, 0]}, )" +
            aThing(R"(, "dragMode": "MoveAlongPlane", "alignMovement": "AlignToPlane", "plane": "Slope")", beside));
        press({0, 0, 0});
        slide({2, 2, 0});
        expectNear(thing().transform().position(), {2, 2, -2});

        play(track + aThing(R"(, "dragMode": "RotateOnly")", beside));
        press({0, 0, -0.5f});
        slide({1, 0, -0.5f});
        const Vector3 front = thing().transform().rotation() * Vector3(0, 0, -1);
        EXPECT_GT(front.x, 0.1f);
        EXPECT_NEAR(front.y, 0, 0.01f);
        expectNear(thing().transform().position(), {0, 0, 0}, 0.01f);
    }
}

// ---- Regions

TEST_F(Dragging, ItSnapsOnceAndIsWhereItWasAfterLoading) {
    const std::string bench =
        aTrack("Straight", byPointer + R"(, "maxDistance": 4, "doSnapping": true, "allTrackSnapData": [
            {"id": 5, "positionAlong": 0, "cutsceneOnSnap": "Snapped"},
            {"id": 6, "positionAlong": 0.75, "cutsceneOnSnap": "Snapped", "soundOnEnter": "click"}])",
               toTheRight) +
        ", " + aThing();
    play(bench);
    int snaps = 0;
    const int listener = EventManager::OnDraggableSnap.add(
        [&](DragBase*, DragTrack* on, TrackSnapData* region) { snaps += on == &track() && region->id == 6; });
    const auto countSounds = [] { return Engine::Scenes::findAll<Engine::AudioSource>().size(); };
    game->frames(60);
    EXPECT_EQ(times("it snaps"), 0) << "it begins there";
    press({-2, 0, 0});
    slide({0.7f, 0, 0});
    EXPECT_EQ(thing().regionID, 6);
    EXPECT_EQ(countSounds(), 1);
    EXPECT_EQ(times("it snaps"), 0) << "it is still held";
    lift();
    game->frames(60);
    expectNear(thing().transform().position(), {1, 0, 0}, 0.001f);
    press({1, 0, 0});
    lift();
    game->frames(60);
    EXPECT_EQ(times("it snaps"), 1);
    EXPECT_EQ(snaps, 1);

    const std::string saved = thing().get<RememberMoveable>()->SaveData();
    play(bench);
    thing().get<RememberMoveable>()->LoadData(saved);
    game->frames(60);
    expectNear(thing().transform().position(), {1, 0, 0}, 0.001f);
    EXPECT_EQ(thing().regionID, 6);
    EXPECT_EQ(times("it snaps"), 0);
    EXPECT_EQ(countSounds(), 0);
    EventManager::OnDraggableSnap.remove(listener);
}

TEST_F(Dragging, RegionsDrawInWhatIsNearThem) {
    play(aTrack("Straight", R"(, "maxDistance": 2, "allTrackSnapData": [{"id": 3, "positionAlong": 0.45},
            {"id": 1, "positionAlong": 0.52}, {"id": 2, "positionAlong": 0.9, "width": 0.02}])") +
         ", " + aThing());
    DragTrack& bench = track();
    thing().RestorePosition(0.5f, 0);
    bench.SnapToNearest(thing());
    game->frames(60);
    EXPECT_NEAR(thing().trackValue, 0.45f, 0.001f) << "the one that lies farthest back";

    EXPECT_TRUE(bench.IsWithinTrackRegion(0.9f, 2));
    EXPECT_FALSE(bench.IsWithinTrackRegion(0.93f, 2));
    EXPECT_FALSE(bench.IsWithinTrackRegion(0.9f, 7));
    EXPECT_EQ(bench.GetRegionPositionAlong(7), 0);
    EXPECT_NE(game->said("Could not find snap point with ID 7 on Track Track"), "");

    const auto region = ActionTrackRegion::CreateNew(&bench, 2, false);
    region->AssignValues(nullptr);
    region->Run();
    EXPECT_FALSE(bench.IsWithinTrackRegion(0.9f, 2));
    const std::string saved = bench.get<RememberTrack>()->SaveData();
    bench.GetSnapData(2)->setIsEnabled(true);
    bench.GetSnapData(3)->setIsEnabled(false);
    bench.get<RememberTrack>()->LoadData(saved);
    EXPECT_FALSE(bench.GetSnapData(2)->IsEnabled());
    EXPECT_TRUE(bench.GetSnapData(3)->IsEnabled());

    EXPECT_EQ(TrackSnapData(0, {0, 1, 2}).id, 3);
    EXPECT_EQ(TrackSnapData(0, {2, 1, 0}).id, 3);
    EXPECT_EQ(TrackSnapData(0, {1, 2}).id, 0);
}

TEST_F(Dragging, AThingGoesOnToTheTrackItIsDraggedTo) {
    for (const std::string& calculation : {std::string(), byPointer}) {
        SCOPED_TRACE(calculation.empty() ? "by force" : "by pointer");
        const auto regions = [](const char* to, const char* at) {
            return std::string(R"(, "allTrackSnapData": [{"positionAlong": )") + at +
                   R"(, "connections": [{"connectedTrack": ")" + to + R"("}]}])";
        };
        play(aTrack("Straight", calculation + R"(, "maxDistance": 2)" + regions("Up", "1"), toTheRight) +
             R"(, {"name": "Up", "components": [{"class": "DragTrack_Straight", "maxDistance": 2)" + calculation +
             regions("Track", "0") + "}]}, " + aThing());
        press({-2, 0, 0});
        slide({4, 0, 0}, 60);
        EXPECT_EQ(thing().track, &track());
        slide({4, 4, 0}, 60);
        EXPECT_EQ(thing().track->object().name(), "Up");
        expectNear(thing().transform().position(), {0, 2, 0}, 0.3f);
        EXPECT_TRUE(thing().IsHeld());
        slide({4, -4, 0}, 60);
        slide({-5, 0, 0}, 60);
        EXPECT_EQ(thing().track, &track());
        expectNear(thing().transform().position(), {-2, 0, 0}, 0.3f);
    }
}

// ---- Lists

TEST_F(Dragging, ListsMoveThingsAndAskWhereTheyAre) {
    play(aTrack("Straight", R"(, "maxDistance": 4, "allTrackSnapData": [{"positionAlong": 1}])", toTheRight) +
         ", " + aThing("", body) +
         R"(, {"name": "Other", "position": [0, 2, 0], "components": [{"class": "DragTrack_Straight"}]},
            {"name": "List", "components": [{"class": "Cutscene", "actions": [
                {"class": "ActionTrackSet", "dragObject": "Thing", "positionAlong": 1, "speed": 100, "willWait": true},
                {"class": "ActionComment", "commentText": "there"}]}]},
            {"name": "Post", "position": [0.5, 0, 0], "components": [{"class": "BoxCollider"}]},
            {"name": "Wall", "position": [1.6, 0, 0], "components": [{"class": "BoxCollider"}, {"class": "RigidBody", "frozen": true}]})");
    const auto holds = [&](const std::shared_ptr<ActionTrackCheck>& check) {
        check->AssignValues(nullptr);
        return check->CheckCondition();
    };
    const auto at = [&](float position, IntCondition condition) {
        return holds(ActionTrackCheck::CreateNew(&thing(), position, condition, 0.05f));
    };
    thing().RestorePosition(0.53f, 0);
    EXPECT_TRUE(at(0.5f, IntCondition::EqualTo));
    EXPECT_FALSE(at(0.5f, IntCondition::NotEqualTo));
    EXPECT_TRUE(at(0.4f, IntCondition::NotEqualTo));
    EXPECT_TRUE(at(0.5f, IntCondition::MoreThan));
    EXPECT_FALSE(at(0.5f, IntCondition::LessThan));
    EXPECT_FALSE(holds(ActionTrackCheck::CreateNew(&thing(), 0)));
    auto onOther = ActionTrackCheck::CreateNew(&thing(), 0.5f, IntCondition::EqualTo, 0.05f);
    onOther->dragTrack = Engine::Scenes::findObject("Other")->get<DragTrack>();
    EXPECT_FALSE(holds(onOther));

    auto& list = *Engine::Scenes::findObject("List")->get<Cutscene>();
    thing().RestorePosition(0, 0);
    list.Interact();
    game->frames(30);
    EXPECT_EQ(times("there"), 0);
    game->frames(300);
    EXPECT_EQ(times("there"), 1) << "the wall keeps it from its end, which ends its move";
    EXPECT_NEAR(thing().transform().position().x, 0.6f, 0.1f);

    Engine::destroy(Engine::Scenes::findObject("Wall"));
    thing().RestorePosition(0, 0);
    const auto careful = ActionTrackSet::CreateNew(&thing(), 1, 200, true, true, 1);
    careful->AssignValues(nullptr);
    careful->Run();
    game->frames(200);
    EXPECT_FALSE(thing().IsAutoMoving());
    EXPECT_NEAR(thing().transform().position().x, -0.55f, 0.1f) << "the post stops only who looks where it goes";

    thing().RestorePosition(0, 0);
    list.Interact();
    game->frames(30);
    list.SkipRest();
    game->frames(2);
    EXPECT_TRUE(holds(ActionTrackCheck::CreateNew(&thing(), 0)))
        << "a list that is skipped ends where it would have";
}

// ---- Carrying

TEST_F(Dragging, ALampIsCarriedThrownAndDropped) {
    const std::string lamp = R"({"name": "Lamp", "components": [{"class": "SphereCollider"}, {"class": "RigidBody"},
        {"class": "Moveable_PickUp"}, {"class": "RememberMoveable", "constantID": 2}]},
        {"name": "Table", "position": [0, -1, 0], "components": [{"class": "BoxCollider", "size": [3, 1, 3]}]})";
    play(lamp);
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
    expectNear(object.transform().position(), {-2.2f, 3, 0}, 0.1f);
    lift();
    EXPECT_FALSE(isHeld());
    game->frames(10);
    EXPECT_LT(object.transform().position().y, 2.9f) << "it falls";

    play(lamp);
    int throws = 0;
    const int listener = EventManager::OnPickUpThrow.add([&](Moveable_PickUp*) { ++throws; });
    press({0, 0, 0});
    for (int i = 1; i <= 12; ++i) touch(Phase::Moved, {0.25f * float(i), 1, 0});
    lift();
    EXPECT_EQ(throws, 1);
    EventManager::OnPickUpThrow.remove(listener);
    EXPECT_GT(Engine::Scenes::findObject("Lamp")->get<Engine::RigidBody>()->velocity.x, 3) << "it flies on";

    play(lamp);
    press({0, 0, 0});
    EXPECT_TRUE(KickStarter::playerInput()->IsDragObjectHeld());
    KickStarter::CameraMain()->transform().setPosition({30, 0, -10});
    game->frames(2);
    EXPECT_FALSE(KickStarter::playerInput()->IsDragObjectHeld()) << "it has left the screen";
}

TEST_F(Dragging, AJointBreaksWhenTheLampIsStuck) {
    play(R"({"name": "Lamp", "components": [{"class": "SphereCollider"}, {"class": "RigidBody", "frozen": true},
        {"class": "Moveable_PickUp", "offScreenRelease": "DoNotRelease"}]})");
    press({0, 0, 0});
    EXPECT_TRUE(KickStarter::playerInput()->IsDragObjectHeld());
    slide({4, 0, 0});
    EXPECT_FALSE(KickStarter::playerInput()->IsDragObjectHeld());
    EXPECT_FALSE(Engine::Scenes::findObject("Lamp_Hand"));
}

// ---- What can be grabbed

TEST_F(Dragging, OnlyWhatIsOnAndWithinReachIsGrabbed) {
    const auto grabs = [&](const std::string& more, const std::string& beside = "",
                           const std::string& others = "") {
        play(aTrack("Straight", "") + ", " + aThing(more, beside) + others);
        press({0, 0, 0});
        const bool isGrabbed = thing().IsHeld();
        EXPECT_EQ(KickStarter::playerInteraction()->IsMouseOverHotspot(), isGrabbed)
            << "the figure goes to what can't be grabbed";
        lift();
        return isGrabbed;
    };
    EXPECT_TRUE(grabs(""));
    EXPECT_FALSE(grabs(R"(, "isOn": false)"));
    EXPECT_FALSE(grabs(
        R"(, "limitToCamera": "Near")", "",
        R"(, {"name": "Near", "components": [{"class": "Camera", "enabled": false}, {"class": "_Camera"}]})"));
    EXPECT_FALSE(grabs(R"(, "interactiveBoundary": "Zone")", "",
                       R"(, {"name": "Zone", "components": [{"class": "InteractiveBoundary"}]})"));
    EXPECT_FALSE(grabs("", R"(, {"class": "Hotspot", "provideUseInteraction": true, "useButtons": [{}]})"));

    play(aTrack("Straight", "") + ", " + aThing());
    press({0, 0, 0});
    thing().object().send("TurnOff");
    EXPECT_FALSE(KickStarter::playerInput()->IsDragObjectHeld());
    const std::string saved = thing().get<RememberMoveable>()->SaveData();
    thing().object().send("TurnOn");
    thing().get<RememberMoveable>()->LoadData(saved);
    EXPECT_FALSE(thing().IsOn());
}

// ---- Where two things meet

TEST_F(Dragging, AListOfARegionIsNotLostBySavingOnTheWayThere) {
    const std::string bench =
        aTrack("Straight", byPointer + R"(, "maxDistance": 4, "doSnapping": true, "snapSpeed": 20, "allTrackSnapData": [
            {"id": 6, "positionAlong": 0.75, "cutsceneOnSnap": "Snapped"}])",
               toTheRight) +
        ", " + aThing();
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
    EXPECT_EQ(times("it snaps"), 1);
}

TEST_F(Dragging, WhatAListHasSentOffIsThereAfterLoading) {
    for (const std::string kind : {"Straight", "Hinge"}) {
        const std::string bench =
            aTrack(kind, R"(, "doLoop": true, "limitRevolutions": true, "maxRevolutions": 3)") + ", " + aThing();
        play(bench);
        const float goal = kind == "Hinge" ? 2.25f : 1;
        thing().AutoMoveAlongTrack(goal, 50, true);
        game->frames(10);
        const std::string saved = thing().get<RememberMoveable>()->SaveData();
        EXPECT_TRUE(thing().IsAutoMoving());
        play(bench);
        thing().get<RememberMoveable>()->LoadData(saved);
        game->frames(5);
        EXPECT_NEAR(thing().GetPositionAlong(), goal, 0.001f);
    }
}

TEST_F(Dragging, WhatIsOffStaysOffWhateverTheCameraDoes) {
    play(aTrack("Straight", "") + R"(, {"name": "Near", "components": [{"class": "Camera", "enabled": false},
        {"class": "_Camera"}]}, {"name": "Thing", "components": [{"class": "BoxCollider"}, {"class": "Moveable_Drag",
        "track": "Track", "limitToCamera": "Near"}, {"class": "RememberMoveable", "constantID": 2, "startState": "Off"}]})");
    KickStarter::mainCamera()->SetGameCamera(Engine::Scenes::findObject("Near")->get<_Camera>());
    game->frames(5);
    EXPECT_FALSE(thing().IsOn());
    const std::string saved = thing().get<RememberMoveable>()->SaveData();
    thing().TurnOn();
    EXPECT_TRUE(thing().IsOn());
    thing().get<RememberMoveable>()->LoadData(saved);
    EXPECT_FALSE(thing().IsOn());
}

TEST_F(Dragging, NobodyWaitsForAThingThatIsGone) {
    play(aTrack("Straight", R"(, "maxDistance": 4)", toTheRight) + ", " + aThing("", body) +
         R"(, {"name": "List", "components": [{"class": "Cutscene", "actions": [
                {"class": "ActionTrackSet", "dragObject": "Thing", "positionAlong": 1, "speed": 100, "willWait": true},
                {"class": "ActionComment", "commentText": "there"}]}]})");
    Engine::Scenes::findObject("List")->get<Cutscene>()->Interact();
    game->frames(20);
    EXPECT_EQ(times("there"), 0);
    thing().object().setActive(false);
    game->frames(5);
    EXPECT_EQ(times("there"), 1);
}

TEST_F(Dragging, ALongTrackSnapsToo) {
    for (const std::string& beside : {std::string(), body}) {
        play(aTrack("Straight", R"(, "maxDistance": 100, "allTrackSnapData": [
                {"id": 6, "positionAlong": 0.5, "cutsceneOnSnap": "Snapped"}])") +
             ", " + aThing("", beside));
        track().GetSnapData(6)->MoveTo(thing(), 20000);
        game->frames(600);
        EXPECT_NEAR(thing().transform().position().y, 50, 0.01f);
        EXPECT_EQ(times("it snaps"), 1);
    }
}

TEST_F(Dragging, AValveGoesOnFromWhereAListHasTurnedIt) {
    play(aTrack("Hinge",
                byPointer + R"(, "doLoop": true, "limitRevolutions": true, "maxRevolutions": 2, "radius": 0.5)") +
         ", " + aThing());
    press({0.4f, 0, 0});
    thing().AutoMoveAlongTrack(1.9f, 2000, false);
    game->frames(200);
    EXPECT_TRUE(thing().IsHeld());
    EXPECT_NEAR(thing().GetPositionAlong(), 2, 0.02f);
}

TEST_F(Dragging, WhatFliesRestsAfterLoading) {
    play(R"({"name": "Lamp", "components": [{"class": "SphereCollider"}, {"class": "RigidBody"},
        {"class": "Moveable_PickUp"}, {"class": "RememberMoveable", "constantID": 2}]},
        {"name": "Table", "position": [0, -1, 0], "components": [{"class": "BoxCollider", "size": [3, 1, 3]}]})");
    Engine::SceneObject& lamp = *Engine::Scenes::findObject("Lamp");
    const std::string saved = lamp.get<RememberMoveable>()->SaveData();
    lamp.get<Engine::RigidBody>()->velocity = {5, 5, 0};
    game->frames(10);
    lamp.get<RememberMoveable>()->LoadData(saved);
    game->frames(60);
    expectNear(lamp.transform().position(), {0, 0, 0}, 0.1f);
}
