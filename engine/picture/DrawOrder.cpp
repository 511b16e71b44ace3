#include "engine/picture/DrawOrder.h"

#include <algorithm>
#include <tuple>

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
    top.clear();
    inGroups.clear();
    sorted.clear();
    for (Renderer* renderer : Renderer::all()) {
        if (camera ? renderer->isOverlay() || !renderer->isSeenBy(*camera) : !renderer->isOverlay()) continue;
        const SortingGroup* group = SortingGroup::around(&renderer->object());
        listOf(group).push_back({renderer->isSolid(), renderer->sortingLayer.place, renderer->sortingOrder,
                                 distance(renderer->object()), renderer->instanceID(), renderer, nullptr});
    }
    append(top);
    return sorted;
}

std::vector<DrawOrder::Item>& DrawOrder::listOf(const SortingGroup* group) {
    if (!group) return top;
    const auto [at, isNew] = inGroups.try_emplace(group);
    if (isNew)
        listOf(SortingGroup::around(group->object().parent()))
            .push_back({0, group->sortingLayer.place, group->sortingOrder, distance(group->object()),
                        group->instanceID(), nullptr, group});
    return inGroups.at(group);
}

float DrawOrder::distance(const SceneObject& object) const {
    if (!camera) return 0;
    const Vector3 way = object.transform().position() - eye;
    return alongView ? glm::dot(way, forward) : glm::length(way);
}

void DrawOrder::append(std::vector<Item>& items) {
    std::sort(items.begin(), items.end());
    for (const Item& item : items) {
        if (item.group)
            append(inGroups.at(item.group));
        else
            sorted.push_back(item.renderer);
    }
}

}
