/*
 * Looks after the objects that form the ground: their visibility, their collisions, their layer
 * and the holes in their polygons. Each polygon lists its original outlines first and the cut ones
 * behind them, and `ownPaths` marks the border between the two. Adding or removing a hole only
 * edits the list of holes and then asks the current navigation engine to update the polygons,
 * which it can do through RestorePaths. Switching the ground off is just a change of layer, so its
 * polygons keep their outlines.
 */
#include "vekworks/navigation/NavMeshBase.h"

#include <algorithm>
#include <string_view>

#include "engine/bodies/Collider3D.h"
#include "engine/picture/Renderer.h"
#include "engine/scene/Scenes.h"
#include "engine/shapes/TouchShape.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsLayer.h"
#include "vekworks/navigation/NavigationEngine.h"
#include "vekworks/navigation/NavigationManager.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::PolygonShape;
using Engine::Vector2;
using Engine::Vector3;

// ---- NavMeshBase

void NavMeshBase::onCreated() {
    if (disableRenderer) Hide();
}

void NavMeshBase::SetVisible(bool on) {
    if (auto* renderer = get<Engine::Renderer>()) renderer->setEnabled(on);
    const auto* collider = get<Engine::MeshCollider>();
    auto* surface = get<Engine::MeshRenderer>();
    // The picture takes over the collider's mesh, so that what is shown matches what is touched.
    // Hiding leaves the mesh as it is.
    if (on && collider && surface && collider->mesh) surface->mesh = collider->mesh;
}

Engine::TouchShape* NavMeshBase::Collider() const {
    return get<Engine::TouchShape>();
}

void NavMeshBase::IgnoreNavMeshCollisions() {
    if (!ignoreCollisions) return;
    for (Engine::TouchShape* shape : object().getAll<Engine::TouchShape>()) shape->trigger = true;
    for (Engine::Collider3D* own : object().getAll<Engine::Collider3D>()) {
        // 3D colliders aren't made triggers but are paired off with each solid, active collider
        // found now. One that appears or becomes active later is not covered until this runs
        // again.
        if (own->trigger || !own->isActive()) continue;
        for (Engine::Collider3D* other : Engine::Scenes::findAll<Engine::Collider3D>())
            if (!other->trigger && other->isActive()) own->ignore(*other);
    }
}

void NavMeshSegment::onCreated() {
    NavMeshBase::onCreated();
    const SceneSettings* scene = KickStarter::sceneSettings();
    // With other navigation methods the segment stays on the layer it was given.
    if (!scene || scene->navigationMethod != Vek_NavigationMethod::meshCollider) return;
    if (!placeOnLayer(object(), &SettingsManager::navMeshLayer))
        VekDebug::LogWarning("No 'NavMesh' layer exists - please define one in the Tags Manager.", this);
}

// ---- NavigationMesh

std::vector<PolygonShape*> NavigationMesh::PolygonCollider2Ds() const {
    return object().getAll<PolygonShape>();
}

size_t NavigationMesh::OriginalPathCount(const PolygonShape& polygon) const {
    return std::min(polygon.ownPaths, polygon.paths.size());
}

void NavigationMesh::RestorePaths() {
    for (PolygonShape* polygon : PolygonCollider2Ds()) {
        // Stored before holes are added, or they could pass for originals next time. With
        // `ownPaths` at 5, one outline and two holes, a later count would give min(5, 3) = 3
        // instead of 1.
        polygon->ownPaths = OriginalPathCount(*polygon);
        polygon->paths.resize(polygon->ownPaths);
        for (const PolygonShape* hole : polygonColliderHoles) {
            if (!hole) continue;
            for (Engine::Outline cut : hole->paths) {
                for (Vector2& point : cut) {
                    const Vector3 place = hole->transform().toWorld({point + hole->offset, 0});
                    // From the hole's space through the world into that of the ground. The
                    // polygon's offset is taken off because it is added again when the outline is
                    // used: with an offset of (1, 0), the local point (5, 2) is stored as (4, 2).
                    point = Vector2(transform().toLocal(place)) - polygon->offset;
                }
                polygon->paths.push_back(std::move(cut));
            }
        }
        polygon->changed();
    }
}

void NavigationMesh::AddHole(PolygonShape* newHole) {
    const auto isIt = [&](const Engine::Ref<PolygonShape>& hole) { return hole == newHole; };
    if (!newHole || std::ranges::any_of(polygonColliderHoles, isIt)) return;
    polygonColliderHoles.emplace_back(newHole);
    ResetHoles();
    WarnIfForgotten();
}

void NavigationMesh::RemoveHole(PolygonShape* oldHole) {
    // Null is turned away first, since the list may hold empty entries that it would match.
    if (!oldHole || std::erase(polygonColliderHoles, oldHole) == 0) return;
    ResetHoles();
    WarnIfForgotten();
}

void NavigationMesh::WarnIfForgotten() {
    // The component is recognised by its type name, so renaming that type would bring up the
    // warning at each change of holes.
    for (const Engine::Component* component : object().getAll<Engine::Component>())
        if (std::string_view(component->type().name) == "RememberNavMesh2D") return;
    VekDebug::LogWarning(
        "Changes to " + object().name() + "'s holes will not be saved because it has no RememberNavMesh2D script",
        this);
}

void NavigationMesh::ResetHoles() {
    const NavigationManager* navigation = KickStarter::navigationManager();
    // Without an engine the list has changed but the polygons have not; they catch up when TurnOn
    // or another change of holes finds one.
    if (navigation && navigation->navigationEngine) navigation->navigationEngine->ResetHoles(this);
}

void NavigationMesh::TurnOn() {
    const NavigationManager* navigation = KickStarter::navigationManager();
    if (!navigation || !navigation->navigationEngine) return;
    navigation->navigationEngine->TurnOn(this);
    navigation->navigationEngine->ResetHoles(this);
}

void NavigationMesh::JoinGround() {
    if (!placeOnLayer(object(), &SettingsManager::navMeshLayer))
        VekDebug::LogError("Can't find layer " + KickStarter::settingsManager().navMeshLayer +
                               " - please define it in the Tags Manager and list it in the Settings Manager.",
                           this);
}

void NavigationMesh::WarnIfMissing(const NavigationMesh* navMesh) {
    if (!navMesh && !Engine::Scenes::findAll<NavigationMesh>().empty())
        VekDebug::LogWarning("Could not initialise NavMesh - was one set as the Default in the Settings Manager?",
                             KickStarter::sceneSettings());
}

void NavigationMesh::TurnOff() {
    placeOnLayer(object(), &SettingsManager::deactivatedLayer);
}

}
