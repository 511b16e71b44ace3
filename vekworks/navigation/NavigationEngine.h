#pragma once
#include "engine/core/Class.h"

namespace Vek {

class NavigationMesh;

/// Finds ways across a scene. Each method of finding them is a class of its own, made by name.
class NavigationEngine : public Engine::Object {
public:
    virtual void OnReset(NavigationMesh* /*navMesh*/) {}
    virtual void TurnOn(NavigationMesh* /*navMesh*/) {}
    virtual bool needsNavMeshObject() const { return false; }
    virtual bool is2D() const { return false; }
};

}
