#pragma once
#include "engine/core/Curve.h"
#include "vekworks/camera/LookAt.h"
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

/// Orbits its target, controlled by the player, and moves closer if a wall is in the way:
///
///     {"name": "Orbit", "components": [{"class": "Camera"},
///         {"class": "GameCameraThirdPerson", "isDragControlled": true, "midRegion": {"distance": 4}}]}
///
/// Spin is the angle around the vertical axis: 0 looks along z, 90 along x. Pitch is how far the camera looks down.
/// Both are in degrees. Speeds and accelerations are those of LerpUtils: 2 takes about a second.
class GameCameraThirdPerson : public _Camera {
public:
    COMPONENT(GameCameraThirdPerson)
    static constexpr int order = -950;  // after everything has moved, before the main camera copies the view

    // ---- Input, from two axes or by dragging
    FIELD(std::string, spinAxis, "CursorHorizontal");
    FIELD(std::string, pitchAxis, "CursorVertical");
    FIELD(bool, requireLockedCursor);
    FIELD(bool, allowCutsceneControl);
    FIELD(bool, allowConversationControl);
    FIELD(Engine::Vector2, inputInfluence, 3, 3);  // degrees for an input of 1
    FIELD(Engine::Vector2, maxInput, 3, 3);        // in 1/50 second
    /// Share of a new input that counts after 1/50 second; 0 for all of it.
    FIELD(Engine::Vector2, inputSmoothing, 0.3f, 0.3f);

    // ---- Initial direction
    FIELD(InitialDirection, initialDirection, InitialDirection::BehindTarget);
    FIELD(Engine::Vector2, intialDirectionAngles, 0, 0);  // spin and pitch
    FIELD(bool, initialOnSwitch);                         // also each time the main camera switches to it

    // ---- Distance and height at the highest, middle and lowest pitch
    struct RegionInfluence {
        FIELD(float, heightOffset, 1.5f);  // of the point it orbits, above the target
        FIELD(float, distance, 2);

        float HeightOffset() const { return heightOffset; }
        float Distance() const { return distance; }
    };
    FIELD(RegionInfluence, topRegion);
    FIELD(RegionInfluence, midRegion);
    FIELD(RegionInfluence, bottomRegion);
    FIELD(Engine::Curve, heightOffsetCurve, {-1, -1, 1, 1}, {1, 1, 1, 1});  // from the lowest to the highest pitch

    FIELD(float, heightOffset);
    FIELD(float, horizontalOffset);         // moves the Camera component, which must then be on a child object
    FIELD(float, fastDistanceFactor, 2);    // moves away when the target is fast; 0 turns that off
    FIELD(float, distanceAcceleration, 5);  // 0 moves instantly
    FIELD(float, distanceInfluenceAcceleration, 10);  // the same for that
    FIELD(bool, focalPointIsTarget, true);

    // ---- The target's movement also turns the camera, some time after the player last did
    FIELD(bool, targetMovementInfluencesSpin, true);
    FIELD(float, targetSpinAcceleration, 2);
    FIELD(float, targetSpinInfluence, 1);
    FIELD(float, targetSpinDelay, 2);  // seconds
    FIELD(bool, targetMovementInfluencesPitch, true);
    FIELD(float, targetPitchInfluence, 1);
    FIELD(float, targetPitchRestAngle);
    FIELD(float, heightChangeInfluenceLimit, 10);  // how far it looks up or down on slopes, in degrees

    // ---- Angles
    FIELD(float, pitchAcceleration, 8);  // 0 turns instantly
    FIELD(float, minPitch, -80);
    FIELD(float, maxPitch, 80);
    FIELD(float, spinAcceleration, 8);  // the same
    FIELD(bool, doLimitSpin);
    FIELD(float, minSpin, -80);
    FIELD(float, maxSpin, 80);
    FIELD(float, spinLimitOffset);
    FIELD(float, edgeCurvature);  // how far from a spin limit the pitch is restricted; 1 starts at the middle
    FIELD(Engine::Curve, edgeCurve, {0, 0}, {0.2f, 0.003f}, {0.715f, 0.263f, 1, 1}, {0.9363f, 0.648f, 2.5f, 2.5f},
          {1, 1, 11, 0});

    // ---- Walls
    FIELD(bool, detectCollisions, true);
    FIELD(std::vector<std::string>, collisionLayerMask, "Default");
    FIELD(float, minimumDistance, 0.2f);  // even if a wall is closer
    FIELD(float, wallSeparator, 0.1f);    // distance kept from walls
    FIELD(float, maxRaycastDistance, 5);  // how far to look for walls; at least as far as the camera is away

    // ---- Zoom, by an axis or while a button is held
    FIELD(ZoomMethod, zoomMethod, ZoomMethod::None);
    FIELD(std::string, zoomAxis, "Mouse ScrollWheel");
    FIELD(float, zoomLimit, 0.5f);  // smallest factor for the distance or the field of view
    FIELD(float, zoomSpeed, 1);

    FIELD(Engine::Curve, lookAtCurve, {0, 0}, {1, 1});

    void SetTarget(Engine::Transform* newTarget);  // the same as SwitchTarget
    void SwitchTarget(Engine::Transform* newTarget) override;
    Engine::Vector3 TargetPoint() const;
    Engine::Vector3 FocalPosition() const;
    Engine::Vector2 OffsetSpinLimits() const { return {minSpin + spinLimitOffset, maxSpin + spinLimitOffset}; }
    float SpinAngle() const { return spinAngle.now; }
    float PitchAngle() const { return pitchAngle.now; }
    Vek::Player* Player() const;
    static float DeltaTime();  // in frames of 1/50 second

    /// Turns from the target towards this object until that is cleared.
    void SetLookAtOverride(Engine::Transform* newLookAt, float transitionTime);
    void ClearLookAtOverride(float transitionTime);
    Engine::Transform* LookAtOverride() const { return lookAt.Object(); }
    bool IsLookAtInfluenceComplete() const { return lookAt.Influence() >= 1; }
    bool IsChangingLookAt() const { return lookAt.IsChanging(); }
    void EndLookAtChange();

    /// Turns automatically to a spin and a pitch, or jumps there if the speed is 0.
    void BeginAutoMove(float speed, Engine::Vector2 targetAngles, bool relativeToTarget);
    bool IsAutoMoving() const { return autoMoveSpeed > 0; }
    void EndAutoMove();

    // Without a transition
    void SetInitialDirection();
    void SnapAngle();  // ends all smoothing at the angles it is turning to
    void SnapToCurrentCamera(bool fromRelativePosition);
    void SnapToCurrentCameraSpin(float pitch);
    void SnapToDirection(Engine::Vector3 forward, Engine::Vector3 right);
    void SnapToRotation(float spin, float pitch, bool spinIsRelativeToTarget);
    void SnapBehindTarget(float newDistance = 0);
    void SnapToOwnCameraAngle();
    Engine::Vector2 GenerateTargetAngles(const Engine::Transform& direction) const;

    /// The spin for a horizontal direction, clamped to the limits.
    float GetSpinAngle(Engine::Vector3 direction, Engine::Vector3 right) const;
    /// The pitch for the direction from the point it orbits to the camera.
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
    void LookAtOverrideAngles();
    void KeepAngles();
    void UpdateTargetVelocity();
    Engine::Vector3 TargetVelocity() const { return smoothVelocity * velocityUnit; }  // in units a second
    void FollowTarget(float spinInput);
    void UpdateDistance();
    void Turn(Engine::Vector2 input);
    void UpdatePitchInfluence(bool isInstant);
    void UpdateActualAngles();
    void AutoMove();
    void UpdateHeightChange();
    void UpdatePosition();
    void UpdateRotation();
    void HideTargetIfInside();
    void ShowTarget();
    float FreeWay(Engine::Vector3 start, Engine::Vector3 direction, float length) const;
    float WithinSpinLimits(float spin) const;
    /// Adds full turns until the angle is within half a turn of the other one, unless limits could be in the way.
    float NearestTurn(float angle, float other) const {
        return doLimitSpin ? angle : other + std::remainder(angle - other, 360.0f);
    }
    static constexpr Engine::Vector3 up{0, 1, 0};
    float SpinOfTarget() const;

    /// A value on its way to a goal, which it reaches at once without a speed.
    struct Moving {
        float now = 0, goal = 0;
        LerpUtils::FloatLerp lerp{};

        void Step(float speed, float offset = 0) {
            now = speed > 0 ? lerp.Update(now, goal + offset, speed) : goal + offset;
        }
        void Set(float value) {
            now = goal = value;
            lerp.Reset();
        }
    };

    Engine::Ref<Vek::Player> player;
    Engine::Vector2 lastFrameInput{0};
    Moving spinAngle, pitchAngle, distance{2, 2};
    float normalDistance = 2, pivotHeightOffset = 1.5f;  // they depend on the pitch

    std::vector<Engine::Ref<Engine::Renderer>> hidden;  // renderers of the target

    Engine::Vector3 lastTargetPoint{0};
    // The target's velocity in a unit so large that the smoother takes two for the same if they hardly differ
    static constexpr float velocityUnit = 2500;
    Engine::Vector3 smoothVelocity{0};
    LerpUtils::Vector3Lerp smoothVelocityLerp;
    Moving retreat;  // from a fast target, from 0 to 1
    float targetSpinTimer = 0;
    float heightChangeInfluence = 0;

    LookAt lookAt;
    float originalFOV = 0, zoomAmount = 1;
    LerpUtils::FloatLerp zoomLerp;

    float autoMoveSpeed = 0;
    Engine::Vector2 autoMoveTargetAngles{0};
};

}
