#pragma once
#include <string>
#include <vector>

#include "engine/picture/Sorting.h"
#include "vekworks/core/Registered.h"

namespace Engine {
class Renderer;
class SortingGroup;
}

namespace Vek {

class SortingMap;

/// Takes its place in the picture, and a figure also its size and speed, from a sorting map.
class FollowSortingMap : public Registered<FollowSortingMap> {
public:
    COMPONENT(FollowSortingMap)

    FIELD(bool, lockSorting);  // keeps the place that it has
    FIELD(bool, affectChildren);
    FIELD(bool, followSortingMap, true);  // the scene's
    FIELD(Engine::Ref<SortingMap>, customSortingMap);
    FIELD(bool, offsetOriginal);  // with `affectChildren`: on top of the orders that they were made with

    float GetLocalScale() const;  // 0 for no scale of its own
    float GetLocalSpeed() const;
    SortingMap* GetSortingMap() const { return sortingMap; }
    void SetSortingMap(SortingMap* newSortingMap);
    void LockSortingOrder(int order);
    void LockSortingLayer(const std::string& layer);
    int SortingOrder() const { return sortingOrder; }
    const std::string& SortingLayer() const { return sortingLayer; }
    /// Its place among those who share an area of the map.
    void SetDepth(int depth);
    int SharedDepth() const { return sharedDepth; }

    void UpdateSortingMap();
    void UpdateRenderers();
    void onCreated() override;
    void onEnabled() override;

private:
    void OnInitialiseScene() { lockSorting = isLockedByAuthor; }
    float DepthOfObject() const;
    void ReturnToWritten();
    void Apply(int order);
    void Apply(const std::string& layer);

    Engine::Ref<SortingMap> sortingMap;
    bool hasMap = false;  // until another scene says otherwise: the last one's map ends with it
    std::vector<Engine::Ref<Engine::Renderer>> renderers;
    std::vector<int> offsets;  // of each renderer
    using Place = std::pair<int, Engine::SortingLayer>;
    std::vector<Place> written;  // of each renderer, or of the group
    Engine::Ref<Engine::SortingGroup> sortingGroup;
    int sortingOrder = 0;
    std::string sortingLayer;
    int sharedDepth = 0;
    bool isLockedByAuthor = false;
    float originalDepth = 0;
};

}
