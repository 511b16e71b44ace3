#include "engine/play/Look.h"

#include <cstdlib>

#include "engine/picture/Camera.h"
#include "engine/picture/Picture.h"
#include "engine/platform/Screen.h"
#include "engine/ui/Canvas.h"

namespace Engine {

namespace {

/// The middle of a part of a canvas. A texture that its camera draws into lies over the whole screen.
Vector2 placeOnScreen(const RectTransform& rect, const Canvas& canvas) {
    const Vector3 middle = rect.toWorld({rect.rect().centre(), 0});
    const Camera* camera = canvas.viewer();
    if (!camera) return Vector2(middle);
    return Vector2(camera->worldToScreen(middle)) * Vector2(Screen::width(), Screen::height()) /
           camera->targetSize();
}

}

std::optional<Vector2> Look::placeOnScreen(const SceneObject& object) {
    const auto* rect = dynamic_cast<const RectTransform*>(&object.transform());
    if (const Canvas* canvas = Canvas::around(&object); canvas && rect) {
        const Vector2 place = Engine::placeOnScreen(*rect, *canvas);
        const Rect screen{0, 0, float(Screen::width()), float(Screen::height())};
        return screen.contains(place) ? std::optional(place) : std::nullopt;
    }
    const Camera* seeing = nullptr;  // the one that draws last, so over the others
    for (const Camera* camera : Camera::all())
        if (!camera->target && camera->sees(object.layer()) && (!seeing || camera->depth >= seeing->depth))
            seeing = camera;
    if (!seeing) return std::nullopt;
    const Vector3 place = seeing->worldToScreen(object.transform().position());
    const Rect view = seeing->pixelViewport();
    if (place.z < 0 || !view.contains(Vector2(place))) return std::nullopt;
    return Vector2(place);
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
