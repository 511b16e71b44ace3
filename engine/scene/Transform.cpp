/*
 * Holds the local place of an object and caches its world matrix. The setters change local values
 * and call moved(), which marks the whole branch stale and tells the followers; localToWorld()
 * later recomputes from the topmost parent down. Rotation, scale and the way back to local space
 * don't use the matrix but go through the parents.
 */
#include "engine/scene/Transform.h"

#include "engine/scene/Mirrored.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

namespace {
float divided(float a, float b) {
    return b == 0 ? 0 : a / b;
}
}

Transform* Transform::above() const {
    return object().parent() ? &object().parent()->transform() : nullptr;
}

void Transform::moved() {
    // Followers have been told as well, so several moves in a row cost one walk through the
    // branch.
    if (stale) return;  // then all its children are stale too
    stale = true;
    for (Follower* follower : followers) follower->onMoved();
    for (const SceneObject* child : object().children()) child->transform().moved();
}

void Transform::follow(Follower& follower) {
    followers.push_back(&follower);
}

void Transform::unfollow(Follower& follower) {
    std::erase(followers, &follower);
}

void Transform::setLocalPosition(Vector3 position) {
    position_ = position;
    moved();
}
void Transform::setLocalRotation(Quaternion rotation) {
    rotation_ = glm::normalize(rotation);
    angles.reset();
    moved();
}
void Transform::setLocalEuler(Vector3 degrees) {
    setLocalRotation(rotationOf(degrees));
    // After setLocalRotation(), which clears the angles.
    angles = withinATurn(degrees);
}
void Transform::setLocalScale(Vector3 scale) {
    scale_ = scale;
    moved();
}

const Matrix& Transform::localToWorld() const {
    if (stale) {
        const Transform* parent = above();
        // The parent goes first: settle() and the product below need its current matrix, and no
        // fresh child may lie under a stale parent, or moved() would stop too early.
        if (parent) parent->localToWorld();
        settle();
        // Scale acts first, then rotation, then position: with scale 2 and position (1, 0, 0), the
        // unrotated point (1, 0, 0) lands at (3, 0, 0).
        const glm::mat3 turned = glm::mat3_cast(rotation_);
        world = Matrix(Vector4(turned[0] * scale_.x, 0), Vector4(turned[1] * scale_.y, 0),
                       Vector4(turned[2] * scale_.z, 0), Vector4(position_, 1));
        if (parent) world = parent->world * world;
        stale = false;
    }
    return world;
}

Vector3 Transform::position() const {
    return Vector3(localToWorld()[3]);
}
Vector3 Transform::toWorld(Vector3 point) const {
    return Vector3(localToWorld() * Vector4(point, 1));
}

Vector3 Transform::toLocal(Vector3 point) const {
    if (const Transform* parent = above()) point = parent->toLocal(point);
    // Undoes the steps in reverse order. The conjugate is the inverse only for unit quaternions,
    // hence the normalizing in setLocalRotation().
    point = glm::conjugate(rotation_) * (point - localPosition());
    return {divided(point.x, scale_.x), divided(point.y, scale_.y), divided(point.z, scale_.z)};
}

// Copies the values without calling moved(), so neither the cached matrix nor the followers learn
// of it here.
void Transform::standLike(const Transform& other) {
    position_ = other.position_;
    rotation_ = other.rotation_;
    angles = other.angles;
    scale_ = other.scale_;
}

Quaternion Transform::rotation() const {
    Quaternion rotation = rotation_;
    // Goes from the nearest parent to the topmost. toLocal() undoes this in the opposite order.
    for (const Transform* parent = above(); parent; parent = parent->above())
        rotation = parent->rotation_ * mirrored(rotation, parent->scale_);
    return rotation;
}

Quaternion Transform::toLocal(Quaternion rotation) const {
    if (const Transform* parent = above()) rotation = parent->toLocal(rotation);
    return mirrored(glm::conjugate(rotation_) * rotation, scale_);
}

Vector3 Transform::scale() const {
    const Transform* parent = above();
    return parent ? parent->scale() * scale_ : scale_;
}

void Transform::setPosition(Vector3 position) {
    const Transform* parent = above();
    setLocalPosition(parent ? parent->toLocal(position) : position);
}

void Transform::setRotation(Quaternion rotation) {
    const Transform* parent = above();
    setLocalRotation(parent ? parent->toLocal(rotation) : rotation);
}

}
