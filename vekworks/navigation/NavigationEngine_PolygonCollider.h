/*
 * Declares a pathfinding engine for 2D scenes that answers path queries on polygon ground. Mesh
 * setup, hole resetting and queries go through the overridden virtual methods, while the cutting
 * of holes for characters stays private.
 */
#pragma once
#include "vekworks/navigation/NavigationEngine.h"

namespace Engine {
class CircleShape;
class PolygonShape;
}

namespace Vek {

/// Finds paths via the corners of the ground's polygons, avoiding characters.
class NavigationEngine_PolygonCollider : public NavigationEngine {
public:
    OBJECT_CLASS(NavigationEngine_PolygonCollider)

    void OnReset(NavigationMesh* navMesh) override;
    void TurnOn(NavigationMesh* navMesh) override;
    void ResetHoles(NavigationMesh* navMesh) override;
    std::vector<Engine::Vector3> GetPointsArray(Engine::Vector3 startPosition, Engine::Vector3 targetPosition,
                                                Char* character = nullptr) override;
    Engine::Vector3 GetPointNear(Engine::Vector3 point, float minDistance, float maxDistance) override;
    // NavigationManager::OnAwake asks this before it turns the default mesh on.
    bool needsNavMeshObject() const override { return true; }
    bool is2D() const override { return true; }

private:
    // Takes the polygon by non-const reference, as CutHole does, so changes reach the caller's
    // polygon.
    bool AddCharHoles(NavigationMesh& navMesh, Engine::PolygonShape& polygon, const Char* character);
    void CutHole(const NavigationMesh& navMesh, Engine::PolygonShape& polygon, const Engine::CircleShape& circle);
};

}
