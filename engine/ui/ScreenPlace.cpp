/*
 * Scales points from a camera's target to the screen, and finds a rectangle's middle or edge
 * there; without a viewing camera, world coordinates already count as screen coordinates.
 */
#include "engine/ui/ScreenPlace.h"

#include "engine/picture/Camera.h"
#include "engine/platform/Screen.h"
#include "engine/ui/Canvas.h"

namespace Engine {

Vector2 onScreen(Vector2 point, const Camera& camera) {
    return point * Vector2(Screen::width(), Screen::height()) / camera.targetSize();
}

Vector2 placeOnScreen(const RectTransform& rect, Vector2 edge) {
    // For a height of 60, edge (0, 1) adds 30 to the centre.
    const Vector3 place = rect.toWorld({rect.rect().centre() + edge * rect.size() * 0.5f, 0});
    const Canvas* canvas = Canvas::around(&rect.object());
    const Camera* camera = canvas ? canvas->viewer() : nullptr;
    return camera ? onScreen(Vector2(camera->worldToScreen(place)), *camera) : Vector2(place);
}

}
