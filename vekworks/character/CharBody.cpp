/*
 * Moves a character through whichever physics component it has: a capsule moves at once in Go, a
 * rigid body is steered in Step, and a character with neither is simply placed. Connect has to run
 * first, because the other methods branch on the components it found. SetWeight leaves flags that
 * Go reads for the capsule's fall, and Jump only stores a speed, which Go or Leap later turns into
 * motion.
 */
#include "vekworks/character/CharBody.h"

#include "engine/bodies/Bodies.h"
#include "engine/bodies/CharacterBody.h"
#include "engine/bodies/RigidBody.h"
#include "engine/frame/Time.h"
#include "engine/shapes/Body.h"
#include "engine/shapes/Shapes.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

void CharBody::Connect(Char& figure) {
    capsule = figure.get<Engine::CharacterBody>();
    solid = figure.get<Engine::RigidBody>();
    // Keeps the authored gravity setting, because SetWeight overwrites the one on the body and
    // needs this to restore it.
    hasWeight = !solid || solid->useGravity;
    isInPicture = figure.GetFollowSortingMap();
    flat = figure.get<Engine::Body>();
    if (!flat) return;
    const std::string& name = figure.object().name();
    if (SceneSettings::CameraPerspective() != CameraPerspective::TwoD)
        VekDebug::LogWarning("In order to move a sprite-based character (" + name +
                                 ") in 3D, there must not be a Rigidbody2D component on the base.",
                             &figure);
    if (!figure.antiGlideMode) return;
    VekDebug::LogWarning("The use of character " + name +
                             "'s Rigidbody2D component is disabled as it conflicts with the 'Only move when "
                             "sprite changes feature.",
                         &figure);
    // The component stays on the object, but with the reference dropped MovesInSteps and
    // CanBeBlocked no longer count it.
    flat->kinematic = true;
    flat = nullptr;
}

bool CharBody::IsGrounded(const Char& figure, bool reportError) const {
    // A rising capsule is not grounded even if it still touches the floor. Without the speed test,
    // Go could reset a jump to zero in the frame it begins.
    if (capsule && capsule->isEnabled()) return capsule->isGrounded() && verticalSpeed <= 0;
    const uint32_t ground = Engine::Layers::mask({groundCheckLayer});
    if (const auto* collider = figure.get<Engine::Collider3D>(); collider && collider->isEnabled()) {
        const Engine::Bounds bounds = collider->bounds();
        const Vector3 centre = bounds.centre();
        // Half the height leads from the centre to the feet, and 0.05 a little beyond: a collider
        // 2 units tall gets a ray of 1.05.
        const float reach = bounds.size().y / 2 + 0.05f;
        // The character's own collider is skipped. The first other hit settles it: grounded,
        // unless a rigid body is rising at 0.1 or faster.
        for (const auto& hit :
             Engine::Bodies::allOnRay(centre, {0, -1, 0}, reach, ground, Engine::Bodies::Triggers::Pass))
            if (hit.shape != collider) return !solid || solid->velocity.y < 0.1f;
        return false;
    }
    const auto* shape = figure.get<Engine::TouchShape>();
    if (!shape || !shape->isEnabled()) {
        if (reportError)
            VekDebug::LogWarning("Cannot determine if character '" + figure.object().name() +
                                     "' is grounded - consider adding a Capsule Collider component to them.",
                                 const_cast<Char*>(&figure));
        return false;
    }
    const auto bounds = shape->bounds();
    // Just under the middle of the lower edge: bounds from x 1 to 3 with their bottom at y 0 give
    // (2, -0.01).
    const Vector2 below{(bounds.min.x + bounds.max.x) / 2, bounds.min.y - 0.01f};
    for (const auto& hit : Engine::Shapes::allAt(below, ground))
        if (hit.shape != shape) return true;
    return false;
}

void CharBody::SetWeight(bool carriedByPath, bool ignoresGravity) {
    isCarried = carriedByPath;
    isWeightless = ignoresGravity;
    // A body authored without gravity never gains it here, whatever the two flags say.
    if (solid) solid->useGravity = hasWeight && !isWeightless && !isCarried;
}

void CharBody::Go(Char& figure, Vector3 way, float seconds) {
    const Vector3 place = figure.transform().position();
    if (!capsule) {
        if (way != Vector3(0)) figure.transform().setPosition(place + way);
        return;
    }
    if (isCarried) {
        verticalSpeed = 0;
    } else if (!isWeightless) {
        // Falling speeds up frame by frame: with gravity -10, mass 1 and a frame of 0.1 s, a speed
        // of 0 becomes -1 and the capsule drops 0.1. Passing false keeps a failed ground check
        // from logging each frame.
        if (IsGrounded(figure, false))
            verticalSpeed = 0;
        else
            verticalSpeed += Engine::Bodies::gravity.y * simulatedMass * seconds;
        // Replaces the height in the caller's way. When carried or weightless, that height is used
        // as given.
        way.y = verticalSpeed != 0 ? verticalSpeed * seconds : -0.001f;  // keeps touching the ground
    }
    capsule->move(way);
    // Rising less than half the intended distance counts as hitting something: aiming for 0.1 and
    // gaining 0.03 ends the jump, so the capsule starts to fall instead of pushing on upwards.
    if (verticalSpeed > 0 && figure.transform().position().y - place.y < way.y / 2) verticalSpeed = 0;  // a ceiling
}

void CharBody::Rest() {
    verticalSpeed = 0;
    if (solid) solid->velocity = Vector3(0);
}

bool CharBody::IsBlocked(Vector3 place, float speed) {
    const float gone = glm::distance(place, std::exchange(lastPlace, place));
    // At speed 2 and a frame of 0.02 s it should cover 0.04, so less than 0.004 counts as stuck. A
    // speed of 0 never does, and a single frame of progress restarts the count.
    const float expected = speed * Engine::Time::delta();
    const bool isStuck = CanBeBlocked() && gone < expected / 10;
    blockedSeconds = isStuck ? blockedSeconds + Engine::Time::delta() : 0;
    return blockedSeconds > 1;
}

// ---- Physics steps

void CharBody::Step(Vector3 place, Vector3 way, float seconds) {
    // Requires MovesInSteps: without a body that moves in space, flat is used unchecked. Seconds
    // must not be zero, as the way is divided by it to get the wanted velocity.
    if (!MovesInSpace()) {
        if (flat->kinematic)
            flat->moveTo(Vector2(place + way));
        else
            flat->push((Vector2(way) / seconds - flat->velocity) * flat->mass / Engine::Time::physicsStep);
        return;
    }
    solid->freezeRotation = true;  // it is rotated by TurnTo instead
    if (solid->kinematic) return solid->moveTo(place + way);
    Vector3 change = way / seconds - solid->velocity;
    if (solid->useGravity) change.y = 0;  // gravity handles this
    // The force that makes up the difference within one physics step: 0.5 too slow with mass 4 and
    // a step of 0.02 s gives 100.
    solid->addForce(change * solid->mass / Engine::Time::physicsStep);
}

void CharBody::TurnTo(Engine::Quaternion rotation) {
    if (MovesInSpace()) solid->turnTo(rotation);
}

void CharBody::SetFrozen(bool on) {
    if (MovesInSpace())
        solid->frozen = on;
    else
        flat->frozen = on;
}

// ---- Jumping

bool CharBody::Jump(float speed) {
    // A kinematic body doesn't respond to impulses, so it is refused, as is a character with only
    // a 2D body.
    if (!capsule && (!solid || solid->kinematic)) return false;
    (capsule ? verticalSpeed : leap) = speed;
    return true;
}

void CharBody::Leap() {
    // Clearing the stored speed makes each jump give one impulse. Multiplying by mass cancels the
    // body's own: speed 5 with mass 2 is an impulse of 10, which adds 5 to the velocity.
    const float speed = std::exchange(leap, 0.0f);
    if (speed != 0 && solid) solid->addImpulse({0, speed * solid->mass, 0});
}

}
