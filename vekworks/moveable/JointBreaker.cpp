/*
 * When the joint breaks, makes a picked-up object on its other end let go, then destroys the
 * object that this component is on.
 */
#include "vekworks/moveable/JointBreaker.h"

#include "vekworks/moveable/Moveable_PickUp.h"

namespace Vek {

void JointBreaker::onEnabled() {
    if (!fixedJoint) fixedJoint = get<Engine::FixedJoint>();
    if (fixedJoint) hear(fixedJoint->onBreak, &JointBreaker::OnBreak);
}

void JointBreaker::OnBreak() {
    const Engine::RigidBody* held = fixedJoint->connectedBody;
    if (auto* pickUp = held ? held->get<Moveable_PickUp>() : nullptr) pickUp->LetGo();
    Engine::destroy(&object());
}

}
