#pragma once
#include "vekworks/core/Registered.h"

namespace Vek {

/// Takes its place in the picture from a sorting map.
class FollowSortingMap : public Registered<FollowSortingMap> {
public:
    COMPONENT(FollowSortingMap)

    void UpdateSortingMap() {}
};

}
