#include "engine/picture/Picture.h"

#include <imgui.h>

#include "Stage.h"
#include "engine/core/ClassOf.h"
#include "engine/input/Input.h"
#include "engine/picture/Immediate.h"

using namespace Engine;

namespace {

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

TEST(PictureTest, SortsByLayerOrderDistanceAndCreation) {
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

    // In a group the two stay together, even if something else has an order between theirs.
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

/// Paints whatever the test tells it to.
class Sketch : public Renderer {
public:
    COMPONENT(Sketch)
    std::function<void(Painter&)> paint;
    void draw(Painter& painter) override { paint(painter); }
};

TEST(PictureTest, ClipsAndMasksLimitDrawing) {
    Stage stage;
    Shape all, half;
    all.quad(nullptr, {0, 0, 100, 100}, {0, 0, 1, 1}, {1, 0, 0, 1});
    half.quad(nullptr, {0, 0, 50, 100}, {0, 0, 1, 1});
    half.quad(nullptr, {40, 0, 10, 100}, {0, 0, 1, 1});  // twice in the same mask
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
            painter.draw(half, here, {0, 0, 1, 1});  // only inside the first clip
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

    image = show([&](Painter& painter) { painter.pushClip(here, {0, 10, 100, 60}, 20); });
    const auto redAt = [&](int y) { return int(Stage::at(image, 80, y)[0]); };
    EXPECT_NEAR(redAt(20), 128, 10);
    EXPECT_NEAR(redAt(59), 128, 10);
    EXPECT_EQ(redAt(40), 255);
    EXPECT_EQ(Stage::at(image, 20, 15), blue) << "outside the faded part";

    image = show([&](Painter& painter) { painter.pushMask(half, Matrix(1)); });
    EXPECT_EQ(Stage::at(image, 60, 50), black);
    EXPECT_EQ(Stage::at(image, 45, 50), blue);
    EXPECT_EQ(Stage::at(image, 45, 90), black);

    image = show([&](Painter& painter) { painter.pushMask(Shape(), Matrix(1)); });
    EXPECT_EQ(Stage::at(image, 60, 50), black);
}

TEST(PictureTest, BatchesDrawCallsWithoutChangingThePicture) {
    Stage stage;
    for (int at = 0; at < 400; ++at) {
        const std::array colours{red, green, blue, Pixel{255, 255, 0, 255}};
        stage.add({float(at % 20) * 4, float(at / 20) * 4, 8, 8}, colours[at % 4]);
    }
    EXPECT_EQ(stage.at(40, 40), blue);  // the last of four that overlap here
    EXPECT_EQ(stage.at(44, 44), (Pixel{255, 255, 0, 255}));
    EXPECT_EQ(Picture::drawCalls(), 1);

    // A column of buttons with captions. The pictures are too large for a shared page; the letters come from an
    // atlas.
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

TEST(PictureTest, ShapeSkipsQuadsOfDestroyedTextures) {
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

TEST(PictureTest, ImmediateDrawingLiesOnTopInCallOrder) {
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

    EXPECT_FALSE(Immediate::covers({30, 90}));
    EXPECT_TRUE(Immediate::covers({30, 50}));
    Input::feedMouse({30, 50});
    stage.game.frames(2);
    Input::feedMouseButton(0, true);
    stage.game.frames(2);
    Input::feedMouseButton(0, false);
    stage.game.frames(2);
    EXPECT_EQ(clicks, 1);
    destroyNow(&owner);
    EXPECT_EQ(stage.at(10, 90), red);
}

TEST(PictureTest, WindowOfAListenerThatThrowsIsClosed) {
    expectWarning("it is broken");
    Stage stage;
    SceneObject& owner = SceneObject::make("owner");
    Immediate::onDraw.add(&owner, [] {
        ImGui::Begin("panel");
        ImGui::PushID(1);
        throw std::runtime_error("it is broken");
    });
    stage.game.frames(3);
    EXPECT_EQ(stage.game.log.size(), 3u);
}

TEST(PictureTest, OverlayWindowKeepsItsInputFromTheGame) {
    Stage stage;
    SceneObject& owner = SceneObject::make("owner");
    char written[8] = "";
    Immediate::onDraw.add(&owner, [&] {
        ImGui::SetNextWindowPos({0, 30});
        ImGui::SetNextWindowSize({90, 50});
        ImGui::Begin("panel", nullptr, ImGuiWindowFlags_NoTitleBar);
        ImGui::InputText("##text", written, sizeof written);
        ImGui::End();
    });
    stage.game.frames(3);
    const auto isSeen = [&](Vector2 place, bool isFinger) {
        if (isFinger) {
            Input::feedTouch(1, Touch::Phase::Began, place);
        } else {
            Input::feedMouse(place);
            Input::feedMouseButton(0, true);
        }
        stage.game.frames(2);
        const bool isSeen = Input::isMouseHeld(0) && Input::touches().size() == size_t(isFinger);
        EXPECT_EQ(Input::isAnyHeld(), isSeen);
        if (isFinger)
            Input::feedTouch(1, Touch::Phase::Ended, place);
        else
            Input::feedMouseButton(0, false);
        stage.game.frames(3);
        return isSeen;
    };
    const auto strike = [&] {
        Input::feedKey("p", true);
        Input::feedText("p");
        stage.game.frames();
        const bool isSeen = Input::isKeyPressed("p") && Input::text() == "p" && Input::keyStrokes().size() == 1;
        EXPECT_EQ(Input::isAnyKeyHeld(), isSeen);
        Input::feedKey("p", false);
        stage.game.frames(2);
        return isSeen;
    };
    for (const bool isFinger : {false, true}) {
        EXPECT_TRUE(strike());
        EXPECT_FALSE(isSeen({30, 60}, isFinger));
        EXPECT_FALSE(strike()) << "somebody writes in it";
        EXPECT_TRUE(isSeen({95, 10}, isFinger));
    }
    EXPECT_STREQ(written, "pp");
}

}
