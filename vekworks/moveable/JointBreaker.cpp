#include "vekworks/moveable/JointBreaker.h"

#include "vekworks/moveable/Moveable_PickUp.h"

namespace Vek {

void JointBreaker::onEnabled() {
    if (!fixedJoint) fixedJoint = get<Engine::FixedJoint>();
    if (fixedJoint) fixedJoint->onBreak.add(this, &JointBreaker::OnBreak);
}

void JointBreaker::onDisabled() {
    if (fixedJoint) fixedJoint->onBreak.remove(this, &JointBreaker::OnBreak);
}

void JointBreaker::OnBreak() {
    const Engine::RigidBody* held = fixedJoint->connectedBody;
    if (auto* pickUp = held ? held->get<Moveable_PickUp>() : nullptr) pickUp->LetGo();
    Engine::destroy(&object());
}

}
