#pragma once
#include "engine/bodies/Collider3D.h"

namespace Engine {

/// The capsule of a walking character. It moves as far as it can, slides along walls, climbs steps and gentle
/// slopes, and can't be pushed. Triggers notice it.
class CharacterBody : public CapsuleCollider {
public:
    COMPONENT(CharacterBody)
    FIELD(float, stepHeight, 0.3f);
    FIELD(float, slopeLimit, 45);  // degrees; anything steeper is a wall

    /// Moves at once. A character on the ground stays on it, also down steps, unless `way` leads upwards.
    void move(Vector3 way);
    bool isGrounded() const { return grounded; }  // after the last move

private:
    struct Stop {
        float part = 1;  // of the way, from 0 to 1
        Vector3 normal{0, 0, 0}, point{0, 0, 0};
        explicit operator bool() const { return part < 1; }
    };
    /// How far the capsule can go before it hits something.
    Stop sweep(Vector3 from, Vector3 way) const;
    Vector3 slide(Vector3 from, Vector3 way) const;
    Vector3 freed(Vector3 from) const;  // moved out of whatever it overlaps
    bool isGround(Vector3 normal) const;
    bool isGround(const Stop& stop) const;

    bool grounded = false;
};

}
