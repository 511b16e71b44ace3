#include "engine/bodies/FixedJoint.h"

#include "engine/bodies/BodyWorld.h"
#include "engine/core/ClassOf.h"

namespace Engine {

FixedJoint::FixedJoint() = default;
FixedJoint::~FixedJoint() = default;

void FixedJoint::onEnabled() {
    BodyWorld::join(*this);
}

void FixedJoint::onDisabled() {
    BodyWorld::leave(*this);
}

}
