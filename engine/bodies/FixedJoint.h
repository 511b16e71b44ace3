#pragma once
#include <limits>

#include "engine/bodies/RigidBody.h"
#include "engine/frame/Event.h"

class btTypedConstraint;

namespace Engine {

/// Fixes the body on its object to another one, in the relative position they have when the joint is enabled.
class FixedJoint : public Component {
public:
    COMPONENT(FixedJoint)
    FIELD(Ref<RigidBody>, connectedBody);  // null for the room itself
    FIELD(float, breakForce, std::numeric_limits<float>::infinity());

    Event<> onBreak;  // the joint is already disabled then

    FixedJoint();
    ~FixedJoint() override;
    void onEnabled() override;
    void onDisabled() override;

private:
    friend class BodyWorld;
    std::unique_ptr<btTypedConstraint> own;
    Ref<RigidBody> first, second;  // as currently joined
};

}
