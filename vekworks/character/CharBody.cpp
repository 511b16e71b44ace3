// What carries a figure: a body on a flat picture or in space, or in space a capsule that goes exactly as far as it
// can.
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

void Char::FindBody() {
    characterBody = get<Engine::CharacterBody>();
    rigidBody = get<Engine::RigidBody>();
    hasWeight = !rigidBody || rigidBody->useGravity;
    body = get<Engine::Body>();
    if (!body) return;
    const std::string& name = object().name();
    if (SceneSettings::CameraPerspective() != CameraPerspective::TwoD)
        VekDebug::LogWarning("In order to move a sprite-based character (" + name +
                                 ") in 3D, there must not be a Rigidbody2D component on the base.",
                             this);
    if (!antiGlideMode) return;
    VekDebug::LogWarning("The use of character " + name +
                             "'s Rigidbody2D component is disabled as it conflicts with the 'Only move when "
                             "sprite changes feature.",
                         this);
    body->kinematic = true;
    body = nullptr;
}

// ---- Moved in the physics steps

bool Char::IsMovedBySpaceBody() const {
    return rigidBody && useRigidbodyForMovement && !followSortingMap;
}

bool Char::IsMovedByBody() const {
    return (IsMovedBySpaceBody() || (body && useRigidbody2DForMovement)) &&
           motionControl == MotionControl::Automatic && !(activePath && retroPathfinding);
}

void Char::MoveBody() {
    const float seconds = Engine::Time::delta();
    if (seconds <= 0) return;
    const Vector3 place = transform().position(), step = Step(Velocity() * seconds);
    const bool isAtRest = charState == CharState::Idle || charState == CharState::Custom;
    const bool isFrozen = freezeRigidbodyWhenIdle && isAtRest && !isJumping;
    if (IsMovedBySpaceBody()) {
        if (rigidBody->kinematic) {
            rigidBody->moveTo(place + step);
        } else {
            Vector3 change = step / seconds - rigidBody->velocity;
            if (rigidBody->useGravity) change.y = 0;  // it falls by itself
            rigidBody->addForce(change * rigidBody->mass / Engine::Time::physicsStep);
        }
        rigidBody->freezeRotation = true;  // it turns by looking
        if (freezeRigidbodyWhenIdle) rigidBody->frozen = isFrozen;
        if (lookDirection != Vector3(0)) rigidBody->turnTo(newRotation);
        return;
    }
    if (body->kinematic)
        body->moveTo(Vector2(place + step));
    else
        body->push((Vector2(step) / seconds - body->velocity) * body->mass / Engine::Time::physicsStep);
    if (freezeRigidbodyWhenIdle) body->frozen = isFrozen;
}

// ---- Weight

void Char::UpdateWeight() {
    // A path that leads up and down carries it.
    if (rigidBody) rigidBody->useGravity = hasWeight && !ignoreGravity && !(activePath && activePath->affectY);
}

void Char::Go(Vector3 way, float seconds) {
    if (!characterBody) {
        if (way != Vector3(0)) transform().setPosition(transform().position() + way);
        return;
    }
    if (activePath && activePath->affectY) {
        verticalSpeed = 0;  // the path carries it
    } else if (!ignoreGravity) {
        if (IsGrounded())
            verticalSpeed = 0;
        else
            verticalSpeed += Engine::Bodies::gravity.y * simulatedMass * seconds;
        way.y = verticalSpeed != 0 ? verticalSpeed * seconds : -0.001f;
    }
    const float height = transform().position().y;
    characterBody->move(way);
    if (verticalSpeed > 0 && transform().position().y - height < way.y / 2) verticalSpeed = 0;  // a ceiling
}

bool Char::IsGrounded(bool reportError) const {
    if (characterBody && characterBody->isEnabled()) return characterBody->isGrounded() && verticalSpeed <= 0;
    const uint32_t ground = Engine::Layers::mask({groundCheckLayer});
    if (const auto* collider = get<Engine::Collider3D>(); collider && collider->isEnabled()) {
        const Engine::Bounds bounds = collider->bounds();
        const Vector3 centre = bounds.centre();
        const float reach = bounds.size().y / 2 + 0.05f;
        for (const auto& hit :
             Engine::Bodies::allOnRay(centre, {0, -1, 0}, reach, ground, Engine::Bodies::Triggers::Pass))
            if (hit.shape != collider) return !rigidBody || rigidBody->velocity.y < 0.1f;
        return false;
    }
    const auto* shape = get<Engine::TouchShape>();
    if (!shape || !shape->isEnabled()) {
        if (reportError)
            VekDebug::LogWarning("Cannot determine if character '" + object().name() +
                                     "' is grounded - consider adding a Capsule Collider component to them.",
                                 const_cast<Char*>(this));
        return false;
    }
    const auto bounds = shape->bounds();
    const Vector2 below{(bounds.min.x + bounds.max.x) / 2, bounds.min.y - 0.01f};
    for (const auto& hit : Engine::Shapes::allAt(below, ground))
        if (hit.shape != shape) return true;
    return false;
}

// ---- Walls

float Char::FreeWay() const {
    const uint32_t walls = Engine::Layers::mask({wallLayer});
    const Vector3 forward = TransformForward();
    if (SceneSettings::CameraPerspective() != CameraPerspective::TwoD) {
        const auto* collider = get<Engine::Collider3D>();
        Vector3 start = transform().position();
        if (collider) {
            const Engine::Bounds bounds = collider->bounds();
            start = bounds.centre() + forward * (bounds.size().x / 2);
        }
        for (const auto& hit :
             Engine::Bodies::allOnRay(start, forward, wallDistance, walls, Engine::Bodies::Triggers::Pass))
            if (hit.shape != collider) return hit.distance / wallDistance;
        return 1;
    }
    const Vector2 direction =
        SceneSettings::IsEngine2D() ? Vector2(forward.x, forward.z) : Vector2(forward.x, forward.y);
    const auto* shape = get<Engine::TouchShape>();
    const Vector2 start =
        shape ? (shape->bounds().min + shape->bounds().max) * 0.5f : Vector2(transform().position());
    for (const auto& hit : Engine::Shapes::allOnRay(start, direction, wallDistance, walls))
        if (hit.shape != shape) return hit.distance / wallDistance;
    return 1;
}

void Char::UpdateWallReduction() {
    if (doWallReduction) wallReductionFactor = wallReductionLerp.Update(wallReductionFactor, FreeWay(), 10);
}

void Char::NoticeBlockedWay() {
    if (!characterBody && !rigidBody) return;
    const Vector3 place = transform().position();
    const float gone = glm::distance(place, std::exchange(lastPlace, place));
    const float wanted = glm::length(Velocity()) * Engine::Time::delta();
    if (!IsMovingAlongPath() || charState != CharState::Move || gone >= wanted / 10)
        blockedSeconds = 0;
    else if ((blockedSeconds += Engine::Time::delta()) > 1)
        EndPath();
}

}
