// The directions of a GameCameraThirdPerson that don't depend on following its target.
#include "vekworks/camera/GameCameraThirdPerson.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/VekDebug.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

// ---- Look-at override

void GameCameraThirdPerson::SetLookAtOverride(Engine::Transform* newLookAt, float transitionTime) {
    if (!newLookAt) return VekDebug::LogWarning("No LookAt transform set!", this);
    // Repeating the same object changes nothing, unless the camera is already looking away from
    // it: then the look begins anew.
    if (newLookAt == lookAt.Object() && !lookAt.IsEnding()) return;
    // Begin sets the influence back to 0, at which LookAtOverrideAngles shows the goals alone.
    // They must first take the present direction, or the view would jump back to where it was
    // before the old look.
    if (lookAt.Object()) KeepAngles();
    lookAt.Begin(newLookAt, transitionTime);
    if (transitionTime <= 0) EndLookAtChange();
}

void GameCameraThirdPerson::ClearLookAtOverride(float transitionTime) {
    if (!lookAt.Object()) return;
    KeepAngles();
    lookAt.End(transitionTime);
    if (transitionTime <= 0) EndLookAtChange();
}

void GameCameraThirdPerson::EndLookAtChange() {
    lookAt.Complete(lookAtCurve);
    if (lookAt.Object()) return LookAtOverrideAngles();  // so that a following change continues from there
    UpdateRotation();
}

/// Continues from the current direction.
void GameCameraThirdPerson::KeepAngles() {
    spinAngle.goal = spinAngle.now;
    pitchAngle.goal = pitchAngle.now;
}

/// When it looks away again, it goes on from there.
void GameCameraThirdPerson::LookAtOverrideAngles() {
    const Vector3 way = lookAt.Object()->position() - FocalPosition();
    // While a look ends the share is 0, so the angles rest on the goals that KeepAngles stored.
    const float spin = GetSpinAngle(way, glm::cross(up, way)), share = lookAt.IsEnding() ? 0 : lookAt.Influence();
    // NearestTurn takes the short way round: without spin limits, a goal of 350 and a spin of 10
    // give 370, so a share of 0.5 shows 360 and not 180.
    spinAngle.now = Engine::lerp(spinAngle.goal, NearestTurn(spin, spinAngle.goal), share);
    pitchAngle.now = Engine::lerp(pitchAngle.goal, GetPitchAngle(-way), share);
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
            // SnapToRotation sets just the angles, so this case still needs SnapAngle below. The
            // cases that return have it called for them.
            break;
        case InitialDirection::None:
            break;
    }
    SnapAngle();
}

void GameCameraThirdPerson::SnapAngle() {
    autoMoveSpeed = 0;
    spinAngle.Set(spinAngle.goal);
    pitchAngle.Set(pitchAngle.goal);
    // Comes after the pitch is set and before the distance, because normalDistance depends on the
    // pitch.
    UpdatePitchInfluence(true);
    distance.Set(normalDistance * zoomAmount);
    retreat.now = heightChangeInfluence = 0;
    smoothVelocity = {0, 0, 0};
    smoothVelocityLerp.Reset();
    lastTargetPoint = TargetPoint();
}

void GameCameraThirdPerson::SnapToRotation(float spin, float pitch, bool spinIsRelativeToTarget) {
    // An override still active could pull the new angles back towards its object.
    ClearLookAtOverride(0);
    if (spinIsRelativeToTarget) spin += SpinOfTarget();
    spin = WithinSpinLimits(spin);
    ClampAngles(pitch, spin);
    spinAngle.Set(spin);
    pitchAngle.Set(pitch);
    autoMoveSpeed = 0;
}

void GameCameraThirdPerson::SnapToDirection(Vector3 forward, Vector3 right) {
    SnapToRotation(GetSpinAngle(forward, right), GetPitchAngle(-forward), false);
    SnapAngle();
}

void GameCameraThirdPerson::SnapToCurrentCamera(bool fromRelativePosition) {
    const MainCamera* main = KickStarter::mainCamera();
    if (!main) return SnapAngle();
    // Points from the main camera to the orbited point, so the direction comes from where that
    // camera stands and not from where it looks.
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
    // Only the current value gets shorter. With a goal of 2 and a newDistance of 0.5, the camera
    // starts close and then moves out to 2.
    if (newDistance > 0 && newDistance < distance.now) distance.now = newDistance;
}

void GameCameraThirdPerson::SnapToOwnCameraAngle() {
    // Read before SnapToRotation, which may turn the camera when it ends an override.
    const Vector2 angles = GenerateTargetAngles(CameraTransform());
    SnapToRotation(angles.x, angles.y, false);
    SnapAngle();
}

}
