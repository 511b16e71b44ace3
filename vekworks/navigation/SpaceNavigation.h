#pragma once
#include <memory>

#include "engine/ground/WalkMesh.h"
#include "vekworks/navigation/NavigationEngine.h"

namespace Engine {
class Collider3D;
}

namespace Vek {

/// Finds ways in space, over a ground that it knows from colliders. It looks at them anew whenever it is asked and one
/// has moved, come or gone.
class SpaceNavigation : public NavigationEngine {
public:
    void TurnOn(NavigationMesh* navMesh) override;
    std::vector<Engine::Vector3> GetPointsArray(Engine::Vector3 startPosition, Engine::Vector3 targetPosition,
                                                Char* character = nullptr) override;
    Engine::Vector3 GetPointNear(Engine::Vector3 point, float minDistance, float maxDistance) override;

protected:
    using Kind = Engine::Surfaces::Kind;
    /// What a collider is to who walks; nothing for one that doesn't count.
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
    std::vector<Ground> grounds;  // one for each size of figure
};

/// Over all that lies on the ground's layer, past whatever is solid.
class NavigationEngine_EngineNavigation : public SpaceNavigation {
public:
    OBJECT_CLASS(NavigationEngine_EngineNavigation)

protected:
    std::optional<Kind> KindOf(const Engine::Collider3D& collider) const override;
};

/// Over the mesh of the ground in use and its segments alone. It says exactly where feet can go.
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
