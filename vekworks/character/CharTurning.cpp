/*
 * Turns the character and sets the direction in which it moves. A look direction is the aim, Turn
 * works out newRotation on the way there, and DoTurn applies it. For sprites that don't physically
 * rotate, the facing is kept in actualRotation instead of the transform, so other code should read
 * it through TransformRotation.
 */
#include "engine/motion/Animator.h"
#include "vekworks/character/Char.h"
#include "vekworks/character/engines/AnimEngine.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Quaternion;
using Engine::Vector3;

// ---- Direction

bool Char::CanPhysicallyRotate() const {
    return turn2DCharactersIn3DSpace || motionControl == MotionControl::Manual ||
           !(animEngine && animEngine->isSpriteBased);
}

Quaternion Char::TransformRotation() const {
    return CanPhysicallyRotate() ? transform().rotation() : actualRotation;
}

void Char::setTransformRotation(Quaternion rotation) {
    actualRotation = rotation;
    if (CanPhysicallyRotate()) transform().setRotation(rotation);
}

void Char::SetLookDirection(Vector3 direction, bool isInstant) {
    const bool isNew = LookAlong(direction);
    if (isInstant) Turn(true);
    // Sent after an instant turn, so that listeners see the character already facing its new way.
    if (isNew) EventManager::Call_OnSetLookDirection(this, lookDirection, isInstant);
}

Quaternion Char::GetTargetRotation() const {
    return lookDirection == Vector3(0) ? TransformRotation() : LookRotation();
}

void Char::SetRotation(Quaternion rotation) {
    // newRotation has to match, or the next DoTurn would turn the character back.
    setTransformRotation(newRotation = rotation);
    SetLookDirection(TransformForward(), true);
}

void Char::SetRotation(float angle) {
    SetRotation(Engine::rotationOf({0, angle, 0}));
}

// ---- Turning

void Char::Turn(bool isInstant) {
    if (lookDirection == Vector3(0)) return;
    const bool isRetro = retroPathfinding && IsMovingAlongPath() && !isTurningBeforeWalking;
    if (isInstant || turnSpeed < 0 || isRetro) {
        turnFloat = 0;
        newRotation = LookRotation();
        // Under manual motion control the rotation is worked out but not applied here.
        if (motionControl != MotionControl::Manual) setTransformRotation(newRotation);
        PrepareSprite();
        object().send("OnSnapRotate");
        return;
    }
    const Engine::Animator* root = GetAnimator();
    // The script does the share that root motion leaves: with a factor of 0.25, it turns at 0.75
    // of turnSpeed.
    const float scriptTurning = root && root->rootMotion ? 1 - rootTurningFactor : 1;
    const bool isLinear = animEngine && animEngine->turningStyle == TurningStyle::Linear;
    const bool isLongWay = retroPathfinding && isTurningBeforeWalking && SceneSettings::IsEngine2D();
    TurnOn(TransformRotation(), turnSpeed * scriptTurning, isLinear, isLongWay);
}

void Char::DoTurn() {
    if (motionControl == MotionControl::Manual || lookDirection == Vector3(0)) return;
    if (TransformRotation() != newRotation) setTransformRotation(newRotation);
}

void Char::StopTurning() {
    // Makes the present facing the aim, so there is nothing left to turn towards.
    SetLookDirection(TransformForward(), true);
    newRotation = TransformRotation();
    StopTankTurning();
    EndTurning();
}

// ---- Turning before walking

bool Char::CanTurnBeforeMoving() const {
    // Applies just to the start of its own path. If the way is found again at intervals, a
    // character already moving doesn't stop to turn, or it would do so at each new path.
    return turnBeforeWalking && IsPathfinding() && targetNode <= 1 && activePath->nodes.size() > 1 &&
           (charState != CharState::Move || KickStarter::settingsManager().pathfindUpdateFrequency <= 0);
}

void Char::TurnBeforeWalking(int node) {
    if (retroPathfinding) EndWalk();
    const int next = std::min(node, int(activePath->nodes.size()) - 1);
    SetLookDirection(activePath->nodes[next] - transform().position(), false);
    // Set before Turn, which reads it and would otherwise snap round at once in retro pathfinding.
    isTurningBeforeWalking = true;
    Turn(false);
}

bool Char::IsTurningBeforeWalking() {
    // Asking also updates the flag: once the turn is over, it stays false until TurnBeforeWalking
    // sets it again.
    isTurningBeforeWalking = isTurningBeforeWalking && IsStillTurning();
    return isTurningBeforeWalking;
}

void Char::FollowPath() {
    if (!IsTurningBeforeWalking())
        charState = CharState::Move;
    else if (charState == CharState::Custom)
        charState = CharState::Idle;
    else if (charState == CharState::Move)
        StartDecelerating();
}

// ---- Direction of movement

void Char::SetMoveDirectionAsForward() {
    isReversing = false;
    const Vector3 forward = TransformForward();
    // In 2D only left or right counts: a forward of (0.6, 0, 0.8) gives (1, 0, 0).
    moveDirection = Engine::unitOf(SceneSettings::IsEngine2D() ? Vector3(forward.x, 0, 0) : forward);
}

void Char::SetMoveDirectionAsBackward() {
    SetMoveDirectionAsForward();
    // Set after the call above, which clears it.
    isReversing = true;
    moveDirection = -moveDirection;
}

}
