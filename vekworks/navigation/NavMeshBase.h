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

/// Ground that figures can walk on.
class NavMeshBase : public Registered<NavMeshBase> {
public:
    COMPONENT(NavMeshBase)

    FIELD(bool, disableRenderer, true);   // its picture is for authors alone
    FIELD(bool, ignoreCollisions, true);  // bodies pass through it

    void Hide() { SetVisible(false); }
    void Show() { SetVisible(true); }
    void IgnoreNavMeshCollisions();
    Engine::TouchShape* Collider() const;

    void onCreated() override;

private:
    void SetVisible(bool on);
};

/// A piece of ground that is always there.
class NavMeshSegment : public NavMeshBase {
public:
    COMPONENT(NavMeshSegment)
    void onCreated() override;
};

/// What nobody can walk through: it lies on the ground and is no way itself.
class StaticObstacle : public NavMeshSegment {
public:
    COMPONENT(StaticObstacle)
};

/// The ground of a scene, of which one is in use at a time: polygons on its own object.
class NavigationMesh : public NavMeshBase {
public:
    COMPONENT(NavigationMesh)

    FIELD(std::vector<Engine::Ref<Engine::PolygonShape>>, polygonColliderHoles);  // cut out of it
    FIELD(CharacterEvasion, characterEvasion, CharacterEvasion::OnlyStationaryCharacters);
    /// Of the way round a figure.
    FIELD(CharacterEvasionPoints, characterEvasionPoints, CharacterEvasionPoints::Four);
    FIELD(float, characterEvasionYScale, 1);
    FIELD(float, accuracy, 1);                     // from 0 to 1
    FIELD(Engine::Vector3, upDirection, 0, 1, 0);  // of a mesh in space: where heads are

    void AddHole(Engine::PolygonShape* newHole);
    void RemoveHole(Engine::PolygonShape* oldHole);
    void ResetHoles();
    void TurnOn();
    void TurnOff();
    /// Taps on it count as taps on the ground.
    void JoinGround();
    /// A scene has such ground, but none is in use.
    static void WarnIfMissing(const NavigationMesh* navMesh);
    Engine::Vector3 UpDirection() const { return upDirection; }
    std::vector<Engine::PolygonShape*> PolygonCollider2Ds() const;

    size_t OriginalPathCount(const Engine::PolygonShape& polygon) const;
    /// Its polygons as they were made, but with the holes that it has. An engine that cuts more for a while brings
    /// this back.
    void RestorePaths();

private:
    void WarnIfForgotten();
};

}
