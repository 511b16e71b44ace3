#pragma once
#include <algorithm>
#include <memory>
#include <optional>

#include "engine/scene/SceneObject.h"

class btCollisionShape;
class btCompoundShape;
class btRigidBody;

namespace Engine {

class Collider3D;

/// Moves and turns its object by physics, with all colliders on it and its children. A kinematic one goes only
/// where it is told to, and pushes the others.
class RigidBody : public Component, private Transform::Follower {
public:
    COMPONENT(RigidBody)
    FIELD(float, mass, 1);
    FIELD(float, drag, 0);  // roughly the fraction of its speed that it loses per second
    FIELD(float, angularDrag, 0.05f);
    FIELD(bool, useGravity, true);
    FIELD(bool, kinematic, false);
    FIELD(bool, freezeRotation, false);
    FIELD(bool, frozen, false);  // stays in place whatever pushes it
    Vector3 velocity{0, 0, 0};
    Vector3 angularVelocity{0, 0, 0};  // degrees per second about each axis

    // Applied over the next physics step.
    void addForce(Vector3 force) { force_ += force; }
    void addTorque(Vector3 torque) { torque_ += torque; }
    void addForceAt(Vector3 force, Vector3 point);
    void addImpulse(Vector3 impulse);  // at once

    void moveTo(Vector3 position) { goal = position; }  // in the next physics step
    void turnTo(Quaternion rotation) { goalRotation = rotation; }

    Vector3 centreOfMass() const;  // in the world

    RigidBody();
    ~RigidBody() override;
    void onEnabled() override;
    void onDisabled() override;

private:
    friend class BodyWorld;
    void onMoved() override { due = std::max(due, Due::Place); }

    /// The settings that the physics library must be told of when they change.
    struct Kind {
        float mass = 0;
        bool kinematic = false, frozen = false, freezeRotation = false;
        bool operator==(const Kind&) const = default;
    };

    std::unique_ptr<btCompoundShape> shape;
    std::unique_ptr<btRigidBody> own;
    struct Part {
        Collider3D* collider;
        std::shared_ptr<btCollisionShape> shape;  // may outlive the collider until the body is composed anew
    };
    std::vector<Part> parts;  // in the order of the shape's children
    Vector3 centre{0, 0, 0};  // of mass, in the object's space without its scale
    Vector3 force_{0, 0, 0}, torque_{0, 0, 0};
    std::optional<Vector3> goal;
    std::optional<Quaternion> goalRotation;
    Kind madeFor;
    /// What the library must still be told: where its object has been moved, or that its parts have changed, too.
    enum class Due : uint8_t { Nothing, Place, Parts } due = Due::Parts;
};

}
