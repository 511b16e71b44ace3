/*
 * Turns a position into a depth along the map's forward axis, and from that finds its sorting area
 * and scale. The areas must be sorted from front to back, since both lookups rely on it.
 * UpdateSimilarFollowers works the other way round: it goes through the areas and ranks the
 * followers that share each one.
 */
#include "vekworks/navigation/SortingMap.h"

#include <algorithm>

#include "engine/core/Random.h"
#include "engine/picture/Camera.h"
#include "vekworks/navigation/FollowSortingMap.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector3;

SortingArea::SortingArea(float z, int order) : z(z), order(order) {
    const auto part = [] { return Engine::Random::range(0.3f, 1.0f); };
    color = {part(), part(), part()};
}

// Halves are dropped, so orders 1 and 2 give 1, and scales 100 and 75 give 87. The layer stays
// empty.
SortingArea::SortingArea(const SortingArea& area1, const SortingArea& area2)
    : SortingArea((area1.z + area2.z) / 2, (area1.order + area2.order) / 2) {
    scale = (area1.scale + area2.scale) / 2;
}

SortingArea SortingArea::After(const SortingArea& lastArea) {
    SortingArea area(lastArea.z + 1, lastArea.order + 1);
    area.scale = lastArea.scale;
    return area;
}

float SortingMap::DepthOf(Vector3 position) const {
    return glm::dot(transform().forward(), position - transform().position());
}

// An area ends just before its z: with areas at 2 and 6, depth 2 is already in the second.
// Positions in front of the map get the first area.
const SortingArea* SortingMap::GetArea(Vector3 position) const {
    if (sortingAreas.empty()) return nullptr;
    const float depth = DepthOf(position);
    const auto ahead = std::ranges::find_if(sortingAreas, [&](const SortingArea& area) { return area.z > depth; });
    return ahead == sortingAreas.end() ? &sortingAreas.back() : &*ahead;
}

float SortingMap::GetScale(Vector3 position) const {
    if (sortingAreas.empty()) return float(originScale);
    const float depth = DepthOf(position), end = sortingAreas.back().z;
    if (sortingMapScaleType == SortingMapScaleType::AnimationCurve) {
        // Avoids dividing by zero when the last area lies at the map's own position.
        const float part = end > 0 ? std::clamp(depth / end, 0.0f, 1.0f) : 0;
        // The curve's 1 means 100 percent; the result never falls below 1 percent.
        return std::max(scalingAnimationCurve.at(part) * 100, 1.0f);
    }
    if (depth <= 0) return float(originScale);
    if (depth >= end) return float(sortingAreas.back().scale);
    // Depth is now between 0 and the last z, so an area ahead exists. With origin scale 100 and
    // areas at 2 (80 percent) and 6 (40 percent), depth 3 is a quarter of the way through the
    // second, which gives 70.
    const size_t i = size_t(GetArea(position) - sortingAreas.data());
    const float from = i ? sortingAreas[i - 1].z : 0, scale = float(i ? sortingAreas[i - 1].scale : originScale);
    return glm::mix(scale, float(sortingAreas[i].scale), (depth - from) / (sortingAreas[i].z - from));
}

Vector3 SortingMap::GetAreaPosition(int index) const {
    return transform().position() + transform().forward() * sortingAreas.at(size_t(index)).z;
}

// The last area keeps its scale. With origin scale 100 and a last area at 10 with 50 percent, an
// area at 4 gets 80.
void SortingMap::SetInBetweenScales() {
    if (sortingAreas.size() < 2 || sortingAreas.back().z == 0) return;
    const SortingArea& last = sortingAreas.back();
    for (size_t i = 0; i + 1 < sortingAreas.size(); ++i)
        sortingAreas[i].scale =
            int(float(originScale) + sortingAreas[i].z / last.z * float(last.scale - originScale));
}

void SortingMap::UpdateSimilarFollowers() {
    const SceneSettings* scene = KickStarter::sceneSettings();
    if (!scene || scene->sharedLayerSeparationDistance <= 0) return;
    const Engine::Camera* camera = KickStarter::CameraMain();
    const auto height = [&](const FollowSortingMap* follower) {
        const Vector3 place = follower->transform().position();
        return camera ? camera->worldToScreen(place).y : place.y;
    };
    for (const SortingArea& area : sortingAreas) {
        sharing.clear();
        for (FollowSortingMap* follower : KickStarter::stateHandler().followSortingMaps)
            if (follower->GetSortingMap() == this &&
                (mapType == SortingMapType::OrderInLayer ? follower->SortingOrder() == area.order
                                                         : follower->SortingLayer() == area.layer))
                sharing.push_back(follower);
        // The lowest on the screen gets depth 0 and the others count up from there. Without a
        // camera, the world's y is compared instead.
        std::ranges::sort(sharing, {}, height);
        for (size_t i = 0; i < sharing.size(); ++i) sharing[i]->SetDepth(int(i));
    }
}

}
