#pragma once
#include "engine/bodies/FixedJoint.h"

namespace Vek {

/// Lets go of what hangs on the joint beside it when that breaks, and goes with its object.
class JointBreaker : public Engine::Component {
public:
    COMPONENT(JointBreaker)
    FIELD(Engine::Ref<Engine::FixedJoint>, fixedJoint);

    void onEnabled() override;

private:
    void OnBreak();
};

}
