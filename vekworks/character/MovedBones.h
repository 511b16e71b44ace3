#pragma once
#include "engine/motion/LimbGoal.h"
#include "engine/scene/Component.h"

namespace Vek {

/// The bones that are moved on top of a character's animation.
class MovedBones : public Engine::Component {
public:
    COMPONENT(MovedBones)
    static constexpr int order = -10001;  // just before the animators, which expect the bones as they left them

    Engine::LimbGoal leftHand, rightHand;
    Engine::TurnedBone upperBody, neck, eyes;

    void onAfterFrame() override;
};

}
