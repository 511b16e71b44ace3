#pragma once
#include "engine/bodies/Collider3D.h"

namespace Engine {

/// Derive a component from this too, and it is told in the physics steps what its object's colliders touch. On the
/// object of a RigidBody it hears of all colliders of that body. At least one of the two must move, by a RigidBody
/// or as a character. A collider that is switched off touches nothing; one that was destroyed gives no exit.
class ContactListener {
public:
    // When at least one of the two is a trigger.
    virtual void onEnter(Collider3D& /*other*/) {}
    virtual void onStay(Collider3D& /*other*/) {}  // in every further step
    virtual void onExit(Collider3D& /*other*/) {}

    // When both are solid.
    virtual void onHit(Collider3D& /*other*/, float /*speed*/) {}  // the speed of the impact
    virtual void onRub(Collider3D& /*other*/, float /*speed*/) {}  // in every further step; how fast one slides
    virtual void onPart(Collider3D& /*other*/) {}

protected:
    ~ContactListener() = default;
};

class Contacts {
public:
    /// Moves the bodies, then reports contacts. Only the loop calls it, in each physics step.
    static void step();
};

}
