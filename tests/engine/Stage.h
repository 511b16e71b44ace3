#pragma once
#include "TestGame.h"
#include "engine/picture/Camera.h"
#include "engine/picture/Picture.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/platform/Screen.h"

namespace Engine {

using Pixel = std::array<int, 4>;
constexpr Pixel red{255, 0, 0, 255}, green{0, 255, 0, 255}, blue{0, 0, 255, 255}, black{0, 0, 0, 255};

inline Bitmap plain(int width, int height, Pixel colour) {
    Bitmap image{width, height, {}};
    for (int at = 0; at < width * height; ++at)
        image.pixels.insert(image.pixels.end(), colour.begin(), colour.end());
    return image;
}

/// A scene of 100 by 100 units with one pixel per unit and the origin at its bottom left.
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
    /// Puts the bottom left corner at `place`.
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

inline void expectNear(Pixel seen, Pixel expected, int tolerance = 2) {
    for (int part = 0; part < 4; ++part) EXPECT_NEAR(seen[part], expected[part], tolerance) << "part " << part;
}

}
