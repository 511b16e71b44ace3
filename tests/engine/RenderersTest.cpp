#include "Stage.h"
#include "engine/picture/Light.h"
#include "engine/picture/MeshRenderer.h"
#include "engine/picture/ParticleSystem.h"

using namespace Engine;

namespace {

TEST(RenderersTest, SlicedSpritesKeepBordersAndTiledOnesRepeat) {
    Stage stage;
    // Red with a blue border of one pixel and a green centre.
    Bitmap frame = plain(6, 6, blue);
    for (const auto& [from, colour] : {std::pair{1, red}, std::pair{2, green}})
        for (int y = from; y < 6 - from; ++y)
            for (int x = from; x < 6 - from; ++x)
                std::copy(colour.begin(), colour.end(), &frame.pixels[size_t(y * 6 + x) * 4]);
    Texture texture(frame);
    texture.setFilter(Texture::Filter::Point);
    texture.pixelsPerUnit = 0.2f;  // one texture pixel covers 5 screen pixels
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
    sprite.mode = SpriteRenderer::Mode::Tiled;  // the middle part of 20 pixels, repeated four times
    EXPECT_EQ(stage.at(27, 22), red);
    EXPECT_EQ(stage.at(35, 17), green);
    EXPECT_EQ(stage.at(84, 17), red);
    EXPECT_EQ(sprite.bounds().size(), Vector3(90, 50, 0));
    texture.pixelsPerUnit = 100;
    EXPECT_NE(stage.at(80, 25), black) << "of whatever size, it is filled";
}

TEST(RenderersTest, LinesHaveWidthAndCorners) {
    Stage stage;
    auto& line = SceneObject::make("line").add<LineRenderer>();
    line.points = {{10, 60, 0}, {90, 60, 0}, {90, 95, 0}};
    line.startWidth = line.endWidth = 6;
    line.startColour = line.endColour = {1, 0, 0, 1};
    EXPECT_EQ(stage.at(11, 62), red);
    EXPECT_EQ(stage.at(11, 64), black);
    EXPECT_EQ(stage.at(92, 58), red);  // the outer corner
    EXPECT_EQ(stage.at(88, 94), red);
}

TEST(RenderersTest, NearerMeshHidesOneBehindIt) {
    Stage stage;
    Mesh triangle;
    triangle.vertices = {{0, 0, 0}, {0, 30, 0}, {30, 0, 0}, {0, 0, 0}};
    triangle.triangles = {0, 1, 2, 0, 1, 9};
    for (const float z : {3.0f, 5.0f}) {  // the nearer one is created first
        auto& mesh = SceneObject::make("mesh").add<MeshRenderer>();
        mesh.mesh = &triangle;
        mesh.colour = z == 3 ? Colour{1, 0, 0, 1} : Colour{0, 0, 1, 1};
        mesh.transform().setPosition({50, 65, z});
    }
    EXPECT_EQ(stage.at(55, 70), red);
    EXPECT_EQ(stage.at(75, 85), black);
}

TEST(RenderersTest, SpriteSkewsByItsEdgeOffsets) {
    Stage stage;
    Texture texture(plain(2, 8, red));
    texture.setFilter(Texture::Filter::Point);
    texture.pixelsPerUnit = 0.1f;  // 20 by 80, centred
    SceneObject& object = SceneObject::make("figure");
    object.transform().setPosition({50, 50, 0});
    auto& sprite = object.add<SpriteRenderer>();
    sprite.sprite = &texture;
    sprite.lowerEdge = {20, 0};
    sprite.upperEdge = {0, -20};
    EXPECT_EQ(stage.at(65, 12), red);
    EXPECT_EQ(stage.at(45, 12), black);
    EXPECT_EQ(stage.at(42, 52), red) << "nothing moves in the middle";
    EXPECT_EQ(stage.at(50, 68), red);
    EXPECT_EQ(stage.at(50, 72), black);
    object.transform().setLocalScale({-1, 1, 1});
    EXPECT_EQ(stage.at(35, 12), red) << "a mirrored one bends to its own side";
    sprite.lowerEdge = {0, 0};
    sprite.lowerWidth = 3;
    EXPECT_EQ(stage.at(25, 11), red);
    EXPECT_EQ(stage.at(75, 11), red);
    EXPECT_EQ(stage.at(35, 47), black) << "it widens towards its lower edge";
}

TEST(RenderersTest, LightBrightensWhatIsBehindIt) {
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

TEST(RenderersTest, ParticlesLookTheSameWhetherSetOrPlayed) {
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
    sparks.maximum = 7;  // of the forty that would come in two seconds
    sparks.setTime(0);
    sparks.play();
    stage.game.frames(200);
    sparks.pause();
    const auto few = picture();
    EXPECT_GT(difference(dark, few), 10);
    sparks.setTime(sparks.time());
    EXPECT_LT(difference(picture(), few), 5);
    sparks.rate = 1e30f;  // it doesn't count those that don't come
    sparks.setTime(time);
    sparks.maximum = 100;
    sparks.rate = 20;
    sparks.setTime(time);

    sparks.stop();
    stage.game.frames(130);
    EXPECT_EQ(picture(), dark) << "those that were there live out their two seconds";
    sparks.emit(1000000);
    EXPECT_GT(difference((stage.game.frames(20), picture()), dark), 100);
}

}
