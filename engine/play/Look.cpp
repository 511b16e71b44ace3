#include "engine/play/Look.h"

#include <cstdlib>

#include "engine/picture/Camera.h"
#include "engine/picture/Picture.h"
#include "engine/platform/Screen.h"
#include "engine/ui/Canvas.h"

namespace Engine {

namespace {

/// A texture that a camera draws into lies over the whole screen.
Vector2 onScreen(Vector2 point, const Camera& camera) {
    return point * Vector2(Screen::width(), Screen::height()) / camera.targetSize();
}

/// The middle of a part of a canvas.
Vector2 placeOnScreen(const RectTransform& rect, const Canvas& canvas) {
    const Vector3 middle = rect.toWorld({rect.rect().centre(), 0});
    const Camera* camera = canvas.viewer();
    return camera ? onScreen(Vector2(camera->worldToScreen(middle)), *camera) : Vector2(middle);
}

}

std::optional<Vector2> Look::placeOnScreen(const SceneObject& object) {
    const auto* rect = dynamic_cast<const RectTransform*>(&object.transform());
    if (const Canvas* canvas = Canvas::around(&object); canvas && rect) {
        const Vector2 place = Engine::placeOnScreen(*rect, *canvas);
        const Rect screen{0, 0, float(Screen::width()), float(Screen::height())};
        return screen.contains(place) ? std::optional(place) : std::nullopt;
    }
    return placeOnScreen(object.transform().position(), object.layer());
}

std::optional<Vector2> Look::placeOnScreen(Vector3 point, int layer) {
    std::optional<Vector2> place;
    const Camera* seeing = nullptr;  // of several the one that draws to the screen, and last, so over the others
    const auto rank = [](const Camera& camera) { return std::pair(!camera.target, camera.depth); };
    for (const Camera* camera : Camera::all()) {
        if (!camera->sees(layer) || (seeing && rank(*camera) < rank(*seeing))) continue;
        const Vector3 seen = camera->worldToScreen(point);
        if (seen.z < 0 || seen.z > camera->farPlane || !camera->pixelViewport().contains(Vector2(seen))) continue;
        place = onScreen(Vector2(seen), *camera);
        seeing = camera;
    }
    return place;
}

bool Look::save(const std::string& file) {
    return Picture::save(file);
}

float Look::differenceFrom(const std::string& file) {
    const Bitmap expected = Bitmap::read(file), seen = Picture::screen().read();
    if (seen.width != expected.width || seen.height != expected.height) return 1;
    constexpr int clearly = 40;  // of 255: edges may be smoothed a little otherwise on another machine
    size_t different = 0;
    for (size_t at = 0; at < seen.pixels.size(); at += 4) {
        int most = 0;
        for (size_t part = at; part < at + 3; ++part)
            most = std::max(most, std::abs(seen.pixels[part] - expected.pixels[part]));
        different += most > clearly;
    }
    return static_cast<float>(different) * 4 / static_cast<float>(seen.pixels.size());
}

}
