#include "vekworks/character/CharHands.h"

#include "vekworks/character/MovedBones.h"

namespace Vek {

bool CharHands::Hold(Engine::SceneObject& held, Hand hand) {
    Engine::Transform* bone = hand == Hand::Left ? leftHandBone : rightHandBone;
    if (!bone) return false;
    held.setParent(&bone->object());
    held.transform().setLocalPosition({0, 0, 0});
    (hand == Hand::Left ? heldLeft : heldRight) = &held;
    return true;
}

void CharHands::ReleaseHeldObjects() {
    for (auto* held : {&heldLeft, &heldRight}) {
        if (*held) (*held)->setParent(nullptr);
        *held = nullptr;
    }
}

void CharHands::UpdateHands() {
    leftHand.Update();
    rightHand.Update();
}

void CharHands::ReachOut(const Engine::SceneObject& figure, MovedBones& bones, Engine::Vector3 elbow) {
    leftHand.OnAnimatorIK(bones.leftHand);
    rightHand.OnAnimatorIK(bones.rightHand);
    if (leftHandBone) bones.leftHand.reach(*leftHandBone, figure, elbow);
    if (rightHandBone) bones.rightHand.reach(*rightHandBone, figure, elbow);
}

}
