#include "engine/bodies/RigidBody.h"

#include "engine/bodies/BodyWorld.h"
#include "engine/core/ClassOf.h"

namespace Engine {

RigidBody::RigidBody() = default;
RigidBody::~RigidBody() = default;

void RigidBody::onEnabled() {
    BodyWorld::join(*this);
    transform().follow(*this);
}

void RigidBody::onDisabled() {
    transform().unfollow(*this);
    BodyWorld::leave(*this);
}

void RigidBody::addForceAt(Vector3 force, Vector3 point) {
    addForce(force);
    addTorque(glm::cross(point - centreOfMass(), force));
}

void RigidBody::addImpulse(Vector3 impulse) {
    if (!kinematic && !frozen) velocity += impulse / std::max(mass, 0.001f);
}

Vector3 RigidBody::centreOfMass() const {
    if (isActive()) BodyWorld::get();
    return transform().position() + transform().rotation() * centre;
}

}
