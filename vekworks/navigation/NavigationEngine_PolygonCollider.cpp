/*
 * Finds ways across 2D polygons, round their holes and round characters. A request cuts temporary
 * holes for characters, tries the straight line, and only if that is blocked moves both ends onto
 * one polygon and searches a way via its corners. The temporary holes are gone again before it
 * returns. All tests count shapes on the ground layer, so the ground has to be on it, and the
 * shapes that holes are cut from must not be. Without any ground, targets are returned unchanged.
 */
#include "vekworks/navigation/NavigationEngine_PolygonCollider.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/Random.h"
#include "engine/shapes/Shapes.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsLayer.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/navigation/GroundLines.h"
#include "vekworks/navigation/NavMeshBase.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::PolygonShape;
using Engine::Vector2;
using Engine::Vector3;
namespace Shapes = Engine::Shapes;

namespace {

uint32_t groundLayer() {
    return Engine::Layers::mask({KickStarter::settingsManager().navMeshLayer});
}

NavigationMesh* activeMesh() {
    const SceneSettings* scene = KickStarter::sceneSettings();
    return scene ? scene->navMesh.get() : nullptr;
}

GroundLines linesOf(const NavigationMesh& navMesh, const PolygonShape& polygon) {
    // Accuracy 0 gives a radius of 0.1, 0.5 gives 0.06 and 1 gives 0.02. As GroundLines derives
    // its spacing from the radius, higher accuracy also means many more circles for each line.
    const float searchRadius = std::lerp(0.1f, 0.02f, std::clamp(navMesh.accuracy, 0.0f, 1.0f));
    return {polygon, groundLayer(), searchRadius};
}

/// The first point on the ground on the way from outside to `point`, or `point` itself. The line is searched with
/// circles that touch each other. The first one that finds ground may only touch its edge, so the second one counts.
Vector2 lineIntersect(Vector2 from, Vector2 point) {
    constexpr int circles = 25;
    // Over a distance of 5 the radius is 0.1 and the samples lie 0.2 apart, the last one at 4.8.
    const float radius = glm::distance(from, point) / circles / 2;
    int found = 0;
    for (int i = 0; i < circles; ++i) {
        const Vector2 sample = glm::mix(from, point, float(i) / circles);
        if (Shapes::countInCircle(sample, radius, groundLayer()) > 0 && ++found == 2) return sample;
    }
    return point;
}

Vector2 nearestToMesh(Vector2 point, const PolygonShape& polygon, bool hasMultiple, const GroundLines& lines) {
    // Short rays across the point also find a polygon whose edge it is on.
    const uint32_t layer = 1u << polygon.object().layer();
    Shapes::Hit hit = Shapes::ray(point - Vector2(0.005f, 0), {1, 0}, 0.01f, layer);
    if (!hit) hit = Shapes::ray(point - Vector2(0, 0.005f), {0, 1}, 0.01f, layer);
    // With several polygons, a hit on a different one doesn't put the point on this one, so it
    // still moves to this one's edge. A hit on a shape that isn't a polygon counts as being on the
    // ground.
    const bool isOnAnother = hasMultiple && hit.shape != &polygon && dynamic_cast<PolygonShape*>(hit.shape);
    return hit && !isOnAnother ? point : lines.Nearest(point);
}

std::string text(Vector2 point) {
    return "(" + std::to_string(point.x) + ", " + std::to_string(point.y) + ")";
}

}

// ---- Ground

void NavigationEngine_PolygonCollider::OnReset(NavigationMesh* navMesh) {
    // Comes before the null check because a missing mesh is the very case it reports.
    NavigationMesh::WarnIfMissing(navMesh);
    if (!navMesh) return;  // the scene has no walkable ground
    const std::string& name = navMesh->object().name();
    const std::vector<PolygonShape*> polygons = navMesh->PolygonCollider2Ds();
    for (const PolygonShape* polygon : polygons) {
        if (!polygon->trigger)
            VekDebug::LogWarning("The PolygonCollider2D on " + name + " is not a Trigger.", navMesh);
        if (polygon->offset != Vector2(0))
            VekDebug::LogWarning(
                "The PolygonCollider2D on " + name + " has a non-zero Offset - this can cause pathfinding errors.",
                navMesh);
    }
    if (navMesh->characterEvasion == CharacterEvasion::None) return;
    VekDebug::Log(
        "The NavMesh's 'Character evasion' setting should be set to 'None' for best performance on mobile devices.",
        navMesh);
    if (polygons.size() > 1)
        VekDebug::LogWarning(
            "Character evasion cannot occur for multiple PolygonColliders - only the first on the "
            "active NavMesh will be affected.",
            navMesh);
}

void NavigationEngine_PolygonCollider::TurnOn(NavigationMesh* navMesh) {
    if (!navMesh) return;
    navMesh->JoinGround();
    if (!navMesh->Collider())
        VekDebug::LogWarning("A 2D Collider component must be attached to " + navMesh->object().name() +
                                 " for pathfinding to work - please attach one.",
                             navMesh);
}

void NavigationEngine_PolygonCollider::ResetHoles(NavigationMesh* navMesh) {
    if (!navMesh) return;
    navMesh->RestorePaths();
    for (PolygonShape* hole : navMesh->polygonColliderHoles) {
        if (!hole) continue;
        // The hole is now an outline of the ground, so its own shape has to leave the ground
        // layer. Left there, it would be counted as a second shape and block lines along the
        // hole's edge.
        placeOnLayer(hole->object(), &SettingsManager::deactivatedLayer);
        hole->trigger = true;
    }
}

// ---- Pathfinding

std::vector<Vector3> NavigationEngine_PolygonCollider::GetPointsArray(Vector3 startPosition, Vector3 targetPosition,
                                                                      Char* character) {
    NavigationMesh* navMesh = activeMesh();
    const std::vector<PolygonShape*> polygons =
        navMesh ? navMesh->PolygonCollider2Ds() : std::vector<PolygonShape*>();
    if (polygons.empty()) return {targetPosition};
    // Must come before the GroundLines are built, as they copy the polygon's edges and would miss
    // holes cut later. Only the first polygon gets them.
    const bool hasCharHoles = AddCharHoles(*navMesh, *polygons[0], character);

    const Vector2 origin = startPosition;
    std::vector<GroundLines> grounds;
    for (const PolygonShape* polygon : polygons) grounds.push_back(linesOf(*navMesh, *polygon));
    std::vector<Vector3> points;
    // One ground is enough for this test even with several polygons, since the circles count any
    // shape on the layer. The direct result keeps the target's z, while a searched way takes that
    // of the start.
    if (grounds[0].IsLineClear(origin, targetPosition)) {
        points = {targetPosition};
    } else {
        const bool hasMultiple = polygons.size() > 1;
        size_t nearest = 0;
        Vector2 start{0};
        float least = std::numeric_limits<float>::infinity();
        for (size_t i = 0; i < polygons.size(); ++i) {
            const Vector2 point = nearestToMesh(origin, *polygons[i], hasMultiple, grounds[i]);
            const float distance = glm::distance(point, origin);
            if (distance >= least) continue;
            least = distance;
            nearest = i;
            start = point;
        }
        // The target goes onto the same polygon as the start, because a search uses the corners of
        // one polygon only. A target on another polygon is thus approached only as far as this
        // one's edge.
        const Vector2 target = nearestToMesh(targetPosition, *polygons[nearest], hasMultiple, grounds[nearest]);
        const std::vector<Vector2> way = grounds[nearest].Shortest(start, target);
        for (size_t i = way.size() > 1 ? 1 : 0; i < way.size(); ++i)  // the first point is the start itself
            points.emplace_back(way[i], startPosition.z);
        if (way.empty()) {
            VekDebug::LogWarning(
                "Pathfinding error - cannot build spanning tree from " + text(start) + " to " + text(target),
                navMesh);
            // The target is still handed back, as a straight way, although the line to it was
            // found blocked.
            points = {targetPosition};
        }
    }
    // Characters move between requests, so their holes must not outlast this one. The GroundLines
    // above still hold the old edges and can't be used after this.
    if (hasCharHoles) navMesh->RestorePaths();
    return points;
}

Vector3 NavigationEngine_PolygonCollider::GetPointNear(Vector3 point, float minDistance, float maxDistance) {
    // The square root makes up for the larger area further out, so that points don't crowd around
    // the centre. With distances from 2 to 4, a random value of 0.25 and a range of 3 give a reach
    // of 1.5.
    const float angle = Engine::Random::range(0.0f, 2 * std::numbers::pi_v<float>);
    // On purpose also closer than minDistance
    const float reach = std::sqrt(Engine::Random::value()) * Engine::Random::range(minDistance, maxDistance);
    const Vector2 candidate = Vector2(point) + Vector2(std::cos(angle), std::sin(angle)) * reach;
    const NavigationMesh* navMesh = activeMesh();
    const PolygonShape* polygon = navMesh ? navMesh->get<PolygonShape>() : nullptr;
    // Only the object's first polygon is used, and no holes are cut for characters here. Without a
    // polygon the candidate is returned unchecked.
    if (!polygon || linesOf(*navMesh, *polygon).IsLineClear(point, candidate)) return {candidate, point.z};
    return {lineIntersect(candidate, point), point.z};
}

// ---- Avoiding characters

bool NavigationEngine_PolygonCollider::AddCharHoles(NavigationMesh& navMesh, PolygonShape& polygon,
                                                    const Char* character) {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (navMesh.characterEvasion == CharacterEvasion::None) return false;
    bool hasHoles = false;
    for (const Char* other : KickStarter::stateHandler().characters) {
        const Vector2 place = other->transform().position();
        auto* circle = other->get<Engine::CircleShape>();
        // A hole around the moving character itself would leave its start off the ground. Without
        // a circle there is no size to cut.
        if (other == character || !circle) continue;
        if (navMesh.characterEvasion == CharacterEvasion::OnlyStationaryCharacters &&
            other->charState != CharState::Idle)
            continue;
        if (!polygon.contains(place) || !Shapes::at(place, groundLayer())) continue;
        // Checked only once a character needs a hole, so the warning doesn't appear before. The
        // scale is the same for all of them, so no hole has been cut when this returns.
        if (const Vector3 scale = navMesh.transform().localScale(); scale != Vector3(1)) {
            VekDebug::LogWarning("Cannot create evasion Polygons inside NavMesh '" + navMesh.object().name() +
                                     "' because it has a non-unit scale.",
                                 &navMesh);
            return hasHoles;
        }
        // This outlasts the request: RestorePaths removes the hole but doesn't make the circle
        // solid again.
        if (!other->IsPlayer() || settings.movementMethod != MovementMethod::Direct) circle->trigger = true;
        CutHole(navMesh, polygon, *circle);
        hasHoles = true;
    }
    return hasHoles;
}

void NavigationEngine_PolygonCollider::CutHole(const NavigationMesh& navMesh, PolygonShape& polygon,
                                               const Engine::CircleShape& circle) {
    const Vector2 centre = circle.bounds().centre();
    const float radius = circle.bounds().size().x / 2;
    // Relies on the order of the enumeration: 4 << 0, 4 << 1 and 4 << 2.
    const int count = 4 << int(navMesh.characterEvasionPoints);  // 4, 8 or 16
    Engine::Outline hole;
    for (int i = 0; i < count; ++i) {
        const float angle = 2 * std::numbers::pi_v<float> * float(i) / float(count);
        // Starts at the top and goes clockwise. With four points, a radius of 2 and a Y scale of
        // 0.5 they lie at (0, 1), (2, 0), (0, -1) and (-2, 0) from the centre. The corners are on
        // the outline of the area, so the sides between them run inside it.
        const Vector2 way = Vector2(std::sin(angle), std::cos(angle) * navMesh.characterEvasionYScale) * radius;
        Vector2 point = centre + way;
        // A corner off the ground is drawn in towards the character until ground is found, or to
        // the centre if none is.
        if (!Shapes::at(point, groundLayer())) point = lineIntersect(point, centre);
        hole.push_back(Vector2(navMesh.transform().toLocal({point, 0})) - polygon.offset);
    }
    // Goes behind the original outlines and the lasting holes and leaves `ownPaths` alone, so that
    // RestorePaths can drop it by shortening the list.
    polygon.paths.push_back(std::move(hole));
    polygon.changed();
}

}
