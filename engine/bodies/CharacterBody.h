#pragma once
#include "engine/bodies/Collider3D.h"

namespace Engine {

/// The capsule of somebody who walks: goes exactly as far as it can, slides along walls, climbs steps and gentle slopes,
/// and is pushed by nothing. Triggers hear of it.
class CharacterBody : public CapsuleCollider {
public:
    COMPONENT(CharacterBody)
    FIELD(float, stepHeight, 0.3f);
    FIELD(float, slopeLimit, 45);  // degrees; what is steeper is a wall

    /// At once. Who stands on the ground and doesn't go up keeps to it, down steps too.
    void move(Vector3 way);
    bool isGrounded() const { return grounded; }  // after the last move

private:
    struct Stop {
        float part = 1;  // of the way
        Vector3 normal{0, 0, 0}, point{0, 0, 0};
        explicit operator bool() const { return part < 1; }
    };
    /// How far the capsule gets, upright as it stands.
    Stop sweep(Vector3 from, Vector3 way) const;
    Vector3 slide(Vector3 from, Vector3 way) const;
    Vector3 freed(Vector3 from) const;  // out of what it has got into
    bool isGround(Vector3 normal) const;
    bool isGround(const Stop& stop) const;

    bool grounded = false;
};

}
