#pragma once
#include <string>

#include "vekworks/core/Registered.h"
#include "vekworks/navigation/SortedParts.h"

namespace Vek {

class SortingMap;

/// Sets the sorting order of an object from a sorting map, and the size and speed of a character.
class FollowSortingMap : public Registered<FollowSortingMap> {
public:
    COMPONENT(FollowSortingMap)

    FIELD(bool, lockSorting);  // keeps its current order
    /// But no lights, which keep what they shine on, and nothing that has a component of its own.
    FIELD(bool, affectChildren);
    FIELD(bool, followSortingMap, true);  // use the scene's map
    FIELD(Engine::Ref<SortingMap>, customSortingMap);
    FIELD(bool, offsetOriginal);  // with `affectChildren`: adds the map's order to their original ones

    float GetLocalScale() const;  // 0 if no map sets its scale
    float GetLocalSpeed() const;  // 1 if no map sets its speed
    SortingMap* GetSortingMap() const { return sortingMap; }
    void SetSortingMap(SortingMap* newSortingMap);
    void LockSortingOrder(int order);
    void LockSortingLayer(const std::string& layer);
    /// Follows the map again. Where no map sorts it, it returns to its original sorting.
    void ReleaseSorting();
    // For saves
    SortedParts::Place Sorting() const { return parts.Present(); }
    void LockSorting(const SortedParts::Place& place);
    int SortingOrder() const { return sortingOrder; }
    const std::string& SortingLayer() const { return sortingLayer; }
    /// Its order among objects in the same area of the map.
    void SetDepth(int depth);
    int SharedDepth() const { return sharedDepth; }

    void UpdateSortingMap();
    void UpdateRenderers();
    void onCreated() override;
    void onEnabled() override;

private:
    void OnInitialiseScene();
    float DepthOfObject() const;
    bool HasMoved() const;
    void Apply(int order);
    void Apply(const std::string& layer);

    Engine::Ref<SortingMap> sortingMap;  // the one in use, the scene's or its own
    bool isAuthoredLocked = false;  // `lockSorting` at first; a list changes it only for this visit of the scene
    SortedParts parts;
    // What they got last
    int sortingOrder = 0;
    std::string sortingLayer;

    int sharedDepth = 0;
    float originalDepth = 0;  // without its place among others
};

}
