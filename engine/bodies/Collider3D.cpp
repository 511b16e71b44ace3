/*
 * Ties colliders to the physics world and turns their fields into the library's shapes. Enabling
 * joins the world and starts following the transform; after that a movement only sets a mark, and
 * changed() asks BodyWorld for a new shape before the next query. Each kind of collider builds its
 * shape in its own shapeOfFields(), with the scale already applied to the sizes.
 */
#include "engine/bodies/Collider3D.h"

#include <algorithm>

#include "engine/bodies/BodyWorld.h"
#include "engine/core/ClassOf.h"

namespace Engine {

// Defined here because the header only declares the library's types, and the unique_ptr member
// needs the complete type to destroy its object.
Collider3D::Collider3D() = default;
Collider3D::~Collider3D() = default;

void Collider3D::onEnabled() {
    BodyWorld::join(*this);
    transform().follow(*this);
}

void Collider3D::onDisabled() {
    transform().unfollow(*this);
    BodyWorld::leave(*this);
}

void Collider3D::onMoved() {
    isWaiting = true;
}

void Collider3D::changed() {
    BodyWorld::reshape(*this);
}

// Both lists change together, so ignores() answers the same from either side. The early return
// prevents duplicates, and references to destroyed colliders are dropped on the way.
void Collider3D::ignore(Collider3D& other, bool on) {
    if (&other == this || on == ignores(other)) return;
    for (auto [one, its] : {std::pair(this, &other), std::pair(&other, this)}) {
        std::erase_if(one->ignored, [](const Ref<Collider3D>& old) { return !old; });
        if (on)
            one->ignored.emplace_back(its);
        else
            std::erase(one->ignored, Ref<Collider3D>(its));
        one->changed();  // forgets existing contacts together with the old shape
    }
}

bool Collider3D::ignores(const Collider3D& other) const {
    return std::ranges::any_of(ignored, [&](const Ref<Collider3D>& one) { return one == &other; });
}

// The nearest active body wins, starting at the collider's own object; a disabled one is passed
// over in favour of those further up.
RigidBody* Collider3D::body() const {
    for (const SceneObject* at = &object(); at; at = at->parent())
        if (RigidBody* found = at->get<RigidBody>(); found && found->isActive()) return found;
    return nullptr;
}

Bounds Collider3D::bounds() const {
    const Vector3 place = transform().toWorld(offset);
    // get() has to come before the look at `shape`, as it first brings waiting colliders up to
    // date.
    if (!isActive() || !BodyWorld::get() || !shape) return {place, place};
    btVector3 low, high;
    shape->getAabb(bullet(transform().rotation(), place), low, high);
    return {fromBullet(low), fromBullet(high)};
}

std::unique_ptr<btCollisionShape> BoxCollider::shapeOfFields(Vector3 scale, bool) const {
    // The library takes half sizes. A size of (2, 1, 0) gives (1, 0.5, 0.0005), so a flat box
    // keeps some thickness.
    return std::make_unique<btBoxShape>(bullet(glm::max(glm::abs(size * scale) * 0.5f, Vector3(0.0005f))));
}

std::unique_ptr<btCollisionShape> SphereCollider::shapeOfFields(Vector3 scale, bool) const {
    const Vector3 radii = glm::abs(radius * scale);
    return std::make_unique<btSphereShape>(std::max({radii.x, radii.y, radii.z}));
}

std::unique_ptr<btCollisionShape> CapsuleCollider::shapeOfFields(Vector3 scale, bool) const {
    const float broad = std::abs(radius) * std::max(std::abs(scale.x), std::abs(scale.z));
    // The library wants the length between the centres of the caps: height 2 and radius 0.5 give
    // 1. A height below twice the radius gives 0, which is a sphere.
    return std::make_unique<btCapsuleShape>(broad, std::max(0.0f, std::abs(height * scale.y) - 2 * broad));
}

namespace {

constexpr float margin = 0.005f;  // the gap that the library keeps around a shape

/// A hollow mesh shape that owns its triangles.
struct Hollow : btBvhTriangleMeshShape {
    // The library's shape only points to the triangles, so they must live as long as it does.
    explicit Hollow(std::unique_ptr<btTriangleMesh> triangles)
        : btBvhTriangleMeshShape(triangles.get(), true), triangles(std::move(triangles)) {}
    std::unique_ptr<btTriangleMesh> triangles;
};

}

std::unique_ptr<btCollisionShape> MeshCollider::shapeOfFields(Vector3 scale, bool solid) const {
    const Mesh* its = mesh;
    if (const auto* seen = its ? nullptr : get<MeshRenderer>()) its = seen->mesh;
    if (!its || its->vertices.empty()) return nullptr;
    const auto corner = [&](size_t index) { return bullet(its->vertices[index] * scale); };
    if (!solid) {
        auto hull = std::make_unique<btConvexHullShape>();
        // `false` puts off the update of the bounds, which recalcLocalAabb() then does once for
        // all points.
        for (size_t i = 0; i < its->vertices.size(); ++i) hull->addPoint(corner(i), false);
        hull->setMargin(margin);
        hull->recalcLocalAabb();
        return hull;
    }
    auto triangles = std::make_unique<btTriangleMesh>();
    // Leftover indices that don't fill a triangle are skipped, as are triangles with an index
    // beyond the vertices.
    for (size_t i = 0; i + 2 < its->triangles.size(); i += 3) {
        size_t at[3];
        for (size_t j : {0, 1, 2}) at[j] = size_t(its->triangles[i + j]);
        if (std::ranges::max(at) < its->vertices.size())
            triangles->addTriangle(corner(at[0]), corner(at[1]), corner(at[2]));
    }
    if (triangles->getNumTriangles() == 0) return nullptr;
    auto hollow = std::make_unique<Hollow>(std::move(triangles));
    hollow->setMargin(margin);
    return hollow;
}

}
