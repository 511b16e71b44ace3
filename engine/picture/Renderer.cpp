#include "engine/picture/Renderer.h"

#include "engine/picture/Camera.h"

namespace Engine {

namespace {
std::vector<Renderer*> renderers;
}

Bounds boundsOf(Rect area, const Matrix& toWorld) {
    const Vector3 corner(toWorld * Vector4(area.x, area.y, 0, 1));
    const Vector3 right(toWorld[0] * area.width), up(toWorld[1] * area.height);
    return {corner + glm::min(right, Vector3(0)) + glm::min(up, Vector3(0)),
            corner + glm::max(right, Vector3(0)) + glm::max(up, Vector3(0))};
}

bool Renderer::isSeenBy(const Camera& camera) const {
    return !passedOver && camera.sees(object().layer());
}

Bounds Renderer::bounds() const {
    return {transform().position(), transform().position()};
}

void Renderer::onEnabled() {
    place = renderers.size();
    renderers.push_back(this);
}
void Renderer::onDisabled() {
    if (place >= renderers.size() || renderers[place] != this) return;
    renderers[place] = renderers.back();
    renderers[place]->place = place;
    renderers.pop_back();
}
const std::vector<Renderer*>& Renderer::all() {
    return renderers;
}

}
