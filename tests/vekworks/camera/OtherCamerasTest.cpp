/*
 * Checks the first-person, fixed and animated cameras, each in a small scene built from JSON with
 * the tested fields filled in. The helper games open their room and run a few frames when
 * constructed, so a test starts with working components. It then moves the player, turns the wheel
 * or places a target, advances frames, and compares the camera's height, tilt, field of view or
 * position with the expected one.
 */
#include "engine/motion/AnimationClip.h"
#include "vekworks/VekGame.h"
#include "vekworks/camera/BackgroundCamera.h"
#include "vekworks/camera/FirstPersonCamera.h"
#include "vekworks/camera/GameCameraAnimated.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Paths.h"
#include "vekworks/character/Player.h"
#include "vekworks/input/PlayerInput.h"

using namespace Vek;
using Engine::Vector3;

namespace {

template <class T>
T& the(const char* name) {
    // The name may be a path such as "Mara/Eyes". Both the object and its component have to exist,
    // because the results are dereferenced directly.
    return *Engine::Scenes::findObject(name)->get<T>();
}

}

namespace {

/// A character who sees through her own eyes.
struct FirstPerson : VekGame {
    // The fields go unchanged into the camera's JSON and must be written as "name": value pairs.
    // They fill the second placeholder and the field of view the first, the reverse of the
    // parameter order.
    explicit FirstPerson(const std::string& fields, float fieldOfView = 20)
        : VekGame({{"scenes/Room.json", scene(filled(R"({"name": "Floor", "position": [0, -1, 0],
        "components": [{"class": "BoxShape", "size": [200, 1]}]},
        {"name": "Mara", "components": [{"class": "Player"}, {"class": "CircleShape", "radius": 0.5}],
        "children": [{"name": "Eyes", "position": [0, 1.6, 0], "components": [{"class": "Camera", "fieldOfView": $1},
            {"class": "FirstPersonCamera", $2}]}]})",
                                                     fieldOfView, fields))}}) {
        open("Room");
        // Gives the character and her camera a few frames before a test reads the view.
        frames(5);
    }
};

}

TEST(OtherCameras, FirstPersonViewBobsAsConfigured) {
    const auto stepsWith = [](const char* fields) {
        FirstPerson game(fields);
        // The reference points into this game's scene and is valid until the lambda returns, when
        // the game is destroyed.
        const auto& eyes = the<FirstPersonCamera>("Mara/Eyes").transform();
        KickStarter::player()->MoveToPoint({50, 0, 0});
        int steps = 0;
        float before = 0;
        for (int i = 0; i < 240; ++i) {
            game.frames();
            const float height = eyes.localPosition().y - 1.6f;
            // A step is one upward pass through the resting height of 1.6, so each full swing
            // counts once. `before` starts at 0, which keeps the first frame from counting.
            steps += before < 0 && height >= 0;
            before = height;
        }
        return steps;
    };
    const int usual = stepsWith("");
    // Without this lower bound the comparison of speeds could pass with hardly any steps at all.
    EXPECT_GT(usual, 2);
    // Both runs last 240 frames, so a doubled factor gives twice as many swings. One more or less
    // depends on where the last swing is cut off.
    EXPECT_NEAR(stepsWith(R"("builtInSpeedFactor": 2)"), 2 * usual, 1);
    EXPECT_EQ(stepsWith(R"("headBob": false)"), 0);
    // With this method the swing is left to others, so the camera by itself has to keep still.
    EXPECT_EQ(stepsWith(R"("headBobMethod": "CustomScript")"), 0);
}

TEST(OtherCameras, FirstPersonViewZoomsBetweenItsLimits) {
    // Turning the wheel forwards narrows the view. The last two cases start outside the limits of
    // 30 and 50 and turn further away: the zoom then stays where it is and isn't pulled back to
    // the limit.
    const struct { float start, wheel, end; } cases[]{{40, 1, 30}, {40, -1, 50}, {70, -1, 70}, {20, 1, 20}};
    for (const auto& one : cases) {
        FirstPerson game(R"("allowMouseWheelZooming": true, "minimumZoom": 30, "maximumZoom": 50)", one.start);
        KickStarter::playerInput()->InputGetAxisDelegate.add(
            [&](std::string_view axis) { return axis == "Mouse ScrollWheel" ? one.wheel : 0.0f; });
        game.frames(10);
        EXPECT_EQ(the<FirstPersonCamera>("Mara/Eyes").Camera()->fieldOfView, one.end) << "from " << one.start;
    }
}

TEST(OtherCameras, FirstPersonViewBobsAndLimitsTiltAndZoom) {
    FirstPerson game(R"("allowMouseWheelZooming": true)");
    auto& eyes = the<FirstPersonCamera>("Mara/Eyes");
    const auto height = [&] { return eyes.transform().localPosition().y; };
    EXPECT_EQ(height(), 1.6f);
    KickStarter::player()->MoveToPoint({50, 0, 0});
    float lowest = 9, highest = 0;
    for (int i = 0; i < 120; ++i) {
        game.frames();
        lowest = std::min(lowest, height());
        highest = std::max(highest, height());
    }
    // The swing goes 0.2 up and down from the resting height of 1.6, and 120 frames are enough to
    // pass both ends.
    EXPECT_NEAR(lowest, 1.4f, 0.02f);
    EXPECT_NEAR(highest, 1.8f, 0.02f);

    eyes.IncreasePitch(10);
    game.frames();
    // The tilt is held at 60 however far the call would carry it, and the rotation about x has to
    // agree with the reported value.
    EXPECT_EQ(eyes.GetTilt(), 60);
    EXPECT_NEAR(eyes.transform().localEuler().x, 60, 0.01f);
    // With `false` the tilt approaches its target over several frames: after five it lies strictly
    // between 60 and -20, and later it reaches -20 exactly.
    eyes.SetPitch(-20, false);
    game.frames(5);
    EXPECT_LT(eyes.GetTilt(), 60);
    EXPECT_GT(eyes.GetTilt(), -20);
    game.frames(60);
    EXPECT_EQ(eyes.GetTilt(), -20);
    // The tilt shares the turning speed of the player, where a negative value stands for turning
    // without delay.
    KickStarter::player()->turnSpeed = -1;
    eyes.SetPitch(10, false);
    game.frames();
    EXPECT_EQ(eyes.GetTilt(), 10) << "she turns at once";

    KickStarter::playerInput()->InputGetAxisDelegate.add(
        [](std::string_view axis) { return axis == "Mouse ScrollWheel" ? 1.0f : 0.0f; });
    // The view starts at 20 and loses 3 in each frame. The third step would lead to 11 but is cut
    // at 13, where it stays.
    for (const float fieldOfView : {17, 14, 13, 13}) {
        game.frames();
        EXPECT_EQ(eyes.Camera()->fieldOfView, fieldOfView);
    }
}

TEST(OtherCameras, FixedViewShowsOnlyItsOwnBackground) {
    std::string images;
    for (const char* name : {"Yard", "Hall", "Roof"})
        images = listed({images, filled(R"({"name": "$1", "components": [{"class": "BackgroundImage"}]})", name)});
    // The layer has to be declared in the project's settings, since both the images and the
    // cameras' masks refer to it by name.
    VekGame game({{"game.json", R"({"layers": ["Default", "Untouchable", "BackgroundImage"]})"},
                  {"scenes/Room.json",
                   VekGame::scene(listed({images, R"({"name": "Behind", "components": [{"class": "Camera"},
                       {"class": "BackgroundCamera"}]}, {"name": "Fixed", "position": [3, 0, 0], "components": [
                       {"class": "Camera"}, {"class": "GameCamera25D", "backgroundImage": "Hall"}]})"}))}});
    game.open("Room");
    game.frames(3);
    KickStarter::mainCamera()->SetGameCamera(&the<_Camera>("Fixed"));
    game.frames();
    const int layer = Engine::Layers::number("BackgroundImage");
    // Just the image named by the active camera moves to the layer that the background camera
    // draws; the others stay off it. Comparing with a std::string compares the text and not the
    // pointers.
    for (const char* name : {"Yard", "Hall", "Roof"})
        EXPECT_EQ(Engine::Scenes::findObject(name)->layer() == layer, name == std::string("Hall")) << name;
    EXPECT_EQ(the<BackgroundCamera>("Behind").Camera()->cullingMask, 1 << layer);
    const Engine::Camera& seen = *KickStarter::mainCamera()->Camera();
    // The shift binds tighter than &, so this tests the single bit of the background layer. If the
    // main camera drew that layer as well, the image would appear twice.
    EXPECT_FALSE(seen.cullingMask & 1 << layer);
    EXPECT_EQ(seen.clear, Engine::Camera::Clear::Depth) << "the background shows through";
    EXPECT_EQ(seen.transform().position().x, 3);
}

namespace {

/// A camera whose animation moves from 0 to 10 in one second, and a path for its target.
struct Animated : VekGame {
    Animated(const std::string& fields, const std::string& settings)
        : VekGame({{"rail.json", R"({"class": "AnimationClip", "curves": [{"property": "Transform.position.x",
                        "keys": [[0, 0, 10], [1, 10, 10]]}]})"},
                   {"scenes/Room.json",
                    scene(filled(
                        R"({"name": "Way", "components": [{"class": "Paths"}]}, {"name": "Cart"}, {"name": "Rail",
                        "components": [{"class": "Camera"}, {"class": "Animator"}, {"class": "GameCameraAnimated",
                        "clip": "rail", "pathToFollow": "Way", "targetIsPlayer": false, "target": "Cart", $1}]})",
                        fields))}},
                  settings) {}
    // Runs while the member `camera` is being initialised. The base class is ready by then, but
    // `camera` isn't bound yet, so nothing in here may use it or `place()`.
    GameCameraAnimated& begin() {
        open("Room");
        frames(3);
        return the<GameCameraAnimated>("Rail");
    }
    GameCameraAnimated& camera = begin();
    float place() const { return camera.transform().position().x; }
};

}

TEST(OtherCameras, AnimatedCameraSyncsWithItsTarget) {
    // Progress is the length along the path up to the point nearest to the target, divided by the
    // whole length. In the third case the target at (6, 0, 2) is nearest to (4, 0, 2), which gives
    // (4 + 2) / 8 = 0.75. In the last two the path has no length, and the result has to be 0
    // instead of a division by zero.
    struct {
        const char* settings;
        std::vector<Vector3> nodes;
        Vector3 target;
        float progress;
    } const cases[] = {
        {R"("cameraPerspective": "ThreeD")", {{5, 0, 2}, {5, 0, 12}}, {9, 0, 7}, 0.5f},
        {R"("cameraPerspective": "ThreeD")", {{5, 4, 2}, {5, 4, 12}}, {9, 4, 7}, 0.5f},
        {R"("cameraPerspective": "ThreeD")", {{0, 0, 0}, {4, 0, 0}, {4, 0, 4}}, {6, 0, 2}, 0.75f},
        {R"("movingTurning": "Engine2D")", {{0, 1, 0}, {0, 9, 0}}, {1, 3, 0}, 0.25f},
        {"", {{1, 1, 1}, {1, 1, 1}}, {1, 3, 0}, 0},
        {"", {}, {1, 3, 0}, 0},
    };
    for (const auto& [settings, nodes, target, progress] : cases) {
        Animated game(R"("animatedCameraType": "SyncWithTargetMovement")", settings);
        // The nodes are replaced after the room has already run, so the camera has to read the
        // path anew and can't rely on a length kept from the start.
        the<Paths>("Way").nodes = nodes;
        Engine::Scenes::findObject("Cart")->transform().setPosition(target);
        EXPECT_NEAR(game.camera.GetProgress(), progress, 1e-5f) << settings;
        game.frames(2);
        // The clip leads evenly from 0 to 10, so the position is ten times the progress.
        EXPECT_NEAR(game.place(), 10 * progress, 1e-3f) << settings;
    }
}

TEST(OtherCameras, AnimatedCameraPlaysItsClip) {
    Animated once(R"("playOnStart": true)", "");
    EXPECT_TRUE(once.camera.IsPlaying());
    // Longer than the 60 frames of the clip. The camera must then stay at the last key and not
    // return to the start.
    once.frames(70);
    EXPECT_FALSE(once.camera.IsPlaying());
    EXPECT_EQ(once.place(), 10);
    // Playing again begins at the start of the clip, so 30 frames lead back to the middle.
    once.camera.PlayClip();
    once.frames(30);
    EXPECT_NEAR(once.place(), 5, 0.2f);
    once.camera.loopClip = true;
    once.camera.PlayClip();
    // Two and a half rounds of the clip: without the loop it would have ended long before.
    once.frames(150);
    EXPECT_TRUE(once.camera.IsPlaying());
}
