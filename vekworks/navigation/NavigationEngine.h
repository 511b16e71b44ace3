#pragma once
#include <vector>

#include "engine/core/Class.h"

namespace Vek {

class Char;
class NavigationMesh;

/// Base class for pathfinding. Each method is a class of its own, created by name.
class NavigationEngine : public Engine::Object {
public:
    virtual void OnReset(NavigationMesh* /*navMesh*/) {}
    virtual void TurnOn(NavigationMesh* /*navMesh*/) {}
    /// Called after the ground's holes have changed.
    virtual void ResetHoles(NavigationMesh* /*navMesh*/) {}
    /// The path to the target, without the start position.
    virtual std::vector<Engine::Vector3> GetPointsArray(Engine::Vector3 /*startPosition*/,
                                                        Engine::Vector3 targetPosition,
                                                        Char* /*character*/ = nullptr) {
        return {targetPosition};
    }
    /// A random point that can be reached in a straight line, if possible between these distances.
    virtual Engine::Vector3 GetPointNear(Engine::Vector3 point, float /*minDistance*/, float /*maxDistance*/) {
        return point;
    }
    virtual bool needsNavMeshObject() const { return false; }
    virtual bool is2D() const { return false; }
};

}
