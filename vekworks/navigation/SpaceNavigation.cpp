/*
 * Finds 3D paths on walkable meshes that are built from the scene's colliders. Each request goes
 * through GroundFor, which lists the relevant colliders, discards the stored meshes if that list
 * has changed, and builds a mesh for the walker's size if there is none yet. The derived classes
 * decide through KindOf which colliders count, and can replace the walker's size and the up
 * direction.
 */
#include "vekworks/navigation/SpaceNavigation.h"

#include <algorithm>

#include "engine/bodies/CharacterBody.h"
#include "engine/core/Random.h"
#include "engine/scene/Scenes.h"
#include "vekworks/character/Char.h"
#include "vekworks/managers/SettingsLayer.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/moveable/Moveable_Drag.h"
#include "vekworks/navigation/NavMeshBase.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Collider3D;
using Engine::Vector3;
using Engine::WalkMesh;

namespace {

/// The colliders at the ends of tracks. They only affect the objects on those tracks.
std::vector<const Collider3D*> endsOfTracks() {
    // These are only compared with other pointers, so a null entry does no harm.
    std::vector<const Collider3D*> ends;
    for (const Moveable_Drag* thing : Engine::Scenes::findAll<Moveable_Drag>())
        ends.insert(ends.end(), {thing->maxCollider, thing->minCollider});
    return ends;
}

}

// ---- Ground

void SpaceNavigation::TurnOn(NavigationMesh* navMesh) {
    if (navMesh) navMesh->JoinGround();
}

// The wider horizontal scale counts, so that the circle covers the whole body: radius 0.3 with
// scales 2 and 1 gives 0.62. Without a character body, the default walker is used.
Engine::Walker SpaceNavigation::SizeOf(const Char* character) const {
    const auto* body = character ? character->get<Engine::CharacterBody>() : nullptr;
    if (!body) return {};
    const Vector3 scale = character->transform().scale();
    constexpr float gap = 0.02f;  // keeps some distance from walls
    return {.radius = body->radius * std::max(scale.x, scale.z) + gap,
            .height = body->height * scale.y,
            .step = body->stepHeight,
            .slope = body->slopeLimit};
}

// The reference is valid until a later call finds changed colliders and clears the meshes. Adding
// another size doesn't move existing meshes, as each is held by its own pointer.
const WalkMesh& SpaceNavigation::GroundFor(const Char* character) {
    std::vector<Seen> now;
    const std::vector<const Collider3D*> ends = endsOfTracks();
    for (const Collider3D* collider : Engine::Scenes::findAll<Collider3D>()) {
        const std::optional<Kind> kind = collider->isActive() ? KindOf(*collider) : std::nullopt;
        if (!kind || std::ranges::count(ends, collider)) continue;
        // The matrix and bounds are stored so that the comparison below notices a collider that
        // was moved, turned or resized.
        const Engine::Bounds bounds = collider->bounds();
        now.push_back({collider, *kind, collider->transform().localToWorld(), bounds.lowest, bounds.highest});
    }
    // A change affects the meshes of all sizes, so they all go; each is built again when it is
    // next needed.
    if (now != seen) grounds.clear();
    seen = std::move(now);

    const Engine::Walker walker = SizeOf(character);
    // Characters with equal measurements share a mesh.
    const auto known = std::ranges::find(grounds, walker, &Ground::walker);
    if (known != grounds.end()) return *known->mesh;
    Engine::Surfaces surfaces;
    for (const Seen& one : seen) surfaces.add(one.collider->triangles(), one.kind);
    grounds.push_back({walker, std::make_unique<WalkMesh>(std::move(surfaces), walker, Up())});
    return *grounds.back().mesh;
}

// ---- Pathfinding

std::vector<Vector3> SpaceNavigation::GetPointsArray(Vector3 startPosition, Vector3 targetPosition,
                                                     Char* character) {
    const std::vector<Vector3> points = GroundFor(character).way(startPosition, targetPosition);
    // If no way is found, the character heads straight for the target.
    return points.empty() ? std::vector<Vector3>{targetPosition} : points;
}

/// Walls can be nearer than the minimum distance. Then it takes the farthest point of 16 tries.
Vector3 SpaceNavigation::GetPointNear(Vector3 point, float minDistance, float maxDistance) {
    const WalkMesh& ground = GroundFor(nullptr);
    const auto anywhere = [] { return Engine::Random::range(-1.0f, 1.0f); };
    Vector3 farthest = point;
    // Stops at the first point that is far enough away. With a minimum of 0 it makes no try and
    // returns the point itself.
    for (int tries = 0; tries < 16 && glm::distance(farthest, point) < minDistance; ++tries) {
        // The cross product with the up direction gives a random direction along the ground. Very
        // short results are skipped, since normalizing them would be unreliable.
        const Vector3 way = glm::cross(Up(), Vector3(anywhere(), anywhere(), anywhere()));
        if (glm::length(way) < 0.1f) continue;
        const float reach = Engine::Random::range(minDistance, maxDistance);
        const Vector3 there = ground.straight(point, point + glm::normalize(way) * reach);
        if (glm::distance(there, point) > glm::distance(farthest, point)) farthest = there;
    }
    return farthest;
}

// ---- On all solid objects

std::optional<SpaceNavigation::Kind> NavigationEngine_EngineNavigation::KindOf(const Collider3D& collider) const {
    const Engine::SceneObject& object = collider.object();
    if (object.get<StaticObstacle>()) return Kind::Obstacle;
    if (object.get<NavMeshSegment>()) return Kind::Ground;
    if (collider.trigger || object.get<NavigationMesh>() || object.getAbove<Char>()) return {};
    return isOnLayer(object, &SettingsManager::navMeshLayer) ? Kind::Ground : Kind::Thing;
}

// ---- On a navigation mesh

void NavigationEngine_meshCollider::OnReset(NavigationMesh* navMesh) {
    NavigationMesh::WarnIfMissing(navMesh);
}

std::optional<SpaceNavigation::Kind> NavigationEngine_meshCollider::KindOf(const Collider3D& collider) const {
    const Engine::SceneObject& object = collider.object();
    if (object.get<StaticObstacle>()) return Kind::Obstacle;
    const SceneSettings* scene = KickStarter::sceneSettings();
    // Of the navigation meshes, only the one in the scene settings counts, unless another object
    // is also a segment.
    const bool isInUse = scene && scene->navMesh && &scene->navMesh->object() == &object;
    if (isInUse || object.get<NavMeshSegment>()) return Kind::Ground;
    return {};
}

// The size is the same for every character, so they all share one mesh.
Engine::Walker NavigationEngine_meshCollider::SizeOf(const Char* /*character*/) const {
    return {.radius = 0, .slope = 80};
}

Vector3 NavigationEngine_meshCollider::Up() const {
    const SceneSettings* scene = KickStarter::sceneSettings();
    const Vector3 up = scene && scene->navMesh ? scene->navMesh->UpDirection() : Vector3(0);
    // Falls back to the y axis if there is no mesh or its direction has practically no length.
    return glm::length(up) > 1e-5f ? up : Vector3(0, 1, 0);
}

}
