/*
 * Runs small complete games to check how a draggable object behaves on tracks and off them:
 * following a finger, mouse or keys, falling, pushing, sounding, snapping, changing tracks, being
 * moved by action lists and being restored from a save. Each fixture test builds a room from JSON
 * text with play, moves the simulated pointer while frames pass, and compares positions, track
 * values or logged messages with worked numbers. The lists named Moved and Snapped log a line when
 * they run, so counting those lines shows how often an event fired. Many tests repeat their steps
 * with and without a rigid body and expect the same numbers from both.
 */
#include "engine/input/Input.h"
#include "engine/sound/AudioSource.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actions/TrackActions.h"
#include "vekworks/moveable/Dragging.h"
#include "vekworks/save/remember/RememberScenery.h"
#include "vekworks/sound/Sound.h"

using namespace Vek;
using Engine::Vector2;
using Engine::Vector3;

// ---- Dragging along tracks

TEST_F(Dragging, ObjectFollowsTheTouchAlongItsTrack) {
    for (const std::string& beside : {std::string(), body}) {
        SCOPED_TRACE(beside.empty() ? "without a body" : "with a body");
        play(listed({aTrack("Straight", listed({byPointer, R"("maxDistance": 4)"}), toTheRight),
                     aThing(R"("interactionOnMove": "Moved")", beside)}));
        expectNear(thing().transform().position(), {-2, 0, 0});
        // The object starts at -2 and is taken 0.3 to the right of its middle. It keeps that
        // offset, so the finger at -0.7 puts it at -1. The finger's height doesn't count, as the
        // track is level.
        press({-1.7f, 0.2f, 0});
        EXPECT_TRUE(thing().IsHeld());
        // Taking hold isn't a move yet. The list runs at the first movement and once per drag, so
        // the count is still 1 after the second slide and the release.
        EXPECT_EQ(times("it moves"), 0);
        slide({-0.7f, 3, 0});
        expectNear(thing().transform().position(), {-1, 0, 0});
        EXPECT_EQ(times("it moves"), 1);
        // The finger goes far past the track's end at 2, which holds the object back.
        slide({9, 0, 0});
        expectNear(thing().transform().position(), {2, 0, 0});
        lift();
        EXPECT_FALSE(thing().IsHeld());
        game->frames(30);
        EXPECT_NEAR(thing().GetPositionAlong(), 1, 0.01f);
        EXPECT_EQ(times("it moves"), 1);
    }
}

TEST_F(Dragging, WorksByMouseAndByKeys) {
    // The track has no position here, so it starts at the origin and the object sits in the middle
    // of the screen.
    const std::string bench = listed(
        {aTrack("Straight", listed({byPointer, R"("maxDistance": 4)"}), R"("rotation": [0, 0, -90])"), aThing()});
    play(bench, "MouseAndKeyboard");
    Engine::Input::feedMouse(Finger::onScreen({0, 0, 0}));
    Engine::Input::feedMouseButton(0, true);
    // The button is held for some frames before the cursor moves, so that the object is taken at
    // the origin and dragged the full unit.
    game->frames(10);
    Engine::Input::feedMouse(Finger::onScreen({1, 0, 0}));
    game->frames(20);
    expectNear(thing().transform().position(), {1, 0, 0});
    Engine::Input::feedMouseButton(0, false);
    game->frames(3);
    EXPECT_FALSE(thing().IsHeld());

    play(bench, "KeyboardOrController");  // its cursor starts in the middle
    // The room's button map ties "e" to InteractionA and "right" to CursorHorizontal, so holding
    // both takes the object and drags it.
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

// Without byPointer the drag acts as a force, so the same slide moves a mass of 4 a quarter as far
// as a mass of 1. If the light object goes 0.8, the heavy one must go 0.2, give or take 0.08. The
// track is 100 long so that its end can't cut the way short.
TEST_F(Dragging, HeavierObjectsMoveLess) {
    float light = 0;
    for (const char* mass : {"1", "4"}) {
        play(listed({aTrack("Straight", R"("maxDistance": 100)", toTheRight),
                     aThing(filled(R"("simulatedMass": $1)", mass))}));
        press({-2, 0, 0});
        slide({-1, 3, 0}, 10);
        const float way = thing().transform().position().x + 2;
        EXPECT_GT(way, 0.1f);
        // In the first pass light is still 0 and there is nothing to compare with.
        if (light > 0) {
            EXPECT_NEAR(way, light / 4, light / 10);
        }
        light = way;
    }
}

TEST_F(Dragging, ValveCountsTurnsAndStopsAtItsLimit) {
    for (const std::string& beside : {std::string(), body}) {
        SCOPED_TRACE(beside.empty() ? "without a body" : "with a body");
        play(listed(
            {aTrack("Hinge",
                    listed({byPointer,
                            R"("doLoop": true, "limitRevolutions": true, "maxRevolutions": 2, "radius": 0.5)"})),
             aThing("", beside)}));
        // Moves the finger round the origin at a distance of 0.4, in 60 steps per turn or 6
        // degrees each; 1.25 turns take 75 steps. The steps must be small, because an angle alone
        // can't tell a large step forwards from a small one backwards. It starts at the angle of
        // the last press, so successive calls join up, and a negative number turns back.
        const auto turn = [&](float turns) {
            const float from = std::atan2(pressed.y, pressed.x);
            const int steps = int(std::abs(turns) * 60);
            for (int i = 1; i <= steps; ++i) {
                const float angle = from + turns * 6.2831853f * float(i) / float(steps);
                press({0.4f * std::cos(angle), 0.4f * std::sin(angle), 0}, 1);
            }
            game->frames(10);
        };
        press({0.4f, 0, 0});
        turn(1.25f);
        // One of the 1.25 turns is complete, and the quarter left over is the rotation of 90
        // degrees. The position along this track is counted in turns.
        EXPECT_EQ(thing().revolutions, 1);
        EXPECT_NEAR(thing().GetPositionAlong(), 1.25f, 0.03f);
        EXPECT_NEAR(thing().transform().euler().z, 90, 10);
        // From 1.25, two more turns would give 3.25, but the limit is 2. Three turns back from
        // there would give -1, and the valve stops at 0.
        turn(2);
        EXPECT_NEAR(thing().GetPositionAlong(), 2, 0.01f);
        turn(-3);
        EXPECT_NEAR(thing().GetPositionAlong(), 0, 0.01f);
    }
}

TEST_F(Dragging, EachTrackTypeMovesItsObject) {
    // The curves have a radius of 2 and start at (2, 0), so half of 180 degrees is at (0, 2) and
    // half of a full circle at (-2, 0). The rolling object covers half of pi, which is half the
    // circumference of a circle of radius 0.5, and so turns by 180 degrees. A hinge turns its
    // object on the spot.
    const struct {
        const char* kind;
        const char* more;
        Vector3 half;  // the position and rotation halfway
        Vector3 turn;
    } tracks[]{
        {"Straight", R"("maxDistance": 3)", {0, 1.5f, 0}, {0, 0, 0}},
        {"Straight", R"("maxDistance": 3, "rotationType": "Screw", "screwThread": 0.5)", {0, 1.5f, 0}, {0, 90, 0}},
        {"Straight", R"("maxDistance": 3.1415927, "rotationType": "Roll")", {0, 1.5708f, 0}, {180, 0, 0}},
        {"Straight", R"("maxDistance": 0)", {0, 0, 0}, {0, 0, 0}},
        {"Curved", R"("maxAngle": 180, "radius": 2)", {0, 2, 0}, {0, 0, 90}},
        {"Curved", R"("doLoop": true, "radius": 2)", {-2, 0, 0}, {0, 0, 180}},
        {"Hinge", R"("maxAngle": 90)", {0, 0, 0}, {0, 0, 45}},
    };
    for (const auto& one : tracks) {
        SCOPED_TRACE(std::string(one.kind) + one.more);
        play(listed({aTrack(one.kind, one.more), aThing()}));
        thing().AutoMoveAlongTrack(0.5f, 200, true);
        EXPECT_EQ(thing().IsAutoMoving(), true);
        game->frames(400);
        EXPECT_FALSE(thing().IsAutoMoving());
        expectNear(thing().transform().position(), one.half, 0.01f);
        // A quaternion and its negative are the same rotation, so the sign of the dot product is
        // dropped.
        EXPECT_GT(std::abs(glm::dot(thing().transform().rotation(), Engine::rotationOf(one.turn))), 0.9999f);
        // A speed of 0 completes the move within the call, before another frame passes.
        thing().AutoMoveAlongTrack(1, 0, true);
        EXPECT_FALSE(thing().IsAutoMoving()) << "at once";
        game->frames(2);
        // On a loop the end is the same place as the start, and a track without length has just
        // one place, so both report 0 instead of 1.
        EXPECT_NEAR(thing().trackValue, track().Length() > 0 && !track().Loops() ? 1 : 0, 0.001f);
    }
}

TEST_F(Dragging, OptionsChangeHowItFollowsTheFinger) {
    // The track goes from -2 to 2 and the object starts halfway, at 0, although its own place is
    // (0.5, 1). That place counts only with retainOriginalTransform or without setOnStart: the
    // same drag of 1 then ends at 1.5, and the former also keeps the height of 1.
    const struct {
        const char* what;
        std::string track;
        const char* thing;
        Vector3 drag, end;  // from the middle of the track, which goes to the right
    } cases[] = {
        {"follows", byPointer, "", {1, 0, 0}, {1, 0, 0}},
        {"only backwards", byPointer, R"("dragTrackDirection": "BackwardOnly")", {1, 0, 0}, {0, 0, 0}},
        {"only forwards", byPointer, R"("dragTrackDirection": "ForwardOnly")", {-1, 0, 0}, {0, 0, 0}},
        {"at most one metre per second", byPointer, R"("maxSpeed": 20)", {1.8f, 0, 0}, {0.82f, 0, 0}},
        {"by force, half a metre", "", "", {1, 0, 0}, {0.58f, 0, 0}},
        {"the other way", "", R"("invertInput": true)", {1, 0, 0}, {-0.58f, 0, 0}},
        {"beside the track", byPointer, R"("retainOriginalTransform": true)", {1, 0, 0}, {1.5f, 1, 0}},
        {"from where it is", byPointer, R"("setOnStart": false)", {1, 0, 0}, {1.5f, 0, 0}},
        {"a screw can be pulled", listed({byPointer, R"("rotationType": "Screw")"}), "", {0, 0.4f, 0}, {0, 0, 0}},
        {"a screw must be turned",
         listed({byPointer, R"("rotationType": "Screw", "dragMustScrew": true)"}),
         "",
         {0, 0.4f, 0},
         {0.19f, 0, 0}},
        {"its body isn't used", byPointer, R"("moveWithRigidbody": false)", {1, 0, 0}, {1, 0, 0}},
    };
    for (const auto& one : cases)
        for (const std::string beside : {"", R"({"class": "RigidBody"})"}) {
            SCOPED_TRACE(std::string(one.what) + (beside.empty() ? ", without a body" : ", with a body"));
            play(listed({aTrack("Straight", listed({R"("maxDistance": 4)", one.track}), toTheRight),
                         aThing(listed({R"("trackValueOnStart": 0.5)", one.thing}), beside,
                                R"("position": [0.5, 1, 0])")}));
            game->frames(120);  // gravity doesn't pull it off the track
            // Pressing the object's own middle leaves no offset, so its way can be compared
            // directly with the finger's.
            press(thing().transform().position());
            // A slide lasts 30 frames and then waits 20. At 60 frames per second and one metre per
            // second that allows about 0.83, which is why the case with maxSpeed ends near 0.82
            // and not at 1.8.
            slide(pressed + one.drag);
            expectNear(thing().transform().position(), one.end, 0.03f);
        }
}

TEST_F(Dragging, FallsAlongItsTrackAndRebounds) {
    for (const std::string beside : {"", R"({"class": "RigidBody"})"})
        for (const bool isElastic : {false, true}) {
            SCOPED_TRACE((beside.empty() ? "without a body" : "with a body") +
                         std::string(isElastic ? ", elastic" : ""));
            // The track points upwards and the object starts at its upper end, value 1, so gravity
            // takes it down to 0.
            play(listed({aTrack("Straight", filled(R"("maxDistance": 4, "colliderMaterial": {"bounce": $1})",
                                                   isElastic ? "0.8" : "0")),
                         aThing(R"("trackValueOnStart": 1, "applyGravity": true)", beside)}));
            // Stops when the object first reaches the lower end, because an elastic one is soon
            // off again. The limit of 300 frames ends the loop if it never arrives.
            for (int i = 0; i < 300 && thing().trackValue > 0.001f; ++i) game->frames();
            EXPECT_NEAR(thing().trackValue, 0, 0.001f);
            game->frames(8);
            // The elastic object must have risen by more than 0.01 of the track, which is 0.04
            // units.
            EXPECT_EQ(thing().trackValue > 0.01f, isElastic);
        }
}

// The curve covers 320 degrees, which leaves a gap of 40 between its ends. The finger goes from 0
// degrees to about 323, inside the gap, and on to about 297, which is 0.93 of the track. The
// object jumps there from the start unless preventEndToEndJumping is set.
TEST_F(Dragging, DoesNotJumpAcrossAGapIfToldSo) {
    for (const bool isCareful : {false, true}) {
        play(listed({aTrack("Curved", listed({byPointer, R"("maxAngle": 320)",
                                              isCareful ? R"("preventEndToEndJumping": true)" : ""})),
                     aThing()}));
        press({2, 0, 0});
        slide({2, -1.5f, 0});
        slide({1, -2, 0});
        EXPECT_EQ(thing().trackValue > 0.8f, !isCareful);
    }
}

// A box of one unit lies at the origin, in the way from -2 to 1.9. The dragged object arrives in
// both cases, so only the box tells them apart: it is pushed past 1, or left behind.
TEST_F(Dragging, PushesOtherObjectsAsideUnlessItIgnoresThem) {
    for (const bool ignores : {false, true}) {
        play(listed({aTrack("Straight", listed({byPointer, R"("maxDistance": 4)"}), toTheRight),
                     aThing(ignores ? R"("ignoreMoveableRigidbodies": true)" : "", R"({"class": "RigidBody"})"),
                     R"({"name": "Box", "components": [{"class": "BoxCollider"},
                         {"class": "RigidBody", "useGravity": false}, {"class": "Moveable_PickUp"}]})"}));
        press({-2, 0, 0});
        slide({1.9f, 0, 0});
        EXPECT_NEAR(thing().transform().position().x, 1.9f, 0.05f);
        EXPECT_EQ(Engine::Scenes::findObject("Box")->transform().position().x > 1, !ignores);
    }
}

// At 1.5 units per second the pitch rises to 1.15. A factor of 0 keeps it at 1, and a threshold of
// 2 is above this speed, so nothing is heard.
TEST_F(Dragging, SlidingSoundDependsOnTheSpeed) {
    const struct {
        const char* options;
        bool isHeard;
        float pitch;
    } cases[] = {
        {"", true, 1.15f}, {R"("slidePitchFactor": 0)", true, 1}, {R"("slideSoundThreshold": 2)", false, 1}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.options);
        play(listed({aTrack("Straight", listed({byPointer, R"("maxDistance": 4)"}), toTheRight),
                     aThing(listed({R"("moveSoundClip": "click")", one.options}),
                            R"({"class": "AudioSource"}, {"class": "Sound"})")}));
        press({-2, 0, 0});
        // Calls press for each frame instead of slide, which ends with 20 still frames and would
        // have the sound checked at rest.
        for (int i = 1; i <= 60; ++i) press({-2 + 0.025f * float(i), 0, 0}, 1);  // 1.5 metres per second
        EXPECT_EQ(thing().get<Sound>()->IsPlaying(), one.isHeard);
        EXPECT_NEAR(thing().get<Sound>()->audioSource()->pitch, one.pitch, 0.02f);
        game->frames(40);
        EXPECT_FALSE(thing().get<Sound>()->IsPlaying());
    }
}

// The sound belongs to an object of its own, which stays active when the dragged one is switched
// off, so the dragged object has to end it.
TEST_F(Dragging, SlidingSoundEndsWithItsObject) {
    play(listed({R"({"name": "Scraping", "components": [{"class": "AudioSource"}, {"class": "Sound"}]})",
                 aTrack("Straight", listed({byPointer, R"("maxDistance": 4)"}), toTheRight),
                 aThing(R"("moveSoundClip": "click", "moveSound": "Scraping")")}));
    press({-2, 0, 0});
    for (int i = 1; i <= 60; ++i) press({-2 + 0.025f * float(i), 0, 0}, 1);
    Sound& scraping = *Engine::Scenes::findObject("Scraping")->get<Sound>();
    EXPECT_TRUE(scraping.IsPlaying());
    thing().object().setActive(false);
    game->frames(20);
    EXPECT_FALSE(scraping.IsPlaying());
}

// Each list sends the object from -2 to the end at 2, past a wall at 1. A move that stops on
// collision ends at 0, because the wall's near face is at 0.5 and the object reaches 0.5 ahead of
// its middle. The mask has one bit per layer in the order of game.json: 1 is Default, where the
// wall is, and 4 is Hotspot. An instant move doesn't meet the wall.
TEST_F(Dragging, ListsMoveAnObjectAsTheySay) {
    const struct {
        const char* options;
        bool isDragged;  // when the list starts
        float x;         // after five seconds, from -2
        bool isHeld;
    } cases[] = {{"", false, 2, false},
                 {R"("speed": 0)", false, 2, false},
                 {R"("isInstant": true, "stopOnCollide": true, "layerMask": 1)", false, 2, false},
                 {R"("stopOnCollide": true, "layerMask": 1)", false, 0, false},
                 {R"("stopOnCollide": true, "layerMask": 4)", false, 2, false},
                 {R"("removePlayerControl": true)", true, 2, false},
                 {"", true, -2, true}};  // it returns to the finger
    for (const auto& one : cases) {
        SCOPED_TRACE(one.options + std::string(one.isDragged ? ", dragged" : ""));
        play(listed(
            {aTrack("Straight", listed({byPointer, R"("maxDistance": 4)"}), toTheRight), aThing(),
             R"({"name": "Wall", "position": [1, 0, 0], "components": [{"class": "BoxCollider"}]})",
             filled(
                 R"({"name": "List", "components": [{"class": "Cutscene", "actionListType": "RunInBackground", "actions": [
                         {"class": "ActionTrackSet", "dragObject": "Thing", "positionAlong": 1, $1}]}]})",
                 one.options)}));
        // The finger is never lifted, so the object stays held for all five seconds unless
        // removePlayerControl ends the drag.
        if (one.isDragged) press({-2, 0, 0});
        Engine::Scenes::findObject("List")->get<Cutscene>()->Interact();
        game->seconds(5);
        EXPECT_NEAR(thing().transform().position().x, one.x, 0.1f);
        EXPECT_EQ(thing().IsHeld(), one.isHeld);
    }
}

TEST_F(Dragging, MovesOrRotatesObjectsWithoutATrack) {
    // aThing always names a track, so one is present although these modes move the object
    // independently of it.
    const std::string track = aTrack("Straight", "");
    const std::string lists = R"("interactionOnMove": "Moved", "interactionOnDrop": "Snapped")";
    for (const std::string beside : {"", R"({"class": "RigidBody", "useGravity": false})"}) {
        SCOPED_TRACE(beside.empty() ? "without a body" : "with a body");
        play(listed({track, aThing(listed({R"("dragMode": "MoveAlongPlane")", lists}), beside)}));
        press({0.2f, 0.2f, 0});
        // Unlike on a track, the list already runs when the object is taken.
        EXPECT_EQ(times("it moves"), 1);
        // The object is taken 0.2 to the right of and above its middle and keeps that offset: 2
        // becomes 1.8 and -1 becomes -1.2.
        slide({2, -1, 0});
        expectNear(thing().transform().position(), {1.8f, -1.2f, 0});
        EXPECT_EQ(times("it snaps"), 0);
        lift();
        EXPECT_EQ(times("it snaps"), 1);

        play(listed({track, R"({"name": "Slope", "rotation": [45, 0, 0]})",
                     aThing(R"("dragMode": "MoveAlongPlane", "alignMovement": "AlignToPlane", "plane": "Slope")",
                            beside)}));
        press({0, 0, 0});
        // On a plane tilted by 45 degrees about the x axis, depth is the negative of height. The
        // object stays under the finger in x and y, so a height of 2 brings it to a depth of -2,
        // nearer to the camera.
        slide({2, 2, 0});
        expectNear(thing().transform().position(), {2, 2, -2});

        play(listed({track, aThing(R"("dragMode": "RotateOnly")", beside)}));
        press({0, 0, -0.5f});
        slide({1, 0, -0.5f});
        // This is the side facing the camera. It must follow the finger to the right without
        // tilting up or down.
        const Vector3 front = thing().transform().rotation() * Vector3(0, 0, -1);
        EXPECT_GT(front.x, 0.1f);
        EXPECT_NEAR(front.y, 0, 0.01f);
        expectNear(thing().transform().position(), {0, 0, 0}, 0.01f);
    }
}

// ---- Regions

TEST_F(Dragging, SnapsOnceAndRestoresItsPlaceFromASave) {
    const std::string bench =
        listed({aTrack("Straight", listed({byPointer, R"("maxDistance": 4, "doSnapping": true, "allTrackSnapData": [
            {"id": 5, "positionAlong": 0, "cutsceneOnSnap": "Snapped"},
            {"id": 6, "positionAlong": 0.75, "cutsceneOnSnap": "Snapped", "soundOnEnter": "click"}])"}),
                       toTheRight),
                aThing()});
    play(bench);
    int snaps = 0;
    // The function looks the track up at each call, so it also fits the game built later. It
    // refers to local variables and therefore has to be removed before the test returns.
    const int listener = EventManager::OnDraggableSnap.add(
        [&](DragBase*, DragTrack* on, TrackSnapData* region) { snaps += on == &track() && region->id == 6; });
    // The bench has no AudioSource of its own, so one that is found comes from the region's
    // soundOnEnter.
    const auto countSounds = [] { return Engine::Scenes::findAll<Engine::AudioSource>().size(); };
    game->frames(60);
    EXPECT_EQ(times("it snaps"), 0) << "it begins there";
    press({-2, 0, 0});
    // At 0.7 the track value is 0.675, beside the region's middle but within its reach. Entering
    // sets regionID and plays the sound at once, while the list waits for the release.
    slide({0.7f, 0, 0});
    EXPECT_EQ(thing().regionID, 6);
    EXPECT_EQ(countSounds(), 1);
    EXPECT_EQ(times("it snaps"), 0) << "it is still held";
    lift();
    game->frames(60);
    expectNear(thing().transform().position(), {1, 0, 0}, 0.001f);
    // Taking and releasing the object where it already rests isn't a new snap, so both counts stay
    // at 1.
    press({1, 0, 0});
    lift();
    game->frames(60);
    EXPECT_EQ(times("it snaps"), 1);
    EXPECT_EQ(snaps, 1);

    // The saved text outlives the game, which the next play destroys. Loading it in a fresh room
    // restores the place and the region without running the list or the sound again.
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

TEST_F(Dragging, LeverWithABodySnapsFromBothSides) {
    play(listed({aTrack("Hinge", R"("maxAngle": 120, "doSnapping": true, "allTrackSnapData": [
                    {"id": 1, "positionAlong": 0.5, "width": 0.3, "cutsceneOnSnap": "Snapped"}])"),
                 aThing("", body)}));
    // The lever is placed 0.2 before and 0.2 behind the region, so it has to be drawn forwards as
    // well as back. Clearing the messages lets each pass count its own snap.
    for (const float from : {0.3f, 0.7f}) {
        thing().AutoMoveAlongTrack(from, 0, true);
        thing().Grab({1, 0, 0});
        thing().LetGo();
        game->seconds(2);
        EXPECT_FLOAT_EQ(thing().trackValue, 0.5f);
        EXPECT_EQ(times("it snaps"), 1);
        game->messages.clear();
    }
}

TEST_F(Dragging, SnapRegionsAttractNearbyObjects) {
    play(listed({aTrack("Straight", R"("maxDistance": 2, "allTrackSnapData": [{"id": 3, "positionAlong": 0.45},
            {"id": 1, "positionAlong": 0.52}, {"id": 2, "positionAlong": 0.9, "width": 0.02}])"),
                 aThing()}));
    DragTrack& bench = track();
    // 0.5 is nearer to 0.52 than to 0.45, so this shows that distance doesn't decide between
    // overlapping regions.
    thing().RestorePosition(0.5f, 0);
    bench.SnapToNearest(thing());
    game->frames(60);
    EXPECT_NEAR(thing().trackValue, 0.45f, 0.001f) << "where regions overlap, the one farthest back counts";

    EXPECT_TRUE(bench.IsWithinTrackRegion(0.9f, 2));
    // 0.93 is 0.03 away from region 2, more than its width of 0.02. An unknown ID counts as
    // outside, gives position 0 and logs a message.
    EXPECT_FALSE(bench.IsWithinTrackRegion(0.93f, 2));
    EXPECT_FALSE(bench.IsWithinTrackRegion(0.9f, 7));
    EXPECT_EQ(bench.GetRegionPositionAlong(7), 0);
    EXPECT_NE(game->said("Could not find snap point with ID 7 on Track Track"), "");
}

TEST_F(Dragging, DisabledSnapRegionsAreSaved) {
    play(listed({aTrack("Straight", R"("allTrackSnapData": [{"id": 3, "positionAlong": 0.45},
            {"id": 2, "positionAlong": 0.9}])"),
                 aThing()}));
    DragTrack& bench = track();
    // Switches region 2 off, after which even its own middle counts as outside.
    const auto region = ActionTrackRegion::CreateNew(&bench, 2, false);
    region->AssignValues(nullptr);
    region->Run();
    EXPECT_FALSE(bench.IsWithinTrackRegion(0.9f, 2));
    const std::string saved = bench.get<RememberTrack>()->SaveData();
    // Both regions are set to the opposite of what was saved, so loading has to switch one off and
    // the other on.
    bench.GetSnapData(2)->setIsEnabled(true);
    bench.GetSnapData(3)->setIsEnabled(false);
    bench.get<RememberTrack>()->LoadData(saved);
    EXPECT_FALSE(bench.GetSnapData(2)->IsEnabled());
    EXPECT_TRUE(bench.GetSnapData(3)->IsEnabled());
}

// The ids in use may come in any order, and a gap is filled first: with 1 and 2 taken the next is
// 0, not 3.
TEST(TrackSnapData, TakesTheLowestFreeId) {
    EXPECT_EQ(TrackSnapData(0, {0, 1, 2}).id, 3);
    EXPECT_EQ(TrackSnapData(0, {2, 1, 0}).id, 3);
    EXPECT_EQ(TrackSnapData(0, {1, 2}).id, 0);
}

// The first track runs from -2 to the origin, and Up rises 2 units from there. Each has a region
// at the shared point that names the other, so the object can cross in both directions.
TEST_F(Dragging, ObjectChangesToAConnectedTrack) {
    for (const std::string& calculation : {std::string(), byPointer}) {
        SCOPED_TRACE(calculation.empty() ? "by force" : "by pointer");
        const auto regions = [](const char* to, const char* at) {
            return filled(
                R"("allTrackSnapData": [{"positionAlong": $1, "connections": [{"connectedTrack": "$2"}]}])", at,
                to);
        };
        play(listed(
            {aTrack("Straight", listed({calculation, R"("maxDistance": 2)", regions("Up", "1")}), toTheRight),
             filled(R"({"name": "Up", "components": [{"class": "DragTrack_Straight", "maxDistance": 2, $1, $2}]})",
                    calculation, regions("Track", "0")),
             aThing()}));
        press({-2, 0, 0});
        // The finger passes the junction but stays level, so the object waits at the end of the
        // first track.
        slide({4, 0, 0}, 60);
        EXPECT_EQ(thing().track, &track());
        slide({4, 4, 0}, 60);
        EXPECT_EQ(thing().track->object().name(), "Up");
        expectNear(thing().transform().position(), {0, 2, 0}, 0.3f);
        EXPECT_TRUE(thing().IsHeld());
        // The first slide brings the object back down to the junction, the second takes it left
        // along the first track.
        slide({4, -4, 0}, 60);
        slide({-5, 0, 0}, 60);
        EXPECT_EQ(thing().track, &track());
        expectNear(thing().transform().position(), {-2, 0, 0}, 0.3f);
    }
}
