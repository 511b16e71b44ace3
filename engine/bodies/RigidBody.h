#pragma once
#include <memory>
#include <optional>

#include "engine/scene/SceneObject.h"

class btCompoundShape;
class btRigidBody;

namespace Engine {

class Collider3D;

/// Moves and turns its object in the physics steps, and with it the colliders there and below, as things in a room
/// move. A kinematic one goes where it is told and pushes the others.
class RigidBody : public Component, private Transform::Follower {
public:
    COMPONENT(RigidBody)
    FIELD(float, mass, 1);
    FIELD(float, drag, 0);  // the part of its speed that it loses in a second, roughly
    FIELD(float, angularDrag, 0.05f);
    FIELD(bool, useGravity, true);
    FIELD(bool, kinematic, false);
    FIELD(bool, freezeRotation, false);
    FIELD(bool, frozen, false);  // stays where it is, whatever pushes it
    Vector3 velocity{0, 0, 0};
    Vector3 angularVelocity{0, 0, 0};  // degrees a second about each axis

    // Over the next physics step.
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
    void onMoved() override { hasMoved = true; }

    /// What the library has to be told when it changes.
    struct Kind {
        float mass = 0;
        bool kinematic = false, frozen = false, freezeRotation = false;
        bool operator==(const Kind&) const = default;
    };

    std::unique_ptr<btCompoundShape> shape;
    std::unique_ptr<btRigidBody> own;
    std::vector<Collider3D*> parts;  // as the shape has them
    Vector3 centre{0, 0, 0};         // of mass, in the turned but not scaled object
    Vector3 force_{0, 0, 0}, torque_{0, 0, 0};
    std::optional<Vector3> goal;
    std::optional<Quaternion> goalRotation;
    Kind madeFor;
    bool hasMoved = true;  // by somebody else
    bool mustBeShaped = true;
};

}
