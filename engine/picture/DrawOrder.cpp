#include "engine/picture/DrawOrder.h"

#include <algorithm>
#include <tuple>

#include "engine/scene/Guarded.h"

namespace Engine {

bool DrawOrder::Item::operator<(const Item& other) const {
    const auto key = [](const Item& item) {
        return std::make_tuple(-item.solidity, item.layer, item.order, -item.distance, item.id);
    };
    return key(*this) < key(other);
}

const std::vector<Renderer*>& DrawOrder::sort(const Camera* newCamera) {
    camera = newCamera;
    if (camera) {
        eye = camera->transform().position();
        forward = camera->transform().forward();
        alongView = camera->sorting == Camera::Sorting::Default ? camera->orthographic
                                                                : camera->sorting == Camera::Sorting::Orthographic;
    }
    used = 0;
    sorted.clear();
    indexOf(nullptr);
    for (Renderer* renderer : Renderer::all()) guarded(*renderer, [this](Renderer& one) { addIfSeen(one); });
    append(0);
    return sorted;
}

void DrawOrder::addIfSeen(Renderer& renderer) {
    if (camera ? renderer.isOverlay() || !renderer.isSeenBy(*camera) : !renderer.isOverlay()) return;
    const Item item{renderer.isSolid(),
                    renderer.sortingLayer.place,
                    renderer.sortingOrder,
                    distance(renderer.object()),
                    renderer.instanceID(),
                    &renderer,
                    0};
    groups[indexOf(SortingGroup::around(&renderer.object()))].items.push_back(item);
}

size_t DrawOrder::indexOf(const SortingGroup* group) {
    for (size_t at = 0; at < used; ++at)
        if (groups[at].group == group) return at;
    const size_t index = used++;
    if (index == groups.size()) groups.emplace_back();
    groups[index].group = group;
    groups[index].items.clear();
    if (group) {
        const size_t outer = indexOf(SortingGroup::around(group->object().parent()));
        groups[outer].items.push_back({0, group->sortingLayer.place, group->sortingOrder, distance(group->object()),
                                       group->instanceID(), nullptr, index});
    }
    return index;
}

float DrawOrder::distance(const SceneObject& object) const {
    if (!camera) return 0;
    const Vector3 way = object.transform().position() - eye;
    return alongView ? glm::dot(way, forward) : glm::length(way);
}

void DrawOrder::append(size_t group) {
    std::vector<Item>& items = groups[group].items;
    std::sort(items.begin(), items.end());
    for (const Item& item : items) {
        if (item.renderer)
            sorted.push_back(item.renderer);
        else
            append(item.group);
    }
}

}
