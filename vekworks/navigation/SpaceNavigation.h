#pragma once
#include <memory>

#include "engine/ground/WalkMesh.h"
#include "vekworks/navigation/NavigationEngine.h"

namespace Engine {
class Collider3D;
}

namespace Vek {

/// Base class for pathfinding in 3D, on ground that is built from colliders. The ground is updated when a path is
/// requested after a collider was moved, added or removed.
class SpaceNavigation : public NavigationEngine {
public:
    void TurnOn(NavigationMesh* navMesh) override;
    std::vector<Engine::Vector3> GetPointsArray(Engine::Vector3 startPosition, Engine::Vector3 targetPosition,
                                                Char* character = nullptr) override;
    Engine::Vector3 GetPointNear(Engine::Vector3 point, float minDistance, float maxDistance) override;

protected:
    using Kind = Engine::Surfaces::Kind;
    /// How the collider affects walking; empty if it is ignored.
    virtual std::optional<Kind> KindOf(const Engine::Collider3D& collider) const = 0;
    virtual Engine::Walker SizeOf(const Char* character) const;
    virtual Engine::Vector3 Up() const { return {0, 1, 0}; }

private:
    struct Seen {
        const Engine::Collider3D* collider;
        Kind kind;
        Engine::Matrix place;
        Engine::Vector3 lowest, highest;
        bool operator==(const Seen&) const = default;
    };
    struct Ground {
        Engine::Walker walker;
        std::unique_ptr<Engine::WalkMesh> mesh;
    };
    const Engine::WalkMesh& GroundFor(const Char* character);

    std::vector<Seen> seen;
    std::vector<Ground> grounds;  // one for each character size
};

/// Uses everything on the ground layer and avoids solid objects.
class NavigationEngine_EngineNavigation : public SpaceNavigation {
public:
    OBJECT_CLASS(NavigationEngine_EngineNavigation)

protected:
    std::optional<Kind> KindOf(const Engine::Collider3D& collider) const override;
};

/// Only uses the active ground's mesh and its segments.
class NavigationEngine_meshCollider : public SpaceNavigation {
public:
    OBJECT_CLASS(NavigationEngine_meshCollider)

    void OnReset(NavigationMesh* navMesh) override;
    bool needsNavMeshObject() const override { return true; }

protected:
    std::optional<Kind> KindOf(const Engine::Collider3D& collider) const override;
    Engine::Walker SizeOf(const Char* character) const override;
    Engine::Vector3 Up() const override;
};

}
