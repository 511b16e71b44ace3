#pragma once
#include <limits>

#include "engine/bodies/RigidBody.h"
#include "engine/frame/Event.h"

class btTypedConstraint;

namespace Engine {

/// Holds the body on its object and another one as they stand to each other when it is enabled.
class FixedJoint : public Component {
public:
    COMPONENT(FixedJoint)
    FIELD(Ref<RigidBody>, connectedBody);  // none for the room
    FIELD(float, breakForce, std::numeric_limits<float>::infinity());

    Event<> onBreak;  // it is switched off by then

    FixedJoint();
    ~FixedJoint() override;
    void onEnabled() override;
    void onDisabled() override;

private:
    friend class BodyWorld;
    std::unique_ptr<btTypedConstraint> own;
    Ref<RigidBody> first, second;  // as they are joined
};

}
