/*
 * Turns a character's head towards targets, makes its hands reach and attaches objects to them.
 * Setting or clearing a target changes headFacing and raises an event, and an instant change also
 * snaps headTurn and passes its angles to the animation engine. Timeline targets are set
 * separately and leave headFacing alone. OnAnimatorIK applies head and hands on top of the
 * animated pose.
 */
#include "vekworks/character/Char.h"
#include "vekworks/character/engines/AnimEngine.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/VekDebug.h"

namespace Vek {

using Engine::Vector3;

// ---- Where the head turns

void Char::SnapHeadMovement() {
    headTurn.Snap(*this);
    if (animEngine) animEngine->TurnHead(headTurn.Angles());
}

void Char::SetHeadTurnTarget(Engine::Transform* target, Vector3 targetOffset, bool isInstant,
                             HeadFacing newHeadFacing) {
    // A hotspot can't displace a manual target; the request is dropped before any state changes or
    // event is raised.
    if (newHeadFacing == HeadFacing::Hotspot && headFacing == HeadFacing::Manual) return;
    // SetTarget has to come first: after a true left side, || would skip the call and the target
    // would not be stored. The old headFacing is also needed here, before the next line replaces
    // it.
    const bool isNew = headTurn.SetTarget(target, targetOffset) || headFacing == HeadFacing::None;
    headFacing = newHeadFacing;
    if (isInstant) SnapHeadMovement();
    if (isNew || isInstant) EventManager::Call_OnSetHeadTurnTarget(this, target, targetOffset, isInstant);
}

void Char::ClearHeadTurnTarget(bool isInstant) {
    headFacing = HeadFacing::None;
    if (isInstant) SnapHeadMovement();
    EventManager::Call_OnClearHeadTurnTarget(this, isInstant);
}

void Char::ClearHeadTurnTarget(bool isInstant, HeadFacing onlyFor) {
    if (headFacing == onlyFor) ClearHeadTurnTarget(isInstant);
}

void Char::SetTimelineHeadTurnOverride(Engine::Transform* target, Vector3 targetOffset, float weight) {
    if (!target) return ReleaseTimelineHeadTurnOverride();
    // If this reports false, neither the warning nor the event follows.
    if (!headTurn.SetTimelineTarget(target, targetOffset, weight)) return;
    if (!animEngine || !animEngine->IKEnabled())
        VekDebug::LogWarning(
            "Character " + object().name() +
                " will not be able to respond to the head-turning Timeline track because they do not "
                "have IK head-turning enabled.",
            this);
    EventManager::Call_OnSetHeadTurnTarget(this, target, targetOffset, false);
}

void Char::ReleaseTimelineHeadTurnOverride() {
    if (headTurn.SetTimelineTarget(nullptr, {0, 0, 0}, 0)) EventManager::Call_OnClearHeadTurnTarget(this, false);
}

// ---- On top of what its animator shows

void Char::OnAnimatorIK() {
    if (!animEngine || !animEngine->IKEnabled()) return;
    if (!movedBones) movedBones = &object().add<MovedBones>();
    MovedBones& bones = *movedBones;
    if (ikHeadTurning) headTurn.TurnBones(*this, bones);
    // Elbows point down and half as far backwards: for an upright character facing +z this is (0,
    // -1, -0.5).
    const Vector3 elbow = -transform().up() - TransformForward() * 0.5f;
    leftHand.OnAnimatorIK(bones.leftHand);
    rightHand.OnAnimatorIK(bones.rightHand);
    if (leftHandBone) bones.leftHand.reach(*leftHandBone, object(), elbow);
    if (rightHandBone) bones.rightHand.reach(*rightHandBone, object(), elbow);
}

// ---- What its hands hold

bool Char::HoldObject(Engine::SceneObject* objectToHold, Hand hand) {
    // Null and engine objects are refused silently, whereas a missing bone is logged.
    if (!objectToHold || KickStarter::IsEngine(*objectToHold)) return false;
    Engine::Transform* bone = hand == Hand::Left ? leftHandBone : rightHandBone;
    if (!bone) {
        VekDebug::LogWarning("Character " + object().name() + " cannot hold object " + objectToHold->name() +
                                 " - no hand bone found.",
                             this);
        return false;
    }
    objectToHold->setParent(&bone->object());
    objectToHold->transform().setLocalPosition({0, 0, 0});
    (hand == Hand::Left ? heldLeft : heldRight) = objectToHold;
    return true;
}

void Char::ReleaseHeldObjects() {
    for (auto* held : {&heldLeft, &heldRight}) {
        if (*held) (*held)->setParent(nullptr);
        *held = nullptr;
    }
}

}
