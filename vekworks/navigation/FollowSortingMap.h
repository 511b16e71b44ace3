#pragma once
#include <string>

#include "vekworks/core/Registered.h"

namespace Vek {

class SortingMap;

/// Takes its place in the picture from a sorting map.
class FollowSortingMap : public Registered<FollowSortingMap> {
public:
    COMPONENT(FollowSortingMap)

    FIELD(bool, lockSorting);
    FIELD(bool, followSortingMap, true);  // the scene's

    float GetLocalScale() const { return 0; }  // 0 for no scale of its own
    float GetLocalSpeed() const { return 1; }
    SortingMap* GetSortingMap() const { return nullptr; }
    void SetSortingMap(SortingMap* /*newSortingMap*/) {}
    void LockSortingOrder(int /*order*/) {}
    void LockSortingLayer(const std::string& /*layer*/) {}

    void UpdateSortingMap() {}
};

}
