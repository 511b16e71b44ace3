#pragma once
#include "vekworks/core/Registered.h"

namespace Vek {

/// Ground that figures can walk on.
class NavMeshBase : public Registered<NavMeshBase> {
public:
    COMPONENT(NavMeshBase)

    /// Bodies pass through it.
    virtual void IgnoreNavMeshCollisions() {}
};

/// The ground of a scene, of which one is in use at a time.
class NavigationMesh : public NavMeshBase {
public:
    COMPONENT(NavigationMesh)

    virtual void TurnOn() {}
    virtual void TurnOff() {}
};

}
