/*
 * Sorts an object's renderers by the area of a SortingMap that it stands in. onCreated collects
 * the parts to sort, UpdateSortingMap chooses between the scene's map and a custom one, and
 * UpdateRenderers applies the area's order or layer. A lock makes UpdateRenderers do nothing, so a
 * fixed order or layer stays until ReleaseSorting. Separately, SetDepth shifts objects slightly in
 * depth, measured from originalDepth.
 */
#include "vekworks/navigation/FollowSortingMap.h"

#include "engine/picture/Light.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/navigation/SortingMap.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector3;

void FollowSortingMap::onCreated() {
    // Remembers the initial lock, since lockSorting changes during play and OnInitialiseScene has
    // to return to this state.
    isAuthoredLocked = lockSorting;
    originalDepth = DepthOfObject();
    // A sorting group sorts everything below it as one, so no single renderers are needed.
    if (auto* group = get<Engine::SortingGroup>()) return parts.Add(*group);
    if (!affectChildren) {
        if (auto* own = get<Engine::Renderer>()) parts.Add(*own);
        return;
    }
    for (Engine::Renderer* one : object().getAllBelow<Engine::Renderer>(true)) {
        // A renderer with its own follower is left to that one, otherwise both would set its
        // order.
        const auto* follower = one->get<FollowSortingMap>();
        const bool isOthers = follower && follower != this;
        if (!isOthers && !dynamic_cast<Engine::Light*>(one))
            parts.Add(*one, offsetOriginal ? one->sortingOrder : 0);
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
    // A lost map counts as a change even if the new one is null, so that the parts still get their
    // original sorting back.
    if (sortingMap == map && !sortingMap.isLost()) return;
    const bool hadAnother = sortingMap || sortingMap.isLost();
    sortingMap = map;
    if (HasMoved()) originalDepth = DepthOfObject();
    sharedDepth = 0;
    // With the first map there is nothing to undo, and this call doesn't sort yet.
    if (!hadAnother || lockSorting) return;
    parts.Restore();  // the new one may sort otherwise, or not at all
    UpdateRenderers();
}

void FollowSortingMap::SetSortingMap(SortingMap* newSortingMap) {
    const SceneSettings* scene = KickStarter::sceneSettings();
    const bool isOfScene = scene && scene->sortingMap == newSortingMap;
    // Passing null leaves followSortingMap as it is, so an object that follows the scene's map
    // goes on doing so.
    if (newSortingMap) followSortingMap = isOfScene;
    customSortingMap = isOfScene ? nullptr : newSortingMap;
    UpdateSortingMap();
}

float FollowSortingMap::GetLocalScale() const {
    // The map's scale is in percent, so 50 gives 0.5. Here 0 means that the map sets no scale,
    // while GetLocalSpeed returns 1 to leave the speed unchanged.
    return sortingMap && sortingMap->affectScale ? sortingMap->GetScale(transform().position()) / 100 : 0;
}

float FollowSortingMap::GetLocalSpeed() const {
    return sortingMap && sortingMap->affectSpeed ? sortingMap->GetScale(transform().position()) / 100 : 1;
}

// ---- Sorting

void FollowSortingMap::UpdateRenderers() {
    if (lockSorting || !sortingMap || !sortingMap->affectSorting) return;
    const SortingArea* area = sortingMap->GetArea(transform().position());
    // Outside all areas, the last order or layer is kept.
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
        parts.Restore();
}

void FollowSortingMap::ReleaseSorting() {
    // The lock must be cleared before UpdateRenderers, which would otherwise return at once.
    if (!std::exchange(lockSorting, false)) return;
    parts.Restore();
    UpdateRenderers();
}

/// Parts with different original orders or layers keep them unless they were changed.
void FollowSortingMap::LockSorting(const SortedParts::Place& place) {
    lockSorting = true;
    // Restoring first lets Present read the original values, which decide below what has to be
    // applied.
    parts.Restore();
    const SortedParts::Place original = parts.Present();
    if (place.order != original.order) Apply(place.order);
    if (place.layer != original.layer) Apply(place.layer.name());
}

void FollowSortingMap::Apply(int order) {
    sortingOrder = order;
    parts.SetOrder(order);
}

void FollowSortingMap::Apply(const std::string& layer) {
    sortingLayer = layer;
    parts.SetLayer(Engine::SortingLayer::find(layer));
}

// ---- Depth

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
    // The largest shift that sharing can cause grows with the number of followers. With 5 of them
    // at a distance of 0.01, a shift of 0.03 is within reach, but 0.2 means that it was moved.
    const float reach = betweenPlaces() * float(KickStarter::stateHandler().followSortingMaps.size());
    return std::abs(DepthOfObject() - originalDepth) > reach;
}

void FollowSortingMap::SetDepth(int depth) {
    const bool isNew = std::exchange(sharedDepth, depth) != depth, hasMoved = HasMoved();
    // A moved object is left alone until its place among the others changes. Only then does its
    // present depth become the new base.
    if (hasMoved && !isNew) return;  // it may still be moving
    if (hasMoved) originalDepth = DepthOfObject();
    // An original depth of 2, a place of 3 and a distance of 0.01 give 2.03. Starting from
    // originalDepth keeps repeated calls from adding up.
    const float wanted = originalDepth + float(depth) * betweenPlaces();
    if (DepthOfObject() == wanted) return;
    Vector3 place = transform().localPosition();
    (SceneSettings::IsTopDown() ? place.y : place.z) = wanted;
    transform().setLocalPosition(place);
}

}
