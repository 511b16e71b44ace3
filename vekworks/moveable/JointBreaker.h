#pragma once
#include "engine/bodies/FixedJoint.h"

namespace Vek {

/// Releases the held object when the joint on this component's object breaks. It is destroyed with its object.
class JointBreaker : public Engine::Component {
public:
    COMPONENT(JointBreaker)
    FIELD(Engine::Ref<Engine::FixedJoint>, fixedJoint);

    void onEnabled() override;

private:
    void OnBreak();
};

}
