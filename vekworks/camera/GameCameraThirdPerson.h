#pragma once
#include "engine/motion/Curve.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/core/LerpUtils.h"

namespace Engine {
class Renderer;
}

namespace Vek {

class Player;
class PlayerStart;

ENUMERATION(InitialDirection, BehindTarget, PreviousCameraSpin, PreviousCameraDirection,
            PreviousCameraRelativePosition, SetAngles, None)
ENUMERATION(ZoomMethod, None, AxisControlsDistance, ButtonControlsFOV)

/// Circles its target, as the player turns it, and comes nearer where a wall is in its way:
///
///     {"name": "Orbit", "components": [{"class": "Camera"},
///         {"class": "GameCameraThirdPerson", "isDragControlled": true, "midRegion": {"distance": 4}}]}
///
/// Its spin is an angle around the vertical axis, 0 to look along z and 90 along x; its pitch how far it looks
/// down. Both are in degrees. A speed or acceleration is one of LerpUtils: at 2 it takes a second.
class GameCameraThirdPerson : public _Camera {
public:
    COMPONENT(GameCameraThirdPerson)
    static constexpr int order = -950;  // once everything has moved, before the main camera takes its view

    // ---- Input: two axes, or dragging
    FIELD(std::string, spinAxis, "CursorHorizontal");
    FIELD(std::string, pitchAxis, "CursorVertical");
    FIELD(bool, requireLockedCursor);
    FIELD(bool, allowCutsceneControl);
    FIELD(bool, allowConversationControl);
    FIELD(Engine::Vector2, inputInfluence, 3, 3);
    FIELD(Engine::Vector2, maxInput, 3, 3);
    FIELD(Engine::Vector2, inputSmoothing, 0.3f, 0.3f);

    // ---- How it looks at first
    FIELD(InitialDirection, initialDirection, InitialDirection::BehindTarget);
    FIELD(Engine::Vector2, intialDirectionAngles, 0, 0);  // spin and pitch
    FIELD(bool, initialOnSwitch);                         // and whenever the main camera turns to it

    // ---- Where it is at its highest, in the middle and at its lowest pitch
    struct RegionInfluence {
        FIELD(float, heightOffset, 1.5f);  // of what it circles, above the target
        FIELD(float, distance, 2);

        float HeightOffset() const { return heightOffset; }
        float Distance() const { return distance; }
    };
    FIELD(RegionInfluence, topRegion);
    FIELD(RegionInfluence, midRegion);
    FIELD(RegionInfluence, bottomRegion);
    FIELD(Engine::Curve, heightOffsetCurve, {-1, -1, 1, 1}, {1, 1, 1, 1});  // from the lowest to the highest

    FIELD(float, heightOffset);
    FIELD(float, horizontalOffset);       // of the engine's camera, which lies below it then
    FIELD(float, fastDistanceFactor, 2);  // farther away while the target is fast; 0 for no difference
    FIELD(float, distanceAcceleration, 5);
    FIELD(float, distanceInfluenceAcceleration, 10);
    FIELD(bool, focalPointIsTarget, true);

    // ---- The target's motion turns it too, some time after the player has last done so
    FIELD(bool, targetMovementInfluencesSpin, true);
    FIELD(float, targetSpinAcceleration, 2);
    FIELD(float, targetSpinInfluence, 1);
    FIELD(float, targetSpinDelay, 2);  // seconds
    FIELD(bool, targetMovementInfluencesPitch, true);
    FIELD(float, targetPitchInfluence, 1);
    FIELD(float, targetPitchRestAngle);
    FIELD(float, heightChangeInfluenceLimit, 10);  // degrees that it looks up or down a slope

    // ---- Its angles
    FIELD(float, pitchAcceleration, 8);  // 0 for at once
    FIELD(float, minPitch, -80);
    FIELD(float, maxPitch, 80);
    FIELD(float, spinAcceleration, 8);
    FIELD(bool, doLimitSpin);
    FIELD(float, minSpin, -80);
    FIELD(float, maxSpin, 80);
    FIELD(float, spinLimitOffset);
    FIELD(float, edgeCurvature);  // how far from a limit of the spin the pitch is held back; 1 for from the middle
    FIELD(Engine::Curve, edgeCurve, {0, 0}, {0.2f, 0.003f}, {0.715f, 0.263f, 1, 1}, {0.9363f, 0.648f, 2.5f, 2.5f},
          {1, 1, 11, 0});

    // ---- Walls
    FIELD(bool, detectCollisions, true);
    FIELD(std::vector<std::string>, collisionLayerMask, "Default");
    FIELD(float, minimumDistance, 0.2f);
    FIELD(float, wallSeparator, 0.1f);
    FIELD(float, maxRaycastDistance, 5);

    // ---- Zoom, by an axis or while a button is held
    FIELD(ZoomMethod, zoomMethod, ZoomMethod::None);
    FIELD(std::string, zoomAxis, "Mouse ScrollWheel");
    FIELD(float, zoomLimit, 0.5f);  // of the distance, or of the field of view
    FIELD(float, zoomSpeed, 1);

    FIELD(Engine::Curve, lookAtCurve, {0, 0}, {1, 1});

    void SetTarget(Engine::Transform* newTarget);
    void SwitchTarget(Engine::Transform* newTarget) override;
    Engine::Vector3 TargetPoint() const;
    Engine::Vector3 FocalPosition() const;
    Engine::Vector2 OffsetSpinLimits() const { return {minSpin + spinLimitOffset, maxSpin + spinLimitOffset}; }
    float SpinAngle() const { return actualSpinAngle; }
    float PitchAngle() const { return actualPitchAngle; }
    Vek::Player* Player() const;
    static float DeltaTime();  // in frames of a 50th of a second

    /// It turns to this, away from its target, until that is cleared.
    void SetLookAtOverride(Engine::Transform* newLookAt, float transitionTime);
    void ClearLookAtOverride(float transitionTime);
    Engine::Transform* LookAtOverride() const { return lookAtOverride; }
    bool IsLookAtInfluenceComplete() const { return lookAtInfluence >= 1; }
    bool IsChangingLookAt() const { return lookAtTransitionTime != 0; }
    void EndLookAtChange();

    /// Turns by itself, to a spin and a pitch. With a speed of 0 it is there at once.
    void BeginAutoMove(float speed, Engine::Vector2 targetAngles, bool relativeToTarget);
    bool IsAutoMoving() const { return autoMoveSpeed > 0; }
    void EndAutoMove();

    // At once
    void SetInitialDirection();
    void SnapAngle();
    void SnapToCurrentCamera(bool fromRelativePosition);
    void SnapToCurrentCameraSpin(float pitch);
    void SnapToDirection(Engine::Vector3 forward, Engine::Vector3 right);
    void SnapToRotation(float spin, float pitch, bool spinIsRelativeToTarget);
    void SnapBehindTarget(float newDistance = 0);
    void SnapToOwnCameraAngle();
    Engine::Vector2 GenerateTargetAngles(const Engine::Transform& direction) const;

    /// That of a horizontal direction, within its limits.
    float GetSpinAngle(Engine::Vector3 direction, Engine::Vector3 right) const;
    /// That of the way from what it circles to the camera.
    float GetPitchAngle(Engine::Vector3 direction) const;
    float GetPitchAngle(const Engine::Transform& direction) const;
    void ClampAngles(float& pitch, float& spin) const;

    void onEnabled() override;
    void onStart() override;
    void onAfterFrame() override;
    void onDisabled() override;

private:
    void OnSetPlayer(Vek::Player* newPlayer);
    void OnSwitchCamera(_Camera* fromCamera, _Camera* toCamera, float transitionTime);
    void OnOccupyPlayerStart(Vek::Player* player, PlayerStart* playerStart);
    void OnFinishLoading() { SnapAngle(); }
    void OnCharacterTeleport(Char* character, Engine::Vector3 position, Engine::Quaternion rotation);

    bool AcceptsInput() const;
    Engine::Vector2 FrameInput();
    void UpdateZoom();
    float OverrideInfluence();
    void LookAtOverrideAngles();
    void KeepAngles();
    void UpdateTargetVelocity();
    void FollowTarget(float spinInput);
    void UpdateDistance();
    void Turn(Engine::Vector2 input);
    void UpdatePitchInfluence(bool isInstant);
    void UpdateActualAngles();
    void UpdatePosition();
    void UpdateRotation();
    void HideWhatItIsIn();
    void ShowTarget();
    float FreeWay(Engine::Vector3 start, Engine::Vector3 direction, float length) const;
    float WithinSpinLimits(float spin) const;
    /// By whole turns, to where it is no more than half a turn from the other one.
    static float NearestTurn(float angle, float other) { return other + std::remainder(angle - other, 360.0f); }
    static constexpr Engine::Vector3 up{0, 1, 0};
    float SpinOfTarget() const;

    Engine::Ref<Vek::Player> player;
    Engine::Vector2 lastFrameInput{0};

    float actualSpinAngle = 0, targetSpinAngle = 0;
    float actualPitchAngle = 0, targetPitchAngle = 0;
    LerpUtils::FloatLerp spinLerp, pitchLerp;

    float normalDistance = 2, pivotHeightOffset = 1.5f;  // as its pitch asks for
    float actualDistance = 2, distanceInfluence = 0;
    LerpUtils::FloatLerp distanceLerp, distanceInfluenceLerp;

    std::vector<Engine::Ref<Engine::Renderer>> hidden;  // of the target

    Engine::Vector3 lastTargetPoint{0}, targetVelocity{0};
    LerpUtils::Vector3Lerp targetVelocityLerp;
    float targetSpinTimer = 0;
    float heightChangeInfluence = 0;

    Engine::Ref<Engine::Transform> lookAtOverride;
    float lookAtTransitionTime = 0, lookAtTransitionTotalTime = 0;  // below 0 on the way back
    float lookAtInfluence = 0;

    float originalFOV = 0, zoomAmount = 1;
    LerpUtils::FloatLerp zoomLerp;

    float autoMoveSpeed = 0;
    Engine::Vector2 autoMoveTargetAngles{0};
    LerpUtils::FloatLerp autoMoveSpinLerp, autoMovePitchLerp;
};

}
