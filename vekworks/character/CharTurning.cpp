#include <numbers>

#include "engine/frame/Time.h"
#include "engine/motion/Animator.h"
#include "vekworks/character/Char.h"
#include "vekworks/character/engines/AnimEngine.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Quaternion;
using Engine::Vector3;

namespace {

constexpr float pi = std::numbers::pi_v<float>;

Vector3 unitOf(Vector3 direction) {
    const float length = glm::length(direction);
    return length < 1e-5f ? Vector3(0) : direction / length;
}

float angleOf(Vector3 direction) {
    return std::atan2(direction.x, direction.z);
}

Quaternion rotationTo(float angle) {
    return Engine::rotationOf({0, glm::degrees(angle), 0});
}

}

// ---- Where it looks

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

Vector3 Char::AsLook(Vector3 direction) {
    const Vector3 look{direction.x, 0, SceneSettings::IsEngine2D() ? 0 : direction.z};
    return glm::length(look) < 1e-5f ? Vector3(0) : look;
}

void Char::SetLookDirection(Vector3 direction, bool isInstant) {
    const Vector3 wanted = AsLook(direction);
    const Vector3 change = unitOf(wanted) - unitOf(lookDirection);
    lookDirection = wanted;
    if (isInstant) Turn(true);
    if (glm::dot(change, change) < 1e-10f) return;
    EventManager::Call_OnSetLookDirection(this, lookDirection, isInstant);
}

Quaternion Char::GetTargetRotation() const {
    return lookDirection == Vector3(0) ? TransformRotation() : rotationTo(angleOf(lookDirection));
}

void Char::SetRotation(Quaternion rotation) {
    setTransformRotation(newRotation = rotation);
    SetLookDirection(TransformForward(), true);
}

void Char::SetRotation(float angle) {
    SetRotation(rotationTo(glm::radians(angle)));
}

bool Char::IsTurning(float maxAngleThreshold) const {
    if (lookDirection == Vector3(0)) return false;
    const float cosine = glm::dot(unitOf(lookDirection), TransformForward());
    return std::acos(std::clamp(cosine, -1.0f, 1.0f)) > glm::radians(maxAngleThreshold);
}

// ---- Turning there

void Char::Turn(bool isInstant) {
    if (lookDirection == Vector3(0)) return;
    const bool isRetro = retroPathfinding && IsMovingAlongPath() && !isTurningBeforeWalking;
    if (isInstant || turnSpeed < 0 || isRetro) {
        turnFloat = 0;
        newRotation = GetTargetRotation();
        if (motionControl != MotionControl::Manual) setTransformRotation(newRotation);
        if (spriteChild) PrepareSpriteChild();
        object().send("OnSnapRotate");
        return;
    }

    const float target = angleOf(lookDirection), present = angleOf(TransformForward());
    float difference = target - present;
    if (std::abs(difference) < 1e-4f) {
        turnFloat = turnFloatLerp.Update(turnFloat, 0, turnSpeed);
        newRotation = TransformRotation();
        return;
    }
    if (difference <= -pi) difference += 2 * pi;
    if (difference > pi) difference -= 2 * pi;
    if (retroPathfinding && isTurningBeforeWalking && SceneSettings::IsEngine2D() &&
        std::abs(difference) > pi / 2 && target * present < 0)
        difference += present >= 0 ? 2 * pi : -2 * pi;
    turnFloat = turnFloatLerp.Update(turnFloat, std::clamp(difference / 2, -1.0f, 1.0f) * turnSpeed, turnSpeed);
    const bool isLinear = animEngine && animEngine->turningStyle == TurningStyle::Linear;
    const Engine::Animator* root = GetAnimator();
    const float scriptTurning = root && root->rootMotion ? 1 - rootTurningFactor : 1;
    newRotation = rotationTo(turnedAngle.Update(present, difference, turnSpeed * scriptTurning, isLinear));
}

void Char::DoTurn() {
    if (motionControl == MotionControl::Manual || lookDirection == Vector3(0)) return;
    if (TransformRotation() != newRotation) setTransformRotation(newRotation);
}

void Char::StopTurning() {
    SetLookDirection(TransformForward(), true);
    newRotation = TransformRotation();
    StopTankTurning();
    turnedAngle.Reset();
}

// ---- Before it walks

bool Char::CanTurnBeforeMoving() const {
    return turnBeforeWalking && IsPathfinding() && targetNode <= 1 && activePath->nodes.size() > 1 &&
           (charState != CharState::Move || KickStarter::settingsManager().pathfindUpdateFrequency <= 0);
}

void Char::TurnBeforeWalking() {
    if (retroPathfinding && (charState == CharState::Move || charState == CharState::Decelerate))
        charState = CharState::Idle;
    const int next = std::min(1, int(activePath->nodes.size()) - 1);
    SetLookDirection(activePath->nodes[next] - transform().position(), false);
    isTurningBeforeWalking = true;
    Turn(false);
}

bool Char::IsTurningBeforeWalking() {
    if (isTurningBeforeWalking && (!IsTurning() || turnSpeed == 0)) isTurningBeforeWalking = false;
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

// ---- Where it goes

void Char::SetMoveDirection(Vector3 direction, bool useSmoothing) {
    const Vector3 wanted = unitOf(direction);
    if (wanted == Vector3(0)) return;
    moveDirection =
        useSmoothing ? Engine::lerp(moveDirection, wanted, std::min(Engine::Time::delta() * 12, 1.0f)) : wanted;
}

void Char::SetMoveDirectionAsForward() {
    isReversing = false;
    const Vector3 forward = TransformForward();
    moveDirection = unitOf(SceneSettings::IsEngine2D() ? Vector3(forward.x, 0, 0) : forward);
}

void Char::SetMoveDirectionAsBackward() {
    SetMoveDirectionAsForward();
    isReversing = true;
    moveDirection = -moveDirection;
}

}
