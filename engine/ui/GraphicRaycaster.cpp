#include "engine/ui/GraphicRaycaster.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Guarded.h"
#include "engine/shapes/Shapes.h"
#include "engine/ui/Mask.h"

namespace Engine {

namespace {

/// What lies behind the camera, or beyond its planes, isn't drawn.
bool isDrawn(Vector3 place, const Camera& camera) {
    const Vector4 seen = camera.worldToClip() * Vector4(place, 1);
    constexpr float end = 1.00001f;  // what lies on a plane is drawn
    return seen.w > 0 && std::abs(seen.z) <= seen.w * end;
}

}

void GraphicRaycaster::raycast(PointerEvent& event, std::vector<Hit>& hits) {
    Canvas* canvas = this->canvas();
    if (!canvas || !canvas->isActive()) return;
    const Canvas& drawer = canvas->drawer();
    const CanvasTree& tree = drawer.tree();
    const Grouping around = Grouping::of(drawer.object().parent());
    const Camera* camera = canvas->viewer();
    if (camera && !camera->isActive()) return;
    const bool isInView = !camera || camera->pixelViewport().contains(event.position);
    const ScreenRay ray(event.position, camera);
    const auto isOn = [&](const CanvasTree::Clip& clip) {
        const RectTransform& rect = rectOf(*clip.mask);
        const auto point = rect.meet(ray);
        const Graphic* shape = clip.mask->byShape ? clip.graphic : nullptr;
        return point && (shape ? shape->covers(*point) : rect.rect().contains(*point));
    };
    const auto isHit = [&](const CanvasTree::Node& node) {
        const RectTransform& rect = node.graphic->rectTransform();
        const auto point = rect.meet(ray);
        if (!point || !node.graphic->covers(*point)) return false;
        const Grouping look = tree.groupingOf(node.group, around);
        if (!look.blocksPointer || !(isInView || CanvasTree::passesView(node, look))) return false;
        for (const auto* clip = tree.mask(node); clip; clip = tree.above(*clip))
            if (!isOn(*clip)) return false;
        if (camera && (!isDrawn(rect.toWorld({*point, 0}), *camera) || isBlocked(ray, rect))) return false;
        return node.graphic->catchesAt(event.position);
    };
    for (int order = int(tree.nodes().size()); order-- > 0;) {
        const CanvasTree::Node& node = tree.nodes()[order];
        if (node.raycaster != this || !node.graphic || !node.graphic->catchesPointer) continue;
        guarded(*node.graphic, [&](Graphic& graphic) {
            if (isHit(node)) hits.push_back({&graphic.object(), this, event.position, order});
        });
    }
}

/// Each shape lies in a plane of its own, which the ray crosses at another place.
bool GraphicRaycaster::isBlocked(const ScreenRay& ray, const RectTransform& rect) const {
    if (!isBlockedByShapes) return false;
    const Vector3 way = rect.toWorld({*rect.meet(ray), 0}) - ray.origin;
    const auto shapes = Shapes::allOnRay(ray.origin, way, glm::length(Vector2(way)), uint32_t(blockingLayers));
    return std::ranges::any_of(shapes, [&](const Shapes::Hit& hit) {
        const float part = (hit.shape->transform().position().z - ray.origin.z) / way.z;
        return part > 0 && part < 1 && hit.shape->contains(ray.origin + way * part);
    });
}

}
