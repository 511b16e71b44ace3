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
class NPCData;
class Sound;

/// A character that walks along paths, turns and talks. This class decides what it does; its animation engine
/// decides how that looks. Its base classes can be read on their own; in data, their fields are the character's.
///
/// Each frame, `_Update` first follows the path to its next node (CharPaths.cpp), which sets the direction and the goal.
/// Then `Move` turns the character (CharTurning.cpp) and takes it a step on (CharWalking.cpp).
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

    // ---- Walking (CharPaths.cpp, CharWalking.cpp). A character always follows a path: one from the scene or its own, which
    // is rebuilt for each walk.

    FIELD(float, runDistanceThreshold, 1);  // doesn't run when closer than this to the end of its path
    FIELD(bool, turnBeforeWalking);
    FIELD(bool, retroPathfinding);  // moves from node to node at full speed and turns instantly
    FIELD(bool, antiGlideMode);     // moves only when its sprite changes
    FIELD(bool, freezeRigidbodyWhenIdle);

    void MoveToPoint(Engine::Vector3 point, bool run = false, bool usePathfinding = false);
    /// With `allowUpdating` the way is recalculated from time to time, as set in the settings.
    void MoveAlongPoints(const std::vector<Engine::Vector3>& points, bool run, bool allowUpdating = true);
    /// Starts at the first node, or at the last one of a reversed path. Without a speed the path's own is used.
    void SetPath(Paths* path);
    void SetPath(Paths* path, PathSpeed speed);  // always at the first node
    void SetPath(Paths* path, PathSpeed speed, int newTargetNode, int newPrevNode);
    void SetPath(Paths* path, int newTargetNode, int newPrevNode);
    void SetPath(Paths* path, int newTargetNode, int newPrevNode, bool affectY);  // also changes the path's field
    void ResumeLastPath();
    // To stop a character: EndPath lets it slow down, Halt stops it at once, Arrive takes it to its destination.
    virtual void EndPath() { EndPath(nullptr); }
    /// Does nothing if the character isn't on the given path. Null ends any path.
    void EndPath(Paths* optionalPath, bool stopTurningToo = true);
    void Halt(bool haltTurning = true);
    void StartDecelerating();
    void ForceIdle() { charState = CharState::Idle; }
    /// True while it is walking to a destination.
    bool IsArriving() const;
    /// Moves straight to the end of the path, as if it had walked there. Only call it if IsArriving.
    void Arrive();
    void PausePath(float pauseTime);
    void PausePath(float pauseTime, Cutscene* cutscene);
    void PausePath(float pauseTime, ActionListAsset* actionListAsset);
    /// Moves there without walking.
    void Teleport(Engine::Vector3 position, bool recalculateActivePathFind = false);
    /// If it is following its own path, calculates that again. It still counts as the same walk.
    void RecalculateActivePathfind();

    /// The next node, or its destination; its own position if it has no path.
    Engine::Vector3 GetTargetPosition(bool wantFinalDestination = false) const;
    /// How far it still goes, if that is known.
    std::optional<float> WayLeft() const;
    /// True while it slows down without a destination. It then brakes as its picture says, to stop above a foot.
    bool StopsAnywhere() const { return charState == CharState::Decelerate && !activePath && !stop.place; }
    void StopAfter(float way);
    /// A multiple of the walking speed; negative when walking backwards.
    float GetMoveSpeed(bool reduceNonFacing = true) const;
    void SetMoveDirectionAsForward();
    void SetMoveDirectionAsBackward();
    float GetHeightChange() const { return heightChange; }
    /// Whether its animations move it.
    RootMotionType GetRootMotionType() const;
    bool IsGrounded(bool reportError = false) const { return body.IsGrounded(*this, reportError); }
    virtual bool CanBeDirectControlled() const { return false; }

    bool isJumping = false;
    bool ignoreGravity = false;

    // ---- Turning (CharTurning.cpp)

    FIELD(MotionControl, motionControl, MotionControl::Automatic);
    FIELD(bool, turn2DCharactersIn3DSpace, true);  // turns the object; otherwise only the sprite changes

    void SetLookDirection(Engine::Vector3 direction, bool isInstant);
    void Turn(bool isInstant);
    void StopTurning();
    virtual void StopTankTurning() {}
    bool IsTurning() const { return IsTurning(turningAngleThreshold); }
    bool IsTurning(float maxAngleThreshold) const { return HasToTurn(TransformForward(), maxAngleThreshold); }
    /// For whoever waits for the end of it. Who can't turn doesn't.
    bool IsStillTurning() const { return turnSpeed != 0 && IsTurning(); }
    virtual float GetTurnFloat() const { return turnFloat; }
    MotionControl GetMotionControl() const { return motionControl; }
    void SetRotation(Engine::Quaternion rotation);
    void SetRotation(float angle);
    Engine::Quaternion GetTargetRotation() const;
    Engine::Quaternion TransformRotation() const;
    void setTransformRotation(Engine::Quaternion rotation);
    Engine::Vector3 TransformForward() const { return TransformRotation() * Engine::Vector3(0, 0, 1); }
    Engine::Vector3 TransformRight() const { return TransformRotation() * Engine::Vector3(1, 0, 0); }

    // ---- Head and hands (CharLooks.cpp)

    virtual void SetHeadTurnTarget(Engine::Transform* target, Engine::Vector3 targetOffset, bool isInstant,
                                   HeadFacing newHeadFacing = HeadFacing::Manual);
    void ClearHeadTurnTarget(bool isInstant);
    void ClearHeadTurnTarget(bool isInstant, HeadFacing onlyFor);
    void SnapHeadMovement();
    void SetTimelineHeadTurnOverride(Engine::Transform* target, Engine::Vector3 targetOffset, float weight);
    void ReleaseTimelineHeadTurnOverride();
    bool HoldObject(Engine::SceneObject* objectToHold, Hand hand);

    // ---- Appearance and sound (CharLooks.cpp)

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
    bool ShowsTalking() const;  // with the body, not just the face
    bool stepsOut = false;      // while it slows down it still walks; otherwise it stands by then
    void SetSorting(int order);
    void SetSorting(const std::string& layerName);

    // ---- Timelines

    void OnEnterTimeline(Engine::TimelinePlayer* director, int trackIndex);
    void OnExitTimeline(Engine::TimelinePlayer* director, int trackIndex);
    /// The timeline clip that is moving it, or null.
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
    /// Where it will stop exactly, if its path ends there and the settings ask for that.
    std::optional<Engine::Vector3> exactDestination() const;
    /// True for the active player while locked to a path.
    virtual bool IsLockedToPathNow() const { return false; }
    bool IsTurningBeforeWalking();
    /// The given position with the character's own depth (2D) or height (3D).
    Engine::Vector3 GetSmartPosition(Engine::Vector3 place) const;
    /// Moves along the path, after turning first if necessary.
    void FollowPath();

    void Save(NPCData& data);
    void Load(const NPCData& data);

    CharBody body;

private:
    // Path nodes (CharPaths.cpp)
    void UpdatePath();
    void ReachNode();
    void SetNextNodes(bool justResumed);
    int NodeAfterNext() const;
    Nodes RestOfPath() const;
    float ArrivalThreshold() const;
    void StopAtNode(float seconds, NodePause::List list = nullptr);
    void EndWalk();  // it is idle then, unless it does something else
    void TurnBeforeWalking(int node = 1);
    bool CanTurnBeforeMoving() const;

    // Movement (CharWalking.cpp)
    void UpdateSpeed();
    void Decelerate();
    float StoppingRate() const;
    void ApproachExactly(float speed, float rate);
    void StopExactly();
    Engine::Vector3 Velocity() const;
    Engine::Vector3 RetroVelocity() const;
    /// The way to the next node or, while it slows down, to the end of its path.
    std::optional<Engine::Vector3> WayToNext() const;
    /// Limited to the distance to the next node.
    Engine::Vector3 Step(Engine::Vector3 way) const;
    void Move();
    void MoveBody();
    bool IsMovedByBody() const;
    bool CanPhysicallyRotate() const;
    void DoTurn();

    // Appearance
    void PrepareSprite() { PrepareSpriteChild(TransformForward(), charState == CharState::Custom); }
    void UpdateAnimation();
    void PlaySteps(Engine::AudioClip* clip);
    void OnAnimatorIK();
    void OnChangeExpression() override;

    // Parts of the save record (CharSaves.cpp)
    void SavePath(NPCData& data) const;
    void LoadPath(const NPCData& data);
    void SaveSorting(NPCData& data) const;
    void LoadSorting(const NPCData& data);
    void SaveHead(NPCData& data) const;
    void LoadHead(const NPCData& data);

    void OnManuallyTurnVekOff() { EndPath(); }

    WallAhead wall;
    /// How it slows down. Begins anew whenever it walks, stands or gets a path.
    struct Stop {
        std::optional<Engine::Vector3> place;  // the end of its path, if it has walked there
        float brakes = 1;                      // how hard, relative to its StoppingRate
        LastStretch lastStretch;               // to an exact destination
    } stop;
    bool isTurningBeforeWalking = false;
    Engine::Quaternion actualRotation{1, 0, 0, 0};  // used if the object itself doesn't turn
    float prevHeight = 0, heightChange = 0;

    std::unique_ptr<AnimEngine> animEngine;
    mutable Engine::Ref<Engine::Animator> animator;
    const Engine::Sprite* shownSprite = nullptr;  // only for comparison
    Engine::Ref<MovedBones> movedBones;           // created when needed
    bool isUnderTimelineControl = false;
    Engine::Ref<Engine::Object> activeCharacterAnimation2DShot;
};

}
