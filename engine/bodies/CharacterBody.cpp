/*
 * Moves a walking character by sweeping its convex shape through the physics world instead of
 * having it simulated. move() frees the shape from overlaps, slides it along the horizontal part
 * of the way, tries to climb a step if that was blocked, then handles the vertical part, and
 * writes the position to the transform only at the end. slide() repeats sweep() and bends the way
 * at each obstacle, with isGround() telling floor from wall. `grounded` carries over from one move
 * to the next, and the helpers count on move() having checked that there is a BodyWorld.
 */
#include "engine/bodies/CharacterBody.h"

#include "engine/bodies/BodyWorld.h"

namespace Engine {

namespace {

constexpr float gap = 0.01f;  // distance kept from everything, so that rounding never causes an overlap

// Sweeps, overlap tests and the ground ray share this filter, so triggers, ignored colliders and
// whatever is part of the character's own object don't stop it.
bool isInTheWay(const CharacterBody& character, const Collider3D* other) {
    return other && !other->trigger && !character.ignores(*other) && !other->object().isPartOf(character.object());
}

// Both ends of a sweep get the object's present rotation, so the capsule doesn't turn on its way.
btTransform upright(const CharacterBody& character, Vector3 centre) {
    return bullet(character.transform().rotation(), centre);
}

}

bool CharacterBody::isGround(Vector3 normal) const {
    // With a slopeLimit of 45 the bound is 0.7071 - 0.001 = 0.7061, so rounding doesn't turn a
    // slope of exactly the limit into a wall.
    return normal.y >= std::cos(glm::radians(slopeLimit)) - 1e-3f;
}

/// On an edge, the round foot gives a slanted normal. What counts is whether the edge belongs to a surface that one
/// can stand on.
bool CharacterBody::isGround(const Stop& stop) const {
    if (!stop || stop.normal.y < 0.01f) return false;
    if (isGround(stop.normal)) return true;
    // The normal has a horizontal part here, as a vertical one has already passed as ground, so
    // normalizing can't divide by zero. The ray starts 0.05 above the edge, a gap further into the
    // surface, and ends 0.05 below it.
    const Vector3 inwards = -glm::normalize(Vector3(stop.normal.x, 0, stop.normal.z)) * gap;
    const Vector3 above = stop.point + inwards + Vector3(0, 0.05f, 0);
    for (const Bodies::Hit& hit : Bodies::allOnRay(above, {0, -1, 0}, 0.1f, ~0u, Bodies::Triggers::Pass))
        if (isInTheWay(*this, hit.shape)) return isGround(hit.normal);
    return false;
}

CharacterBody::Stop CharacterBody::sweep(Vector3 from, Vector3 way) const {
    struct Nearest : btCollisionWorld::ConvexResultCallback {
        Nearest(const CharacterBody& character, Vector3 way) : character(character), way(way) {}
        const CharacterBody& character;
        const Vector3 way;
        Vector3 normal{0, 0, 0}, point{0, 0, 0};
        bool needsCollision(btBroadphaseProxy*) const override { return true; }
        btScalar addSingleResult(btCollisionWorld::LocalConvexResult& result, bool isInWorld) override {
            const btCollisionObject& object = *result.m_hitCollisionObject;
            const int part = result.m_localShapeInfo ? result.m_localShapeInfo->m_triangleIndex : 0;
            // Returning the fraction unchanged leaves this hit out, and the sweep goes on looking
            // for others.
            if (!isInTheWay(character, BodyWorld::colliderOf(object, part))) return m_closestHitFraction;
            const btVector3& local = result.m_hitNormalLocal;
            const Vector3 its = fromBullet(isInWorld ? local : object.getWorldTransform().getBasis() * local);
            if (glm::dot(its, way) >= -1e-6f * glm::length(way))
                return m_closestHitFraction;  // it moves away from or along that surface
            normal = glm::normalize(its);
            point = fromBullet(result.m_hitPointLocal);
            return m_closestHitFraction = result.m_hitFraction;
        }
    };
    const float length = glm::length(way);
    if (length < 1e-6f) return {};
    BodyWorld& world = *BodyWorld::get();
    // Sweep a little farther, to keep the gap also from what lies just behind the end.
    const Vector3 farther = way * ((length + 2 * gap) / length);
    Nearest nearest(*this, farther);
    world.library().convexSweepTest(static_cast<const btConvexShape*>(shape.get()), upright(*this, from),
                                    upright(*this, from + farther), nearest);
    if (nearest.m_closestHitFraction >= 1) return {};
    // The gap is measured along the surface's normal.
    const float slant = std::max(0.1f, -glm::dot(nearest.normal, way) / length);
    // For a way of length 1 the sweep covers 1.02. A head-on hit at fraction 0.5 leaves 0.51 -
    // 0.01 = 0.5. With a slant of 0.5, 0.02 is held back along the way, which is 0.01 off the
    // surface. The lower bound of 0.1 on the slant limits this to ten gaps at grazing angles.
    const float free = nearest.m_closestHitFraction * (length + 2 * gap) - gap / slant;
    if (free >= length) return {};
    return {std::max(0.0f, free / length), nearest.normal, nearest.point};
}

Vector3 CharacterBody::slide(Vector3 from, Vector3 way) const {
    const Vector3 wish = way;
    Vector3 before{0, 0, 0};
    // Each turn goes as far as the next obstacle and spends only what is left of the way,
    // redirected along it.
    for (int turns = 0; turns < 4 && glm::length(way) > 1e-5f; ++turns) {
        const Stop stop = sweep(from, way);
        from += way * stop.part;
        if (!stop) break;
        way *= 1 - stop.part;
        Vector3 normal = stop.normal;
        if (isGround(normal)) {  // climb it as fast as on level ground
            // Makes the way perpendicular to the normal but leaves x and z alone. A way of (1, 0,
            // 0) on a normal of (-0.6, 0.8, 0) gets a y of 0.75.
            way.y = -(way.x * normal.x + way.z * normal.z) / normal.y;
            continue;
        }
        const Vector3 along = way - normal * std::min(0.0f, glm::dot(way, normal));
        if (along.y > std::max(way.y, 0.0f)) {  // don't slide up a wall that leans back, only down
            normal.y = 0;
            if (glm::length(normal) < 1e-3f) break;
            normal = glm::normalize(normal);
        }
        way -= normal * std::min(0.0f, glm::dot(way, normal));
        if (glm::dot(way, before) < 0) {  // in a corner, slide only along its edge
            // The cross product of the two walls' normals runs along the edge where they meet. It
            // is close to zero for parallel walls, which leave no edge to follow.
            const Vector3 edge = glm::cross(normal, before);
            if (glm::length(edge) < 1e-3f) break;
            way = glm::normalize(edge) * glm::dot(way, glm::normalize(edge));
        }
        // Stops rather than letting the obstacles turn the character back against its wish.
        if (glm::dot(way, wish) < 0) break;
        before = normal;
    }
    return from;
}

Vector3 CharacterBody::freed(Vector3 from) const {
    struct Deepest : btCollisionWorld::ContactResultCallback {
        Deepest(const CharacterBody& character, const btCollisionObject& own) : character(character), own(own) {}
        const CharacterBody& character;
        const btCollisionObject& own;
        // Overlaps of up to 0.0001 don't count. Each deeper one replaces the last, so the deepest
        // remains.
        float distance = -1e-4f;
        Vector3 normal{0, 0, 0};
        bool needsCollision(btBroadphaseProxy*) const override { return true; }
        btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper* one, int, int part,
                                 const btCollisionObjectWrapper* other, int, int otherPart) override {
            const bool isFirst = one->getCollisionObject() == &own;
            const btCollisionObject& met = *(isFirst ? other : one)->getCollisionObject();
            if (point.getDistance() >= distance) return 0;
            if (!isInTheWay(character, BodyWorld::colliderOf(met, isFirst ? otherPart : part))) return 0;
            distance = point.getDistance();
            // The library's normal points from the second object towards the first, so it is
            // reversed when the character is the second.
            normal = fromBullet(point.m_normalWorldOnB) * (isFirst ? 1.0f : -1.0f);
            return 0;
        }
    };
    btCollisionObject own;
    own.setCollisionShape(shape.get());
    // Leaving one collider can push the capsule into another, so it is tested again, up to four
    // times. An overlap of 0.03 moves it by 0.04, which restores the gap.
    for (int turns = 0; turns < 4; ++turns) {
        own.setWorldTransform(upright(*this, from));
        Deepest deepest(*this, own);
        BodyWorld::get()->library().contactTest(&own, deepest);
        if (deepest.normal == Vector3(0, 0, 0)) break;
        from += deepest.normal * (gap - deepest.distance);
    }
    return from;
}

void CharacterBody::move(Vector3 way) {
    if (!isActive() || !BodyWorld::get()) return;
    const Vector3 began = transform().toWorld(offset), start = freed(began);
    const Vector3 flat{way.x, 0, way.z};
    const bool keepsToGround = grounded && way.y <= 0;

    Vector3 now = slide(start, flat);
    const Vector3 went{now.x - start.x, 0, now.z - start.z};
    if (grounded && glm::length(went) < glm::length(flat) * 0.99f) {  // perhaps there is a step to climb
        const Vector3 up{0, stepHeight, 0};
        const Vector3 lifted = start + up * sweep(start, up).part;
        const Vector3 over = slide(lifted, flat);
        // With a stepHeight of 0.3 and a step 0.2 high, the capsule is lifted by 0.3, slides over
        // and drops by about 0.1. A low ceiling shortens the lift.
        const Vector3 drop{0, start.y - over.y - gap, 0};
        const Stop landing = sweep(over, drop);
        const Vector3 gained{over.x - start.x, 0, over.z - start.z};
        // The detour counts only if it ends on ground and leads farther in the wanted direction
        // than the plain slide did.
        if (isGround(landing) && glm::dot(gained - went, flat) > 1e-5f) now = over + drop * landing.part;
    }

    // On the ground, a way.y of -0.05 looks down by 0.3 at the default stepHeight, so steps down
    // are followed. If no ground is found there, the fall below uses way.y alone.
    const Vector3 down{0, keepsToGround ? std::min(way.y, -stepHeight) : way.y, 0};
    const Stop stop = sweep(now, down);
    if (way.y > 0) {
        now += down * stop.part;
        grounded = false;
    } else if (isGround(stop)) {
        now += down * stop.part;
        grounded = true;
    } else {  // over an edge, or down a slope that is too steep to stand on
        now = slide(now, {0, way.y, 0});
        grounded = false;
    }
    // Measured from `began` and not from `start`, so that the push out of overlaps is part of the
    // movement.
    transform().setPosition(transform().position() + now - began);
}

}
