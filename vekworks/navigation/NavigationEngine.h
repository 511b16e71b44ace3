#pragma once
#include <vector>

#include "engine/core/Class.h"

namespace Vek {

class Char;
class NavigationMesh;

/// Finds ways across a scene. Each method of finding them is a class of its own, made by name.
class NavigationEngine : public Engine::Object {
public:
    virtual void OnReset(NavigationMesh* /*navMesh*/) {}
    virtual void TurnOn(NavigationMesh* /*navMesh*/) {}
    /// After a change of the ground's holes.
    virtual void ResetHoles(NavigationMesh* /*navMesh*/) {}
    /// The way there, without its start.
    virtual std::vector<Engine::Vector3> GetPointsArray(Engine::Vector3 /*startPosition*/,
                                                        Engine::Vector3 targetPosition,
                                                        Char* /*character*/ = nullptr) {
        return {targetPosition};
    }
    virtual Engine::Vector3 GetPointNear(Engine::Vector3 point, float /*minDistance*/, float /*maxDistance*/) {
        return point;
    }
    virtual bool needsNavMeshObject() const { return false; }
    virtual bool is2D() const { return false; }
};

}
