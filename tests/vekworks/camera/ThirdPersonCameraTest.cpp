/*
 * Lets a third-person camera circle a character in a walled room and checks its distance, its
 * angles, and when it turns by itself, by the player or by an action. The helper game attaches the
 * main camera to it, so the tests measure the view that is really shown. A test pushes a simulated
 * cursor axis, moves the character or starts an action, then advances frames at 60 to the second
 * and compares the angles or the position seen from.
 */
#include "vekworks/camera/GameCameraThirdPerson.h"

#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/picture/MeshRenderer.h"
#include "vekworks/Near.h"
#include "vekworks/VekGame.h"
#include "vekworks/actions/CameraActions.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/speech/Conversation.h"

using namespace Vek;
using Engine::Vector2;
using Engine::Vector3;

namespace {

/// A character in a room of 4 by 4, and a camera that should keep a distance of 3.
struct Circling : VekGame {
    // The walls are 1 thick and centred 2.5 from the middle, so their inner faces are at 2. All
    // three regions get the same distance, which keeps a change of pitch from altering it. The
    // fields come last in the camera's JSON.
    explicit Circling(const std::string& fields = "")
        : VekGame(
              {{"input/buttons.json", R"({"class": "InputMaps", "maps": [
                       {"controller": "Mouse", "bindings": [{"action": "Mouse ScrollWheel", "input": "wheel"}]},
                       {"controller": "Keyboard", "bindings": [{"action": "Zoom", "input": "z"}]}]})"},
               {"scenes/Room.json", scene(filled(R"({"name": "Mara"}, {"name": "Lamp", "position": [1, 1.5, -1]},
              {"name": "Back", "position": [0, 0, -2.5], "components": [{"class": "BoxCollider", "size": [9, 9, 1]}]},
              {"name": "Front", "position": [0, 0, 2.5], "components": [{"class": "BoxCollider", "size": [9, 9, 1]}]},
              {"name": "Left", "position": [-2.5, 0, 0], "components": [{"class": "BoxCollider", "size": [1, 9, 9]}]},
              {"name": "Right", "position": [2.5, 0, 0], "components": [{"class": "BoxCollider", "size": [1, 9, 9]}]},
              {"name": "Orbit", "components": [{"class": "GameCameraThirdPerson", "targetIsPlayer": false,
                  "target": "Mara", "topRegion": {"distance": 3}, "midRegion": {"distance": 3},
                  "bottomRegion": {"distance": 3}, "fastDistanceFactor": 0, $1}],
                  "children": [{"name": "Lens", "components": [{"class": "Camera"}]}]})",
                                                 fields))}},
              R"("cameraPerspective": "ThreeD")") {
        open("Room");
        // The delegate keeps a pointer to this game and reads `input` whenever an axis is asked
        // for, so a push lasts until the next one. The game must therefore not be moved or copied.
        KickStarter::playerInput()->InputGetAxisDelegate.add([this](std::string_view axis) {
            return axis == "CursorHorizontal" ? input.x : axis == "CursorVertical" ? input.y : 0;
        });
        frames(3);
        KickStarter::mainCamera()->SetGameCamera(&camera());
        frames(2);
    }
    Engine::Transform& the(const char* name) { return Engine::Scenes::findObject(name)->transform(); }
    GameCameraThirdPerson& camera() { return *the("Orbit").get<GameCameraThirdPerson>(); }
    Vector3 seenFrom() { return KickStarter::CameraMainTransform()->position(); }
    Vector3 seenAlong() { return KickStarter::CameraMainTransform()->forward(); }
    // Measured from the main camera to the point that is circled, which lies 1.5 above the
    // character's feet.
    float distance() { return glm::distance(seenFrom(), camera().FocalPosition()); }
    void push(Vector2 way) { input = way; }

private:
    Vector2 input{0, 0};
};

}

TEST(ThirdPersonCamera, WallsNeverHideItsTarget) {
    Circling game;
    EXPECT_NEAR(game.distance(), 1.9f, 1e-3f) << "the wall is 2 away, and it keeps a small distance";
    game.the("Mara").setPosition({0, 0, -1});
    game.frames(2);
    // The character is now 1 away from the wall, and the same gap of 0.1 remains.
    EXPECT_NEAR(game.distance(), 0.9f, 1e-3f);
    game.the("Mara").setPosition({1.75f, 0, -1.6f});  // into a corner
    game.push({2, 0.2f});
    for (int i = 0; i < 300; ++i) {
        game.frames();
        // While it circles in the corner the camera must stay inside the inner faces at 2 in each
        // single frame, not just at the end.
        ASSERT_LT(std::max(std::abs(game.seenFrom().x), std::abs(game.seenFrom().z)), 2) << i;
        ASSERT_LT(game.distance(), 3.001f);
    }
    game.push({0, 0});
    game.frames(60);
    // Takes away whatever holds the camera close, so that it can go back to its full distance of
    // 3.
    for (const char* wall : {"Back", "Front", "Left", "Right"}) game.the(wall).object().setActive(false);
    float before = game.distance();
    // Makes sure that the walls had really shortened the distance; otherwise the way back below
    // would prove nothing.
    ASSERT_LT(before, 2.9f);
    for (int i = 0; i < 60; ++i) {
        game.frames();
        EXPECT_LT(game.distance() - before, 0.5f) << "it moves back gradually";
        before = game.distance();
    }
    EXPECT_NEAR(before, 3, 1e-3f);
}

TEST(ThirdPersonCamera, HidesItsTargetWhenTooClose) {
    Circling game;
    auto& back = Engine::SceneObject::make("Coat", &game.the("Mara").object()).add<Engine::MeshRenderer>();
    const auto isSeen = [&] { return back.isSeenBy(*KickStarter::CameraMain()); };
    // At -1.7 the wall is just 0.3 behind the character, too close to show her. Going back and
    // forth checks that she reappears and can be hidden a second time.
    for (const float place : {-1.7f, 0.0f, -1.7f}) {
        game.the("Mara").setPosition({0, 0, place});
        game.frames(30);
        EXPECT_EQ(isSeen(), place == 0) << game.distance();
    }
    EXPECT_TRUE(back.isEnabled()) << "otherwise saves and lists would treat it as hidden";
    // A character who is no longer the target has to be shown again at once, without a frame in
    // between. The same holds below when the camera is disabled.
    game.camera().SetTarget(&game.the("Lamp"));
    EXPECT_TRUE(isSeen());
    game.camera().SetTarget(&game.the("Mara"));
    game.frames(30);
    EXPECT_FALSE(isSeen());
    game.camera().setEnabled(false);
    EXPECT_TRUE(isSeen());
}

TEST(ThirdPersonCamera, PlayerTurnsItWithinItsLimits) {
    // The spin is limited to 80 on either side of a centre. The second case moves the centre to
    // 180, which gives 100 to 260 and leads across the point where angles change their sign.
    struct {
        const char* limits;
        float lowest, highest;
    } const cases[] = {{R"("initialDirection": "None", "doLimitSpin": true)", -80, 80},
                       {R"("initialDirection": "SetAngles", "intialDirectionAngles": [180, 0], "doLimitSpin": true,
                           "spinLimitOffset": 180)",
                        100, 260}};
    for (const auto& [limits, lowest, highest] : cases) {
        Circling game(limits);
        for (const float way : {1, -1}) {
            // The vertical axis counts the other way: pushing -1 raises the pitch to 80.
            game.push({way, -way});
            float before = game.camera().SpinAngle(), fastest = 0, last = 0;
            for (int i = 0; i < 400; ++i) {
                game.frames();
                const float now = game.camera().SpinAngle();
                ASSERT_GE(now, lowest) << limits;
                ASSERT_LE(now, highest) << limits;
                ASSERT_LE(std::abs(game.camera().PitchAngle()), 80);
                // `exchange` returns the angle of the previous frame and stores the new one, so
                // `last` is the change in this frame.
                last = std::abs(now - std::exchange(before, now));
                fastest = std::max(fastest, last);
            }
            // The camera must have moved quickly at some time and come to rest at the end. Without
            // the first check, one that doesn't react at all would pass the second.
            EXPECT_GT(fastest, 1);
            EXPECT_LT(last, 0.01f) << "it comes to rest there";
            EXPECT_NEAR(before, way > 0 ? highest : lowest, 3) << limits;
            EXPECT_NEAR(game.camera().PitchAngle(), 80 * way, 3);
        }
    }
}

TEST(ThirdPersonCamera, LimitsCanRoundOffTheCorners) {
    for (const float curvature : {0.0f, 1.0f}) {
        Circling game(filled(R"("initialDirection": "None", "doLimitSpin": true, "edgeCurvature": $1)", curvature));
        game.push({1, -1});
        game.frames(400);
        // With a curvature of 0 both angles can come close to 80 together. With 1 the corner is
        // cut off, so they can't both exceed 75.
        const bool isInCorner = game.camera().SpinAngle() > 75 && game.camera().PitchAngle() > 75;
        EXPECT_EQ(isInCorner, curvature == 0) << game.camera().SpinAngle() << ", " << game.camera().PitchAngle();
        // Rounding must not hold the camera back near the middle: on a circle of radius 80 both
        // angles would be about 56.6, which adds up to 113.
        EXPECT_GT(game.camera().SpinAngle() + game.camera().PitchAngle(), 80);
    }
}

TEST(ThirdPersonCamera, PlayerTurnsItOnlyWhenAllowed) {
    // The right to turn the camera in a cutscene doesn't extend to conversations, and each has its
    // own field. The table therefore also tries the cutscene field in a conversation.
    enum Moment { Play, PlayWithLockedCursor, Cutscene, Talk };
    const struct {
        const char* fields;
        Moment moment;
        bool turns;
    } cases[]{{"", Play, true},
              {R"("requireLockedCursor": true)", Play, false},
              {R"("requireLockedCursor": true)", PlayWithLockedCursor, true},
              {"", Cutscene, false},
              {R"("allowCutsceneControl": true)", Cutscene, true},
              {R"("allowCutsceneControl": true)", Talk, false},
              {R"("allowConversationControl": true)", Talk, true}};
    for (const auto& one : cases) {
        Circling game(one.fields);
        PlayerInput& input = *KickStarter::playerInput();
        if (one.moment == PlayWithLockedCursor) input.forceGameplayCursor = ForceGameplayCursor::KeepLocked;
        if (one.moment == Cutscene) KickStarter::stateHandler().setEnforceCutsceneMode(true);
        if (one.moment == Talk)
            input.activeConversation = &Engine::SceneObject::make("Questions").add<Conversation>();
        // Lets the changed state take effect before the axis is pushed, so that no turning from
        // ordinary play is counted.
        game.frames(2);
        game.push({1, 0});
        game.frames(30);
        EXPECT_EQ(std::abs(game.camera().SpinAngle()) > 10, one.turns) << one.fields << " in moment " << one.moment;
    }
}

TEST(ThirdPersonCamera, MouseWheelMovesItCloser) {
    Circling game(R"("detectCollisions": false, "zoomMethod": "AxisControlsDistance", "zoomSpeed": 20)");
    for (int i = 0; i < 20; ++i) {
        Engine::Input::feedWheel({0, 1});
        game.frames();
    }
    game.frames(60);
    // The wheel has brought the camera from 3 to 1.5, where further notches no longer count.
    // Collisions are off, so no wall is involved in this distance.
    EXPECT_NEAR(game.distance(), 1.5f, 1e-3f);
    EventManager::OnFinishLoading.raise();
    game.frames();
    EXPECT_NEAR(game.distance(), 1.5f, 1e-3f) << "a jump to another place doesn't change the zoom";
}

TEST(ThirdPersonCamera, ZoomButtonNarrowsFieldOfView) {
    Circling game(R"("zoomMethod": "ButtonControlsFOV", "zoomAxis": "Zoom", "zoomSpeed": 4)");
    const float whole = KickStarter::CameraMain()->fieldOfView;
    Engine::Input::feedKey("z", true);
    game.frames(60);
    // Holding the button ends at exactly half the field of view, and letting go ends at exactly
    // the old value, so no rounding remains after repeated use.
    EXPECT_EQ(KickStarter::CameraMain()->fieldOfView, whole / 2);
    Engine::Input::feedKey("z", false);
    game.frames(60);
    EXPECT_EQ(KickStarter::CameraMain()->fieldOfView, whole);
}

TEST(ThirdPersonCamera, TurnsWithItsTargetUnlessThePlayerTurnsIt) {
    Circling game(R"("detectCollisions": false)");
    // Moves the character sideways by 0.03 in each frame, or 1.8 per second. The camera measures
    // this movement and turns after her.
    const auto walk = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            game.the("Mara").setPosition(game.the("Mara").position() + Vector3(0.03f, 0, 0));
            game.frames();
        }
    };
    walk(60);
    EXPECT_GT(game.camera().SpinAngle(), 10);
    game.push({-0.5f, 0});
    game.frames(5);
    game.push({0, 0});
    // Lets the player's turn run out before its angle is noted. These 30 frames and the 60 of the
    // next walk make 1.5 seconds, still within the two for which the choice is kept.
    game.frames(30);
    const float chosen = game.camera().SpinAngle();
    walk(60);
    EXPECT_NEAR(game.camera().SpinAngle(), chosen, 0.5f) << "the player's choice lasts for two seconds";

    game.frames(300);
    const float before = game.camera().SpinAngle();
    // A stopped clock gives frames without duration, over which a speed can't be computed. The
    // jump to x = 50 makes a wrong result obvious.
    Engine::Time::setScale(0);
    game.the("Mara").setPosition({50, 0, 0});
    game.frames(5);
    EXPECT_EQ(game.camera().SpinAngle(), before) << "no speed is measured while time stands still";
    // The scale is set through a static call, so it has to be put back for whatever runs next.
    Engine::Time::setScale(1);
}

TEST(ThirdPersonCamera, FollowsItsTargetAsConfigured) {
    struct Angles {
        float spin, pitch;
    };
    const Vector3 aside(0.03f, 0, 0), up(0, 0.03f, 0);  // in each frame
    const auto walk = [](const std::string& fields, Vector3 step) {
        Circling game(listed({R"("detectCollisions": false, "initialDirection": "SetAngles",
            "intialDirectionAngles": [0, 30])",
                              fields}));
        // A light push starts the delay during which the camera doesn't follow by itself. With a
        // delay of 0.5 the walk of 2.5 seconds leaves about two for following; with 5 it ends
        // before the camera reacts.
        game.push({-0.1f, 0});  // the player's choice counts for a while
        game.frames(2);
        game.push({0, 0});
        for (int i = 0; i < 150; ++i) {
            game.the("Mara").setPosition(game.the("Mara").position() + step);
            game.frames();
        }
        return Angles{game.camera().SpinAngle(), game.camera().PitchAngle()};
    };
    const std::string soon = R"("targetSpinDelay": 0.5)";
    // Both runs serve as the standard for the table below: a changed setting is judged by how its
    // angles differ from the run with the same kind of step.
    const Angles usual = walk(soon, aside), climbing = walk(soon, up);
    EXPECT_LT(std::abs(walk(R"("targetSpinDelay": 5)", aside).spin), 1);
    // The predicates capture nothing and so fit a plain function pointer. Walking sideways turns
    // the camera and lowers its pitch from 30, and climbing lowers the pitch too. A height limit
    // of 0 removes that effect, and 40 makes it stronger.
    const struct {
        const char* fields;
        Vector3 step;
        bool (*isExpected)(Angles seen, Angles usual);
    } cases[]{
        {R"("targetMovementInfluencesSpin": false)", aside,
         [](Angles seen, Angles) { return std::abs(seen.spin) < 1; }},
        {R"("targetSpinInfluence": 0.5)", aside,
         [](Angles seen, Angles usual) { return seen.spin < usual.spin - 5; }},
        {R"("targetMovementInfluencesPitch": false)", aside, [](Angles seen, Angles) { return seen.pitch > 29; }},
        {R"("targetPitchInfluence": 5)", aside,
         [](Angles seen, Angles usual) { return seen.pitch < usual.pitch - 1; }},
        {R"("heightChangeInfluenceLimit": 0)", up,
         [](Angles seen, Angles usual) { return seen.pitch > usual.pitch + 5; }},
        {R"("heightChangeInfluenceLimit": 40)", up,
         [](Angles seen, Angles usual) { return seen.pitch < usual.pitch - 2; }},
    };
    for (const auto& one : cases) {
        const Angles seen = walk(listed({soon, one.fields}), one.step);
        const Angles& like = one.step == up ? climbing : usual;
        EXPECT_TRUE(one.isExpected(seen, like)) << one.fields << ": " << seen.spin << ", " << seen.pitch
                                                << " and not " << like.spin << ", " << like.pitch;
    }
}

TEST(ThirdPersonCamera, KeepsTheConfiguredDistanceFromWalls) {
    // A separator of 0.5 gives 2 - 0.5 = 1.5. A minimum distance of 1.95 outweighs the usual stop
    // at 1.9. An offset of -5 is held by the side wall at -1.9 and reaches -5 when collisions are
    // off.
    const struct {
        const char* fields;
        Vector3 place;  // the wall is 2 behind the character, and 2 beside her
    } cases[]{{R"("wallSeparator": 0.5)", {0, 1.5f, -1.5f}},
              {R"("minimumDistance": 1.95)", {0, 1.5f, -1.95f}},
              {R"("maxRaycastDistance": 0.5)", {0, 1.5f, -1.9f}},
              {R"("horizontalOffset": 1)", {1, 1.5f, -1.9f}},
              {R"("horizontalOffset": -5)", {-1.9f, 1.5f, -1.9f}},
              {R"("horizontalOffset": -5, "detectCollisions": false)", {-5, 1.5f, -3}},
              {R"("distanceAcceleration": 0)", {0, 1.5f, -1.9f}}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.fields);
        Circling game(one.fields);
        game.frames(5);
        expectNear(game.seenFrom(), one.place, 1e-2f);
        // Just the wall behind is removed, so the depth returns to 3 while a side wall still
        // limits the offset. That is why z alone is compared.
        game.the("Back").object().setActive(false);
        game.frames(120);
        EXPECT_NEAR(game.seenFrom().z, -3, 1e-2f) << "it moves back where there is room";
    }
}

namespace {

struct TurnedByAction : Circling {
    GameCameraThirdPerson& turned = camera();  // can also be found while it is off
    ActionCameraTP turn;

    // The last parameter is the duration of the turn in seconds, whatever its name says. A result
    // of 0 means the action is done, and a negative one that Run has to be called again in later
    // frames.
    float run(float spin, float pitch, float speed) {
        turn.thirdPersonCamera = &turned;
        turn.newSpinAngle = spin;
        turn.newPitchAngle = pitch;
        turn.transitionTime = speed;
        turn.willWait = true;
        turn.AssignValues(nullptr);
        return turn.Run();
    }
    void expectAt(float spin, float pitch) const {
        // Takes whole turns out of the difference, so 190 and -170 count as the same direction.
        EXPECT_NEAR(std::remainder(turned.SpinAngle() - spin, 360.0f), 0, 1e-2f);
        EXPECT_NEAR(turned.PitchAngle(), pitch, 1e-2f);
    }
};

}

TEST(ThirdPersonCamera, ActionsTurnIt) {
    TurnedByAction game;
    EXPECT_EQ(game.run(170, 10, 0), 0);
    game.expectAt(170, 10);
    EXPECT_LT(game.run(-170, 30, 2), 0);
    // From 170 to -170 is 20 degrees by way of 180, so the angle grows to 190. The long way round
    // would fall below 169 at once.
    while (game.turn.isRunning) {
        game.frames();
        ASSERT_GE(game.turned.SpinAngle(), 169) << "the shorter way round";
        game.turn.Run();
    }
    game.expectAt(190, 30);
    game.the("Mara").setEuler({0, 90, 0});
    // Angles now count from the direction the character faces, so -30 becomes 90 - 30 = 60.
    // Skipping reaches it without any frame, and the angle must still be there half a second
    // later.
    game.turn.isRelativeToTarget = true;
    EXPECT_LT(game.run(-30, 0, 2), 0);
    game.turn.Skip();
    game.expectAt(60, 0);
    game.frames(30);
    game.expectAt(60, 0);
}

TEST(ThirdPersonCamera, ActionsTurnItWithinItsLimits) {
    Circling game(R"("detectCollisions": false, "doLimitSpin": true, "minSpin": -170, "maxSpin": 170,
        "initialDirection": "SetAngles", "intialDirectionAngles": [-160, 0])");
    // From -160 to 160 the short way of 40 degrees crosses 180, beyond the limits of 170. The
    // camera has to go 320 degrees through 0 instead.
    game.camera().BeginAutoMove(2, {160, 0}, false);
    while (game.camera().IsAutoMoving()) {
        game.frames();
        ASSERT_LE(std::abs(game.camera().SpinAngle()), 170) << "the shorter way leads through the forbidden part";
    }
    game.frames(60);
    EXPECT_NEAR(game.camera().SpinAngle(), 160, 1e-2f);
}

TEST(ThirdPersonCamera, ActionsDoNotWaitForACameraThatCannotTurn) {
    TurnedByAction game;
    EXPECT_LT(game.run(0, 40, 1), 0);
    // A camera that is off gets no more updates and would not finish its turn. The action has to
    // set the final angles itself and end at the next call.
    game.turned.object().setActive(false);
    game.turn.Run();
    EXPECT_FALSE(game.turn.isRunning) << "it is switched off";
    game.expectAt(0, 40);
    game.turned.object().setActive(true);

    EXPECT_LT(game.run(0, 20, 1), 0);
    Engine::destroy(&game.the("Mara").object());
    // The turn takes 60 frames, so 200 are ample. The bound keeps the test from hanging if the
    // action waits for good.
    for (int i = 0; i < 200 && game.turn.isRunning; ++i) {
        game.frames();
        game.turn.Run();
    }
    EXPECT_FALSE(game.turn.isRunning) << "it has nothing to circle";
    game.expectAt(0, 20);
}

TEST(ThirdPersonCamera, CanLookAtAnotherObjectTemporarily) {
    Circling game;
    GameCameraThirdPerson& camera = game.camera();
    // A missing object is refused with a complaint; the camera is then used normally below.
    camera.SetLookAtOverride(nullptr, 1);
    EXPECT_NE(game.said("No LookAt transform set!"), "");
    const auto toLamp = [&] { return glm::normalize(game.the("Lamp").position() - game.seenFrom()); };
    camera.SnapToRotation(-170, 0, false);  // the lamp is at 135: the short way crosses 180
    game.frames();
    camera.SetLookAtOverride(&game.the("Lamp"), 1);
    // Slightly longer than the turn of one second. A dot product of 0.99 allows about 8 degrees
    // per frame, so a sudden swing would be noticed at the frame in which it happens.
    for (int i = 0; i < 62; ++i) {
        const Vector3 before = game.seenAlong();
        game.frames();
        ASSERT_GT(glm::dot(before, game.seenAlong()), 0.99f) << "it never swings round, " << i;
    }
    EXPECT_TRUE(camera.IsLookAtInfluenceComplete());
    expectNear(game.seenAlong(), toLamp(), 1e-3f);
    camera.ClearLookAtOverride(0.5f);
    // Half of the 30 frames that the return takes, so neither end of it has been reached. The
    // override is dropped when the remaining frames have passed.
    game.frames(15);
    EXPECT_FALSE(camera.IsLookAtInfluenceComplete());
    game.frames(20);
    EXPECT_FALSE(camera.LookAtOverride());
    expectNear(game.seenAlong(), glm::normalize(camera.FocalPosition() - game.seenFrom()), 1e-3f);

    // A duration of 0 has to turn the view completely in the next frame.
    camera.SetLookAtOverride(&game.the("Lamp"), 0);
    game.frames();
    expectNear(game.seenAlong(), toLamp(), 1e-3f);
    // An override whose object is destroyed must let go, and the view returns to the character.
    Engine::destroy(&game.the("Lamp").object());
    game.frames(2);
    expectNear(game.seenAlong(), glm::normalize(camera.FocalPosition() - game.seenFrom()), 1e-3f);
}

TEST(ThirdPersonCamera, LooksAwayFromWhereItIs) {
    Circling game(R"("detectCollisions": false)");
    game.camera().SetLookAtOverride(&game.the("Lamp"), 2);
    game.frames(60);
    // Clears the override after 60 of its 120 frames. The way back has to start from the view
    // reached so far; starting from the full override would make a jump.
    game.camera().ClearLookAtOverride(2);
    for (int i = 0; i < 130; ++i) {
        const Vector3 along = game.seenAlong(), from = game.seenFrom();
        game.frames();
        // Allows a turn of roughly 3.6 degrees per frame, and the next check limits the movement
        // as well, since a smooth direction alone could hide a jump in position.
        ASSERT_GT(glm::dot(along, game.seenAlong()), 0.998f) << i;
        ASSERT_LT(glm::distance(from, game.seenFrom()), 0.2f) << i;
    }
}

TEST(ThirdPersonCamera, SkippedLookActionEndsAtTheSameAngle) {
    float played = 0;
    // The played run has to come first, because its angle is what the skipped run is compared
    // with.
    for (const bool isSkipped : {false, true}) {
        Circling game;
        game.camera().SnapToRotation(10, 0, false);
        game.frames();
        for (const NewTPCamMethod method :
             {NewTPCamMethod::SetLookAtOverride, NewTPCamMethod::ClearLookAtOverride}) {
            ActionCameraTP look;
            look.method = method;
            look.thirdPersonCamera = &game.camera();
            look.lookAtOverride = &game.the("Lamp");
            look.transitionTime = 0.5f;
            look.AssignValues(nullptr);
            // Run is called just once: the camera carries on the turn of half a second by itself
            // in the 60 frames that follow. The cast gives both branches the type void.
            isSkipped ? look.Skip() : void(look.Run());
            if (!isSkipped) game.frames(60);
        }
        game.frames(60);
        if (isSkipped)
            EXPECT_NEAR(game.camera().SpinAngle(), played, 1);
        else
            played = game.camera().SpinAngle();
    }
    // The camera keeps the spin it got from looking at the lamp instead of returning to 10. This
    // also rules out that both runs agree merely because nothing turned.
    EXPECT_GT(std::abs(played - 10), 20);
}

TEST(ThirdPersonCamera, StartsInTheConfiguredDirection) {
    for (const char* direction : {"BehindTarget", "PreviousCameraSpin", "PreviousCameraDirection",
                                  "PreviousCameraRelativePosition", "SetAngles"}) {
        SCOPED_TRACE(direction);
        Circling game(
            filled(R"("initialOnSwitch": true, "detectCollisions": false, "targetMovementInfluencesPitch": false,
            "intialDirectionAngles": [90, 20],
            "initialDirection": "$1")",
                   direction));
        game.the("Mara").setEuler({0, 30, 0});
        MainCamera& main = *KickStarter::mainCamera();
        // The helper has already attached this camera. Detaching it makes the hand-placed position
        // and angles below count as the previous view when the camera is attached again.
        main.attachedCamera = nullptr;
        main.transform().setPosition({4, 5.5f, 0});
        main.transform().setEuler({25, -60, 0});
        main.SetGameCamera(&game.camera());
        game.frames(2);
        const std::string_view name = direction;
        if (name == "PreviousCameraRelativePosition") {
            const Vector3 focus = game.camera().FocalPosition();
            // Here the direction from the character to the old position is kept, and not the old
            // angles: (4, 5.5, 0) less the focus at (0, 1.5, 0) is (4, 4, 0), 45 degrees above
            // her.
            expectNear(glm::normalize(game.seenFrom() - focus), glm::normalize(Vector3(4, 5.5f, 0) - focus), 1e-3f);
        } else {
            // The vectors hold pitch first and spin second, while the configured pair [90, 20] has
            // the spin first and so becomes (20, 90, 0). Two of the directions take over the spin
            // alone and leave the pitch at 0.
            const Vector3 angles = name == "BehindTarget"         ? Vector3(0, 30, 0)
                                   : name == "PreviousCameraSpin" ? Vector3(0, -60, 0)
                                   : name == "SetAngles"          ? Vector3(20, 90, 0)
                                                                  : Vector3(25, -60, 0);
            expectNear(game.seenAlong(), Engine::rotationOf(angles) * Vector3(0, 0, 1), 1e-3f);
        }
        EXPECT_NEAR(game.distance(), 3, 1e-3f);
    }
}
