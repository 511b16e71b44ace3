/*
 * Runs a small room with three cameras at x = -10, 0 and 10 and checks how the main view switches,
 * blends, shakes, fades, splits the screen and survives a save. A test usually points the main
 * camera at one of the views, advances a counted number of frames at 60 to the second, and then
 * reads the camera's position, viewport or alpha, or the pixels of the drawn screen. Screen size
 * and safe area are set through static calls and not on the game, so the fixture prepares or
 * clears them around each test.
 */
#include "vekworks/camera/MainCamera.h"

#include "engine/frame/Time.h"
#include "engine/picture/Bitmap.h"
#include "engine/picture/GraphicsDevice.h"
#include "engine/picture/Picture.h"
#include "engine/platform/Screen.h"
#include "vekworks/VekGame.h"
#include "vekworks/camera/GameCamera25D.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/records/PlayerData.h"

using namespace Vek;
using Engine::Rect;
using Engine::Vector2;
using Engine::Vector3;

namespace {

// The place is inserted as raw JSON, so it has to be a bracketed list such as [0, 1, -10]. The id
// becomes the constantID by which save records refer to the camera: saving while "Right" is shown
// stores 13.
std::string camera(const std::string& name, const std::string& place, int id) {
    return filled(
        R"({"name": "$1", "position": $2, "components": [{"class": "Camera"}, {"class": "_Camera"},
            {"class": "ConstantID", "constantID": $3}]})",
        name, place, id);
}

/// One main camera and three views of a wall with a lamp.
struct MainCameraTest : testing::Test {
    // The lamp's bitmap has 40 * 40 pixels of 4 bytes, which gives the 6400 bytes of 255: a plain
    // white square. The scene tints it yellow, while the fade texture below uses it untinted.
    explicit MainCameraTest(const std::string& settings = "")
        : game({{"scenes/Room.json",
                 VekGame::scene(listed({R"({"name": "Lamp", "position": [0.3, 0.2, 0], "components": [
                    {"class": "SpriteRenderer", "sprite": "lamp", "colour": "#ffcc00"}]})",
                                        camera("Left", "[-10, 0, -10]", 11), camera("Middle", "[0, 1, -10]", 12),
                                        camera("Right", "[10, 0, -10]", 13)}))},
                {"lamp.png", Engine::Bitmap{40, 40, std::vector<uint8_t>(6400, 255)}.png()}},
               listed({R"("blackOutWhenInitialising": false)", settings})) {
        Engine::GraphicsDevice::fillsPixels = true;
        Engine::Screen::setSize(320, 180);
        game.open("Room");
        game.frames(3);
        main = KickStarter::mainCamera();
        // With a white overlay, covered parts of the screen and the bars between views can be told
        // from the scene by their pixel values.
        main->fadeTexture = Engine::Assets::load<Engine::Texture>("lamp");
    }
    // A safe area set by one test would otherwise still apply in the next. The screen size needs
    // no such step, because the constructor sets it again.
    ~MainCameraTest() override { Engine::Screen::setSafeArea({}); }

    _Camera* find(const char* name) { return Engine::Scenes::findObject(name)->get<_Camera>(); }
    Vector3 place() { return main->transform().position(); }
    std::vector<uint8_t> picture() { return Engine::Picture::screen().read().pixels; }
    // Counts the frames a running fade still needs, and returns 0 if none is running. The bound of
    // 1000 turns a fade that doesn't end into a failed expectation instead of an endless loop.
    int framesUntilFaded() {
        int frames = 0;
        for (; main->isFading() && frames < 1000; ++frames) game.frames();
        return frames;
    }

    VekGame game;
    MainCamera* main = nullptr;
};

// Viewports are fractions computed in floating point, such as 1 - 0.6, so they are compared with a
// small tolerance.
void expectNear(Rect seen, Rect expected) {
    for (const auto& [a, b] : {std::pair(seen.x, expected.x),
                               {seen.y, expected.y},
                               {seen.width, expected.width},
                               {seen.height, expected.height}})
        EXPECT_NEAR(a, b, 0.0001f);
}

}

TEST_F(MainCameraTest, SwitchDuringABlendStartsFromTheCurrentView) {
    main->SetGameCamera(find("Left"));
    // No frame has run yet: a switch without a duration moves the main camera within the call
    // itself.
    EXPECT_EQ(place().x, -10);
    main->SetGameCamera(find("Right"), 1);
    EXPECT_EQ(main->GetTransitionFromCamera(), find("Left"));
    // Half of the one-second blend, so the view is about midway between -10 and 10.
    game.frames(30);
    EXPECT_NEAR(place().x, 0, 0.4f);
    float before = place().x;
    // The second blend has to start near x = 0, where the view is now. If it started from the
    // "Right" camera, the first frame would jump by about 10, far beyond the 0.5 allowed below.
    main->SetGameCamera(find("Left"), 1, MoveMethod::Smooth);
    // One frame more than the 60 of the blend, so that it has surely ended when the exact position
    // is checked.
    for (int i = 0; i < 61; ++i) {
        game.frames();
        EXPECT_LT(std::abs(place().x - before), 0.5f) << "frame " << i;
        before = place().x;
    }
    EXPECT_EQ(place().x, -10);
    EXPECT_FALSE(main->IsInTransition());
    EXPECT_FALSE(main->GetTransitionFromCamera());

    // The last view that was used during gameplay.
    main->SetGameCamera(find("Middle"));
    EXPECT_EQ(main->GetLastGameplayCamera(), find("Left"));
}

TEST_F(MainCameraTest, BlendShorterThanAFrameEndsAtOnce) {
    // A frame lasts about 0.017 s, longer than this blend, so its progress has to stop at the
    // target instead of overshooting x = 10.
    main->SetGameCamera(find("Right"), 0.01f);
    game.frames(2);
    EXPECT_EQ(place().x, 10);
    // A change of zero length must not divide by its duration or hold the view back: the camera
    // moved next is followed at once.
    main->SmoothChange(0, MoveMethod::Linear);
    find("Right")->transform().setPosition({12, 0, -10});
    game.frames(2);
    EXPECT_EQ(place().x, 12);
}

TEST_F(MainCameraTest, KeepsTheViewIfACameraIsMissingOrDestroyed) {
    const float fieldOfView = main->Camera()->fieldOfView;
    main->SetGameCamera(&Engine::SceneObject::make("Bare").add<_Camera>());
    game.frames(3);
    EXPECT_EQ(main->Camera()->fieldOfView, fieldOfView);
    // Three frames have run, but the complaint is expected once and not once per frame.
    EXPECT_EQ(game.complaints, std::vector<std::string>{"Bare has no Camera component!"});

    main->SetGameCamera(find("Right"), 1);
    game.frames(30);
    const Vector3 seen = place();
    // Removes the target in the middle of the blend. The view stays where it was last seen, and
    // the blend ends instead of waiting for a camera that is gone.
    Engine::destroyNow(&find("Right")->object());
    game.frames(2);
    EXPECT_EQ(place(), seen);
    EXPECT_FALSE(main->IsInTransition());
}

TEST_F(MainCameraTest, ReturnsToItsPlaceAfterAShake) {
    // The first round shakes a main camera that was placed by hand, the second one that follows
    // "Middle", which stands at the same place.
    for (const bool isAttached : {false, true}) {
        if (isAttached) main->SetGameCamera(find("Middle"));
        main->transform().setPosition({0, 1, -10});
        main->transform().setEuler({0, 0, 1});
        game.frames(2);
        const auto still = picture();
        const Vector3 from = place();
        // A duration of 0 must still give a visible shake, since the loop below expects movement
        // for both values.
        for (const float duration : {1.0f, 0.0f}) {
            main->Shake(1, duration);
            bool hasMoved = false;
            for (int i = 0; i < 60 && main->IsShaking(); ++i) {
                game.frames();
                // Whole pictures are compared, so a shake counts as movement if it shows on the
                // screen in whatever way.
                hasMoved |= picture() != still;
                EXPECT_LT(glm::distance(place(), from), 0.51f);
            }
            EXPECT_TRUE(hasMoved);
            game.frames(2);
            // The picture has to match exactly, so a shake may not leave even a small offset
            // behind that would add up over several shakes.
            EXPECT_EQ(picture(), still) << (isAttached ? "attached" : "free") << " after " << duration << " s";
        }
    }
    main->Shake(1, 2, CameraShakeEffect::Translate);
    game.frames(60);
    // After 60 of 120 frames the intensity has fallen from 1 to a half, so it decreases evenly.
    // The effect here is translation alone, which is why the roll stays 0.
    EXPECT_NEAR(main->shakeIntensity, 0.5f, 0.01f);
    EXPECT_EQ(main->transform().euler().z, 0);
}

TEST_F(MainCameraTest, FadesFollowTheirDurationAndCurve) {
    const auto hold = CameraFadePauseBehaviour::Hold;
    // `from` is the alpha before the call, `frames` the expected length of the fade and
    // `afterAQuarter` the alpha once a quarter of those frames has passed. Fading in is linear:
    // from 0.5, 15 frames of a 120-frame fade leave 0.5 - 15 / 120 = 0.375. Fading out is
    // smoothed: 3 * 0.25² - 2 * 0.25³ = 0.15625. A forced fade restarts from its full range, while
    // an unforced one continues from the present alpha and ends at once if nothing is left to do.
    struct {
        const char* name;
        bool fadesIn, isForced;
        float from, seconds;
        int frames;
        float afterAQuarter;
    } const cases[] = {
        {"in", true, true, 0, 2, 120, 0.75f},
        {"in from half", true, false, 0.5f, 2, 60, 0.375f},
        {"in when nothing covers", true, false, 0, 2, 0, 0},
        {"out", false, true, 0, 2, 120, 0.15625f},
        {"out from the start", false, false, 0, 2, 119, 0.15625f},
        {"out when all is covered", false, false, 1, 2, 0, 1},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        main->alpha = test.from;
        test.fadesIn ? main->FadeIn(test.seconds, test.isForced, hold)
                     : main->FadeOut(test.seconds, test.isForced, hold);
        game.frames(test.frames / 4);
        // The tolerance allows for one frame more or less, which changes alpha by less than 0.01.
        EXPECT_NEAR(main->alpha, test.afterAQuarter, 0.012f);
        EXPECT_NEAR(test.frames / 4 + framesUntilFaded(), test.frames, 1);
        EXPECT_EQ(main->alpha, test.fadesIn ? 0 : 1);
    }

    main->FadeIn(1);
    game.frames(30);
    // Of the 60 frames of the fade 30 are left, and the forced overlay adds about five more, since
    // the fade stands still meanwhile.
    main->ForceOverlayForFrames(6);
    EXPECT_NEAR(framesUntilFaded(), 35, 1) << "a fade waits while the screen is covered";
}

TEST_F(MainCameraTest, FadesFollowTheirPauseBehaviour) {
    struct {
        CameraFadePauseBehaviour behaviour;
        float alphaAfterHalfASecond;
        bool isSeen;
    } const cases[] = {
        {CameraFadePauseBehaviour::Cancel, 0, false},
        {CameraFadePauseBehaviour::Hold, 1, true},
        {CameraFadePauseBehaviour::Hide, 1, false},
        {CameraFadePauseBehaviour::Continue, 0.5f, true},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(int(test.behaviour));
        // Clears the overlay that the previous case may have left, so that each case compares with
        // an uncovered picture.
        main->FadeIn(0);
        game.frames(2);
        const auto uncovered = picture();
        KickStarter::stateHandler().setEnforcePauseMode(true);
        game.frames(2);
        // The fade is forced, so it would start from alpha 1. While paused, Cancel drops it, Hold
        // keeps the screen covered, Hide keeps the alpha but draws nothing, and Continue reaches
        // 0.5 after 30 of 60 frames.
        main->FadeIn(1, true, test.behaviour);
        game.frames(30);
        EXPECT_NEAR(main->alpha, test.alphaAfterHalfASecond, 0.02f);
        EXPECT_EQ(picture() != uncovered, test.isSeen);
        KickStarter::stateHandler().setEnforcePauseMode(false);
        game.frames(2);
    }
}

TEST_F(MainCameraTest, CrossfadeShowsTheOldViewOverTheNewOne) {
    main->SetGameCamera(find("Left"));
    game.frames(2);
    const auto left = picture();
    main->Crossfade(1, find("Middle"));
    game.frames(2);
    EXPECT_EQ(main->attachedCamera, find("Middle"));
    const auto early = picture();
    int largest = 0;
    // The bytes are widened to int before the subtraction, so a negative difference doesn't wrap
    // round. Two of 60 frames of an even fade change a channel by at most 255 * 2 / 60 = 8.5, well
    // under the limit of 20, whereas an abrupt switch would show up.
    for (size_t i = 0; i < left.size(); ++i) largest = std::max(largest, std::abs(left[i] - early[i]));
    EXPECT_LT(largest, 20);
    game.frames(70);
    EXPECT_FALSE(main->isFading());
    EXPECT_EQ(main->alpha, 0);
    EXPECT_NE(picture(), left);

    main->Crossfade(1, find("Left"));
    game.frames(20);
    // This interrupts a crossfade that is covering the screen with a picture of the old view. The
    // fade-out must replace that picture with the fade texture, or parts of the old view would
    // stay visible.
    main->FadeOut(0);
    game.frames(2);
    const auto covered = picture();
    EXPECT_EQ(std::ranges::count(covered, 255), std::ssize(covered)) << "the fade's own picture is white";

    main->Crossfade(1, find("Middle"));
    // No frame runs between the two calls, so a camera switch still pending from the crossfade
    // must not override this one.
    main->SetGameCamera(find("Right"));
    game.frames(2);
    EXPECT_EQ(main->attachedCamera, find("Right")) << "the later one counts";
}

TEST_F(MainCameraTest, CrossfadeSwitchesTheCameraBesideOtherFades) {
    // The fade lasts 30 frames, so waits of 28 to 31 start the crossfade just before, at and just
    // after its end. The switch of the camera must not get lost in either order.
    for (int wait = 28; wait <= 31; ++wait) {  // one of these is the frame in which the first fade ends
        main->SetGameCamera(find("Left"));
        main->FadeIn(0.5f);
        game.frames(wait);
        main->Crossfade(0.2f, find("Right"));
        game.frames(20);
        EXPECT_EQ(main->attachedCamera, find("Right")) << wait;
    }
    main->Crossfade(0.2f, find("Left"));
    // The fade-out takes over the overlay and ends at alpha 1, but the camera change that belongs
    // to the crossfade still has to happen.
    main->FadeOut(0.5f);  // in the same frame
    game.frames(40);
    EXPECT_EQ(main->attachedCamera, find("Left"));
    EXPECT_EQ(main->alpha, 1);
}

TEST_F(MainCameraTest, SwitchToAFixedCameraSkipsTheBlend) {
    auto& fixed = find("Right")->object().add<GameCamera25D>();
    main->SetGameCamera(find("Left"));
    // The duration of one second is ignored for this kind of camera. A blend would still be close
    // to x = -10 after two frames.
    main->SetGameCamera(&fixed, 1);
    game.frames(2);
    EXPECT_FALSE(main->IsInTransition());
    EXPECT_EQ(place().x, 10);
}

TEST_F(MainCameraTest, PlayableAreaExcludesBarsAndNotches) {
    using Enforce = AspectRatioEnforcement;
    using Centre = PlayableScreenCenteringMode;
    const float wide = 16 / 9.0f;
    const Rect all{};
    // The expected areas follow from the ratio: 1080 * 16 / 9 = 1920 leaves (2400 - 1920) / 2 =
    // 240 on each side. A safe area from 132 to 2400 has its centre at 1266, so centring there
    // starts near 1266 - 960 = 306. Whole pixels can shift these values by one. For Range the
    // wanted ratio is the lower bound and the maximum the upper one: 3000 by 1000 is cut to 2200.
    struct {
        Vector2 screen;
        Rect safe;  // empty for the whole screen
        Enforce enforcement;
        Centre centring;
        Rect playable;
    } const cases[] = {
        {{2400, 1080}, all, Enforce::NoneEnforced, Centre::ScreenCenter, {0, 0, 2400, 1080}},
        {{2400, 1080}, all, Enforce::Fixed, Centre::ScreenCenter, {240, 0, 1920, 1080}},
        {{2048, 1536}, all, Enforce::Fixed, Centre::ScreenCenter, {0, 192, 2048, 1152}},
        {{1920, 1080}, all, Enforce::Fixed, Centre::ScreenCenter, {0, 0, 1920, 1080}},
        {{2400, 1080}, {132, 0, 2268, 1080}, Enforce::Fixed, Centre::ScreenCenter, {239, 0, 1921, 1080}},
        {{2400, 1080}, {132, 0, 2268, 1080}, Enforce::Fixed, Centre::SafeAreaCenter, {305, 0, 1921, 1080}},
        {{1080, 1920}, {0, 100, 1080, 1700}, Enforce::Fixed, Centre::ScreenCenter, {0, 656, 1080, 608}},
        {{2000, 1000}, all, Enforce::Range, Centre::ScreenCenter, {0, 0, 2000, 1000}},  // within the range
        {{3000, 1000}, all, Enforce::Range, Centre::ScreenCenter, {400, 0, 2200, 1000}},
        {{1600, 1200}, all, Enforce::Range, Centre::ScreenCenter, {0, 150, 1600, 900}},
    };
    SettingsManager& settings = KickStarter::settingsManager();
    settings.wantedAspectRatio = wide;
    settings.maxAspectRatio = 2.2f;
    int changes = 0;
    EventManager::OnUpdatePlayableScreenArea.add(main, [&] { ++changes; });
    for (const auto& test : cases) {
        SCOPED_TRACE(testing::Message()
                     << test.screen.x << " x " << test.screen.y << ", " << int(test.enforcement));
        Engine::Screen::setSize(int(test.screen.x), int(test.screen.y));
        Engine::Screen::setSafeArea(test.safe);
        settings.aspectRatioEnforcement = test.enforcement;
        settings.playableScreenCenteringMode = test.centring;
        main->EditorRecalculateAll();
        game.frames(3);
        EXPECT_EQ(main->GetPlayableScreenArea(false), test.playable);
        const Rect view = main->Camera()->pixelViewport();
        EXPECT_EQ(view, test.playable);
        const Rect inverted = main->GetPlayableScreenArea(false, true);
        // Inverted means measured from the opposite edge, so both offsets and the height add up to
        // the screen's height: 192 + 1152 + 192 = 1536.
        EXPECT_EQ(inverted.y + inverted.height + test.playable.y, test.screen.y);
        EXPECT_EQ(main->GetMainGameViewOffset(), Vector2(inverted.x, inverted.y));
        // The camera that draws the bars exists just when a ratio is enforced and the playable
        // area is smaller than the safe area, or than the screen if no safe area is set.
        EXPECT_EQ(
            Engine::Scenes::findObject("BorderCamera") != nullptr,
            test.enforcement != Enforce::NoneEnforced &&
                test.playable.width * test.playable.height <
                    (test.safe.width > 0 ? test.safe.width * test.safe.height : test.screen.x * test.screen.y));
        // The pointer stays one pixel inside.
        EXPECT_EQ(main->LimitToAspect({-50, 5000}),
                  Vector2(test.playable.x + 1, test.playable.y + test.playable.height - 1));
    }
    // A menu of height 9999 is cut to the 900 available, so it has to start at 150 whichever y it
    // asked for. Its x and width stay as they are.
    for (const float y : {0.0f, 200.0f})  // the last bars are at the top and bottom
        EXPECT_EQ(main->LimitMenuToAspect({0, y, 10, 9999}), (Rect{0, 150, 10, 900}));

    changes = 0;
    // Nothing asks for a recalculation here: the camera has to notice the new safe area by itself,
    // without raising the event in all ten frames.
    Engine::Screen::setSafeArea({10, 0, 1590, 1200});
    game.frames(10);
    EXPECT_EQ(changes, 2) << "in the frame of the change and in the next one";
}

TEST_F(MainCameraTest, BarsCoverEverythingOutsideTheView) {
    SettingsManager& settings = KickStarter::settingsManager();
    settings.aspectRatioEnforcement = AspectRatioEnforcement::Fixed;
    // A square view on a screen of 400 by 200 covers the columns 100 to 299, so the pixels on both
    // sides of each border are checked below.
    settings.wantedAspectRatio = 1;
    Engine::Screen::setSize(400, 200);
    main->fadeTexture =
        new Engine::Texture(2, 2, Engine::TextureFormat::Colour, std::vector<uint8_t>(16, 255).data());
    game.frames(3);
    const Engine::Bitmap screen = Engine::Picture::screen().read();
    const auto isWhite = [&](int x, int y) { return screen.pixels[size_t(y * 400 + x) * 4] == 255; };
    for (const auto& [x, white] :
         {std::pair(0, true), {99, true}, {100, false}, {299, false}, {300, true}, {399, true}})
        for (const int y : {0, 199}) EXPECT_EQ(isWhite(x, y), white) << x << ", " << y;
    Engine::destroy(main->fadeTexture);
}

TEST_F(MainCameraTest, SplitScreenDividesTheViewports) {
    using Split = CameraSplitOrientation;
    // Viewports are fractions of the screen with y counted from the bottom, so the upper view of
    // height 0.6 starts at 0.4. The shares 0.6 and 0.3 leave a gap of 0.1 between the views.
    struct {
        Split orientation;
        bool isTopLeft;
        Rect main, other;
    } const cases[] = {
        {Split::Horizontal, true, {0, 0.4f, 1, 0.6f}, {0, 0, 1, 0.3f}},
        {Split::Horizontal, false, {0, 0, 1, 0.6f}, {0, 0.7f, 1, 0.3f}},
        {Split::Vertical, true, {0, 0, 0.6f, 1}, {0.7f, 0, 0.3f, 1}},
        {Split::Vertical, false, {0.4f, 0, 0.6f, 1}, {0, 0, 0.3f, 1}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(testing::Message() << int(test.orientation) << test.isTopLeft);
        main->SetSplitScreen(find("Left"), find("Right"), test.orientation, test.isTopLeft, 0.6f, 0.3f);
        expectNear(main->Camera()->viewport, test.main);
        expectNear(find("Right")->Camera()->viewport, test.other);
        EXPECT_TRUE(find("Right")->Camera()->isEnabled());
    }
    main->RemoveSplitScreen();
    expectNear(main->Camera()->viewport, {0, 0, 1, 1});
    // The second view is drawn by its own Camera component, which has to be switched off again or
    // it would keep drawing.
    EXPECT_FALSE(find("Right")->Camera()->isEnabled());
}

TEST_F(MainCameraTest, NewSplitReplacesTheOldAndFollowsTheWindow) {
    using Split = CameraSplitOrientation;
    main->SetSplitScreen(find("Left"), find("Right"), Split::Vertical, true, 0.6f, 0.3f);
    main->SetSplitScreen(find("Left"), find("Middle"), Split::Vertical, true, 0.4f, 0.4f);
    EXPECT_FALSE(find("Right")->Camera()->isEnabled());
    Engine::Screen::setSize(640, 180);
    game.frames(3);
    const auto wide = picture();
    // On 640 pixels the views cover 0 to 256 and 384 to 640, so the gap must have moved with the
    // new width. Green is tested as well as red because the yellow lamp, #ffcc00, has full red
    // too.
    for (const auto& [x, isBar] : {std::pair(250, false), {260, true}, {380, true}, {390, false}})
        EXPECT_EQ(wide[size_t(x) * 4] == 255 && wide[size_t(x) * 4 + 1] == 255, isBar) << x;
    main->SetBoxOverlay(find("Left"), find("Right"), {0.5f, 0.5f, 0.4f, 0.2f});
    EXPECT_FALSE(find("Middle")->Camera()->isEnabled());
    main->SetSplitScreen(find("Left"), find("Middle"), Split::Vertical, true, 0.4f, 0.4f);
    // The split ends by itself once its second camera is gone, and the main view gets the whole
    // screen back.
    Engine::destroy(&find("Middle")->object());
    game.frames(2);
    EXPECT_FALSE(main->IsSplitScreen());
    expectNear(main->Camera()->viewport, {0, 0, 1, 1});
}

TEST_F(MainCameraTest, BoxOverlayShowsOneViewOverTheOther) {
    main->SetBoxOverlay(find("Left"), find("Right"), {0.5f, 0.5f, 0.4f, 0.2f});
    // The rectangle is given by its centre: 0.5 - 0.4 / 2 = 0.3 and 0.5 - 0.2 / 2 = 0.4. The main
    // camera draws the box and needs the greater depth to lie over the full-screen view.
    expectNear(main->Camera()->viewport, {0.3f, 0.4f, 0.4f, 0.2f});
    expectNear(find("Left")->Camera()->viewport, {0, 0, 1, 1});
    EXPECT_GT(main->Camera()->depth, find("Left")->Camera()->depth);
    main->RemoveSplitScreen();
    EXPECT_EQ(main->attachedCamera, find("Left"));
    expectNear(main->Camera()->viewport, {0, 0, 1, 1});
}

TEST_F(MainCameraTest, RestoresCamerasAndShakeFromASave) {
    main->SetGameCamera(find("Left"));
    main->SetGameCamera(find("Right"));
    main->Shake(0.5f, 4);
    PlayerData record;
    main->SaveData(record);
    EXPECT_EQ(record.gameCamera, 13);
    EXPECT_EQ(record.lastNavCamera2, 11);
    // The shake and the view are changed after saving, so the expectations below can only hold if
    // loading restores them.
    main->StopShaking();
    main->SetGameCamera(find("Middle"));
    main->LoadData(record);
    EXPECT_EQ(main->attachedCamera, find("Right"));
    EXPECT_EQ(main->GetLastGameplayCamera(), find("Left"));
    EXPECT_TRUE(main->IsShaking());
}

TEST_F(MainCameraTest, LoadingTheBlendsTargetKeepsOrSnapsTheBlend) {
    PlayerData record;
    main->SetGameCamera(find("Right"));
    main->SaveData(record);
    main->SetGameCamera(find("Left"));
    main->SetGameCamera(find("Right"), 1);
    game.frames(30);
    // The saved camera is the target of the running blend, so the blend goes on: after 32 of 60
    // frames x is about -10 + 20 * 32 / 60 = 0.67. With `true` it is cut short.
    main->LoadData(record, false);
    EXPECT_TRUE(main->IsInTransition());
    game.frames(2);
    EXPECT_NEAR(place().x, 0.6f, 1.2f);
    main->LoadData(record, true);
    EXPECT_FALSE(main->IsInTransition());
}

TEST_F(MainCameraTest, RestoresSplitScreenOnlyIfItsCameraExists) {
    PlayerData record;
    main->SetSplitScreen(find("Left"), find("Middle"), CameraSplitOrientation::Vertical, true, 0.49f, 0.49f);
    main->SaveData(record);
    // 12 is the id of "Middle", and 99 belongs to no camera in the room. Loading must then fall
    // back to the full width.
    for (const int splitCamera : {12, 99}) {
        record.splitCameraID = splitCamera;
        main->LoadData(record);
        EXPECT_NEAR(main->Camera()->viewport.width, splitCamera == 12 ? 0.49f : 1, 0.001f);
    }
}
