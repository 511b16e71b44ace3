#pragma once
#include <vector>

#include "vekworks/character/IKLimbController.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

class MovedBones;

/// What a character holds in its hands, and what they reach for (inverse kinematics). Both need hand bones.
class CharHands {
public:
    FIELD(Engine::Ref<Engine::Transform>, leftHandBone);
    FIELD(Engine::Ref<Engine::Transform>, rightHandBone);

    IKLimbController& HandIKController(Hand hand) { return hand == Hand::Left ? leftHand : rightHand; }
    IKLimbController& LeftHandIKController() { return leftHand; }
    IKLimbController& RightHandIKController() { return rightHand; }
    void ReleaseHeldObjects();

protected:
    /// False if the hand has no bone.
    bool Hold(Engine::SceneObject& taken, Hand hand);
    void UpdateHands();
    /// Adds the reach on top of the animation, with the elbows pointing that way.
    void ReachOut(const Engine::SceneObject& figure, MovedBones& bones, Engine::Vector3 elbow);

private:
    IKLimbController leftHand, rightHand;
    std::vector<Engine::Ref<Engine::SceneObject>> held;
};

}
