/*
 * Attaches objects to the hand bones and makes the hands reach for things. Hold records what it
 * attached so that ReleaseHeldObjects can let go of it later, while ReachOut passes each hand's
 * controller its entry in MovedBones before applying the reach.
 */
#include "vekworks/character/CharHands.h"

#include "vekworks/character/MovedBones.h"

namespace Vek {

bool CharHands::Hold(Engine::SceneObject& taken, Hand hand) {
    Engine::Transform* bone = hand == Hand::Left ? leftHandBone : rightHandBone;
    if (!bone) return false;
    taken.setParent(&bone->object());
    taken.transform().setLocalPosition({0, 0, 0});
    held.push_back(&taken);
    return true;
}

void CharHands::ReleaseHeldObjects() {
    const auto isIn = [](const Engine::SceneObject& thing, const Engine::Transform* bone) {
        return bone && thing.parent() == &bone->object();
    };
    // Only objects still parented to a hand bone are detached, so one that has since been given
    // another parent keeps it.
    for (Engine::SceneObject* thing : std::exchange(held, {}))
        if (thing && (isIn(*thing, leftHandBone) || isIn(*thing, rightHandBone))) thing->setParent(nullptr);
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
