/*
 * Handles grabbing, releasing and trackless movement of a dragged object, and leaves movement
 * along a track to the track methods. Grab records the held point and the body's gravity,
 * ApplyDragForce picks a movement by dragMode, and LetGo restores gravity and starts the list for
 * dropping. Free movement sets the rigid body's velocity if UsesRigidbody is true, otherwise it
 * changes the transform. Without such a body, TurnFree only stores the spin in turning, and
 * _FixedUpdate applies it and lets it fade after release.
 */
#include "vekworks/moveable/Moveable_Drag.h"

#include "engine/bodies/RigidBody.h"
#include "engine/frame/Time.h"
#include "engine/picture/Camera.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/SetParametersBase.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsLayer.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/Serializer.h"

namespace Vek {

using Engine::Quaternion;
using Engine::Vector2;
using Engine::Vector3;

bool Moveable_Drag::UsesRigidbody() const {
    const Engine::RigidBody* body = moveWithRigidbody ? Rigidbody() : nullptr;
    // A kinematic body counts as none here, because it isn't driven by the velocities that
    // MoveFree and TurnFree would set.
    return body && !body->kinematic;
}

float Moveable_Drag::Mass() const {
    // The lower limit keeps the mass above zero, even if simulatedMass is 0.
    return std::max(UsesRigidbody() ? Rigidbody()->mass : simulatedMass, 0.001f);
}

// ---- Holding

void Moveable_Drag::Grab(Vector3 grabPosition) {
    const bool wasHeld = IsHeld();
    DragBase::Grab(grabPosition);
    // A repeated grab must stop here. Gravity may already be off, so reading it again would store
    // false in hadGravity and LetGo would never turn it back on.
    if (wasHeld) return;
    Engine::RigidBody* body = Rigidbody();
    if (body) body->velocity = body->angularVelocity = Vector3(0);
    const bool isOnTrack = dragMode == DragMode::LockToTrack && track;
    const Vector3 hold = isOnTrack ? track->GrabPoint(grabPosition) : grabPosition;
    // Undoing the rotation makes the offset local, so the held point follows the object as it
    // moves and turns. Scale isn't removed.
    grabPositionRelative = glm::inverse(transform().rotation()) * (hold - transform().position());
    StopAutoMove(false);
    isMoveTold = false;
    pointerAlong = trackValue + float(revolutions);
    // On a track, gravity stays untouched and isMoveTold stays false, so the list for moving
    // doesn't run yet.
    if (isOnTrack) return;
    if (body) {
        hadGravity = body->useGravity;
        if (noGravityWhenHeld) body->useGravity = false;
    }
    isMoveTold = true;
    RunInteraction(interactionOnMove, actionListAssetOnMove, moveParameterID);
}

void Moveable_Drag::LetGo(bool ignoreInteractions) {
    if (!IsHeld()) return;
    DragBase::LetGo(ignoreInteractions);
    canCallSnapEvents = true;
    const bool isOnTrack = dragMode == DragMode::LockToTrack && track;
    // Gravity is restored only off a track, to match Grab, which doesn't store it on one.
    if (Engine::RigidBody* body = isOnTrack ? nullptr : Rigidbody()) {
        body->useGravity = hadGravity;
        // The object stays in place after being turned, but its angular velocity is kept, so it
        // can spin on.
        if (dragMode == DragMode::RotateOnly) body->velocity = Vector3(0);
    }
    if (!ignoreInteractions) startRoutine(TellDrop());
    if (isOnTrack && track) track->OnLetGo(*this);
}

void Moveable_Drag::ApplyDragForce(Vector3 force, Vector2 mousePosition, float distance) {
    switch (dragMode) {
        case DragMode::LockToTrack:
            return DragOnTrack(force, mousePosition);
        case DragMode::RotateOnly:
            return TurnFree(force);
        case DragMode::MoveAlongPlane:
            return MoveFree(mousePosition, distance);
    }
}

void Moveable_Drag::_FixedUpdate() {
    DragBase::_FixedUpdate();
    if (dragMode == DragMode::LockToTrack) {
        if (track) UpdateOnTrack();
    } else if (dragMode == DragMode::RotateOnly && !UsesRigidbody()) {
        // With a damping of 10 and a step of 0.02 s, a fifth of the spin is lost per step. The
        // limit of 1 stops large values from reversing it.
        const float part = std::min(toruqeDamping * Engine::Time::physicsStep, 1.0f);
        if (!IsHeld()) turning -= turning * part;
        const float speed = glm::length(turning);
        // Besides ending very slow spins, this prevents a division by zero when the axis is
        // normalised below.
        if (speed < 0.1f) return;
        const Quaternion turn = glm::angleAxis(glm::radians(speed * Engine::Time::physicsStep), turning / speed);
        // Multiplying from the left turns it around world axes. Normalising stops rounding errors
        // from building up over many steps.
        transform().setRotation(glm::normalize(turn * transform().rotation()));
    }
}

void Moveable_Drag::DrawGrabIcon() {
    const bool isOnTrack = dragMode == DragMode::LockToTrack && track;
    if (IsHeld() && showIcon) DrawIconAt(isOnTrack ? GrabbedPointAt(trackValue) : GetGrabPosition());
}

// ---- Movement without a track

/// Keeps the grabbed point under the pointer.
void Moveable_Drag::MoveFree(Vector2 mousePosition, float distance) {
    const Engine::Camera* camera = KickStarter::CameraMain();
    if (!camera) return;
    const Vector3 held = GetGrabPosition();
    Vector3 goal = camera->screenToWorld({mousePosition, distance});
    if (alignMovement == AlignDragMovement::AlignToPlane && plane) {
        const Engine::Camera::Ray ray = camera->screenRay(mousePosition);
        const Vector3 upwards = plane->up();
        const float steepness = glm::dot(ray.direction, upwards);
        // Intersects the pointer's ray with the plane through the held point. If that point is 2
        // below the camera and the steepness is -0.5, the length is -2 / -0.5 = 4. A ray almost
        // parallel to the plane gives -1, and then, as with a plane behind the camera, the object
        // stays where it is.
        const float length = std::abs(steepness) > 0.01f ? glm::dot(held - ray.origin, upwards) / steepness : -1;
        goal = length > 0 ? ray.origin + ray.direction * length : held;
    }
    // The speed that reaches the goal in one physics step: 0.1 away with a step of 0.02 s gives 5
    // per second. The limit makes the object lag behind a fast pointer instead of jumping.
    Vector3 speed = (goal - held) / Engine::Time::physicsStep;
    if (const float length = glm::length(speed); length > MaxSpeed()) speed *= MaxSpeed() / length;
    if (UsesRigidbody())
        Rigidbody()->velocity = speed;
    else
        transform().setPosition(transform().position() + speed * Engine::Time::physicsStep);
}

/// Turns the side that faces the camera with the pointer.
void Moveable_Drag::TurnFree(Vector3 force) {
    const Engine::Camera* camera = KickStarter::CameraMain();
    if (!camera) return;
    // The cross product gives an axis at right angles to both the drag and the view, so the near
    // side follows the pointer.
    const Vector3 wanted = glm::cross(force, camera->transform().forward()) * speedFactor * rotationFactor;
    turning += (wanted - turning) * std::min(toruqeDamping * Engine::Time::physicsStep, 1.0f);
    if (!UsesRigidbody()) return;
    // Collisions could push the body away while it is being turned, so its movement is cancelled
    // each time.
    Rigidbody()->velocity = Vector3(0);
    Rigidbody()->angularVelocity = turning;
}

// ---- Interactions

/// If a pause or a cutscene makes the player drop the object, the list runs when gameplay resumes.
Engine::Routine Moveable_Drag::TellDrop() {
    while (!KickStarter::stateHandler().IsInGameplay()) co_await Engine::nextFrame();
    RunInteraction(interactionOnDrop, actionListAssetOnDrop, dropParameterID);
}

void Moveable_Drag::RunInteraction(ActionList* list, ActionListAsset* asset, int parameterID) {
    if (!isOnLayer(object(), &SettingsManager::hotspotLayer)) return;
    const auto assign = [&](ActionParameter* parameter) {
        if (!parameter) return;
        // Without a constant ID the parameter keeps its value, but the list still runs.
        const int constantID = Serializer::GetConstantID(&object(), false);
        if (!constantID)
            VekDebug::LogWarning("Cannot set the value of parameter " + std::to_string(parameter->ID) + " ('" +
                                     parameter->label + "') as " + object().name() +
                                     " has no Constant ID component.",
                                 this);
        else if (SetParametersBase::AssignObject(parameter, &object()))
            parameter->SetValue(&object(), constantID);
    };
    if (actionListSource == ActionListSource::InScene) {
        if (!list) return;
        if (parameterID >= 0) assign(list->GetParameter(parameterID));
        list->Interact();
    } else if (asset && asset->GetRuntimeInstances().empty()) {
        if (parameterID >= 0) assign(asset->GetParameter(parameterID));
        AdvGame::RunActionListAsset(asset);
    }
}

}
