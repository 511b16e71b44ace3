#pragma once
#include <string>

#include "engine/core/Field.h"
#include "engine/core/Math.h"

namespace Engine {
class Body;
class CharacterBody;
class RigidBody;
}

namespace Vek {

class Char;

/// What moves a character physically: a 2D or 3D rigid body that moves in the physics steps, or a 3D capsule that
/// moves until it hits something. Most characters have neither and are just placed.
class CharBody {
public:
    FIELD(bool, useRigidbodyForMovement, true);
    FIELD(bool, useRigidbody2DForMovement);
    FIELD(float, simulatedMass, 1);  // only for a CharacterBody: how fast it falls
    FIELD(std::string, groundCheckLayer, "Default");

    /// Takes charge of the character's physics components, and warns of any that conflict with its settings.
    void Connect(Char& figure);
    /// True if it stands on the ground of a 3D scene.
    bool IsInSpace() const { return capsule || solid; }
    bool CanBeBlocked() const { return IsInSpace() || flat; }
    bool IsGrounded(const Char& figure, bool reportError) const;

    /// Called every frame: a path can control its height, and gravity can be turned off.
    void SetWeight(bool carriedByPath, bool ignoresGravity);
    /// Moves it outside the physics steps. `way` is the distance for this frame.
    void Go(Char& figure, Engine::Vector3 way, float seconds);
    void Rest();  // after it was placed without walking
    /// True if something has blocked it for more than a second. Call it every frame with the speed the character is
    /// trying to reach.
    bool IsBlocked(Engine::Vector3 place, float speed);

    /// True if it is moved in the physics steps instead.
    bool MovesInSteps() const { return MovesInSpace() || (flat && useRigidbody2DForMovement); }
    /// True if it also turns in them.
    bool MovesInSpace() const { return solid && useRigidbodyForMovement && !isInPicture; }
    // Only if it MovesInSteps
    void Step(Engine::Vector3 place, Engine::Vector3 way, float seconds);
    void TurnTo(Engine::Quaternion rotation);
    void SetFrozen(bool on);

    /// False if it can't jump. A rigid body leaves the ground on the next `Leap`.
    bool Jump(float speed);
    bool IsAboutToLeap() const { return leap != 0; }
    void Leap();

private:
    Engine::Ref<Engine::Body> flat;
    Engine::Ref<Engine::RigidBody> solid;
    Engine::Ref<Engine::CharacterBody> capsule;
    bool isInPicture = false;  // a 2D character whose size depends on its depth
    bool hasWeight = true;     // as authored
    bool isCarried = false, isWeightless = false;
    float verticalSpeed = 0;  // for a capsule; positive is upwards
    float leap = 0;
    Engine::Vector3 lastPlace{0};
    float blockedSeconds = 0;
};

}
