/*
 * Checks how the 2D cameras follow a target or a dragging finger, and that their view stays within
 * a background. Most tests share a street with two cameras: Follower takes its limits from the
 * street's sprite, and Led is moved by a rig with boundaries given as numbers. A test moves the
 * walker or sets fields, runs frames, then reads the position of the main camera or of the game
 * camera itself. The drag tests build their own street and compare how far the view moves while
 * the finger is down and after it is lifted. Expected places follow from the sprite size, the
 * orthographic size and the window's aspect ratio.
 */
#include "vekworks/camera/GameCamera2D.h"

#include "engine/core/ClassOf.h"
#include "engine/picture/Bitmap.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/platform/Screen.h"
#include "vekworks/Finger.h"
#include "vekworks/VekGame.h"
#include "vekworks/camera/CameraRig.h"
#include "vekworks/camera/GameCamera2DDrag.h"
#include "vekworks/camera/MainCamera.h"

using namespace Vek;
using Engine::Vector2;
using Engine::Vector3;

namespace {

/// Simulates dragging.
class Dragged : public GameCamera2DDrag {
public:
    COMPONENT(Dragged)
    Vector2 drag{0, 0};
    // Takes the place of real input, so a test sets the drag directly and it lasts until the test
    // changes it.
    Vector2 GetInputVector() const override { return drag; }
};

/// A street of 28.8 by 10.8 units, with a character walking along it.
struct Street : testing::Test {
    // The texture of 288 by 108 pixels at 10 pixels per unit gives edges at 14.4 and 5.4 units
    // from the middle. Follower sees 10.8 units in height and, in a window of 192 by 108, 19.2 in
    // width, so its centre can move 4.8 units to either side.
    VekGame game{{{"scenes/Room.json", VekGame::scene(R"(
        {"name": "Street", "components": [{"class": "SpriteRenderer", "sprite": "street"}]},
        {"name": "Walker"},
        {"name": "Follower", "position": [3, 0, -10], "components": [{"class": "Camera", "orthographicSize": 5.4},
            {"class": "GameCamera2D", "targetIsPlayer": false, "target": "Walker", "lockHorizontal": false,
             "limitHorizontal": true, "limitVertical": true, "backgroundConstraint": "Street", "dampSpeed": 4}]},
        {"name": "Led", "position": [0, 0, -10], "components": [{"class": "Camera"}, {"class": "GameCamera2D"},
            {"class": "CameraRig", "targets": [{"transform": "Walker", "influence": [1, 0]}],
             "leftBoundary": -14.4, "rightBoundary": 14.4, "shakePresets": [{}]}]})")},
                  {"street.json", R"({"class": "Sprite", "texture": "pixels", "pixelsPerUnit": 10})"},
                  {"pixels.png", Engine::Bitmap{288, 108, std::vector<uint8_t>(288 * 108 * 4, 200)}.png()}}};
    Engine::Transform* walker = nullptr;
    MainCamera* main = nullptr;

    void SetUp() override {
        // The window size decides how wide the views are, so it is set before the cameras start.
        Engine::Screen::setSize(192, 108);
        game.open("Room");
        game.frames(6);
        main = KickStarter::mainCamera();
        walker = &Engine::Scenes::findObject("Walker")->transform();
    }
    template <class T>
    T& the(const char* name) {
        // Dereferences without a check, so the object and its component must exist in the scene.
        return *Engine::Scenes::findObject(name)->get<T>();
    }
    // The lower left corner of the view in world units, and right uses the upper right one. These
    // are the true edges only while the camera is not rolled.
    float left() { return main->Camera()->viewportToWorld({0, 0, 1}).x; }
    float right() { return main->Camera()->viewportToWorld({1, 1, 1}).x; }
};

}

TEST_F(Street, CameraFollowsWithinTheBackground) {
    for (const char* camera : {"Follower", "Led"}) {
        // With a size of 5.4 these windows show 14.4, 19.2 and 24 units in width, all narrower
        // than the street, so that the camera always has some room to move.
        for (const Vector2 window : {Vector2(144, 108), Vector2(192, 108), Vector2(240, 108)}) {
            SCOPED_TRACE(testing::Message() << camera << " in " << window.x << " x " << window.y);
            Engine::Screen::setSize(int(window.x), int(window.y));
            main->SetGameCamera(&the<_Camera>(camera));
            game.frames(3);
            // An ASSERT that fails in here leaves just this lambda, and the test goes on with the
            // next step.
            const auto walk = [&](float from, float to) {
                walker->setPosition({from, -1, 0});
                // Two seconds for the camera to catch up with the jump to the start, so that the
                // checks below see steady walking only.
                game.frames(120);
                // 240 steps take four seconds. Over 28 units that is about 0.12 units a frame,
                // slow enough for a smoothed camera to keep the walker in view.
                for (float way = 0; way <= 1; way += 1 / 240.0f) {
                    walker->setPosition({Engine::lerp(from, to, way), -1, 0});
                    game.frames();
                    ASSERT_GE(left(), -14.41f);
                    ASSERT_LE(right(), 14.41f);
                    ASSERT_LE(main->Camera()->viewportToWorld({1, 1, 1}).y, 5.41f);
                    ASSERT_GT(walker->position().x, left() - 0.1f);
                    ASSERT_LT(walker->position().x, right() + 0.1f);
                }
            };
            walk(-14, 14);
            game.frames(120);
            // At the end of the street the view rests against the edge, though the walker at 14 is
            // far from its middle.
            EXPECT_NEAR(right(), 14.4f, 0.02f);
            walk(14, 0);
            game.frames(120);
            // Away from the edges the walker is centred again, so a limit reached before must not
            // hold the camera back.
            EXPECT_NEAR(main->transform().position().x, 0, 0.02f);
        }
    }
}

TEST_F(Street, RigWithoutSmoothnessFollowsAtOnce) {
    auto& rig = the<CameraRig>("Led");
    main->SetGameCamera(&the<_Camera>("Led"));
    rig.horizontalFollowSmoothness = 0;
    walker->setPosition({1.5f, 0, 0});
    game.frames();
    EXPECT_EQ(main->transform().position().x, 1.5f);
    // At 1.5 the view is still clear of both boundaries.
    EXPECT_FALSE(rig.IsHorizontallyBounded());

    // Only the horizontal smoothness is zero so far, so after one frame the height must still lag
    // behind the 2 units.
    rig.targets[0].influence = {1, 1};
    walker->setPosition({1.5f, 2, 0});
    game.frames();
    EXPECT_LT(main->transform().position().y, 1);
    rig.verticalFollowSmoothness = 0;
    game.frames();
    EXPECT_EQ(main->transform().position().y, 2);
}

TEST_F(Street, RigMovesAsFarInOneLongFrameAsInManyShortOnes) {
    auto& rig = the<CameraRig>("Led");
    // Zero smoothness for one frame puts the rig exactly at 1.5. The same is done before the
    // second run, so both runs start from the same place.
    rig.horizontalFollowSmoothness = 0;
    walker->setPosition({1.5f, 0, 0});
    game.frames();
    rig.horizontalFollowSmoothness = 0.5f;
    walker->setPosition({3.5f, 0, 0});
    // Thirty frames are half a second, the time that the single Step below covers. Smoothing by a
    // fixed share per frame would move the rig much less in that one step.
    game.frames(30);
    const float afterHalfASecond = rig.transform().position().x;
    rig.horizontalFollowSmoothness = 0;
    walker->setPosition({1.5f, 0, 0});
    game.frames();
    rig.horizontalFollowSmoothness = 0.5f;
    walker->setPosition({3.5f, 0, 0});
    // Called directly, without a frame, so that no other movement is added.
    rig.Step(0.5f);
    EXPECT_NEAR(rig.transform().position().x, afterHalfASecond, 0.001f);
}

TEST_F(Street, RigReturnsToItsPlaceAfterAShake) {
    auto& rig = the<CameraRig>("Led");
    main->SetGameCamera(&the<_Camera>("Led"));
    // Ten seconds let the rig come to rest, or its remaining drift would spoil the exact
    // comparison at the end.
    game.frames(600);
    const Vector3 rest = main->transform().position();
    rig.Shake();
    game.frames(10);
    EXPECT_NE(main->transform().position(), rest);
    game.frames(60);
    // Exact on purpose: a shake that changed the rig's own place would leave a small offset
    // behind.
    EXPECT_EQ(main->transform().position(), rest);
}

TEST_F(Street, RigJumpsAlongWithItsCamera) {
    main->SetGameCamera(&the<_Camera>("Led"));
    walker->setPosition({4, 0, 0});
    // No frame runs after this call, so the rig has to jump to its target within it.
    main->EndTransition();
    EXPECT_NEAR(main->transform().position().x, 4, 0.01f) << "such as after a teleport";
}

TEST_F(Street, RigStaysWithinItsBoundaries) {
    auto& rig = the<CameraRig>("Led");
    walker->setPosition({50, 0, 0});
    rig.Snap();
    EXPECT_TRUE(rig.IsHorizontallyBounded());
    // The limit holds for the edge of the view, so the centre stops half a view width before the
    // boundary.
    EXPECT_NEAR(rig.transform().position().x, 14.4f - rig.ScreenSize().x / 2, 0.001f);
    rig.contentFitter.targetAspectRatio = 2;
    rig.Snap();
    // With an aspect ratio of 2 the view is twice as wide as it is high, so half its width equals
    // targetHeight.
    EXPECT_NEAR(rig.transform().position().x, 14.4f - rig.contentFitter.targetHeight, 0.001f);
    rig.useBoundaries = false;
    rig.Snap();
    EXPECT_EQ(rig.transform().position().x, 50);
}

TEST_F(Street, RigIgnoresTargetsWithoutInfluence) {
    auto& rig = the<CameraRig>("Led");
    rig.ClearTargets();
    rig.AddTarget(walker, {1, 0});
    // The rig itself serves as the second target. If it counted despite its zero influence, its x
    // of 0 would pull the average from 2 down to 1.
    rig.AddTarget(&the<CameraRig>("Led").transform(), {0, 0});
    walker->setPosition({2, 7, 0});
    rig.Snap();
    // No target has vertical influence, so the height keeps its 0 instead of going to 7, and the
    // depth stays at -10.
    EXPECT_EQ(rig.transform().position(), Vector3(2, 0, -10));
}

TEST_F(Street, ViewLargerThanBackgroundZoomsInOrCentres) {
    auto& camera = the<GameCamera2D>("Follower");
    main->SetGameCamera(&camera);
    Engine::Screen::setSize(192, 108);
    game.frames(2);
    // The view is now 38.4 units wide, more than the 28.8 of the street. No place satisfies both
    // edges, so the camera centres on the street and ignores the walker at 9.
    camera.Camera()->orthographicSize = 10.8f;
    walker->setPosition({9, 0, 0});
    game.frames(120);
    EXPECT_NE(game.said("Cannot properly set Horizontal constraint for GameCamera2D 'Follower'"), "");
    EXPECT_NEAR(main->transform().position().x, 0, 0.01f);

    camera.autoScaleToFitBackgroundConstraint = true;
    // A size of 9 is too large both ways: the width allows 14.4 * 108 / 192 = 8.1 and the height
    // 5.4. The smaller of the two wins.
    camera.Camera()->orthographicSize = 9;
    game.frames(2);
    EXPECT_NE(game.said("GameCamera2D 'Follower' is zoomed out to much to fit the Horizontal"), "");
    EXPECT_NEAR(camera.Camera()->orthographicSize, 5.4f, 0.01f);
    camera.Camera()->orthographicSize = 5.2f;
    // A window of 384 by 108 allows 14.4 * 108 / 384 = 4.05. Back in the usual window the size has
    // to return to 5.2, so the reduction must not replace the size that was set.
    for (const auto& [width, size] : {std::pair{384, 4.05f}, {192, 5.2f}}) {  // of a wide window and the usual one
        Engine::Screen::setSize(width, 108);
        game.frames(10);
        EXPECT_NEAR(camera.Camera()->orthographicSize, size, 0.01f);
    }
    camera.Camera()->orthographicSize = 7;  // higher than the background, but not wider
    game.frames(120);
    // At a size of 7 the centre could move just 14.4 - 12.44 = 1.96 units. Reaching 14.4 - 9.6 =
    // 4.8 shows that the limit is worked out from the reduced size of 5.4.
    EXPECT_NEAR(main->transform().position().x, 4.8f, 0.01f) << "as far as the smaller view can go";

    camera.backgroundConstraint->sprite = nullptr;  // the background has no picture
    camera.Camera()->orthographicSize = 5;
    game.frames(2);
    // Without a sprite there is nothing to fit, so the size stays as it was set.
    EXPECT_EQ(camera.Camera()->orthographicSize, 5);
}

/// The floor is 28.8 by 10.8 units, and the view 8 by 4.5.
TEST(GameCamera2D, FollowsFromAboveWithinTheBackground) {
    // The floor and the camera are both turned by 90 degrees about x, so what is vertical in the
    // view runs along the world's z, and y is the distance to the floor.
    VekGame game({{"scenes/Room.json", VekGame::scene(R"({"name": "Walker"},
        {"name": "Floor", "rotation": [90, 0, 0], "components": [{"class": "SpriteRenderer", "sprite": "floor"}]},
        {"name": "Above", "position": [0, 10, 0], "rotation": [90, 0, 0], "components": [
            {"class": "Camera", "orthographic": true, "orthographicSize": 2.25},
            {"class": "GameCamera2D", "targetIsPlayer": false, "target": "Walker", "lockHorizontal": false,
             "lockVertical": false, "limitHorizontal": true, "limitVertical": true, "backgroundConstraint": "Floor",
             "dampSpeed": 0}]})")},
                  {"floor.json", R"({"class": "Sprite", "texture": "pixels", "pixelsPerUnit": 10})"},
                  {"pixels.png", Engine::Bitmap{288, 108, std::vector<uint8_t>(288 * 108 * 4, 200)}.png()}},
                 R"("movingTurning": "TopDown")");
    Engine::Screen::setSize(192, 108);
    game.open("Room");
    game.frames(3);
    MainCamera& main = *KickStarter::mainCamera();
    main.SetGameCamera(Engine::Scenes::findObject("Above")->get<_Camera>());
    // The second place lies off the floor. Half the view is 4 by 2.25 units, so the centre stops
    // at 14.4 - 4 = 10.4 and 5.4 - 2.25 = 3.15.
    for (const auto& [there, seen] : {std::pair(Vector2(3, 2), Vector2(3, 2)), {{-20, -9}, {-10.4f, -3.15f}}}) {
        Engine::Scenes::findObject("Walker")->transform().setPosition({there.x, 0, there.y});
        game.frames(3);
        const Vector3 place = main.transform().position();
        EXPECT_NEAR(place.x, seen.x, 0.01f);
        EXPECT_NEAR(place.y, 10, 0.01f);
        EXPECT_NEAR(place.z, seen.y, 0.01f);
    }
}

TEST_F(Street, CameraIgnoresSmallTargetMoves) {
    auto& camera = the<GameCamera2D>("Follower");
    main->SetGameCamera(&camera);
    camera.limitHorizontal = false;
    camera.dampSpeed = 0;
    camera.freedom = {1, 0};
    // The target may move 1 unit away from the camera before it follows, and then it moves only by
    // the excess: 1.5 gives 0.5. The cases build on each other: at 1.0 the walker is within reach
    // of 0.5, and at -1.0 he pulls the camera back to 0. Their order matters.
    for (const auto& [walkerX, cameraX] :
         {std::pair(0.0f, 0.0f), {0.9f, 0.0f}, {1.5f, 0.5f}, {1.0f, 0.5f}, {-1.0f, 0.0f}}) {
        walker->setPosition({walkerX, 0, 0});
        game.frames();
        EXPECT_NEAR(camera.transform().position().x, cameraX, 0.001f) << "for " << walkerX;
    }
}

TEST_F(Street, SnappedOffsetsRoundHalvesToEven) {
    auto& camera = the<GameCamera2D>("Follower");
    camera.doSnapping = true;
    camera.unitSnap = 0.5f;
    // In steps of 0.5 the offsets are 0.5, 1.5, 2.5 and 2.6. The halves go to the even steps 0, 2
    // and 2, and 2.6 goes to 3, which makes 0, 1, 1 and 1.5.
    for (const auto& [offset, snapped] : {std::pair(0.25f, 0.0f), {0.75f, 1.0f}, {1.25f, 1.0f}, {1.3f, 1.5f}}) {
        camera.SetPerspectiveOffset({offset, 0});
        EXPECT_EQ(camera.GetSnapOffset().x, snapped);
    }
}

TEST(GameCamera2D, ConstrainsToRangesInEitherOrder) {
    // As an angle, 350 is the same as -10 and lies within the range. As a plain number it is
    // beyond it and is cut to 30.
    for (const auto& [desired, isAngle, result] : {std::tuple(350.0f, true, -10.0f), {350.0f, false, 30.0f}})
        for (const Vector2 range : {Vector2(-30, 30), Vector2(30, -30)})
            EXPECT_EQ(_Camera::ConstrainAxis(desired, range, isAngle), result);
}

TEST_F(Street, DraggedCameraGlidesWithinTheBackground) {
    Engine::SceneObject& object = Engine::SceneObject::make("Dragged");
    object.transform().setPosition({3, 0, -10});
    object.add<Engine::Camera>().orthographicSize = 5.4f;
    auto& camera = object.add<Dragged>();
    camera.xLock = RotationLock::Limited;
    camera.yLock = RotationLock::Locked;
    camera.xSpeed = 4000;
    camera.backgroundConstraint = &the<Engine::SpriteRenderer>("Street");
    main->SetGameCamera(&camera);
    game.frames(2);

    camera.drag = {-20, 0};  // dragging left moves the view right
    game.frames(3);
    camera.drag = {0, 0};
    // Measured once the drag is zero but before another frame runs, so any further movement is
    // gliding.
    const float letGo = main->transform().position().x;
    EXPECT_GT(letGo, 3);
    game.frames(20);
    EXPECT_GT(main->transform().position().x, letGo);
    // Ten seconds of dragging to each side push the view against both edges. The centre can get
    // 4.8 units from the middle, so more than 4.5 shows that the limit was reached and the camera
    // was not stuck earlier.
    for (const float drag : {-20.0f, 20.0f}) {
        camera.drag = {drag, 0};
        for (int i = 0; i < 600; ++i) {
            game.frames();
            ASSERT_GE(left(), -14.41f);
            ASSERT_LE(right(), 14.41f);
        }
        EXPECT_GT(std::abs(main->transform().position().x), 4.5f);
    }
}

namespace {

/// A street that a finger drags, on a touch screen. Its edges are 14.4 units from its middle.
struct DraggedStreet : VekGame {
    // The fields are put behind a comma in the component's JSON, so at least one has to be given.
    explicit DraggedStreet(const std::string& fields)
        : VekGame({{"scenes/Room.json", scene(filled(R"(
                {"name": "Street", "components": [{"class": "SpriteRenderer", "sprite": "street"}]},
                {"name": "View", "position": [0, 0, -10], "components": [{"class": "Camera", "orthographicSize": 5},
                    {"class": "GameCamera2DDrag", "xSpeed": 50, $1}]})",
                                                     fields))},
                   {"street.json", R"({"class": "Sprite", "texture": "pixels", "pixelsPerUnit": 10})"},
                   {"pixels.png", Engine::Bitmap{288, 108, std::vector<uint8_t>(288 * 108 * 4, 200)}.png()}},
                  R"("inputMethod": "TouchScreen")") {
        Engine::Screen::setSize(192, 108);
        open("Room");
        frames(30);
        KickStarter::mainCamera()->SetGameCamera(Engine::Scenes::findObject("View")->get<_Camera>());
        frames(2);
    }
    Vector2 view() { return KickStarter::mainCamera()->transform().position(); }
    /// Moves a finger to the lower left, so that the view follows to the upper right.
    void drag(int frames) {
        // One frame for each step of 4 pixels left and down. The finger stays on the screen
        // afterwards, and the test lifts it with letGo.
        for (int i = 0; i < frames; ++i) finger.touch(Vector2(180, 100) - float(i) * 4.0f, 1);
    }
    Finger finger{*this};
};

}

TEST(GameCamera2DDrag, MovesAsConfigured) {
    struct Ways {
        Vector2 dragged, glided;
    };
    // Starts a new game for each set of fields, so neither speed nor place carries over. The glide
    // is measured from where the view was when the finger was lifted.
    const auto waysOf = [](const char* fields) {
        DraggedStreet game(fields);
        const Vector2 start = game.view();
        game.drag(20);
        const Vector2 end = game.view();
        game.finger.letGo(60);
        return Ways{end - start, game.view() - end};
    };
    const Ways usual = waysOf(R"("ySpeed": 50)");
    EXPECT_GT(std::min(usual.dragged.x, usual.dragged.y), 0.1f);
    EXPECT_GT(std::min(usual.glided.x, usual.glided.y), 0.01f);
    // An inverted axis counts as -1 because its way has the opposite sign. Deceleration changes
    // only the glide: a higher value shortens it and a lower one lengthens it.
    const struct {
        const char* fields;
        Vector2 dragged, glided;  // compared with the usual ways: 1 for farther, -1 for less far
    } cases[]{{R"("ySpeed": 100)", {0, 1}, {0, 1}},
              {R"("ySpeed": 50, "xAcceleration": 0.01, "yAcceleration": 0.02)", {-1, -1}, {-1, -1}},
              {R"("ySpeed": 50, "xDeceleration": 30, "yDeceleration": 2)", {0, 0}, {-1, 1}},
              {R"("ySpeed": 50, "invertX": true)", {-1, 0}, {-1, 0}},
              {R"("ySpeed": 50, "invertY": true)", {0, -1}, {0, -1}}};
    const auto compare = [](Vector2 seen, Vector2 with) {
        // Reduces a difference to its sign, and to exactly 0 below a thousandth, so that the
        // results can be compared with EXPECT_EQ.
        const auto side = [](float way) { return std::abs(way) < 1e-3f ? 0.0f : std::copysign(1.0f, way); };
        return Vector2(side(seen.x - with.x), side(seen.y - with.y));
    };
    for (const auto& one : cases) {
        const Ways seen = waysOf(one.fields);
        EXPECT_EQ(compare(seen.dragged, usual.dragged), one.dragged) << one.fields;
        EXPECT_EQ(compare(seen.glided, usual.glided), one.glided) << one.fields;
    }
}

TEST(GameCamera2DDrag, StopsDuringAPause) {
    DraggedStreet game(R"("ySpeed": 50)");
    game.drag(20);
    // Just one frame after the release, so the view is still gliding when the pause begins.
    game.finger.letGo(1);
    KickStarter::stateHandler().setEnforcePauseMode(true);
    // The position is taken after two frames, which gives the pause time to take effect.
    game.frames(2);
    const Vector2 paused = game.view();
    game.frames(60);
    KickStarter::stateHandler().setEnforcePauseMode(false);
    game.frames(2);
    // The leeway covers the glide in the two frames since the pause ended. The second of pause
    // itself must add nothing.
    EXPECT_LT(glm::distance(game.view(), paused), 0.2f);
    game.frames(60);
    EXPECT_GT(glm::distance(game.view(), paused), 0.3f) << "then it glides on";
}

TEST(GameCamera2DDrag, OffsetNeverLeadsOutOfTheBackground) {
    // The view is 17.8 units wide, so its centre may go to about 5.5. If the offset of 3 were
    // added after that limit, the right edge would end up near 17.4.
    DraggedStreet game(R"("xLock": "Limited", "xOffset": 3, "backgroundConstraint": "Street")");
    EXPECT_NEAR(game.view().x, 3, 1e-3f);
    game.drag(40);
    game.finger.letGo(60);
    // More than the offset alone, so the drag did move the view.
    EXPECT_GT(game.view().x, 4);
    EXPECT_LT(KickStarter::CameraMain()->viewportToWorld({1, 1, 1}).x, 14.41f);
}

TEST(GameCamera2D, PerspectiveViewShiftsItsLensNotItsPosition) {
    VekGame game({{"scenes/Room.json", VekGame::scene(R"({"name": "Walker", "position": [2, 1, 0]},
        {"name": "Follower", "position": [0, 0, -10], "components": [{"class": "Camera", "orthographic": false},
            {"class": "GameCamera2D", "targetIsPlayer": false, "target": "Walker", "lockHorizontal": false,
             "lockVertical": false, "dampSpeed": 0}]})")}});
    game.open("Room");
    game.frames(3);
    auto* camera = Engine::Scenes::findObject("Follower")->get<GameCamera2D>();
    KickStarter::mainCamera()->SetGameCamera(camera);
    game.frames();
    // At the near plane, 0.3 in front of the camera, 2 units at a distance of 10 are about 2 * 0.3 / 10.
    EXPECT_NEAR(camera->GetPerspectiveOffset().x, 0.06f, 0.001f);
    // The camera stays in place, yet the walker at 2, 1 appears in the middle of the picture
    // below. Only a shifted lens gives both, and the main camera has to take over that shift.
    EXPECT_EQ(KickStarter::mainCamera()->transform().position(), Vector3(0, 0, -10));
    const Vector3 seen = KickStarter::mainCamera()->Camera()->worldToViewport({2, 1, 0});
    EXPECT_NEAR(seen.x, 0.5f, 0.01f);
    EXPECT_NEAR(seen.y, 0.5f, 0.01f);
}
