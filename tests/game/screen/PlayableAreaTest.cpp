/*
 * Checks how a 16:9 picture is placed on screens of other shapes, and what fills the space around
 * it. The first tests call the calculations directly. Most others start a Bordered room, change
 * the screen size, cameras or canvases, let some frames pass and then read pixels back or look at
 * camera and canvas settings. The frames matter, since the filler redirects cameras and canvases
 * while frames run. The last tests cover a fitter that places a single frame within the safe area.
 */
#include "engine/picture/Bitmap.h"
#include "engine/picture/GraphicsDevice.h"
#include "engine/picture/Picture.h"
#include "engine/platform/Screen.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/GraphicRaycaster.h"
#include "game/LanguageRoom.h"
#include "game/common/ScreenUtil.h"
#include "game/data/Variables.h"
#include "game/screen/SafeAreaAspectRatioFitter.h"
#include "game/screen/SafeAreaFillerFeature.h"
#include "game/screen/SafeAreaManager.h"
#include "vekworks/camera/BackgroundCamera.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;
using namespace Qarn::SafeAreas;
using Vek::PlayableScreenCenteringMode;

namespace {

/// A room with the border, and a button in the middle of its own screen.
struct Bordered : LanguageRoom {
    // The shaders come from the case's own files, but both wallpaper materials are painted in one
    // flat colour, dusk in green and wallpaper in blue. Together with the red button this lets a
    // single pixel tell which of them is seen.
    Bordered()
        : LanguageRoom(
              R"({"name": "Press", "components": [{"class": "Image", "colour": "#ff0000"}, {"class": "Button"}]})",
              {{"pipeline.json", fileOfTheCase("pipeline.json")},
               {"shaders/blur.frag", fileOfTheCase("shaders/blur.frag")},
               {"shaders/border.frag", fileOfTheCase("shaders/border.frag")},
               {"shaders/wallpaper.frag", fileOfTheCase("shaders/wallpaper.frag")},
               {"materials/dusk.json",
                R"({"class": "Material", "shader": "shaders/wallpaper", "values": {"_Upper": "#00ff00", "_Lower": "#00ff00", "_Ink": "#00ff00"}})"},
               {"materials/wallpaper.json",
                R"({"class": "Material", "shader": "shaders/wallpaper", "values": {"_Upper": "#0000ff", "_Lower": "#0000ff", "_Ink": "#0000ff"}})"},
               {"managers/variables.json",
                R"({"class": "VariablesManager", "vars": [{"id": 54, "type": "Integer"}]})"}}) {
        GraphicsDevice::fillsPixels = true;
        Scenes::findObject("Page")->add<GraphicRaycaster>();
        Scenes::findObject("Page")->add<CanvasScaler>();
        SceneObject::make("Events").add<EventSystem>();
        // Creates the manager that the tests reach through s_Instance(). The frames after it let
        // the filler redirect the page, which tests such as DisablingTheFillerRestoresCameras
        // expect from the start.
        SafeAreaManager::OnAfterSceneLoadRuntimeMethod();
        frames(3);
    }
    // Takes y from the bottom, while the rows of the bitmap start at the top, so the row is turned
    // round. On a screen of 600x270, the point (5, 100) is in row 169 and starts at byte (169 *
    // 600 + 5) * 4 = 405620. The fourth byte, the opacity, is left out.
    static Colour pixel(int x, int y) {
        const Bitmap seen = Picture::screen().read();
        const uint8_t* at = &seen.pixels[size_t((seen.height - 1 - y) * seen.width + x) * 4];
        return {float(at[0]) / 255, float(at[1]) / 255, float(at[2]) / 255};
    }
};

}

TEST(PlayableArea, IsTheLargestFittingRectInWholePixels) {
    constexpr auto screen = PlayableScreenCenteringMode::ScreenCenter,
                   safe = PlayableScreenCenteringMode::SafeAreaCenter;
    struct Case {
        int width, height;
        Rect usable;
        PlayableScreenCenteringMode mode;
        Rect playable;
    };
    TestGame game;
    // A 16:9 area on 2400x1080 is 1920 wide. Centred on the screen it starts at (2400 - 1920) / 2
    // = 240, and centred in a safe area from 132 to 2400 at 132 + (2268 - 1920) / 2 = 306. If the
    // safe area starts at 400, the screen's centre would put it at 240, outside, so it is pushed
    // to 400.
    for (const Case& c : {Case{2400, 1080, {0, 0, 2400, 1080}, screen, {240, 0, 1920, 1080}},
                          {2048, 1536, {0, 0, 2048, 1536}, safe, {0, 192, 2048, 1152}},
                          {2400, 1080, {132, 0, 2268, 1080}, screen, {240, 0, 1920, 1080}},
                          {2400, 1080, {132, 0, 2268, 1080}, safe, {306, 0, 1920, 1080}},
                          {2400, 1080, {400, 0, 2000, 1080}, screen, {400, 0, 1920, 1080}},
                          {1920, 1080, {0, 0, 1920, 1080}, screen, {0, 0, 1920, 1080}},
                          {3840, 2160, {0, 0, 3840, 2160}, screen, {0, 0, 3840, 2160}}}) {
        Screen::setSize(c.width, c.height);
        EXPECT_EQ(ScreenUtil::CalcPlyableRect(1920.0f / 1080, c.mode, c.usable), c.playable)
            << c.width << " " << c.usable.x;
    }
}

TEST(PlayableArea, IsEnlargedUntilItCoversTheScreen) {
    // The larger of the two ratios counts: 2400 / 1920 = 1.25 against 1080 / 1080 = 1. In the next
    // case it is the height, 1536 / 1152. The smaller ratio would leave borders uncovered.
    EXPECT_FLOAT_EQ(SafeAreaFillerFeature::CalcRectScale({240, 0, 1920, 1080}, {2400, 1080}), 1.25f);
    EXPECT_FLOAT_EQ(SafeAreaFillerFeature::CalcRectScale({0, 192, 2048, 1152}, {2048, 1536}), 4 / 3.0f);
}

TEST(PlayableArea, NumbersOnlyVisibleDesigns) {
    using Feature = SafeAreaFillerFeature;
    std::vector<Feature::PassSettings> designs(3);
    // Design 1 stays hidden, so the visible ones are numbered 0 and 1 and stand for the designs 0
    // and 2. Get() goes from number to design and GetPassIndex() back. Numbers out of range and
    // hidden designs both lead to the first entry.
    designs[0].visible = designs[2].visible = true;
    const Feature::SelectablePassList list(designs);
    EXPECT_EQ(list.Get(1).passId, 2);
    EXPECT_EQ(list.Get(2).passId, 0);
    EXPECT_EQ(list.Get(-1).passId, 0);
    EXPECT_EQ(list.GetPassIndex(2), 1);
    EXPECT_EQ(list.GetPassIndex(1), 0);
}

TEST(PlayableArea, TapsHitWhatIsDrawnThere) {
    Bordered game;
    int presses = 0;
    game.the<Button>("Press").onClick.add([&] { ++presses; });
    // One screen is wider than 16:9, one is narrower and one fits exactly, so the area is offset
    // sideways, upwards or not at all. Hits have to be reported in screen coordinates in each
    // case.
    for (const auto& [width, height] : {std::pair(600, 270), {512, 384}, {320, 180}}) {
        Screen::setSize(width, height);
        game.frames(3);
        EXPECT_GT(Bordered::pixel(width / 2, height / 2).r, 0.9f) << width;
        const std::vector<Hit> hits = EventSystem::current()->hits({width / 2, height / 2});
        ASSERT_FALSE(hits.empty()) << width;
        EXPECT_EQ(hits[0].object->name(), "Press");
        EXPECT_EQ(hits[0].position, Vector2(width / 2, height / 2));
        // Test its edge, since screens must be as large as the playable area.
        const Rect area = SafeAreaFillerFeature::lastCreated_g->settings.CalcPlyableRect();
        // The button reaches 50 units to each side on a canvas 1920 units wide. At 600x270 the
        // area is 480 wide, so half is 12.5 pixels: a tap at 311.5 hits and one at 313.5 misses.
        const float half = 50 * area.width / 1920;
        EXPECT_FALSE(EventSystem::current()->hits({float(width) / 2 + half - 1, float(height) / 2}).empty())
            << width;
        EXPECT_TRUE(EventSystem::current()->hits({float(width) / 2 + half + 1, float(height) / 2}).empty())
            << width;
    }
}

TEST(PlayableArea, FillsTheBordersWithTheChosenDesign) {
    Bordered game;
    Screen::setSize(600, 270);
    game.frames(3);
    // The area spans x 60 to 540 here, so x 5 lies in the left border, while x 70, read further
    // down, is inside the picture and must not show the wallpaper.
    EXPECT_LT(Bordered::pixel(5, 100).b, 0.5f);
    EXPECT_EQ(Vek::KickStarter::settingsManager().fadeFillArea, Vek::FadeFillArea::Full);
    // Choosing an outer design also narrows fades to the playable area, so that a fade leaves the
    // wallpaper visible.
    Vek::GlobalVariables::SetIntegerValue(Variable::OuterDesign, 1, true);
    game.frames(1);
    EXPECT_GT(Bordered::pixel(5, 100).g, 0.9f);  // until the wallpaper is loaded
    game.frames(10);
    EXPECT_GT(Bordered::pixel(5, 100).b, 0.9f);
    EXPECT_LT(Bordered::pixel(70, 100).b, 0.9f);
    EXPECT_EQ(Vek::KickStarter::settingsManager().fadeFillArea, Vek::FadeFillArea::PlayableArea);
}

TEST(PlayableArea, RunsOutSoftlyAtItsEdges) {
    Bordered game;
    Image& light = game.the<Image>("Press");
    auto& place = static_cast<RectTransform&>(light.transform());
    place.setAnchors({0, 0.5f}, {1, 0.5f});  // a bright stripe across the whole picture
    place.setSizeDelta({0, 300});
    for (const auto& [width, height] : {std::pair(600, 270), {512, 384}}) {
        Screen::setSize(width, height);
        game.frames(3);
        const bool isWide = width == 600;
        // Counts pixels outwards from the edge of the area, with negative numbers inside it. On
        // 600x270 the left edge is at x 60, and on 512x384 the area is 288 high, so its lower edge
        // is at y 48.
        const auto red = [&](int out) {
            return isWide ? Bordered::pixel(59 - out, 135).r : Bordered::pixel(256, 47 - out).r;
        };
        EXPECT_LT(red(45), 0.2f);
        // Neighbouring pixels may differ by 0.05 at most, so a hard step from the bright stripe to
        // the border would fail. The furthest pixels read, x 14 and y 2, are still on the screen.
        for (int out = -2; out < 45; ++out) EXPECT_NEAR(red(out), red(out + 1), 0.05f) << width << " " << out;
    }
}

TEST(PlayableArea, DrawsAtTheDesignsHeightOnLargerScreens) {
    Bordered game;
    struct Case {
        int width, height;
        Vector2 drawn;
    };
    // Heights above 1080 are drawn at 1080 and the width shrinks in proportion: 2048 * 1080 / 1536
    // = 1440. Smaller screens such as 1280x720 are not enlarged.
    for (const Case& c : {Case{2400, 1080, {2400, 1080}},
                          {2048, 1536, {1440, 1080}},
                          {2560, 1600, {1728, 1080}},
                          {2330, 1080, {2330, 1080}},
                          {1280, 720, {1280, 720}}}) {
        Screen::setSize(c.width, c.height);
        game.frames(1);
        EXPECT_EQ(Scenes::findObject("_mainImage")->get<RawImage>()->texture->size(), c.drawn) << c.width;
    }
}

TEST(PlayableArea, ShowsTheWorldAndTheScreensAloneToWhoeverAsks) {
    Bordered game;
    Camera& main = *Vek::KickStarter::mainCamera()->Camera();
    main.clear = Camera::Clear::Colour;
    main.colour = {0, 1, 0};
    auto* filler = SafeAreaManager::s_Instance()->get<CustomFiller>();
    const RenderTexture *world = filler->mainRt(), *screens = filler->uiRt();
    game.frames(2);
    // Reads the four bytes of the middle pixel, where the red button covers the green world. The
    // world's texture must therefore lack the button and the screens' texture must lack the green.
    const auto middleOf = [](const RenderTexture& picture) {
        const Bitmap seen = picture.read();
        const uint8_t* at = &seen.pixels[size_t(seen.height / 2 * seen.width + seen.width / 2) * 4];
        return std::vector<uint8_t>(at, at + 4);
    };
    EXPECT_EQ(middleOf(*world), (std::vector<uint8_t>{0, 255, 0, 255}));
    EXPECT_EQ(middleOf(*screens), (std::vector<uint8_t>{255, 0, 0, 255}));
    EXPECT_EQ(middleOf(Picture::screen()), (std::vector<uint8_t>{255, 0, 0, 255}));
}

/// Some parts of screens reach beside it, such as the dusk of a pause.
TEST(PlayableArea, KeepsNothingOfLastFrameBesideIt) {
    Bordered game;
    Screen::setSize(600, 270);
    Scenes::findObject("Page")->add<CanvasGroup>().passesView = true;
    auto& dusk = game.the<Image>("Press");
    dusk.colour = {0, 0, 0, 0.5f};
    // Far larger than the area, so that it also darkens the borders, where the column x 5 is read.
    dusk.rectTransform().setSizeDelta({4000, 4000});
    const RenderTexture* screens = SafeAreaManager::s_Instance()->get<CustomFiller>()->uiRt();
    const auto opacityAtTheSide = [&] {
        const Bitmap seen = screens->read();
        return seen.pixels[size_t(seen.height / 2 * seen.width + 5) * 4 + 3];
    };
    game.frames(5);
    // Half opacity is 128 of 255. If frames piled up on each other, a second one would already
    // raise it to about 191.
    EXPECT_NEAR(opacityAtTheSide(), 128, 1);
    dusk.setEnabled(false);
    // A single frame has to be enough to clear the whole texture, including the part outside the
    // playable area.
    game.frames(1);
    EXPECT_EQ(opacityAtTheSide(), 0);
}

TEST(PlayableArea, IsBlackBetweenTwoViews) {
    Bordered game;
    Vek::MainCamera& main = *Vek::KickStarter::mainCamera();
    main.Camera()->clear = Camera::Clear::Colour;
    main.Camera()->colour = {0, 1, 0};
    game.frames(2);
    const int width = Screen::width();
    // Row 5 lies below the button in the middle, so the colour of the camera shows there.
    EXPECT_GT(Bordered::pixel(width * 2 / 5, 5).g, 0.9f);
    const auto view = [](const char* name) {
        SceneObject& made = SceneObject::make(name);
        auto& camera = made.add<Camera>();
        camera.clear = Camera::Clear::Colour;
        camera.colour = {0, 0, 1};
        return &made.add<Vek::_Camera>();
    };
    // Each view takes 0.3 of the width, which leaves a gap from 0.3 to 0.7. The point at 2/5 was
    // green before and now lies in the gap; the one at 9/10 lies in a view.
    main.SetSplitScreen(view("Left"), view("Right"), Vek::CameraSplitOrientation::Vertical, true, 0.3f, 0.3f);
    game.frames(3);
    EXPECT_EQ(Bordered::pixel(width * 2 / 5, 5).g, 0);
    EXPECT_GT(Bordered::pixel(width * 9 / 10, 5).b, 0.9f);
}

TEST(PlayableArea, ClosesInTogetherWithTheMainCamera) {
    Bordered game;
    auto& view = SceneObject::make("Close").add<Camera>();
    Vek::MainCamera& main = *Vek::KickStarter::mainCamera();
    main.SetGameCamera(&view.object().add<Vek::_Camera>());
    game.frames(2);
    view.orthographicSize = 2;
    // One frame has to carry the new size to the main camera and on to its clone. A clone that
    // copied the size before the main camera was updated would still hold the old one.
    game.frames(1);
    EXPECT_EQ(main.Camera()->orthographicSize, 2);
    EXPECT_EQ(Scenes::findObject("_clonedMainCamera")->get<Camera>()->orthographicSize, 2)
        << "a view that is wider for a frame shows what lies beside a room";
}

TEST(PlayableArea, DisablingTheFillerRestoresCameras) {
    Bordered game;
    const auto& canvas = game.the<Canvas>("Page");
    Camera& main = *Vek::KickStarter::mainCamera()->Camera();
    EXPECT_EQ(canvas.mode, Canvas::Mode::Camera);
    EXPECT_EQ(main.kind, Camera::Kind::Overlay);
    // The canvases of the next scene are redirected in its first frame.
    game.open("Room");
    // The page is looked up again from here on, because the reference taken above belongs to the
    // scene that was left.
    game.frames(2);
    EXPECT_EQ(game.the<Canvas>("Page").mode, Canvas::Mode::Camera);
    auto& view = SceneObject::make("View").add<Camera>();  // the scene's own camera
    view.clear = Camera::Clear::Colour;
    game.frames(2);
    EXPECT_EQ(view.kind, Camera::Kind::Overlay);
    auto* filler = SafeAreaManager::s_Instance()->get<CustomFiller>();
    // Disabling has to undo what was done to cameras and canvases, with the scene's own camera
    // keeping its clear mode and losing its target.
    filler->setEnabled(false);
    game.frames(2);
    EXPECT_EQ(game.the<Canvas>("Page").mode, Canvas::Mode::Overlay);
    EXPECT_EQ(Vek::KickStarter::mainCamera()->Camera()->kind, Camera::Kind::Base);
    // The main camera and the view remain, so the filler's own cameras have to be gone.
    EXPECT_EQ(Camera::all().size(), 2u);
    EXPECT_EQ(view.clear, Camera::Clear::Colour);
    EXPECT_EQ(view.kind, Camera::Kind::Base);
    EXPECT_EQ(view.target, nullptr);
    destroy(&view.object());
    game.frames(2);
    EXPECT_GT(Bordered::pixel(Screen::width() / 2, Screen::height() / 2).r, 0.9f);
}

TEST(PlayableArea, ShowsWhatACopiedCameraSeesAtAnySize) {
    Bordered game;
    auto& view = SceneObject::make("View").add<Camera>();
    Screen::setSize(2048, 1536);  // drawn into textures
    game.frames(2);
    // The copy is made while the view draws into a texture. The next size needs a texture of
    // another size, 1728x1080 instead of 1440x1080, and a copy that stayed with the old one would
    // no longer show what the view sees.
    const Camera& copy = *SceneObject::copy(view.object()).get<Camera>();
    Screen::setSize(2560, 1600);
    game.frames(2);
    EXPECT_TRUE(copy.target);
    EXPECT_EQ(copy.target, view.target);
}

TEST(PlayableArea, ShowsWhatIsMadeInThisFrame) {
    Bordered game;
    const auto& page = game.the<Canvas>("Page");
    // Copied from a page that is already in camera mode, yet it has to return to Overlay with the
    // others when the filler is disabled.
    const auto& copy = *SceneObject::copy(page.object()).get<Canvas>();
    const auto& plain = SceneObject::make("Plain").add<Canvas>();
    game.frames(1);
    EXPECT_EQ(plain.mode, Canvas::Mode::Camera);
    EXPECT_LT(copy.planeDistance, page.planeDistance) << "it lies in front";
    SafeAreaManager::s_Instance()->get<CustomFiller>()->setEnabled(false);
    game.frames(1);
    EXPECT_EQ(plain.mode, Canvas::Mode::Overlay);
    EXPECT_EQ(copy.mode, Canvas::Mode::Overlay);
}

TEST(PlayableArea, AppliesADesignChosenBeforeTheFirstFrame) {
    Bordered game;
    Vek::GlobalVariables::SetIntegerValue(Variable::OuterDesign, 1, true);
    SafeAreaFillerFeature::lastCreated_g->settings.passIndex = 0;
    auto* filler = SafeAreaManager::s_Instance()->get<CustomFiller>();
    filler->setEnabled(false);
    // Takes the feature away while the filler is enabled again, as if it had not been created yet.
    // The local Ref keeps it alive until it is put back.
    const Ref<SafeAreaFillerFeature> border = std::exchange(SafeAreaFillerFeature::lastCreated_g, nullptr);
    filler->setEnabled(true);
    game.frames(1);
    SafeAreaFillerFeature::lastCreated_g = border;
    // The design could not be applied in the frame before, so the filler has to try again once the
    // feature exists. With passIndex reset to 0 above, the 1 can come only from that.
    game.frames(1);
    EXPECT_EQ(border->settings.passIndex, 1);
}

TEST(PlayableArea, DrawsTheBackgroundCameraBehindScreens) {
    Bordered game;
    auto& behind = SceneObject::make("Behind").add<Camera>();
    behind.depth = -1;
    behind.clear = Camera::Clear::Colour;
    behind.colour = {0, 0, 1};
    behind.object().add<Vek::BackgroundCamera>();
    Vek::KickStarter::mainCamera()->PrepareForBackground();
    game.frames(3);
    const int width = Screen::width(), height = Screen::height();
    // A quarter of the way up there is no button, so the background's blue is seen, while the
    // middle still has to be red.
    EXPECT_GT(Bordered::pixel(width / 2, height / 4).b, 0.9f);
    EXPECT_GT(Bordered::pixel(width / 2, height / 2).r, 0.9f) << "the screens are in front";
}

TEST(PlayableArea, ClearsTheWorldWithoutAMainCamera) {
    Bordered game;
    Camera& main = *Vek::KickStarter::mainCamera()->Camera();
    main.clear = Camera::Clear::Colour;
    main.colour = {0, 1, 0};
    game.frames(2);
    EXPECT_GT(Bordered::pixel(5, 5).g, 0.9f);
    // With no camera left to clear the picture, the last green would stay in the corner unless the
    // filler clears it. The button has to remain visible nonetheless.
    destroy(&main.object());
    game.frames(2);
    EXPECT_EQ(Bordered::pixel(5, 5).g, 0);
    EXPECT_GT(Bordered::pixel(Screen::width() / 2, Screen::height() / 2).r, 0.9f);

    auto& plain = SceneObject::make("Plain").add<Camera>();
    plain.colour = {0, 0, 1};
    game.frames(2);
    EXPECT_GT(Bordered::pixel(5, 5).b, 0.9f) << "the picture has the colour of the scene's own camera";
    // Without this camera the corner must go back to black instead of keeping its blue.
    plain.setEnabled(false);
    game.frames(2);
    EXPECT_EQ(Bordered::pixel(5, 5).b, 0);
}

TEST(SafeAreaAspectRatioFitter, FitsIntoTheSafeArea) {
    LanguageRoom game(R"({"name": "Frame", "components": [{"class": "RectTransform"},
        {"class": "SafeAreaAspectRatioFitter", "m_AspectMode": "FitInParent", "m_AspectRatio": 1}]})");
    Vek::KickStarter::settingsManager().relyOnSafeArea = true;
    Screen::setSize(1000, 500);
    // The safe area allows 800 / 1000 = 400 / 500 = 0.8 of the screen. The frame keeps its full
    // 500x500 and is scaled by that. Its centre moves from (500, 250) to the safe area's (600,
    // 200), which makes an offset of (100, -50).
    Screen::setSafeArea({200, 0, 800, 400});
    game.frames(3);
    const auto& frame = game.the<RectTransform>("Frame");
    EXPECT_EQ(frame.size(), Vector2(500, 500));
    EXPECT_FLOAT_EQ(frame.localScale().x, 0.8f);
    EXPECT_EQ(frame.anchoredPosition(), Vector2(100, -50));
    // An empty safe area stands for no restriction, so the scale returns to 1.
    Screen::setSafeArea({});
    game.frames(2);
    EXPECT_EQ(frame.localScale().x, 1);
}

TEST(SafeAreaAspectRatioFitter, DerivesOneSideFromTheOther) {
    LanguageRoom game(R"({"name": "Frame", "components": [{"class": "RectTransform"},
        {"class": "SafeAreaAspectRatioFitter", "m_AspectMode": "WidthControlsHeight", "m_AspectRatio": 2}]})");
    auto& frame = game.the<RectTransform>("Frame");
    // With a ratio of 2, a width of 300 gives a height of 150. After the mode is switched, a
    // height of 60 gives a width of 120.
    frame.setWidth(300);
    game.frames();
    EXPECT_EQ(frame.size(), Vector2(300, 150));
    game.the<SafeAreaAspectRatioFitter>("Frame").setAspectMode(AspectFitter::Mode::HeightControlsWidth);
    frame.setHeight(60);
    game.frames();
    EXPECT_EQ(frame.size(), Vector2(120, 60));
}
