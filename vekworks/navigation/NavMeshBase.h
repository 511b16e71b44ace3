#pragma once
#include <vector>

#include "vekworks/core/Enumerations.h"
#include "vekworks/core/Registered.h"

namespace Engine {
class PolygonShape;
class TouchShape;
}

namespace Vek {

ENUMERATION(CharacterEvasion, None, OnlyStationaryCharacters, AllCharacters)
ENUMERATION(CharacterEvasionPoints, Four, Eight, Sixteen)

/// Ground that characters can walk on.
class NavMeshBase : public Registered<NavMeshBase> {
public:
    COMPONENT(NavMeshBase)

    FIELD(bool, disableRenderer, true);   // it is only visible to authors
    FIELD(bool, ignoreCollisions, true);  // bodies pass through it

    void Hide() { SetVisible(false); }
    void Show() { SetVisible(true); }
    void IgnoreNavMeshCollisions();
    Engine::TouchShape* Collider() const;

    void onCreated() override;

private:
    void SetVisible(bool on);
};

/// A part of the ground that is always active.
class NavMeshSegment : public NavMeshBase {
public:
    COMPONENT(NavMeshSegment)
    void onCreated() override;
};

/// An obstacle on the ground that nobody can walk through.
class StaticObstacle : public NavMeshSegment {
public:
    COMPONENT(StaticObstacle)
};

/// The scene's walkable ground, defined by polygons on its own object. Only one is active at a time.
class NavigationMesh : public NavMeshBase {
public:
    COMPONENT(NavigationMesh)

    FIELD(std::vector<Engine::Ref<Engine::PolygonShape>>, polygonColliderHoles);  // cut out of the ground
    FIELD(CharacterEvasion, characterEvasion, CharacterEvasion::OnlyStationaryCharacters);
    /// The number of points around a character that a path can use to avoid it.
    FIELD(CharacterEvasionPoints, characterEvasionPoints, CharacterEvasionPoints::Four);
    FIELD(float, characterEvasionYScale, 1);       // height of the area that is avoided, relative to its width
    FIELD(float, accuracy, 1);                     // 0 to 1; at 0, thin obstacles can be missed
    FIELD(Engine::Vector3, upDirection, 0, 1, 0);  // for 3D meshes

    void AddHole(Engine::PolygonShape* newHole);
    void RemoveHole(Engine::PolygonShape* oldHole);
    void ResetHoles();
    void TurnOn();
    void TurnOff();
    /// Makes taps on it count as taps on the ground.
    void JoinGround();
    /// Warns if the scene has a NavigationMesh but none is active.
    static void WarnIfMissing(const NavigationMesh* navMesh);
    Engine::Vector3 UpDirection() const { return upDirection; }
    std::vector<Engine::PolygonShape*> PolygonCollider2Ds() const;

    size_t OriginalPathCount(const Engine::PolygonShape& polygon) const;
    /// Restores the original polygons, with the current holes. Called by a navigation engine that has cut temporary
    /// ones.
    void RestorePaths();

private:
    void WarnIfForgotten();
};

}
