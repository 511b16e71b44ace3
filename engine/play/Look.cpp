#include "engine/play/Look.h"

#include "engine/picture/Camera.h"
#include "engine/picture/Picture.h"

namespace Engine {

std::optional<Vector2> Look::placeOnScreen(const SceneObject& object) {
    const Camera* seeing = nullptr;  // the one that draws last, so over the others
    for (const Camera* camera : Camera::all())
        if (!camera->target && camera->sees(object.layer()) && (!seeing || camera->depth >= seeing->depth)) seeing = camera;
    if (!seeing) return std::nullopt;
    const Vector3 place = seeing->worldToScreen(object.transform().position());
    const Rect view = seeing->pixelViewport();
    if (place.z < 0 || !view.contains(Vector2(place))) return std::nullopt;
    return Vector2(place);
}

bool Look::save(const std::string& file) { return Picture::save(file); }

}
