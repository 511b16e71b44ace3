#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "vekworks/character/CharAnimations.h"
#include "vekworks/character/CharBody.h"
#include "vekworks/character/CharHands.h"
#include "vekworks/character/CharSprite.h"
#include "vekworks/character/HeadTurn.h"
#include "vekworks/character/LastStretch.h"
#include "vekworks/character/Pace.h"
#include "vekworks/character/Route.h"
#include "vekworks/character/Speaker.h"
#include "vekworks/character/Turning.h"
#include "vekworks/character/WallAhead.h"
#include "vekworks/core/Registered.h"

namespace Engine {
class Animator;
class AudioClip;
class Sprite;
class TimelinePlayer;
}

namespace Vek {

class ActionListAsset;
class AnimEngine;
class Cutscene;
class Sound;

/// A figure that walks along paths, turns, and talks. What it does is decided here; how that looks is its animation
/// engine's. Each of its parts can be read alone. In data, their authored fields are its own.
class Char : public Registered<Char, Speaker>,
             public CharAnimations,
             public CharSprite,
             public CharHands,
             public HeadTurn,
             public Turning,
             public Pace,
             public Route {
public:
    COMPONENT(Char)

    Char();
    ~Char() override;

    virtual bool IsPlayer() const { return false; }
    virtual bool IsActivePlayer() const { return false; }

    CharState charState = CharState::Idle;

    // ---- Walking. All ways lead along a path: one of the scene, or the figure's own, which is made anew each
    // time.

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
    void SetPath(Paths* path, PathSpeed speed, int newTargetNode, int newPrevNode);
    void SetPath(Paths* path, int newTargetNode, int newPrevNode);
    void SetPath(Paths* path, int newTargetNode, int newPrevNode, bool affectY);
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
    /// Nobody sees the way there.
    void Teleport(Engine::Vector3 position, bool recalculateActivePathFind = false);
    /// Finds the way anew if it is on a way that it found itself. It stays the same walk.
    void RecalculateActivePathfind();

    Engine::Vector3 GetTargetPosition(bool wantFinalDestination = false) const;
    /// Below 0 backwards, 0 for one that stands.
    float GetMoveSpeed(bool reduceNonFacing = true) const;
    void SetMoveDirectionAsForward();
    void SetMoveDirectionAsBackward();
    float GetHeightChange() const { return heightChange; }
    /// Whether the animations themselves move it on.
    RootMotionType GetRootMotionType() const;
    bool IsGrounded(bool reportError = false) const { return body.IsGrounded(*this, reportError); }
    virtual bool CanBeDirectControlled() const { return false; }

    bool isJumping = false;
    bool ignoreGravity = false;

    // ---- Turning

    FIELD(MotionControl, motionControl, MotionControl::Automatic);
    FIELD(bool, turn2DCharactersIn3DSpace, true);  // its object turns with it; else only its picture does

    void SetLookDirection(Engine::Vector3 direction, bool isInstant);
    void Turn(bool isInstant);
    void StopTurning();
    virtual void StopTankTurning() {}
    bool IsTurning() const { return IsTurning(turningAngleThreshold); }
    bool IsTurning(float maxAngleThreshold) const { return HasToTurn(TransformForward(), maxAngleThreshold); }
    virtual float GetTurnFloat() const { return turnFloat; }
    MotionControl GetMotionControl() const { return motionControl; }
    void SetRotation(Engine::Quaternion rotation);
    void SetRotation(float angle);
    Engine::Quaternion GetTargetRotation() const;
    Engine::Quaternion TransformRotation() const;
    void setTransformRotation(Engine::Quaternion rotation);
    Engine::Vector3 TransformForward() const { return TransformRotation() * Engine::Vector3(0, 0, 1); }
    Engine::Vector3 TransformRight() const { return TransformRotation() * Engine::Vector3(1, 0, 0); }

    // ---- Head and hands

    virtual void SetHeadTurnTarget(Engine::Transform* target, Engine::Vector3 targetOffset, bool isInstant,
                                   HeadFacing newHeadFacing = HeadFacing::Manual);
    void ClearHeadTurnTarget(bool isInstant);
    void ClearHeadTurnTarget(bool isInstant, HeadFacing onlyFor);
    void SnapHeadMovement();
    void SetTimelineHeadTurnOverride(Engine::Transform* target, Engine::Vector3 targetOffset, float weight);
    void ReleaseTimelineHeadTurnOverride();
    bool HoldObject(Engine::SceneObject* objectToHold, Hand hand);

    // ---- How it looks and sounds

    FIELD(AnimationEngine, animationEngine, AnimationEngine::SpritesStandard);
    FIELD(std::string, customAnimationClass);
    FIELD(Engine::Ref<Engine::Animator>, customAnimator);
    FIELD(Engine::Ref<Engine::AudioClip>, walkSound);
    FIELD(Engine::Ref<Engine::AudioClip>, runSound);
    FIELD(Engine::Ref<Sound>, soundChild);

    AnimEngine* GetAnimEngine();
    void SetAnimEngine(AnimationEngine engine, const std::string& customClassName = "");
    void ResetAnimationEngine();
    Engine::Animator* GetAnimator() const;
    void ResetAnimator() { animator = nullptr; }
    bool ShowsTalking() const;  // with its body, not with its face alone
    void SetSorting(int order);
    void SetSorting(const std::string& layerName);

    // ---- Timelines

    void OnEnterTimeline(Engine::TimelinePlayer* director, int trackIndex);
    void OnExitTimeline(Engine::TimelinePlayer* director, int trackIndex);
    /// The clip that moves it now, if one does.
    Engine::Object* ActiveCharacterAnimation2DShot() const { return activeCharacterAnimation2DShot; }
    void setActiveCharacterAnimation2DShot(Engine::Object* shot) { activeCharacterAnimation2DShot = shot; }

    // ---- The frame

    virtual void _Update();
    virtual void _LateUpdate();
    virtual void _FixedUpdate();
    void onCreated() override;
    void onEnabled() override;
    void onStart() override;
    void OnInitialiseScene();

protected:
    virtual void Accelerate();
    float TargetSpeed() const;
    bool HasExactDestination() const;
    /// True for the active player while it is held to its path.
    virtual bool IsLockedToPathNow() const { return false; }
    bool IsTurningBeforeWalking();
    /// There, but as deep in a flat picture or as high in space as it is.
    Engine::Vector3 GetSmartPosition(Engine::Vector3 place) const;
    /// Into motion, as its path asks for; it may have to turn first.
    void FollowPath();

    // Into the records of players and of all others, and back
    struct Record;
    template <class Data>
    void Save(Data& data);
    template <class Data>
    void Load(Data& data);

    CharBody body;

private:
    // From node to node
    void UpdatePath();
    void ReachNode();
    void SetNextNodes(bool justResumed);
    float ArrivalThreshold() const;
    void StopAtNode(float seconds, NodePause::List list = nullptr);
    void TurnBeforeWalking();
    bool CanTurnBeforeMoving() const;

    // Moving on
    void UpdateSpeed();
    void Decelerate();
    void AccurateAcc(float targetSpeed, bool canStop);
    Engine::Vector3 Velocity() const;
    /// As far as the node it walks to, at most.
    Engine::Vector3 Step(Engine::Vector3 way) const;
    void Move();
    void MoveBody();
    bool IsMovedByBody() const;
    bool CanPhysicallyRotate() const;
    void DoTurn();

    // Looks
    void PrepareSprite() { PrepareSpriteChild(TransformForward(), charState == CharState::Custom); }
    void UpdateAnimation();
    void PlaySteps(Engine::AudioClip* clip);
    void OnAnimatorIK();
    void OnChangeExpression() override;

    void OnManuallyTurnVekOff() { EndPath(); }

    WallAhead wall;
    std::optional<Engine::Vector3> exactDestination;
    std::optional<Engine::Vector3> arrival;  // where the path ended that it comes to rest from
    LastStretch lastStretch;
    bool isTurningBeforeWalking = false;
    Engine::Quaternion actualRotation{1, 0, 0, 0};  // of one whose object does not turn
    float prevHeight = 0, heightChange = 0;

    std::unique_ptr<AnimEngine> animEngine;
    mutable Engine::Ref<Engine::Animator> animator;
    const Engine::Sprite* shownSprite = nullptr;  // only compared
    Engine::Ref<MovedBones> movedBones;           // once it needs them
    bool isUnderTimelineControl = false;
    Engine::Ref<Engine::Object> activeCharacterAnimation2DShot;
};

}
