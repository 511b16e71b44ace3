#include "engine/picture/Picture.h"

#include "TestGame.h"
#include "engine/picture/Camera.h"
#include "engine/picture/SpriteRenderer.h"

using namespace Engine;

namespace {

/// A picture of one straight colour.
std::string png(int width, int height, std::array<uint8_t, 4> colour) {
    Bitmap image{width, height, {}};
    for (int at = 0; at < width * height; ++at) image.pixels.insert(image.pixels.end(), colour.begin(), colour.end());
    return image.png();
}

struct PictureTest : testing::Test {
    /// Its parts from 0 to 255, from the lower left.
    static std::array<int, 4> pixel(int x, int y) {
        const Bitmap image = Picture::screen().read();
        const uint8_t* at = &image.pixels[size_t(y * image.width + x) * 4];
        return {at[0], at[1], at[2], at[3]};
    }
};

TEST_F(PictureTest, ShowsAScenesSprites) {
    TestGame game({{"pictures/red.png", png(100, 100, {255, 0, 0, 255})},
                   {"pictures/veil.png", png(100, 100, {0, 0, 255, 128})},
                   {"scenes/one.json", R"({"objects": [
                        {"name": "Camera", "position": [0, 0, -10], "components": [
                            {"class": "Camera", "clear": "Colour", "colour": "#00ff00", "orthographicSize": 3.6}]},
                        {"name": "Veil", "position": [0.5, 0, 0], "components": [
                            {"class": "SpriteRenderer", "sprite": "pictures/veil", "sortingOrder": 1}]},
                        {"name": "Red", "components": [{"class": "SpriteRenderer", "sprite": "pictures/red"}]}]})"}});
    game.open("one");
    game.frames();
    EXPECT_EQ(game.log, std::vector<std::string>());
    EXPECT_EQ(pixel(10, 10), (std::array{0, 255, 0, 255}));
    EXPECT_EQ(pixel(600, 360), (std::array{255, 0, 0, 255}));
    EXPECT_EQ(pixel(660, 360), (std::array{127, 0, 128, 255}));
    EXPECT_EQ(pixel(720, 360), (std::array{0, 127, 128, 255}));
    EXPECT_EQ(Picture::drawCalls(), 1);
}

}
