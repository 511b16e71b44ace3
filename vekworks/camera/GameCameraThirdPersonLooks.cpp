// The directions of a GameCameraThirdPerson that don't depend on following its target.
#include "engine/frame/Time.h"
#include "vekworks/camera/GameCameraThirdPerson.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/VekDebug.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

// ---- Look-at override

void GameCameraThirdPerson::SetLookAtOverride(Engine::Transform* newLookAt, float transitionTime) {
    if (!newLookAt) return VekDebug::LogWarning("No LookAt transform set!", this);
    if (newLookAt == lookAtOverride && lookAtTransitionTime >= 0) return;
    if (lookAtOverride) KeepAngles();
    lookAtOverride = newLookAt;
    lookAtInfluence = 0;
    lookAtTransitionTime = lookAtTransitionTotalTime = std::max(transitionTime, 0.0f);
    if (transitionTime <= 0) EndLookAtChange();
}

void GameCameraThirdPerson::ClearLookAtOverride(float transitionTime) {
    if (!lookAtOverride) return;
    KeepAngles();
    if (transitionTime > 0) {
        lookAtTransitionTime = lookAtTransitionTotalTime = -transitionTime;
        return;
    }
    lookAtOverride = nullptr;
    lookAtInfluence = lookAtTransitionTime = lookAtTransitionTotalTime = 0;
    UpdateRotation();
}

void GameCameraThirdPerson::EndLookAtChange() {
    if (lookAtTransitionTime < 0) return ClearLookAtOverride(0);
    lookAtTransitionTime = lookAtTransitionTotalTime = 0;
    if (!lookAtOverride) return;
    lookAtInfluence = lookAtCurve.at(1);
    LookAtOverrideAngles();  // so that a following change continues from there
}

/// Continues from the current direction.
void GameCameraThirdPerson::KeepAngles() {
    targetSpinAngle = actualSpinAngle;
    targetPitchAngle = actualPitchAngle;
}

float GameCameraThirdPerson::OverrideInfluence() {
    if (!lookAtOverride) lookAtTransitionTime = 0;  // the object may have been destroyed
    float progress = lookAtOverride ? 1 : 0;
    const float time = Engine::Time::delta(), total = lookAtTransitionTotalTime;
    if (lookAtTransitionTime > 0) {
        lookAtTransitionTime = std::max(lookAtTransitionTime - time, 0.0f);
        progress = 1 - lookAtTransitionTime / total;
    } else if (lookAtTransitionTime < 0) {
        lookAtTransitionTime = std::min(lookAtTransitionTime + time, 0.0f);
        progress = lookAtTransitionTime / total;
        if (lookAtTransitionTime == 0) lookAtOverride = nullptr;
    }
    if (lookAtTransitionTime == 0) lookAtTransitionTotalTime = 0;
    return lookAtCurve.at(progress);
}

void GameCameraThirdPerson::LookAtOverrideAngles() {
    const Vector3 way = lookAtOverride->position() - FocalPosition();
    const float spin = GetSpinAngle(way, glm::cross(up, way));
    actualSpinAngle = Engine::lerp(targetSpinAngle, NearestTurn(spin, targetSpinAngle), lookAtInfluence);
    actualPitchAngle = Engine::lerp(targetPitchAngle, GetPitchAngle(-way), lookAtInfluence);
}

// ---- Instant changes

void GameCameraThirdPerson::SetInitialDirection() {
    switch (initialDirection) {
        case InitialDirection::BehindTarget:
            return SnapBehindTarget();
        case InitialDirection::PreviousCameraSpin:
            return SnapToCurrentCameraSpin(0);
        case InitialDirection::PreviousCameraDirection:
            return SnapToCurrentCamera(false);
        case InitialDirection::PreviousCameraRelativePosition:
            return SnapToCurrentCamera(true);
        case InitialDirection::SetAngles:
            SnapToRotation(intialDirectionAngles.x, intialDirectionAngles.y, false);
            break;
        case InitialDirection::None:
            break;
    }
    SnapAngle();
}

void GameCameraThirdPerson::SnapAngle() {
    autoMoveSpeed = 0;
    actualSpinAngle = targetSpinAngle;
    actualPitchAngle = targetPitchAngle;
    spinLerp.Reset();
    pitchLerp.Reset();
    UpdatePitchInfluence(true);
    actualDistance = normalDistance * zoomAmount;
    distanceLerp.Reset();
    distanceInfluence = heightChangeInfluence = 0;
    targetVelocity = {0, 0, 0};
    targetVelocityLerp.Reset();
    lastTargetPoint = TargetPoint();
}

void GameCameraThirdPerson::SnapToRotation(float spin, float pitch, bool spinIsRelativeToTarget) {
    ClearLookAtOverride(0);
    if (spinIsRelativeToTarget) spin += SpinOfTarget();
    spin = WithinSpinLimits(spin);
    ClampAngles(pitch, spin);
    actualSpinAngle = targetSpinAngle = spin;
    actualPitchAngle = targetPitchAngle = pitch;
    autoMoveSpeed = 0;
}

void GameCameraThirdPerson::SnapToDirection(Vector3 forward, Vector3 right) {
    SnapToRotation(GetSpinAngle(forward, right), GetPitchAngle(-forward), false);
    SnapAngle();
}

void GameCameraThirdPerson::SnapToCurrentCamera(bool fromRelativePosition) {
    const MainCamera* main = KickStarter::mainCamera();
    if (!main) return SnapAngle();
    const Vector3 way = FocalPosition() - main->transform().position();
    if (fromRelativePosition)
        SnapToDirection(way, glm::cross(up, way));
    else
        SnapToDirection(main->transform().forward(), main->transform().right());
}

void GameCameraThirdPerson::SnapToCurrentCameraSpin(float pitch) {
    if (const MainCamera* main = KickStarter::mainCamera())
        SnapToRotation(GetSpinAngle(main->transform().forward(), main->transform().right()), pitch, false);
    SnapAngle();
}

void GameCameraThirdPerson::SnapBehindTarget(float newDistance) {
    const Vector3 forward = TargetForward();
    SnapToRotation(GetSpinAngle(forward, glm::cross(up, forward)), 0, false);
    SnapAngle();
    if (newDistance > 0 && newDistance < actualDistance) actualDistance = newDistance;
}

void GameCameraThirdPerson::SnapToOwnCameraAngle() {
    const Vector2 angles = GenerateTargetAngles(CameraTransform());
    SnapToRotation(angles.x, angles.y, false);
    SnapAngle();
}

}
