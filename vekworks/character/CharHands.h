#pragma once
#include "vekworks/character/IKLimbController.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

/// What a figure's hands hold, and what they reach for by themselves. Only a figure with bones can do either.
class CharHands {
public:
    FIELD(Engine::Ref<Engine::Transform>, leftHandBone);
    FIELD(Engine::Ref<Engine::Transform>, rightHandBone);

    IKLimbController& HandIKController(Hand hand) { return hand == Hand::Left ? leftHand : rightHand; }
    IKLimbController& LeftHandIKController() { return leftHand; }
    IKLimbController& RightHandIKController() { return rightHand; }
    void ReleaseHeldObjects();

protected:
    /// False for a hand without a bone.
    bool Hold(Engine::SceneObject& held, Hand hand);
    void UpdateHands();
    /// On top of what an animator shows, with the elbows that way.
    void ReachOut(const Engine::SceneObject& figure, MovedBones& bones, Engine::Vector3 elbow);

private:
    IKLimbController leftHand, rightHand;
    Engine::Ref<Engine::SceneObject> heldLeft, heldRight;
};

}
