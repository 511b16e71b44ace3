#pragma once
#include "engine/scene/Component.h"

namespace Vek {

/// Says how light colours the figures, by where they stand.
class TintMap : public Engine::Component {
public:
    COMPONENT(TintMap)
};

/// Takes its colour from a tint map.
class FollowTintMap : public Engine::Component {
public:
    COMPONENT(FollowTintMap)

    virtual void ResetTintMap() {}
};

}
