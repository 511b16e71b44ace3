#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "vekworks/character/CharAnimations.h"
#include "vekworks/character/CharBody.h"
#include "vekworks/character/HeadTurn.h"
#include "vekworks/character/IKLimbController.h"
#include "vekworks/character/LastStretch.h"
#include "vekworks/character/NodePause.h"
#include "vekworks/character/Paths.h"
#include "vekworks/character/Speaker.h"
#include "vekworks/character/SpriteSide.h"
#include "vekworks/character/TurnedAngle.h"
#include "vekworks/character/WallAhead.h"
#include "vekworks/core/LerpUtils.h"
#include "vekworks/core/Registered.h"

namespace Engine {
class Animator;
class AudioClip;
class Sprite;
class TimelinePlayer;
}

namespace Vek {

class ActionList;
class ActionListAsset;
class AnimEngine;
class Cutscene;
class FollowSortingMap;
class Sound;

/// A figure that walks along paths, turns, and talks. What it does is decided here; how that looks is its animation
/// engine's. In data, the authored fields of its parts are its own.
class Char : public Registered<Char, Speaker>, public CharAnimations, public SpriteSide {
public:
    COMPONENT(Char)

    Char();
    ~Char() override;

    virtual bool IsPlayer() const { return false; }
    virtual bool IsActivePlayer() const { return false; }

    CharState charState = CharState::Idle;

    // ---- Walking. All ways lead along a path: one of the scene, or the figure's own, which is made anew each
    // time.

    FIELD(float, walkSpeedScale, 2);  // units a second
    FIELD(float, runSpeedScale, 6);
    FIELD(float, reverseSpeedFactor, 1);
    FIELD(float, acceleration, 6);
    FIELD(float, deceleration, 0);          // 0 for the same as acceleration
    FIELD(float, runDistanceThreshold, 1);  // nearer than this to its end nobody runs
    FIELD(bool, turnBeforeWalking);
    FIELD(bool, retroPathfinding);  // from node to node at full speed, turning at once
    FIELD(bool, antiGlideMode);     // moves only when its picture changes
    FIELD(bool, freezeRigidbodyWhenIdle);

    void MoveToPoint(Engine::Vector3 point, bool run = false, bool usePathfinding = false);
    /// With `allowUpdating` it finds its way anew from time to time, as the settings say.
    void MoveAlongPoints(const std::vector<Engine::Vector3>& points, bool run, bool allowUpdating = true);
    void SetPath(Paths* path);
    void SetPath(Paths* path, PathSpeed speed);
    void SetPath(Paths* path, PathSpeed speed, int targetNode, int prevNode);
    void SetPath(Paths* path, int targetNode, int prevNode);
    void SetPath(Paths* path, int targetNode, int prevNode, bool affectY);
    void SetLastPath(Paths* path, int targetNode, int prevNode);
    void ResumeLastPath();
    virtual void EndPath() { EndPath(nullptr); }
    /// A path that it doesn't follow ends nothing.
    void EndPath(Paths* optionalPath, bool stopTurningToo = true);
    void Halt(bool haltTurning = true);
    void StartDecelerating();
    void ForceIdle() { charState = CharState::Idle; }
    /// It is on a way that has an end.
    bool IsArriving() const;
    /// It is there at once, as if it had walked.
    void Arrive();
    void PausePath(float pauseTime);
    void PausePath(float pauseTime, Cutscene* cutscene);
    void PausePath(float pauseTime, ActionListAsset* actionListAsset);
    void ReverseDirection();
    /// Nobody sees the way there.
    void Teleport(Engine::Vector3 position, bool recalculateActivePathFind = false);
    /// Finds the way anew if it is on a way that it found itself. It stays the same walk.
    void RecalculateActivePathfind();

    bool IsMovingAlongPath() const { return activePath && !pause.IsOn(); }
    bool IsPathfinding() const { return activePath && activePath == ownPath; }
    bool WillStopAtNextNode() const { return activePath && activePath->WillStopAtNextNode(targetNode); }
    /// The number of the path it was set on last. That of another one is another.
    int Walk() const { return walk; }
    /// It went to the end of that path, and was neither stopped on the way nor sent elsewhere.
    bool HasWalked(int number) const { return lastWalked == number; }
    Engine::Vector3 GetTargetPosition(bool wantFinalDestination = false) const;
    Paths* GetPath() const { return activePath; }
    int GetTargetNode() const { return targetNode; }
    int GetPreviousNode() const { return prevNode; }
    Paths* GetLastPath() const { return lastPath; }
    int GetLastTargetNode() const { return lastTargetNode; }
    int GetLastPrevNode() const { return lastPrevNode; }
    float MoveSpeed() const { return moveSpeed; }
    /// Below 0 backwards, 0 for one that stands.
    float GetMoveSpeed(bool reduceNonFacing = true) const;
    Engine::Vector3 GetMoveDirection() const { return moveDirection; }
    bool IsReversing() const { return isReversing; }
    float GetHeightChange() const { return heightChange; }
    /// Whether the animations themselves move it on.
    RootMotionType GetRootMotionType() const;
    bool IsGrounded(bool reportError = false) const { return body.IsGrounded(*this, reportError); }
    virtual bool CanBeDirectControlled() const { return false; }

    Engine::Ref<Paths> activePath;
    int targetNode = 0;
    bool isRunning = false, isWalking = false;
    bool isReversing = false;
    bool isJumping = false;
    bool ignoreGravity = false;

    // ---- Turning. On a flat picture it looks to the left or to the right, elsewhere all round.

    FIELD(float, turnSpeed, 7);              // below 0 at once
    FIELD(float, turningAngleThreshold, 4);  // degrees
    FIELD(MotionControl, motionControl, MotionControl::Automatic);
    FIELD(bool, turn2DCharactersIn3DSpace, true);  // its object turns with it; else only its picture does
    FIELD(float, rootTurningFactor);               // how much of its turning is left to animations that move it

    void SetLookDirection(Engine::Vector3 direction, bool isInstant);
    /// What of a direction it can look along.
    static Engine::Vector3 AsLook(Engine::Vector3 direction);
    void SetMoveDirection(Engine::Vector3 direction, bool useSmoothing = true);
    void SetMoveDirectionAsForward();
    void SetMoveDirectionAsBackward();
    void Turn(bool isInstant);
    void StopTurning();
    virtual void StopTankTurning() {}
    bool IsTurning() const { return IsTurning(turningAngleThreshold); }
    bool IsTurning(float maxAngleThreshold) const;
    void SetRotation(Engine::Quaternion rotation);
    void SetRotation(float angle);
    Engine::Quaternion GetTargetRotation() const;
    Engine::Quaternion GetFrameRotation() const { return newRotation; }
    Engine::Vector3 GetLookDirection() const { return lookDirection; }
    virtual float GetTurnFloat() const { return turnFloat; }
    Engine::Quaternion TransformRotation() const;
    void setTransformRotation(Engine::Quaternion rotation);
    Engine::Vector3 TransformForward() const { return TransformRotation() * Engine::Vector3(0, 0, 1); }
    Engine::Vector3 TransformRight() const { return TransformRotation() * Engine::Vector3(1, 0, 0); }

    Engine::Vector3 lookDirection{0};
    float turnFloat = 0;  // how fast it turns: to the left below 0, to the right above

    // ---- Head and hands

    FIELD(float, headTurnSpeed, 4);
    FIELD(bool, ikHeadTurning);         // its bones turn themselves, on top of what its animator shows
    FIELD(float, headIKTurnFactor, 1);  // how far each comes towards what it looks at
    FIELD(float, bodyIKTurnFactor);
    FIELD(float, eyesIKTurnFactor, 1);  // of an object "Eyes" below the neck, where the head stays behind
    FIELD(Engine::Ref<Engine::Transform>, upperBodyBone);
    FIELD(Engine::Ref<Engine::Transform>, neckBone);
    FIELD(Engine::Ref<Engine::Transform>, leftHandBone);
    FIELD(Engine::Ref<Engine::Transform>, rightHandBone);

    static constexpr Engine::Vector2 farthestHeadAngles{1.2f, 0.8f};  // radians: to a side, up or down

    virtual void SetHeadTurnTarget(Engine::Transform* target, Engine::Vector3 targetOffset, bool isInstant,
                                   HeadFacing newHeadFacing = HeadFacing::Manual);
    void ClearHeadTurnTarget(bool isInstant);
    void ClearHeadTurnTarget(bool isInstant, HeadFacing onlyFor);
    Engine::Transform* GetHeadTurnTarget() const { return headTurn.Target(); }
    void SnapHeadMovement();
    bool IsMovingHead() const { return headTurn.IsMoving(); }
    void SetTimelineHeadTurnOverride(Engine::Transform* target, Engine::Vector3 targetOffset, float weight);
    void ReleaseTimelineHeadTurnOverride();
    bool HoldObject(Engine::SceneObject* objectToHold, Hand hand);
    void ReleaseHeldObjects();
    /// What a hand reaches for, by itself. Only a figure with bones can.
    IKLimbController& HandIKController(Hand hand) { return hand == Hand::Left ? leftHand : rightHand; }
    IKLimbController& LeftHandIKController() { return leftHand; }
    IKLimbController& RightHandIKController() { return rightHand; }

    HeadFacing headFacing = HeadFacing::None;

    // ---- How it looks

    FIELD(AnimationEngine, animationEngine, AnimationEngine::SpritesStandard);
    FIELD(std::string, customAnimationClass);
    FIELD(Engine::Ref<Engine::Transform>, spriteChild);
    FIELD(Engine::Ref<Engine::Animator>, customAnimator);
    FIELD(RotateSprite3D, rotateSprite3D, RotateSprite3D::CameraFacingDirection);
    FIELD(bool, lockScale);
    FIELD(float, spriteScale, 1);

    AnimEngine* GetAnimEngine();
    void SetAnimEngine(AnimationEngine engine, const std::string& customClassName = "");
    void ResetAnimationEngine();
    bool ShowsTalking() const;  // with its body, not with its face alone
    Engine::Animator* GetAnimator() const;
    void ResetAnimator() { animator = nullptr; }
    MotionControl GetMotionControl() const { return motionControl; }

    void SetSorting(int order);
    void SetSorting(const std::string& layerName);
    void ReleaseSorting();
    FollowSortingMap* GetFollowSortingMap() const { return followSortingMap; }

    // ---- Timelines

    void OnEnterTimeline(Engine::TimelinePlayer* director, int trackIndex);
    void OnExitTimeline(Engine::TimelinePlayer* director, int trackIndex);
    /// The clip that moves it now, if one does.
    Engine::Object* ActiveCharacterAnimation2DShot() const { return activeCharacterAnimation2DShot; }
    void setActiveCharacterAnimation2DShot(Engine::Object* shot) { activeCharacterAnimation2DShot = shot; }

    // ---- Sound

    FIELD(Engine::Ref<Engine::AudioClip>, walkSound);
    FIELD(Engine::Ref<Engine::AudioClip>, runSound);
    FIELD(Engine::Ref<Sound>, soundChild);

    virtual void _Update();
    virtual void _LateUpdate();
    virtual void _FixedUpdate();
    void onCreated() override;
    void onEnabled() override;
    void onStart() override;
    void onDisabled() override;
    void OnInitialiseScene();

protected:
    virtual void Accelerate();
    float TargetSpeed() const;
    void ApproachSpeed(float speed, float rate) { moveSpeed = moveSpeedLerp.Update(moveSpeed, speed, rate); }
    bool HasExactDestination() const;
    /// True for the active player while it is held to its path.
    virtual bool IsLockedToPathNow() const { return false; }
    bool IsTurningBeforeWalking();
    /// There, but as deep in a flat picture or as high in space as it is.
    Engine::Vector3 GetSmartPosition(Engine::Vector3 place) const;
    /// Into motion, as its path asks for; it may have to turn first.
    void FollowPath();

    Engine::Ref<Paths> ownPath;
    Vek_PathType lockedPathType = Vek_PathType::Loop;
    float pathfindUpdateTime = 0;  // seconds until it finds its way anew; 0 or below for never
    int prevNode = 0;
    int walk = 0;  // counts the paths it was set on
    Engine::Quaternion newRotation{1, 0, 0, 0};
    HeadTurn headTurn;
    CharBody body;

private:
    // From node to node
    void UpdatePath();
    void ReachNode();
    void SetNextNodes(bool justResumed);
    float ArrivalThreshold() const;
    void StopAtNode(float seconds, NodePause::List list = nullptr);

    // Speed
    void UpdateSpeed();
    void Decelerate();
    float DecelerationRate() const { return deceleration > 0 ? deceleration : acceleration; }
    float RunFactor() const { return isRunning && walkSpeedScale > 0 ? runSpeedScale / walkSpeedScale : 1; }
    void AccurateAcc(float targetSpeed, bool canStop);
    Engine::Vector3 Velocity() const;
    static float VerticalReduction(Engine::Vector3 direction);

    // Moving on
    void Move();
    void MoveBody();
    bool IsMovedByBody() const;
    /// As far as the node it walks to, at most.
    Engine::Vector3 Step(Engine::Vector3 way) const;

    // Turning
    void TurnBeforeWalking();
    bool CanTurnBeforeMoving() const;
    bool CanPhysicallyRotate() const;
    void DoTurn();

    // Looks
    void ReplaceChildren();
    void UpdateAnimation();
    void PlaySteps(Engine::AudioClip* clip);
    void PrepareSpriteChild();
    void UpdateSpriteChild();
    void UpdateScale();
    Engine::Transform* SpriteTransform() const;
    void OnAnimatorIK();
    void OnChangeExpression() override;

    void OnManuallyTurnVekOff() { EndPath(); }

    // Walking
    int lastWalked = 0;
    Engine::Ref<Paths> lastPath;
    int lastTargetNode = 0, lastPrevNode = 0;
    NodePause pause;
    WallAhead wall;
    float moveSpeed = 0;  // of its own speed
    Engine::Vector3 moveDirection{0};
    float nonFacingFactor = 1;
    LerpUtils::FloatLerp moveSpeedLerp, nonFacingFactorLerp;
    std::optional<Engine::Vector3> exactDestination;
    std::optional<Engine::Vector3> arrival;  // where the path ended that it comes to rest from
    LastStretch lastStretch;
    float prevHeight = 0, heightChange = 0;

    // Turning
    Engine::Quaternion actualRotation{1, 0, 0, 0};  // of one whose object does not turn
    TurnedAngle turnedAngle;
    LerpUtils::FloatLerp turnFloatLerp;
    bool isTurningBeforeWalking = false;

    // Looks
    std::unique_ptr<AnimEngine> animEngine;
    mutable Engine::Ref<Engine::Animator> animator;
    const Engine::Sprite* shownSprite = nullptr;  // only compared
    Engine::Ref<FollowSortingMap> followSortingMap;
    float sortingMapScale = 1;
    Engine::Vector3 originalScale{1};
    Engine::Ref<MovedBones> movedBones;  // once it needs them
    IKLimbController leftHand, rightHand;
    Engine::Ref<Engine::SceneObject> heldLeft, heldRight;
    bool isUnderTimelineControl = false;
    Engine::Ref<Engine::Object> activeCharacterAnimation2DShot;
};

}
