#pragma once
#include "engine/bodies/Collider3D.h"

namespace Engine {

/// A component that derives from this too hears, in the physics steps, of what its object's colliders touch; on the
/// object of a body, of what any collider touches that the body carries. Of each two at least one moves: by a body, or
/// as a character. What is switched off touches nothing any more; what was destroyed has no exit.
class ContactListener {
public:
    // Where at least one of the two is a trigger.
    virtual void onEnter(Collider3D& /*other*/) {}
    virtual void onStay(Collider3D& /*other*/) {}  // in every further step
    virtual void onExit(Collider3D& /*other*/) {}

    // Where both are solid.
    virtual void onHit(Collider3D& /*other*/, float /*speed*/) {}  // at which they met
    virtual void onRub(Collider3D& /*other*/, float /*speed*/) {}  // in every further step: how fast one slides
    virtual void onPart(Collider3D& /*other*/) {}

protected:
    ~ContactListener() = default;
};

class Contacts {
public:
    /// Moves the bodies, then tells of contacts. For the loop alone, in each physics step.
    static void step();
};

}
