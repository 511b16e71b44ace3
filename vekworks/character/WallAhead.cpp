/*
 * Measures how free the way in front of a character is, from 0 at a wall to 1 if there is none
 * within wallDistance. Update takes a new measurement and eases the stored fraction towards it, so
 * it has to be called regularly. The ray is cast among 3D colliders or 2D shapes, depending on the
 * camera perspective.
 */
#include "vekworks/character/WallAhead.h"

#include "engine/bodies/Bodies.h"
#include "engine/scene/SceneObject.h"
#include "engine/shapes/Shapes.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

void WallAhead::Update(const Engine::SceneObject& figure, Vector3 forward) {
    free = freeLerp.Update(free, FreeWay(figure, forward), 10);
}

/// The distance to the next wall, as a fraction of wallDistance.
float WallAhead::FreeWay(const Engine::SceneObject& figure, Vector3 forward) const {
    const uint32_t walls = Engine::Layers::mask({wallLayer});
    if (SceneSettings::CameraPerspective() != CameraPerspective::TwoD) {
        const auto* collider = figure.get<Engine::Collider3D>();
        Vector3 start = figure.transform().position();
        if (collider) {
            const Engine::Bounds bounds = collider->bounds();
            // Starts half the collider's width ahead of its centre, so that the distance counts
            // from about the front of the body.
            start = bounds.centre() + forward * (bounds.size().x / 2);
        }
        // The figure's own collider may be on the wall layer too and must not count as a wall. The
        // first other hit decides, which relies on the hits being ordered by distance.
        for (const auto& hit :
             Engine::Bodies::allOnRay(start, forward, wallDistance, walls, Engine::Bodies::Triggers::Pass))
            if (hit.shape != collider) return hit.distance / wallDistance;
        return 1;
    }
    const Vector2 direction =
        SceneSettings::IsEngine2D() ? Vector2(forward.x, forward.z) : Vector2(forward.x, forward.y);
    const auto* shape = figure.get<Engine::TouchShape>();
    // Here the ray starts in the middle of the shape, so the distance includes the figure's own
    // front half.
    const Vector2 start =
        shape ? (shape->bounds().min + shape->bounds().max) * 0.5f : Vector2(figure.transform().position());
    for (const auto& hit : Engine::Shapes::allOnRay(start, direction, wallDistance, walls))
        if (hit.shape != shape) return hit.distance / wallDistance;
    return 1;
}

}
