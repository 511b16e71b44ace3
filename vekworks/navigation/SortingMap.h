#pragma once
#include "vekworks/core/Registered.h"

namespace Vek {

/// Says which figure stands before which, by where they are.
class SortingMap : public Registered<SortingMap> {
public:
    COMPONENT(SortingMap)

    void UpdateSimilarFollowers() {}
};

}
