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

/// What carries a figure: a body on a flat picture or in space, which the physics steps move, or in space a capsule that
/// goes exactly as far as it can. Most figures have neither and are just set to their place.
class CharBody {
public:
    FIELD(bool, useRigidbodyForMovement, true);
    FIELD(bool, useRigidbody2DForMovement);
    FIELD(float, simulatedMass, 1);  // how fast it falls with a CharacterBody
    FIELD(std::string, groundCheckLayer, "Default");

    void Find(Char& figure);
    /// Ground and walls hold it.
    bool IsInSpace() const { return capsule || solid; }
    bool IsGrounded(const Char& figure, bool reportError) const;

    /// Each frame: a path can carry it up and down, and it can be told not to fall.
    void SetWeight(bool carriedByPath, bool ignoresGravity);
    void Go(Char& figure, Engine::Vector3 way, float seconds);
    void Rest();  // it has come somewhere without a way
    /// Something has stood in its way for a second. It is told each frame how fast the figure means to go.
    bool IsBlocked(Engine::Vector3 place, float speed);

    /// It is moved in the physics steps instead.
    bool MovesInSteps() const { return MovesInSpace() || (flat && useRigidbody2DForMovement); }
    /// It turns in them, too.
    bool MovesInSpace() const { return solid && useRigidbodyForMovement && !isInPicture; }
    void Step(Engine::Vector3 place, Engine::Vector3 way, float seconds);
    void TurnTo(Engine::Quaternion rotation);
    void SetFrozen(bool on);

    /// False if it can't. A body in space leaves the ground with the next `Leap`.
    bool Jump(float speed);
    bool IsAboutToLeap() const { return leap != 0; }
    void Leap();

private:
    Engine::Ref<Engine::Body> flat;
    Engine::Ref<Engine::RigidBody> solid;
    Engine::Ref<Engine::CharacterBody> capsule;
    bool isInPicture = false;  // whose depth gives it its size
    bool hasWeight = true;     // as it was made
    bool isCarried = false, isWeightless = false;
    float verticalSpeed = 0;  // of a capsule: above 0 it rises
    float leap = 0;
    Engine::Vector3 lastPlace{0};
    float blockedSeconds = 0;
};

}
