#include "engine/ui/ScreenPlace.h"

#include "engine/picture/Camera.h"
#include "engine/platform/Screen.h"
#include "engine/ui/Canvas.h"

namespace Engine {

Vector2 onScreen(Vector2 point, const Camera& camera) {
    return point * Vector2(Screen::width(), Screen::height()) / camera.targetSize();
}

Vector2 placeOnScreen(const RectTransform& rect, const Canvas& canvas) {
    const Vector3 middle = rect.toWorld({rect.rect().centre(), 0});
    const Camera* camera = canvas.viewer();
    return camera ? onScreen(Vector2(camera->worldToScreen(middle)), *camera) : Vector2(middle);
}

}
