#include "vekworks/navigation/FollowSortingMap.h"

#include "engine/picture/Light.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/navigation/SortingMap.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector3;

void FollowSortingMap::onCreated() {
    isAuthoredLocked = lockSorting;
    originalDepth = DepthOfObject();
    sortingGroup = get<Engine::SortingGroup>();
    if (sortingGroup) originalOfGroup = {sortingGroup->sortingOrder, sortingGroup->sortingLayer};
    const auto add = [&](Engine::Renderer& one) {
        const int offset = affectChildren && offsetOriginal ? one.sortingOrder : 0;
        parts.push_back({&one, offset, {one.sortingOrder, one.sortingLayer}});
    };
    if (affectChildren) {
        for (Engine::Renderer* renderer : object().getAllBelow<Engine::Renderer>(true)) {
            const auto* own = renderer->get<FollowSortingMap>();
            if ((!own || own == this) && !dynamic_cast<Engine::Light*>(renderer)) add(*renderer);
        }
    } else if (auto* renderer = get<Engine::Renderer>()) {
        add(*renderer);
    }
}

void FollowSortingMap::onEnabled() {
    Registered::onEnabled();
    hear(EventManager::OnInitialiseScene, &FollowSortingMap::OnInitialiseScene);
}

// ---- Choosing the map

void FollowSortingMap::UpdateSortingMap() {
    const SceneSettings* scene = KickStarter::sceneSettings();
    SortingMap* map = followSortingMap ? (scene ? scene->sortingMap.get() : nullptr) : customSortingMap.get();
    if (sortingMap == map && !sortingMap.isLost()) return;
    sortingMap = map;
    if (HasMoved()) originalDepth = DepthOfObject();
    sharedDepth = 0;
    if (!map && !lockSorting) RestoreSorting();
}

void FollowSortingMap::SetSortingMap(SortingMap* newSortingMap) {
    const SceneSettings* scene = KickStarter::sceneSettings();
    const bool isOfScene = scene && scene->sortingMap == newSortingMap;
    if (newSortingMap) followSortingMap = isOfScene;
    customSortingMap = isOfScene ? nullptr : newSortingMap;
    UpdateSortingMap();
}

float FollowSortingMap::GetLocalScale() const {
    return sortingMap && sortingMap->affectScale ? sortingMap->GetScale(transform().position()) / 100 : 0;
}

float FollowSortingMap::GetLocalSpeed() const {
    return sortingMap && sortingMap->affectSpeed ? sortingMap->GetScale(transform().position()) / 100 : 1;
}

// ---- Sorting

void FollowSortingMap::UpdateRenderers() {
    if (lockSorting || !sortingMap || !sortingMap->affectSorting) return;
    const SortingArea* area = sortingMap->GetArea(transform().position());
    if (!area) return;
    if (sortingMap->mapType == SortingMapType::OrderInLayer)
        Apply(area->order);
    else
        Apply(area->layer);
}

void FollowSortingMap::LockSortingOrder(int order) {
    lockSorting = true;
    Apply(order);
}

void FollowSortingMap::LockSortingLayer(const std::string& layer) {
    lockSorting = true;
    Apply(layer);
}

void FollowSortingMap::OnInitialiseScene() {
    if (!isAuthoredLocked)
        ReleaseSorting();
    else if (!std::exchange(lockSorting, true))
        RestoreSorting();
}

void FollowSortingMap::ReleaseSorting() {
    if (!std::exchange(lockSorting, false)) return;
    RestoreSorting();
    UpdateRenderers();
}

FollowSortingMap::Place FollowSortingMap::Sorting() const {
    if (sortingGroup) return {sortingGroup->sortingOrder, sortingGroup->sortingLayer};
    if (parts.empty() || !parts[0].renderer) return {};
    return {parts[0].renderer->sortingOrder - parts[0].offset, parts[0].renderer->sortingLayer};
}

/// Parts with different original orders or layers keep them unless they were changed.
void FollowSortingMap::LockSorting(const Place& place) {
    lockSorting = true;
    RestoreSorting();
    const Place original = Sorting();
    if (place.first != original.first) Apply(place.first);
    if (place.second != original.second) Apply(place.second.name());
}

void FollowSortingMap::RestoreSorting() {
    const auto put = [](auto& shown, const Place& place) {
        std::tie(shown.sortingOrder, shown.sortingLayer) = place;
    };
    if (sortingGroup) return put(*sortingGroup, originalOfGroup);
    for (const Part& part : parts)
        if (part.renderer) put(*part.renderer, part.original);
}

void FollowSortingMap::Apply(int order) {
    sortingOrder = order;
    if (sortingGroup) {
        sortingGroup->sortingOrder = order;
        return;
    }
    for (const Part& part : parts)
        if (part.renderer) part.renderer->sortingOrder = order + part.offset;
}

void FollowSortingMap::Apply(const std::string& layer) {
    sortingLayer = layer;
    const Engine::SortingLayer found = Engine::SortingLayer::find(layer);
    if (sortingGroup) {
        sortingGroup->sortingLayer = found;
        return;
    }
    for (const Part& part : parts)
        if (part.renderer) part.renderer->sortingLayer = found;
}

float FollowSortingMap::DepthOfObject() const {
    const Vector3 place = transform().localPosition();
    return SceneSettings::IsTopDown() ? place.y : place.z;
}

namespace {

float betweenPlaces() {
    const SceneSettings* scene = KickStarter::sceneSettings();
    return scene ? scene->sharedLayerSeparationDistance : 0;
}

}

/// True if something else has moved it in depth. Its place among others in the same area doesn't count, nor one that was saved.
bool FollowSortingMap::HasMoved() const {
    const float reach = betweenPlaces() * float(KickStarter::stateHandler().followSortingMaps.size());
    return std::abs(DepthOfObject() - originalDepth) > reach;
}

void FollowSortingMap::SetDepth(int depth) {
    const bool isNew = std::exchange(sharedDepth, depth) != depth, hasMoved = HasMoved();
    if (hasMoved && !isNew) return;  // it may still be moving
    if (hasMoved) originalDepth = DepthOfObject();
    const float wanted = originalDepth + float(depth) * betweenPlaces();
    if (DepthOfObject() == wanted) return;
    Vector3 place = transform().localPosition();
    (SceneSettings::IsTopDown() ? place.y : place.z) = wanted;
    transform().setLocalPosition(place);
}

}
