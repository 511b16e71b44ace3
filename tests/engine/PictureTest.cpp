#include "engine/core/ClassOf.h"
#include "engine/picture/Picture.h"

#include <GLES3/gl3.h>
#include <imgui.h>
#include <sys/resource.h>

#include "TestGame.h"
#include "engine/input/Input.h"
#include "engine/picture/Feature.h"
#include "engine/picture/Immediate.h"
#include "engine/picture/Light.h"
#include "engine/picture/MeshRenderer.h"
#include "engine/picture/ParticleSystem.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/platform/Screen.h"

using namespace Engine;

namespace {

using Pixel = std::array<int, 4>;
constexpr Pixel red{255, 0, 0, 255}, green{0, 255, 0, 255}, blue{0, 0, 255, 255}, black{0, 0, 0, 255};

Bitmap plain(int width, int height, Pixel colour) {
    Bitmap image{width, height, {}};
    for (int at = 0; at < width * height; ++at)
        image.pixels.insert(image.pixels.end(), colour.begin(), colour.end());
    return image;
}

/// A scene of 100 by 100 units, one for each pixel, with its lower left corner at the world's middle.
struct Stage {
    TestGame game;
    Camera& camera = addCamera("camera");
    std::vector<std::unique_ptr<Texture>> textures;

    explicit Stage(const TestGame::Content& content = {}) : game(content) { Screen::setSize(100, 100); }

    static Camera& addCamera(const std::string& name) {
        SceneObject& object = SceneObject::make(name);
        object.transform().setPosition({50, 50, -10});
        Camera& camera = object.add<Camera>();
        camera.orthographicSize = 50;
        camera.clear = Camera::Clear::Colour;
        camera.colour = {0, 0, 0, 1};
        return camera;
    }
    /// Its lower left corner at the place.
    SpriteRenderer& add(Rect place, Pixel colour, int order = 0) {
        textures.push_back(std::make_unique<Texture>(plain(int(place.width), int(place.height), colour)));
        textures.back()->pivot = {0, 0};
        textures.back()->pixelsPerUnit = 1;
        SceneObject& object = SceneObject::make("sprite");
        object.transform().setPosition({place.x, place.y, 0});
        auto& renderer = object.add<SpriteRenderer>();
        renderer.sprite = textures.back().get();
        renderer.sortingOrder = order;
        return renderer;
    }
    static Pixel at(const Bitmap& image, int x, int y) {
        const uint8_t* pixel = &image.pixels[size_t(y * image.width + x) * 4];
        return {pixel[0], pixel[1], pixel[2], pixel[3]};
    }
    Pixel at(int x, int y) {
        game.frames();
        return at(Picture::screen().read(), x, y);
    }
};

void expectNear(Pixel seen, Pixel expected, int tolerance = 2) {
    for (int part = 0; part < 4; ++part) EXPECT_NEAR(seen[part], expected[part], tolerance) << "part " << part;
}

TEST(PictureTest, ShowsAnAuthoredScene) {
    Stage stage({{"game.json", R"({"sortingLayers": ["Back", "Default", "Front"]})"},
                 {"pictures/red.png", plain(100, 100, red).png()},
                 {"pictures/veil.png", plain(100, 100, {0, 0, 255, 128}).png()},
                 {"sprites/half.json", R"({"class": "Sprite", "texture": "pictures/red", "area": [0, 0, 50, 100],
                                           "pivot": [0, 0], "pixelsPerUnit": 50})"},
                 {"scenes/one.json", R"({"objects": [
                      {"name": "Camera", "position": [0, 0, -10], "components": [
                          {"class": "Camera", "clear": "Colour", "colour": "#00ff00", "orthographicSize": 2}]},
                      {"name": "Veil", "position": [0.5, 0, 0], "components": [
                          {"class": "SpriteRenderer", "sprite": "pictures/veil", "sortingLayer": "Front"}]},
                      {"name": "Half", "position": [-2, -2, 0], "components": [
                          {"class": "SpriteRenderer", "sprite": "sprites/half"}]},
                      {"name": "Red", "components": [{"class": "SpriteRenderer", "sprite": "pictures/red"}]}]})"}});
    stage.game.open("one");
    EXPECT_EQ(stage.at(5, 95), green);
    EXPECT_EQ(stage.at(40, 50), red);
    expectNear(stage.at(55, 50), {127, 0, 128, 255});
    expectNear(stage.at(70, 50), {0, 127, 128, 255});
    EXPECT_EQ(stage.at(20, 45), red);
    EXPECT_EQ(stage.at(30, 45), green);
    EXPECT_EQ(stage.game.log, std::vector<std::string>());
    Screen::setSize(2400, 1080);
    EXPECT_EQ(stage.at(1200 - 120, 540), red);
    EXPECT_EQ(stage.at(1200 - 140, 540), green);
}

TEST(PictureTest, DrawsInTheOrderOfLayerOrderDistanceAndMaking) {
    Stage stage;
    SortingLayer::setNames({"Back", "Default", "Front"});
    const Rect place{0, 0, 10, 10};
    SpriteRenderer& first = stage.add(place, red);
    SpriteRenderer& second = stage.add(place, green);
    EXPECT_EQ(stage.at(5, 5), green);
    first.transform().setPosition({0, 0, -1});  // nearer
    EXPECT_EQ(stage.at(5, 5), red);
    second.sortingOrder = 1;
    EXPECT_EQ(stage.at(5, 5), green);
    first.sortingLayer = SortingLayer::find("Front");
    EXPECT_EQ(stage.at(5, 5), red);

    // In a group the two stay together, whatever lies between their orders.
    SceneObject& group = SceneObject::make("group");
    group.add<SortingGroup>().sortingOrder = 5;
    first.sortingLayer = {};
    first.object().setParent(&group);
    SpriteRenderer& between = stage.add(place, blue, 3);
    EXPECT_EQ(stage.at(5, 5), red);
    group.get<SortingGroup>()->sortingOrder = 2;
    EXPECT_EQ(stage.at(5, 5), blue);
    between.setEnabled(false);
    EXPECT_EQ(stage.at(5, 5), red);
}

TEST(PictureTest, CamerasDrawByDepthOnlyWhatIsTheirs) {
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
    stage.camera.nearPlane = 0.3f;

    // An overlay draws only where a base camera lists it, whatever its own clear mode and viewport say.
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
    stage.camera.viewport = {0, 0, 1, 1};

    // Above it all, one that clears nothing; below it all, one that nobody sees.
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

TEST(PictureTest, ATextureDrawnByACameraHasNoDarkRim) {
    Stage stage;
    stage.add({0, 0, 100, 100}, {255, 255, 255, 255}, -1);
    // A white disc with soft edges, once directly and once by way of a texture.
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
    into.depth = 10;  // textures come first all the same
    SceneObject& copy = SceneObject::make("copy");
    copy.transform().setPosition({50.3f, 50.3f, 0});
    copy.add<SpriteRenderer>().sprite = &shown;
    stage.game.frames();
    const Bitmap image = Picture::screen().read();
    for (int at = 0; at < 100 * 100; ++at) expectNear(Stage::at(image, at % 100, at / 100), {255, 255, 255, 255});
    EXPECT_GT(shown.read().pixels[(25 * 50 + 25) * 4 + 3], 250);
    EXPECT_EQ(shown.read().pixels[3], 0);
}

TEST(PictureTest, SeveralSamplesOfAPixelSmoothItsEdges) {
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
        for (size_t at = 0; at < seen.pixels.size(); at += 4) between += seen.pixels[at] > 5 && seen.pixels[at] < 250;
        EXPECT_EQ(between > 50, samples > 1) << samples << " samples, " << between;
    }
}

TEST(PictureTest, PointsGoToTheScreenAndBack) {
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
             camera.viewport = {0, 0, 1, 1}, camera.orthographic = false, camera.fieldOfView = 90;
         },
         {75, 75, 10}},
        {"a texture's pixels", [&] { camera.target = &other; }, {250, 150, 10}},
        {"its own projection",
         [&] {
             Matrix shifted = camera.projection();
             shifted[2][0] = 0.5f;  // the view's middle lies to the right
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
             camera.physicalLens = false, camera.transform().setEuler({0, 90, 0});
         },
         {0, 0, 0}},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.name);
        one.prepare();
        const Transform& eye = camera.transform();
        const Vector3 point = eye.position() + eye.right() * 5.0f + eye.up() * 5.0f + eye.forward() * 10.0f;
        const Vector3 screen = camera.worldToScreen(point);
        if (one.expected != Vector3(0)) {
            EXPECT_LT(glm::distance(screen, one.expected), 0.01f) << screen.x << " " << screen.y;
        }
        EXPECT_LT(glm::distance(camera.screenToWorld(screen), point), 0.01f);
        const Camera::Ray ray = camera.screenRay(Vector2(screen));
        const Vector3 way = point - ray.origin;
        EXPECT_LT(glm::distance(glm::normalize(way), ray.direction), 0.001f);
    }
}

/// Paints whatever a test says.
class Sketch : public Renderer {
public:
    COMPONENT(Sketch)
    std::function<void(Painter&)> paint;
    void draw(Painter& painter) override { paint(painter); }
};

TEST(PictureTest, ClipsAndMasksHoldWhatIsPaintedInThem) {
    Stage stage;
    Shape all, half;
    all.quad(nullptr, {0, 0, 100, 100}, {0, 0, 1, 1}, {1, 0, 0, 1});
    half.quad(nullptr, {0, 0, 50, 100}, {0, 0, 1, 1});
    half.quad(nullptr, {40, 0, 10, 100}, {0, 0, 1, 1});  // twice in one mask
    const Matrix here(1);
    Matrix turned = glm::mat4_cast(rotationOf({0, 0, 45}));
    turned[3] = {50, 50, 0, 1};
    const auto show = [&](auto enter) {
        SceneObject& object = SceneObject::make("sketch");
        object.add<Sketch>().paint = [&, enter](Painter& painter) {
            painter.pushClip(here, {0, 0, 100, 80});
            enter(painter);
            painter.draw(all, here);
            painter.pop();
            painter.draw(half, here, {0, 0, 1, 1});  // the first clip alone
        };
        stage.game.frames();
        destroyNow(&object);
        return Picture::screen().read();
    };
    Bitmap image = show([&](Painter& painter) { painter.pushClip(here, {60, 10, 30, 90}); });
    EXPECT_EQ(Stage::at(image, 60, 10), red);
    EXPECT_EQ(Stage::at(image, 89, 79), red);
    EXPECT_EQ(Stage::at(image, 90, 50), black);
    EXPECT_EQ(Stage::at(image, 70, 80), black);
    EXPECT_EQ(Stage::at(image, 20, 79), blue);

    image = show([&](Painter& painter) { painter.pushClip(turned, {-20, -20, 40, 40}); });
    EXPECT_EQ(Stage::at(image, 76, 50), red);
    EXPECT_EQ(Stage::at(image, 72, 72), black);
    EXPECT_EQ(Stage::at(image, 20, 50), blue);

    image = show([&](Painter& painter) { painter.pushMask(half, Matrix(1)); });
    EXPECT_EQ(Stage::at(image, 60, 50), black);
    EXPECT_EQ(Stage::at(image, 45, 50), blue);
    EXPECT_EQ(Stage::at(image, 45, 90), black);

    image = show([&](Painter& painter) { painter.pushMask(Shape(), Matrix(1)); });
    EXPECT_EQ(Stage::at(image, 60, 50), black);
}

TEST(PictureTest, FewDrawCallsAndTheSamePicture) {
    Stage stage;
    for (int at = 0; at < 400; ++at) {
        const std::array colours{red, green, blue, Pixel{255, 255, 0, 255}};
        stage.add({float(at % 20) * 4, float(at / 20) * 4, 8, 8}, colours[at % 4]);
    }
    EXPECT_EQ(stage.at(40, 40), blue);  // the last of the four that lie there
    EXPECT_EQ(stage.at(44, 44), (Pixel{255, 255, 0, 255}));
    EXPECT_EQ(Picture::drawCalls(), 1);

    // A column of buttons with captions: pictures too large to share a texture, letters from an atlas.
    const Texture panel(600, 600), letters(64, 64, TextureFormat::Alpha);
    SceneObject::make("column").add<Sketch>().paint = [&](Painter& painter) {
        for (int at = 0; at < 10; ++at) {
            Shape button;
            button.quad(&panel, {10, float(at) * 10, 50, 9}, {0, 0, 1, 1});
            button.quad(&letters, {20, float(at) * 10 + 2, 20, 5}, {0, 0, 1, 1});
            painter.draw(button, Matrix(1));
        }
    };
    stage.game.frames();
    EXPECT_EQ(Picture::drawCalls(), 3);
}

TEST(PictureTest, AShapeLosesWhatShowedATextureThatIsGone) {
    Stage stage;
    auto gone = std::make_unique<Texture>(plain(8, 8, red));
    Shape shape;
    shape.quad(gone.get(), {0, 0, 50, 50}, {0, 0, 1, 1});
    shape.quad(nullptr, {50, 0, 50, 50}, {0, 0, 1, 1}, {0, 0, 1, 1});
    SceneObject::make("sketch").add<Sketch>().paint = [&](Painter& painter) { painter.draw(shape, Matrix(1)); };
    EXPECT_EQ(stage.at(10, 10), red);
    gone.reset();
    EXPECT_EQ(stage.at(10, 10), black);
    EXPECT_EQ(stage.at(60, 10), blue);
}

TEST(PictureTest, SmallPicturesThatShareATextureStayApart) {
    Stage stage;
    SpriteRenderer& middle = stage.add({0, 0, 8, 8}, green);
    stage.add({200, 0, 8, 8}, red);
    middle.transform().setLocalScale({10, 10, 1});
    EXPECT_EQ(stage.at(0, 40), green);
    EXPECT_EQ(stage.at(79, 40), green);
    stage.textures[0]->setFilter(Texture::Filter::Point);  // now it needs one of its own
    EXPECT_EQ(stage.at(79, 79), green);
    const uint32_t pixel = 0xffff0000;
    stage.textures[0]->update(7, 0, 1, 1, &pixel);
    EXPECT_EQ(stage.at(75, 5), blue);
    EXPECT_EQ(stage.at(65, 5), green);
    stage.textures[1].reset();  // its place is given to the next
    stage.add({90, 90, 8, 8}, blue);
    EXPECT_EQ(stage.at(92, 92), blue);
    EXPECT_EQ(stage.at(5, 5), green);
}

TEST(PictureTest, MaterialsChangeColoursAndCanBeOnesOwn) {
    Stage stage(
        {{"materials/grey.json", R"({"class": "Material", "shader": "Grey", "values": {"_GreyscaleBlend": 1}})"},
         {"materials/mine.json", R"({"class": "Material", "shader": "shaders/mine", "keywords": ["SWAPPED"],
                                             "values": {"_Tint": "#00ff00"}})"},
         {"shaders/mine.frag",
          "uniform vec4 _Tint; uniform vec4 _Shared; void main() {\n"
          "#ifdef SWAPPED\n result = _Tint + _Shared;\n#else\n result = vec4(0);\n#endif\n}"},
         {"shaders/broken.frag", "void main() { result = nothing; }"}});
    SpriteRenderer& one = stage.add({0, 0, 20, 20}, red);
    SpriteRenderer& other = stage.add({50, 0, 20, 20}, red);
    one.material = other.material = Assets::load<Material>("materials/grey");
    EXPECT_EQ(stage.at(5, 5), (Pixel{76, 76, 76, 255}));
    one.ownMaterial().set("_GreyscaleBlend", 0.0f);
    EXPECT_EQ(stage.at(5, 5), red);
    EXPECT_EQ(stage.at(55, 5), (Pixel{76, 76, 76, 255}));
    EXPECT_FLOAT_EQ(other.material->number("_GreyscaleBlend"), 1);

    other.material = Assets::load<Material>("materials/mine");
    Passes::setGlobal("_Shared", Vector4(0, 0, 1, 0));
    EXPECT_EQ(stage.at(55, 5), (Pixel{0, 255, 255, 255}));

    Material dissolving(Shader::find("Dissolve"));
    other.material = &dissolving;
    EXPECT_EQ(stage.at(55, 5), red);
    dissolving.set("_Amount", 1.0f);
    EXPECT_EQ(stage.at(55, 5), black);

    Material brighter(Shader::find("Additive"));
    other.material = &brighter;
    brighter.set("_AddColor", Colour{0, 1, 0, 0});  // tweens fade its alpha to 0
    EXPECT_EQ(stage.at(55, 5), (Pixel{255, 255, 0, 255}));

    brighter.tint = {1, 0.2f, 1, 1};
    EXPECT_EQ(stage.at(55, 5), (Pixel{255, 255, 0, 255}));
    brighter.set("_AddColor", Colour{0, 0, 0, 0});
    brighter.tint = {0.2f, 1, 1, 1};
    EXPECT_EQ(stage.at(55, 5), (Pixel{51, 0, 0, 255}));
    other.colour = {0.4f, 0, 0, 1};
    brighter.tint = {2, 2, 2, 1};
    EXPECT_EQ(stage.at(55, 5), (Pixel{204, 0, 0, 255}));
    other.colour = {};

    Material sharp(Shader::find("Cutoff"));
    other.material = &sharp;
    other.colour.a = 0.2f;
    sharp.set("_AlphaCutoffValue", 0.5f);
    EXPECT_EQ(stage.at(55, 5), (Pixel{51, 0, 0, 255}));
    sharp.set("_AlphaCutoffValue", 1.0f);
    EXPECT_EQ(stage.at(55, 5), black);
    other.colour.a = 1;

    EXPECT_EQ(stage.game.log, std::vector<std::string>());
    Material broken(Shader::find("shaders/broken"));
    other.material = &broken;
    EXPECT_EQ(stage.at(55, 5), red);
    ASSERT_EQ(stage.game.log.size(), 1u);
    EXPECT_NE(stage.game.log[0].find("shaders/broken"), std::string::npos);
}

TEST(PictureTest, WhatAnotherSceneHasShownIsReadAgainWhenItIsSeen) {
    const auto shows = [](const std::string& pictures) {
        return R"({"objects": [{"name": "Camera", "position": [0, 0, -10], "components": [
                       {"class": "Camera", "clear": "Colour", "colour": "#0000ff", "orthographicSize": 2}]})" +
               pictures + "]}";
    };
    Stage stage({{"pictures/large.png", plain(400, 400, red).png()},
                 {"pictures/small.png", plain(100, 100, green).png()},
                 {"scenes/full.json", shows(R"(,
                      {"name": "Large", "components": [{"class": "SpriteRenderer", "sprite": "pictures/large"}]},
                      {"name": "Small", "position": [-1, 0, 0], "components": [
                          {"class": "SpriteRenderer", "sprite": "pictures/small", "sortingOrder": 1}]})")},
                 {"scenes/empty.json", shows("")}});
    stage.game.open("full");
    stage.game.frames();
    const auto* large = Assets::load<Texture>("pictures/large");
    const unsigned before = large->handle();
    EXPECT_TRUE(glIsTexture(before));
    stage.game.open("empty");
    EXPECT_EQ(stage.at(50, 50), blue);
    EXPECT_FALSE(glIsTexture(before));
    stage.game.open("full");
    EXPECT_EQ(stage.at(50, 90), red) << "the large one";
    EXPECT_EQ(stage.at(25, 50), green) << "the small one";
}

TEST(PictureTest, ABrokenPictureIsSeenAndNamed) {
    std::string torn = plain(64, 64, red).png();
    torn.resize(torn.size() / 2);
    Stage stage({{"torn.png", torn}, {"text.png", "hello"}, {"empty.jpg", ""}});
    for (const char* address : {"torn", "text", "empty"}) {
        const size_t before = stage.game.log.size();
        const auto* texture = Assets::load<Texture>(address);
        ASSERT_TRUE(texture) << address;
        EXPECT_GT(texture->width(), 0);
        ASSERT_EQ(stage.game.log.size(), before + 1);
        EXPECT_NE(stage.game.log.back().find(address), std::string::npos) << stage.game.log.back();
    }
}

/// A few bytes can claim any size, so nothing is taken for what they cannot hold.
TEST(PictureTest, APictureThatClaimsTooMuchTakesNoMemory) {
    std::string tiny = plain(1, 1, red).png();
    const auto write = [&](size_t at, uint32_t value) {
        for (int shift = 24; shift >= 0; shift -= 8) tiny[at++] = static_cast<char>(value >> shift);
    };
    write(16, 8192);  // its width and height, and the sum over them
    write(20, 8000);
    write(29, 0x23d9158e);
    rusage before{}, after{};
    getrusage(RUSAGE_SELF, &before);
    EXPECT_THROW(Bitmap::parse({reinterpret_cast<const uint8_t*>(tiny.data()), tiny.size()}), std::runtime_error);
    getrusage(RUSAGE_SELF, &after);
    EXPECT_LT(after.ru_minflt - before.ru_minflt, 1000);
}

/// Turns the upper half of the picture upside down, and notes when it is asked.
class Mirror : public Feature, public Pass {
public:
    OBJECT_CLASS(Mirror)
    FIELD(std::string, name);
    inline static std::vector<std::string> notes;
    void onCreated() override { notes.push_back("created " + name); }
    void addPasses(const PassTarget&, std::vector<Pass*>& passes) override { passes.push_back(this); }
    void setUp(const PassTarget&) override { notes.push_back("set up " + name); }
    void execute(const PassTarget& target) override {
        notes.push_back("execute " + name);
        Passes::prepare(copy, 100, 100, Texture::Filter::Point);
        Passes::copy(target.colour, *copy, {1, -1}, {0, 1});
        Passes::copy(*copy, target.colour);
    }
    void cleanUp(const PassTarget&) override { notes.push_back("clean up " + name); }

private:
    std::unique_ptr<RenderTexture> copy;
};

TEST(PictureTest, FeaturesWorkOnThePicturesOfTheirRenderer) {
    Classes::all().add<Mirror>();
    Mirror::notes.clear();
    Stage stage({TestGame::Content::value_type{
        "pipeline.json", R"({"class": "Pipeline", "renderers": [{"name": "Default"}, {"name": "Mirrored",
                     "features": [{"class": "Mirror", "name": "a"}, {"class": "Mirror", "name": "b"},
                                  {"class": "Mirror", "name": "c"}]}]})"}});
    stage.add({0, 0, 100, 10}, red);
    EXPECT_EQ(stage.at(50, 5), red);
    stage.camera.renderer = 1;
    EXPECT_EQ(stage.at(50, 5), black);
    EXPECT_EQ(stage.at(50, 95), red);
    Mirror::notes.clear();
    stage.game.frames();
    EXPECT_EQ(Mirror::notes,
              (std::vector<std::string>{"set up a", "set up b", "set up c", "execute a", "clean up a", "execute b",
                                        "clean up b", "execute c", "clean up c"}));
}

TEST(PictureTest, APassCanSpareAPartOfItsTarget) {
    Stage stage;
    stage.game.frames();
    const Texture sheet(plain(4, 4, blue));
    Passes::draw(sheet, Picture::screen(), Material(), {0.2f, 0, 0.6f, 0.9f});
    const Bitmap picture = Picture::screen().read();
    for (const int x : {0, 19, 80, 99}) EXPECT_EQ(Stage::at(picture, x, 50), blue) << x;
    for (const int x : {20, 50, 79}) EXPECT_EQ(Stage::at(picture, x, 50), black) << x;
    EXPECT_EQ(Stage::at(picture, 50, 89), black);
    EXPECT_EQ(Stage::at(picture, 50, 90), blue);
}

TEST(PictureTest, ACapturedPictureOutlivesItsScene) {
    Stage stage({TestGame::Content::value_type{"scenes/empty.json", R"({"objects": []})"}});
    stage.add({0, 0, 30, 30}, red);
    stage.game.frames();
    Texture* whole = Picture::capture();
    Texture* part = Picture::capture({20, 20, 20, 20});
    stage.game.open("empty");
    stage.game.frames();
    EXPECT_EQ(Stage::at(whole->read(), 5, 5), red);
    EXPECT_EQ(part->width(), 20);
    EXPECT_EQ(Stage::at(part->read(), 5, 5), red);
    EXPECT_EQ(Stage::at(part->read(), 15, 5), black);
    destroyNow(whole);
    destroyNow(part);
}

TEST(PictureTest, StretchesSlicesLinesAndMeshes) {
    Stage stage;
    // Red with a border of one blue pixel, its middle green.
    Bitmap frame = plain(6, 6, blue);
    for (const auto& [from, colour] : {std::pair{1, red}, std::pair{2, green}})
        for (int y = from; y < 6 - from; ++y)
            for (int x = from; x < 6 - from; ++x)
                std::copy(colour.begin(), colour.end(), &frame.pixels[size_t(y * 6 + x) * 4]);
    Texture texture(frame);
    texture.setFilter(Texture::Filter::Point);
    texture.pixelsPerUnit = 0.2f;  // 5 to the pixel
    texture.pivot = {0, 0};
    texture.borders = {1, 1, 1, 1};
    SceneObject& object = SceneObject::make("frame");
    auto& sprite = object.add<SpriteRenderer>();
    sprite.sprite = &texture;
    sprite.mode = SpriteRenderer::Mode::Sliced;
    sprite.size = {90, 50};
    EXPECT_EQ(stage.at(4, 25), blue);
    EXPECT_EQ(stage.at(86, 46), blue);
    EXPECT_EQ(stage.at(20, 25), red);
    EXPECT_EQ(stage.at(45, 25), green);
    sprite.mode = SpriteRenderer::Mode::Tiled;  // 20 pixels of middle, four times
    EXPECT_EQ(stage.at(27, 22), red);
    EXPECT_EQ(stage.at(35, 17), green);
    EXPECT_EQ(stage.at(84, 17), red);
    EXPECT_EQ(sprite.bounds().size(), Vector3(90, 50, 0));

    auto& line = SceneObject::make("line").add<LineRenderer>();
    line.points = {{10, 60, 0}, {90, 60, 0}, {90, 95, 0}};
    line.startWidth = line.endWidth = 6;
    line.startColour = line.endColour = {1, 0, 0, 1};
    EXPECT_EQ(stage.at(11, 62), red);
    EXPECT_EQ(stage.at(11, 64), black);
    EXPECT_EQ(stage.at(92, 58), red);  // the outer corner
    EXPECT_EQ(stage.at(88, 94), red);

    Mesh triangle;
    triangle.vertices = {{0, 0, 0}, {0, 30, 0}, {30, 0, 0}, {0, 0, 0}};
    triangle.triangles = {0, 1, 2, 0, 1, 9};
    for (const float z : {3.0f, 5.0f}) {  // the nearer one hides the other, though it was made first
        auto& mesh = SceneObject::make("mesh").add<MeshRenderer>();
        mesh.mesh = &triangle;
        mesh.colour = z == 3 ? Colour{1, 0, 0, 1} : Colour{0, 0, 1, 1};
        mesh.transform().setPosition({50, 65, z});
    }
    EXPECT_EQ(stage.at(55, 70), red);
    EXPECT_EQ(stage.at(75, 85), black);
}

TEST(PictureTest, WhatIsDrawnAtOnceLiesOverAllInTheOrderOfTheCalls) {
    Stage stage;
    stage.add({0, 0, 100, 100}, red);
    const Texture picture(plain(8, 8, green));
    SceneObject& owner = SceneObject::make("owner");
    int clicks = 0;
    Immediate::onDraw.add(&owner, [&] {
        Immediate::picture({0, 0, 50, 20}, picture);
        Immediate::fill({20, 0, 50, 20}, {0, 0, 1, 0.5f});
        Immediate::line({0, 90}, {100, 90}, {0, 0, 1, 1}, 4);
        ImGui::SetNextWindowPos({0, 30});
        ImGui::SetNextWindowSize({90, 50});
        ImGui::Begin("panel", nullptr, ImGuiWindowFlags_NoTitleBar);
        clicks += ImGui::Button("press", {60, 30});
        ImGui::End();
    });
    EXPECT_EQ(stage.at(10, 90), green);
    expectNear(stage.at(30, 90), {0, 127, 128, 255});
    EXPECT_EQ(stage.at(50, 10), blue);
    EXPECT_EQ(stage.at(95, 50), red);
    EXPECT_NE(stage.at(85, 30), red);

    EXPECT_FALSE(Immediate::hasPointer());
    Input::feedMouse({30, 50});
    stage.game.frames(2);
    Input::feedMouseButton(0, true);
    stage.game.frames(2);
    Input::feedMouseButton(0, false);
    stage.game.frames(2);
    EXPECT_EQ(clicks, 1);
    EXPECT_TRUE(Immediate::hasPointer());
    destroyNow(&owner);
    EXPECT_EQ(stage.at(10, 90), red);
}

TEST(PictureTest, ALightBrightensWhatLiesBehindIt) {
    Stage stage;
    stage.add({0, 0, 100, 100}, {40, 40, 40, 255});
    SceneObject& lamp = SceneObject::make("lamp");
    lamp.transform().setPosition({50, 50, 0});
    lamp.transform().setLocalScale({2, 1, 1});
    auto& light = lamp.add<Light>();
    light.colour = {1, 0.5f, 0, 0.5f};
    light.range = 20;
    expectNear(stage.at(50, 50), {167, 104, 40, 255}, 6);
    expectNear(stage.at(70, 50), {112, 76, 40, 255}, 6);
    EXPECT_NEAR(light.strengthAt({70, 50, 7}), 0.5f * 0.5625f, 1e-5f);
    expectNear(stage.at(50, 75), {40, 40, 40, 255});
    light.isOn = false;
    expectNear(stage.at(50, 50), {40, 40, 40, 255});
    EXPECT_EQ(light.strengthAt({50, 50, 0}), 0);
}

TEST(PictureTest, ParticlesLookTheSameWhenTheirTimeIsSetAsWhenItHasPassed) {
    Stage stage;
    Texture dot(plain(4, 4, red));
    dot.pixelsPerUnit = 1;
    SceneObject& object = SceneObject::make("sparks");
    object.transform().setPosition({50, 0, 0});
    auto& sparks = object.add<ParticleSystem>();
    sparks.sprite = &dot;
    sparks.rate = 20;
    sparks.velocity = {0, 40};
    sparks.spread = {20, 10};
    sparks.turning = 90;
    const auto picture = [&] {
        stage.game.frames();
        return Picture::screen().read().pixels;
    };
    const auto difference = [](const std::vector<uint8_t>& a, const std::vector<uint8_t>& b) {
        int sum = 0;
        for (size_t at = 0; at < a.size(); ++at) sum += std::abs(a[at] - b[at]);
        return sum / 255;
    };
    const auto dark = picture();
    stage.game.frames(200);
    sparks.pause();
    const auto played = picture();
    EXPECT_GT(difference(dark, played), 100);
    const float time = sparks.time();
    sparks.setTime(0);
    EXPECT_EQ(picture(), dark);
    sparks.setTime(time);
    EXPECT_LT(difference(picture(), played), 5);
    sparks.rate = 1e30f;  // more than can be counted: all that there is room for have just come
    sparks.setTime(time);
    EXPECT_EQ(picture(), dark);
    sparks.rate = 20;
    sparks.setTime(time);

    sparks.stop();
    stage.game.frames(130);
    EXPECT_EQ(picture(), dark) << "those that were there live out their two seconds";
    sparks.emit(1000000);
    EXPECT_GT(difference((stage.game.frames(20), picture()), dark), 100);
}

}
