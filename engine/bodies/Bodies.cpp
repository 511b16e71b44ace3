/*
 * Answers ray, sphere cast and overlap questions about colliders by means of Bullet queries. Each
 * question first fetches the world through BodyWorld::get, which brings moved and changed
 * colliders up to date, and gets an empty answer if there is no world. For rays and casts, Way
 * turns start, direction and length into a finite stretch. Bullet then reports candidates to a
 * callback, where Filter decides which count. The callbacks let every broadphase pair through,
 * because layers and triggers belong to the Collider3D, which is known only when a hit is
 * reported.
 */
#include "engine/bodies/Bodies.h"

#include <algorithm>

#include "engine/bodies/BodyWorld.h"

namespace Engine::Bodies {

namespace {

constexpr Quaternion upright{1, 0, 0, 0};

/// Decides which colliders count.
struct Filter {
    uint32_t layers;
    Triggers triggers;
    // Left out whatever their layer. Only the sphere cast fills this list.
    std::vector<Collider3D*> without;

    bool accepts(const Collider3D* collider) const {
        if (!collider || (collider->trigger && triggers == Triggers::Pass)) return false;
        const int layer = collider->object().layer();
        // The range check comes first because shifting by a negative number or by 32 and more is
        // undefined. Layer 5 passes if bit 5 of the mask is set.
        return layer >= 0 && layer < 32 && layers >> layer & 1 && !std::ranges::count(without, collider);
    }
};

/// From a start to an end. An endless query still gets an end, just past the last collider.
struct Way {
    Vector3 start{0, 0, 0}, end{0, 0, 0};
    float length = 0;

    // The direction may have any length but zero, which leaves the way without length, so that the
    // callers don't cast. From the origin in a world reaching from -10 to 10 on each axis, an
    // endless way becomes about 17.3 + 1 = 18.3 long.
    Way(BodyWorld& world, Vector3 start, Vector3 direction, float longest) : start(start), end(start) {
        const float unit = glm::length(direction);
        btVector3 low, high;
        world.library().getBroadphase()->getBroadphaseAabb(low, high);
        const Vector3 farthest = glm::max(glm::abs(fromBullet(low) - start), glm::abs(fromBullet(high) - start));
        length = unit > 0 ? std::min(longest, glm::length(farthest) + 1) : 0;
        if (length > 0) end = start + direction / unit * length;
    }
    Vector3 at(float part) const { return start + (end - start) * part; }
};

// Bullet gives some normals in the object's own space, and those still have to be turned by its
// rotation.
Vector3 normalOf(const btCollisionObject& object, const btVector3& normal, bool isInWorld) {
    return glm::normalize(fromBullet(isInWorld ? normal : object.getWorldTransform().getBasis() * normal));
}

// For a compound shape, Bullet puts the index of the child here, which is what colliderOf needs to
// find the part of a body.
int partOf(const btCollisionWorld::LocalShapeInfo* info) {
    return info ? info->m_triangleIndex : 0;
}

/// Collects the nearest hit, or all of them. Each collider counts once, where the ray first meets it.
struct RayHits : btCollisionWorld::RayResultCallback {
    RayHits(const Way& way, const Filter& filter, std::vector<Hit>* all) : way(way), filter(filter), all(all) {}
    const Way& way;
    const Filter& filter;
    std::vector<Hit>* const all;
    Hit nearest;

    bool needsCollision(btBroadphaseProxy*) const override { return true; }
    btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool isInWorld) override {
        Collider3D* collider = BodyWorld::colliderOf(*result.m_collisionObject, partOf(result.m_localShapeInfo));
        // Returning the fraction unchanged lets the search go on as if this collider weren't
        // there.
        if (!filter.accepts(collider)) return m_closestHitFraction;
        const float part = result.m_hitFraction;
        const Hit hit{collider, way.at(part),
                      normalOf(*result.m_collisionObject, result.m_hitNormalLocal, isInWorld), part * way.length};
        if (!all) {
            nearest = hit;
            // The smaller fraction shortens the ray for the rest of the search, so a later hit can
            // only replace this one by being nearer.
            return m_closestHitFraction = part;
        }
        // Without shortening, hits come in no useful order and a collider may come up again, so
        // the nearer hit is kept.
        const auto known = std::ranges::find(*all, collider, &Hit::shape);
        if (known == all->end())
            all->push_back(hit);
        else if (hit.distance < known->distance)
            *known = hit;
        return m_closestHitFraction;
    }
};

// With a list given, the hits go there and the returned hit stays empty.
Hit castRay(Vector3 start, Vector3 direction, float length, const Filter& filter, std::vector<Hit>* all = nullptr) {
    BodyWorld* world = BodyWorld::get();
    if (!world) return {};
    const Way way(*world, start, direction, length);
    if (way.length <= 0) return {};
    RayHits found(way, filter, all);
    world->library().rayTest(bullet(way.start), bullet(way.end), found);
    return found.nearest;
}

std::vector<Collider3D*> touching(BodyWorld& world, Vector3 centre, float radius, const Filter& filter) {
    struct Found : btCollisionWorld::ContactResultCallback {
        explicit Found(const btCollisionObject& ball, const Filter& filter) : ball(ball), filter(filter) {}
        const btCollisionObject& ball;
        const Filter& filter;
        std::vector<Collider3D*> all;
        bool needsCollision(btBroadphaseProxy*) const override { return true; }
        btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper* one, int, int part,
                                 const btCollisionObjectWrapper* other, int, int otherPart) override {
            if (point.getDistance() > 0) return 0;  // it is only near
            // Bullet may pass the two objects in either order, and the part index must come from
            // the same side as the collider.
            const bool isFirst = one->getCollisionObject() == &ball;
            Collider3D* collider =
                BodyWorld::colliderOf(*(isFirst ? other : one)->getCollisionObject(), isFirst ? otherPart : part);
            if (filter.accepts(collider) && !std::ranges::count(all, collider)) all.push_back(collider);
            return 0;
        }
    };
    btSphereShape shape(radius);
    // The ball exists only for this question and is never added to the world.
    btCollisionObject ball;
    ball.setCollisionShape(&shape);
    ball.setWorldTransform(bullet(upright, centre));
    Found found(ball, filter);
    world.library().contactTest(&ball, found);
    // Bullet's order depends on its internal state, so sorting makes the answer repeatable.
    std::ranges::sort(found.all, {}, &Collider3D::instanceID);
    // A member of a local object isn't moved out by itself, so without the move the list would be
    // copied.
    return std::move(found.all);
}

}

Hit ray(Vector3 start, Vector3 direction, float length, uint32_t layers, Triggers triggers) {
    return castRay(start, direction, length, {layers, triggers, {}});
}

std::vector<Hit> allOnRay(Vector3 start, Vector3 direction, float length, uint32_t layers, Triggers triggers) {
    std::vector<Hit> all;
    castRay(start, direction, length, {layers, triggers, {}}, &all);
    std::ranges::sort(all, {}, &Hit::distance);
    return all;
}

Hit sphere(Vector3 start, float radius, Vector3 direction, float length, uint32_t layers, Triggers triggers) {
    struct Nearest : btCollisionWorld::ConvexResultCallback {
        Nearest(const Way& way, const Filter& filter) : way(way), filter(filter) {}
        const Way& way;
        const Filter& filter;
        Hit hit;
        bool needsCollision(btBroadphaseProxy*) const override { return true; }
        btScalar addSingleResult(btCollisionWorld::LocalConvexResult& result, bool isInWorld) override {
            Collider3D* collider =
                BodyWorld::colliderOf(*result.m_hitCollisionObject, partOf(result.m_localShapeInfo));
            if (!filter.accepts(collider)) return m_closestHitFraction;
            const Vector3 normal = normalOf(*result.m_hitCollisionObject, result.m_hitNormalLocal, isInWorld);
            // A ball that slides along a floor has the normal (0, 1, 0) and the way (1, 0, 0).
            // Their product is 0, so the floor doesn't stop it.
            if (glm::dot(normal, way.end - way.start) >= 0) return m_closestHitFraction;  // moving away
            hit = {collider, fromBullet(result.m_hitPointLocal), normal, result.m_hitFraction * way.length};
            return m_closestHitFraction = result.m_hitFraction;
        }
    };
    BodyWorld* world = BodyWorld::get();
    if (!world) return {};
    const Way way(*world, start, direction, length);
    if (way.length <= 0) return {};
    Filter filter{layers, triggers, {}};
    // A ball of radius 0.5 is tried with 0.49. A floor it rests on can still be hit, while a
    // collider it is well inside is left out. This must happen before the sweep, which uses the
    // same filter.
    filter.without = touching(*world, start, radius * 0.98f, filter);  // excluding what it merely touches
    Nearest nearest(way, filter);
    const btSphereShape ball(radius);
    const auto at = [](Vector3 place) { return bullet(upright, place); };
    world->library().convexSweepTest(&ball, at(way.start), at(way.end), nearest);
    return nearest.hit;
}

std::vector<Collider3D*> inSphere(Vector3 centre, float radius, uint32_t layers, Triggers triggers) {
    BodyWorld* world = BodyWorld::get();
    return world ? touching(*world, centre, radius, {layers, triggers, {}}) : std::vector<Collider3D*>{};
}

}
