/*
 * Carries an object by an invisible hand, a kinematic body that a breakable joint connects to the
 * object. Grab creates the hand, ApplyDragForce moves it towards the pointer, and LetGo removes it
 * and may throw the object with the hand's recent speed.
 */
#include "vekworks/moveable/Moveable_PickUp.h"

#include "engine/bodies/RigidBody.h"
#include "engine/frame/Time.h"
#include "engine/picture/Camera.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/moveable/JointBreaker.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

void Moveable_PickUp::Grab(Vector3 grabPosition) {
    const bool wasHeld = IsHeld();
    DragBase::Grab(grabPosition);
    Engine::RigidBody* body = Rigidbody();
    // The hand is made once per hold, and only if there is a body to join to it.
    if (wasHeld || !IsHeld() || !body) return;
    hand = &Engine::SceneObject::make(object().name() + "_Hand");
    hand->transform().setPosition(grabPosition);
    hand->add<Engine::RigidBody>().kinematic = true;
    auto& joint = hand->add<Engine::FixedJoint>();
    joint.connectedBody = body;
    joint.breakForce = breakForce;
    hand->add<JointBreaker>();
    swing = Vector3(0);
}

void Moveable_PickUp::ApplyDragForce(Vector3 /*force*/, Vector2 mousePosition, float distance) {
    const Engine::Camera* camera = KickStarter::CameraMain();
    if (!camera || !hand) return;
    const Vector3 from = hand->transform().position();
    Vector3 way = camera->screenToWorld({mousePosition, distance}) - from;
    const float longest = MaxSpeed() * Engine::Time::physicsStep;
    if (const float length = glm::length(way); length > longest) way *= longest / length;
    hand->get<Engine::RigidBody>()->moveTo(from + way);
    // Blending in a fifth of the current speed smooths out jerks: at a steady 10, swing goes from
    // 0 to 2, then 3.6.
    swing = Engine::lerp(swing, way / Engine::Time::physicsStep, 0.2f);
}

void Moveable_PickUp::LetGo(bool ignoreInteractions) {
    if (!IsHeld()) return;
    DragBase::LetGo(ignoreInteractions);
    if (!hand) return;
    hand->setActive(false);  // disables the joint immediately
    Engine::destroy(hand);
    hand = nullptr;
    if (glm::length(swing) < throwSpeed) return;
    // The joint is already disabled here, so it can't hold back the throw.
    if (Engine::RigidBody* body = Rigidbody()) body->velocity = swing;
    EventManager::Call_OnPickUpThrow(this);
}

}
