#include "Stage.h"
#include "engine/picture/Passes.h"

using namespace Engine;

namespace {

TEST(CameraTest, DrawsItsLayersBetweenItsPlanes) {
    Stage stage;
    stage.add({0, 0, 100, 100}, red);
    stage.add({0, 0, 50, 100}, green).object().setLayer(3);
    EXPECT_EQ(stage.at(5, 5), green);
    stage.camera.cullingMask = ~8;
    EXPECT_EQ(stage.at(5, 5), red);
    stage.camera.farPlane = 9;
    EXPECT_EQ(stage.at(5, 5), black);
    stage.camera.farPlane = 11;
    stage.camera.nearPlane = 10.5f;
    EXPECT_EQ(stage.at(5, 5), black);
}

TEST(CameraTest, OverlayDrawsOnlyIntoTheViewportOfTheCameraThatListsIt) {
    Stage stage;
    stage.add({0, 0, 100, 100}, red);
    stage.add({0, 0, 50, 100}, green).object().setLayer(3);
    stage.camera.cullingMask = ~8;
    Camera& overlay = Stage::addCamera("overlay");
    overlay.cullingMask = 8;
    overlay.kind = Camera::Kind::Overlay;
    EXPECT_EQ(stage.at(5, 5), red);
    stage.camera.overlays = {&overlay};
    EXPECT_EQ(stage.at(5, 5), green);
    EXPECT_EQ(stage.at(95, 5), red);
    stage.camera.viewport = {0.5f, 0, 0.5f, 1};
    EXPECT_EQ(stage.at(45, 5), black);
    EXPECT_EQ(overlay.pixelViewport(), (Rect{50, 0, 50, 100}));
}

TEST(CameraTest, CamerasWithMoreDepthDrawOnTop) {
    Stage stage;
    stage.add({0, 0, 100, 100}, red);
    stage.camera.cullingMask = ~16;
    Camera& above = Stage::addCamera("above");
    above.clear = Camera::Clear::Depth;
    above.depth = 1;
    above.cullingMask = 16;
    stage.add({90, 0, 10, 10}, blue).object().setLayer(4);
    Camera& below = Stage::addCamera("below");
    below.colour = {1, 1, 1, 1};
    below.depth = -1;
    EXPECT_EQ(stage.at(95, 5), blue);
    EXPECT_EQ(stage.at(95, 50), red);
}

TEST(CameraTest, DrawsNowhereOnceItsTextureIsGone) {
    Stage stage;
    Camera& mirror = Stage::addCamera("mirror");
    mirror.colour = {0, 1, 0, 1};
    mirror.depth = 1;
    auto* glass = new RenderTexture(32, 32);
    mirror.target = glass;
    EXPECT_EQ(stage.at(50, 50), black);
    destroyNow(glass);
    EXPECT_EQ(stage.at(50, 50), black);
    mirror.target = nullptr;
    EXPECT_EQ(stage.at(50, 50), green);
}

TEST(CameraTest, RenderTextureHasNoDarkEdges) {
    Stage stage;
    stage.add({0, 0, 100, 100}, {255, 255, 255, 255}, -1);
    // A white disc with soft edges, drawn directly and through a texture.
    Bitmap disc = plain(40, 40, {255, 255, 255, 0});
    for (int at = 0; at < 1600; ++at)
        disc.pixels[size_t(at) * 4 + 3] =
            uint8_t(255 * clamp01(2 - glm::length(Vector2(at % 40, at / 40) - 19.5f) / 10));
    Texture soft(disc);
    soft.pixelsPerUnit = 1;
    SceneObject& object = SceneObject::make("disc");
    object.transform().setPosition({200, 50, 0});
    object.add<SpriteRenderer>().sprite = &soft;

    RenderTexture shown(50, 50);
    shown.pixelsPerUnit = 1;
    Camera& into = Stage::addCamera("into");
    into.transform().setPosition({200, 50, -10});
    into.orthographicSize = 25;
    into.colour = {0, 0, 0, 0};
    into.target = &shown;
    into.depth = 10;  // cameras with a texture still draw first
    SceneObject& copy = SceneObject::make("copy");
    copy.transform().setPosition({50.3f, 50.3f, 0});
    copy.add<SpriteRenderer>().sprite = &shown;
    stage.game.frames();
    const Bitmap image = Picture::screen().read();
    for (int at = 0; at < 100 * 100; ++at) expectNear(Stage::at(image, at % 100, at / 100), {255, 255, 255, 255});
    EXPECT_GT(shown.read().pixels[(25 * 50 + 25) * 4 + 3], 250);
    EXPECT_EQ(shown.read().pixels[3], 0);
}

TEST(CameraTest, MultisamplingSmoothsEdges) {
    for (const int samples : {1, 4}) {
        Stage stage;
        RenderTexture target(100, 100, {.format = TextureFormat::Fine, .depthBits = 16, .samples = samples});
        stage.camera.target = &target;
        stage.add({50, 20, 50, 50}, red).transform().setLocalEuler({0, 0, 30});
        stage.game.frames(2);
        RenderTexture bytes(100, 100);
        Passes::copy(target, bytes);
        const Bitmap seen = bytes.read();
        int between = 0;
        for (size_t at = 0; at < seen.pixels.size(); at += 4)
            between += seen.pixels[at] > 5 && seen.pixels[at] < 250;
        EXPECT_EQ(between > 50, samples > 1) << samples << " samples, " << between;
    }
}

TEST(CameraTest, ConvertsPointsToScreenAndBack) {
    Stage stage;
    Camera& camera = stage.camera;
    RenderTexture other(400, 200);
    struct Case {
        const char* name;
        std::function<void()> prepare;
        Vector3 expected;  // of a point 5 right, 5 up and 10 ahead of the camera
    };
    const Case cases[] = {
        {"orthographic", [] {}, {55, 55, 10}},
        {"a part of the screen",
         [&] {
             camera.viewport = {0.5f, 0, 0.5f, 0.5f};
         },
         {77.5f, 27.5f, 10}},
        {"perspective",
         [&] {
             camera.viewport = {0, 0, 1, 1};
             camera.orthographic = false;
             camera.fieldOfView = 90;
         },
         {75, 75, 10}},
        {"a texture's pixels", [&] { camera.target = &other; }, {250, 150, 10}},
        {"its own projection",
         [&] {
             Matrix shifted = camera.projection();
             shifted[2][0] = 0.5f;  // moves the centre of the view to the right
             camera.setProjection(shifted);
         },
         {150, 150, 10}},
        {"a shifted lens",
         [&] {
             camera.resetProjection();
             camera.physicalLens = true;
             camera.sensorSize = {20, 10};
             camera.lensShift = {0.25f, 0};
         },
         {150, 150, 10}},
        {"turned",
         [&] {
             camera.physicalLens = false;
             camera.transform().setEuler({0, 90, 0});
         },
         {250, 150, 10}},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.name);
        one.prepare();
        const Transform& eye = camera.transform();
        const Vector3 point = eye.position() + eye.right() * 5.0f + eye.up() * 5.0f + eye.forward() * 10.0f;
        const Vector3 screen = camera.worldToScreen(point);
        EXPECT_LT(glm::distance(screen, one.expected), 0.01f) << screen.x << " " << screen.y;
        EXPECT_LT(glm::distance(camera.screenToWorld(screen), point), 0.01f);
        const Camera::Ray ray = camera.screenRay(Vector2(screen));
        const Vector3 way = point - ray.origin;
        EXPECT_LT(glm::distance(glm::normalize(way), ray.direction), 0.001f);
    }
}

}
