/*
 * Plays short timelines over a small scene and checks where the main camera ends up, which camera
 * switches are announced and whether fades cover the picture. Each test hands its tracks as JSON
 * to open, which builds the game, picks the middle camera and starts the film. The test then steps
 * frames with until and reads place, the x of the main camera. That is -10, 0 or 10 when one view
 * has full control, and values in between show a blend or a shake.
 */
#include "engine/motion/TimelinePlayer.h"
#include "engine/picture/Bitmap.h"
#include "engine/picture/GraphicsDevice.h"
#include "engine/picture/Picture.h"
#include "vekworks/VekGame.h"
#include "vekworks/camera/GameCamera25D.h"
#include "vekworks/camera/MainCamera.h"

using namespace Vek;

namespace {

/// A timeline of four seconds in a room with three views. The game uses the middle one.
struct CameraTracksTest : testing::Test {
    void open(const std::string& track, const std::string& gameCamera = "_Camera") {
        const auto camera = [](const char* name, int x, const std::string& type) {
            return filled(
                R"({"name": "$1", "position": [$2, 0, -10], "components": [{"class": "Camera"}, {"class": "$3"}]})",
                name, x, type);
        };
        // Replaces the game of an earlier call, so main, film and the cameras have to be looked up
        // again below.
        game.emplace(
            TestGame::Content{
                {"scenes/Room.json",
                 VekGame::scene(listed({camera("Left", -10, "_Camera"), camera("Middle", 0, gameCamera),
                                        camera("Right", 10, "_Camera"),
                                        R"({"name": "Film", "components": [{"class": "TimelinePlayer",
                                        "playsOnStart": false, "timeline": "film"}]})"}))},
                {"film.json", filled(R"({"class": "Timeline", "length": 4, "tracks": [$1]})", track)},
                {"white.png", Engine::Bitmap{1, 1, {255, 255, 255, 255}}.png()}},
            R"("blackOutWhenInitialising": false)");
        game->open("Room");
        game->frames(3);
        main = KickStarter::mainCamera();
        // The game camera is set before the listener is added, which keeps this first switch out
        // of switches.
        main->SetGameCamera(find("Middle"));
        film = Engine::Scenes::findObject("Film")->get<Engine::TimelinePlayer>();
        listener = EventManager::OnSwitchCamera.add([this](_Camera* from, _Camera* to, float) {
            const auto name = [](_Camera* one) { return one ? one->object().name() : "none"; };
            switches += name(from) + " > " + name(to) + ", ";
        });
        // The film does not play on start, so it begins here, once the camera and the listener are
        // in place.
        film->play();
    }
    ~CameraTracksTest() override { EventManager::OnSwitchCamera.remove(listener); }

    _Camera* find(const char* name) { return Engine::Scenes::findObject(name)->get<_Camera>(); }
    float place() { return main->transform().position().x; }
    // Steps whole frames up to the given film time; the 0.001 keeps a rounding error from costing
    // an extra frame. It also ends with the film, or a time beyond its length would loop forever.
    void until(double time) {
        while (film->isPlaying() && film->time() < time - 0.001) game->frames();
    }

    std::optional<VekGame> game;
    MainCamera* main = nullptr;
    Engine::TimelinePlayer* film = nullptr;
    std::string switches;
    int listener = 0;
};

}

// The shot eases in from 0 to 1 s and out from 2 to 3 s. At 0.5 s and 2.5 s it has half the
// weight, which puts the camera midway between Middle at 0 and Right at 10.
TEST_F(CameraTracksTest, ShotEasesFromTheGameCameraAndBack) {
    open(R"({"class": "MainCameraTrack", "callCustomEvents": true, "clips": [
        {"class": "MainCameraShot", "length": 3, "easeIn": 1, "easeOut": 1, "gameCamera": "Right"}]})");
    until(0.5);
    EXPECT_NEAR(place(), 5, 0.2f);
    EXPECT_EQ(switches, "none > Right, ");
    until(1.5);
    EXPECT_EQ(place(), 10);
    until(2.5);
    EXPECT_NEAR(place(), 5, 0.2f);
    // The switch back is announced while the shot still eases out, before it ends at 3 s.
    EXPECT_EQ(switches, "none > Right, Right > Middle, ");
    until(3.5);
    EXPECT_EQ(place(), 0);
    EXPECT_FALSE(main->timelineOverride);
    EXPECT_EQ(main->attachedCamera, find("Middle"));
}

TEST_F(CameraTracksTest, OverlappingShotsBlendSmoothly) {
    open(R"({"class": "MainCameraTrack", "clips": [
        {"class": "MainCameraShot", "length": 2, "gameCamera": "Left"},
        {"class": "MainCameraShot", "length": 0.9, "gameCamera": "Nowhere", "shakeIntensity": 9},
        {"class": "MainCameraShot", "start": 1, "length": 3, "gameCamera": "Right"}]})");
    // No frame has run since the film was started, so it has not moved the camera yet.
    EXPECT_EQ(place(), 0);
    until(0.5);
    EXPECT_EQ(place(), -10) << "a shot without a camera has no effect, not even a shake";
    EXPECT_NE(game->said("Nowhere"), "");
    float before = place();
    // Between 1 s and 2 s the camera covers 20 units, about 0.33 a frame at 60 frames a second.
    // The limit of 0.6 leaves room for easing, but a jump from shot to shot would exceed it.
    while (film->time() < 3) {
        game->frames();
        EXPECT_LT(std::abs(place() - before), 0.6f) << "at " << film->time();
        before = place();
    }
    EXPECT_EQ(place(), 10);
}

TEST_F(CameraTracksTest, StoppingRestoresTheGameCamera) {
    for (const char* gameCamera : {"_Camera", "GameCamera25D"}) {
        open(R"({"class": "MainCameraTrack", "clips": [
                {"class": "MainCameraShot", "length": 4, "gameCamera": "Right", "shakeIntensity": 1}]},
            {"class": "CameraFadeTrack", "clips": [
                {"class": "CameraFadeShot", "length": 4, "overlayTexture": "white"}]})",
             gameCamera);
        until(1);
        EXPECT_NEAR(place(), 10, 1) << gameCamera;
        EXPECT_NE(place(), 10) << "it shakes";
        EXPECT_TRUE(main->timelineFadeOverride);
        film->stop();
        game->frames();
        // A single frame has to undo the shot completely, with no rest of the shake left in the
        // position.
        EXPECT_EQ(place(), 0) << gameCamera;
        EXPECT_FALSE(main->timelineFadeOverride);
        // The next call of open overwrites the id, so this round's listener has to be removed
        // first.
        EventManager::OnSwitchCamera.remove(listener);
    }
}

TEST_F(CameraTracksTest, GameCanKeepTheLastShotsCamera) {
    open(R"({"class": "MainCameraTrack", "setsCameraAfterRunning": true, "clips": [
        {"class": "MainCameraShot", "length": 2, "easeIn": 0.5, "gameCamera": "Right"}]})");
    until(0.4);
    EXPECT_EQ(main->attachedCamera, find("Middle"));
    until(3);
    EXPECT_EQ(main->attachedCamera, find("Right"));
    EXPECT_EQ(place(), 10);
}

TEST_F(CameraTracksTest, TracksWithoutAClipLeaveItToOthers) {
    const auto tracks = [](const char* type, const char* shot) {
        const auto track = [&](int start, int length) {
            // The quote opened before $2 is closed by the shot text itself, which can thus bring
            // along a field of its own.
            return filled(R"({"class": "$1", "clips": [{"class": "$2, "start": $3, "length": $4}]})", type, shot,
                          start, length);
        };
        // The clips last from 0 to 2, 1 to 3 and 3 to 4 s. Some clip is active at each moment
        // while at least one track is idle, and an idle track that reset the camera would give a
        // place of 0.
        return listed({track(0, 2), track(1, 2), track(3, 1)});
    };
    open(listed({tracks("MainCameraTrack", R"(MainCameraShot", "gameCamera": "Right")"),
                 tracks("CameraFadeTrack", R"(CameraFadeShot", "overlayTexture": "white")")}));
    while (film->isPlaying() && film->time() < 3.9) {
        game->frames();
        ASSERT_EQ(place(), 10) << "at " << film->time();
        ASSERT_TRUE(main->timelineFadeOverride) << "at " << film->time();
    }
    film->stop();
    game->frames();
    EXPECT_EQ(place(), 0);
    EXPECT_FALSE(main->timelineFadeOverride);
}

TEST_F(CameraTracksTest, OverlappingFadesKeepTheSceneCovered) {
    Engine::GraphicsDevice::fillsPixels = true;
    open(R"({"class": "CameraFadeTrack", "clips": [
        {"class": "CameraFadeShot", "length": 2, "overlayTexture": "white"},
        {"class": "CameraFadeShot", "start": 1, "length": 2, "overlayTexture": "white"}]})");
    Engine::GraphicsDevice::fillsPixels = true;
    const auto brightness = [&] { return int(Engine::Picture::screen().read().pixels[0]); };
    // Both clips are active from 1 s to 2 s. Two overlays of half opacity on top of each other
    // would cover just 75 percent, so a plain crossfade would let the scene through at 1.5.
    for (double time : {0.5, 1.25, 1.5, 1.75, 2.5}) {
        until(time);
        EXPECT_GE(brightness(), 250) << "at " << time;
    }
    until(3.5);
    EXPECT_LT(brightness(), 250);
}
