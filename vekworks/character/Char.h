#pragma once
#include <functional>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "vekworks/character/CharEnumerations.h"
#include "vekworks/character/HeadTurn.h"
#include "vekworks/character/IKLimbController.h"
#include "vekworks/character/Mouth.h"
#include "vekworks/character/Paths.h"
#include "vekworks/character/SpriteDirectionData.h"
#include "vekworks/core/LerpUtils.h"
#include "vekworks/core/Registered.h"
#include "vekworks/speech/Expression.h"
#include "vekworks/speech/ITranslatable.h"

namespace Engine {
class AnimationClip;
class Animator;
class AudioClip;
class AudioSource;
class Body;
class CharacterBody;
class RigidBody;
class Sprite;
class TimelinePlayer;
}

namespace Vek {

class ActionList;
class ActionListAsset;
class AnimEngine;
class Cutscene;
class FollowSortingMap;
class Shapeable;
class Sound;
class Speech;

/// A figure that walks along paths, turns, and talks. What it does is decided here; how that looks is its animation
/// engine's.
class Char : public Registered<Char>, public ITranslatable {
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

    bool IsMovingAlongPath() const { return activePath && !pausePath; }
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
    Paths* GetLastPath() const { return lastPathActivePath; }
    int GetLastTargetNode() const { return lastPathTargetNode; }
    int GetLastPrevNode() const { return lastPathPrevNode; }
    float MoveSpeed() const { return moveSpeed; }
    /// Below 0 backwards, 0 for one that stands.
    float GetMoveSpeed(bool reduceNonFacing = true) const;
    Engine::Vector3 GetMoveDirection() const { return moveDirection; }
    bool IsReversing() const { return isReversing; }
    float GetHeightChange() const { return heightChange; }
    /// Whether the animations themselves move it on.
    RootMotionType GetRootMotionType() const;
    bool IsGrounded(bool reportError = false) const;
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

    // ---- Who it is when it speaks

    FIELD(std::string, speechLabel);  // else it has the name of its object
    FIELD(int, lineID, -1);
    FIELD(Engine::Colour, speechColor, 1, 1, 1, 1);
    FIELD(CursorIconBase, portraitIcon);
    FIELD(bool, useExpressions);
    FIELD(std::vector<Expression>, expressions);
    FIELD(Engine::Ref<Engine::Transform>, speechMenuPlacement);  // where speech menus keep to
    FIELD(Engine::Ref<Engine::AudioClip>, textScrollClip);
    FIELD(Engine::Ref<Engine::AudioSource>, speechAudioSource);
    int displayLineID = -1;
    Engine::Ref<Speech> activeSpeech;
    Engine::Ref<Sound> speechSound;
    bool isLipSyncing = false;

    std::string GetName(int languageNumber = 0) const;
    void SetName(const std::string& newName, int newLineID);
    void UpdateLabel(int languageNumber) const;
    std::string GetTranslatableString(int /*index*/) const override { return speechLabel; }
    int GetTranslationID(int /*index*/) const override { return lineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Character; }

    CursorIconBase* GetPortrait();
    Engine::Sprite* GetPortraitSprite();
    bool isTalking() const;
    bool ShowsTalking() const;  // with its body, not with its face alone
    Speech* GetCurrentSpeech() const { return activeSpeech; }

    static constexpr int noExpression = 99;
    /// 99 for "None" or "none", -1 for an unknown one.
    int GetExpressionID(const std::string& expressionLabel) const;
    int GetExpressionID() const { return CurrentExpression() ? CurrentExpression()->ID : 0; }
    const Expression* CurrentExpression() const;
    void SetExpression(int ID);
    void SetExpression(const std::string& expressionLabel);
    void ClearExpression();

    /// Lip sync is seen on the figure itself, not on its portrait alone.
    bool MovesMouth() const;

    // A face that is a mesh, on the figure or below it
    Shapeable* GetShapeable() const;
    FIELD(bool, mapExpressionsToShapeable);  // to the keys with their labels
    FIELD(int, expressionGroupID);
    FIELD(float, expressionTransitionTime);      // seconds
    FIELD(int, lipSyncGroupID);                  // whose keys have the numbers of the mouth's shapes
    FIELD(float, lipSyncBlendShapeSpeedFactor);  // from 0, each is there when the next begins, to 1, at once

    Engine::Vector3 GetSpeechWorldPosition() const;
    /// From 0 to 1 across the screen.
    Engine::Vector2 GetSpeechScreenPosition(bool keepWithinScreen = true) const;
    void SetSpeechVolume(float volume);
    void StartLipSync(const std::vector<LipSyncShape>& shapes);
    int GetLipSyncFrame() const { return isLipSyncing ? mouth.Frame() : 0; }
    float GetLipSyncNormalised() const { return isLipSyncing ? mouth.Normalised() : 0; }  // from 0 to 1
    void StopSpeaking();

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
    IKLimbController& HandIKController(Hand hand) {
        return hand == Hand::Left ? leftHandIKController : rightHandIKController;
    }
    IKLimbController& LeftHandIKController() { return leftHandIKController; }
    IKLimbController& RightHandIKController() { return rightHandIKController; }

    HeadFacing headFacing = HeadFacing::None;

    // ---- How it looks

    FIELD(AnimationEngine, animationEngine, AnimationEngine::SpritesStandard);
    FIELD(std::string, customAnimationClass);
    FIELD(TalkingAnimation, talkingAnimation, TalkingAnimation::Standard);
    FIELD(bool, separateTalkingLayer);  // the head has an animator layer of its own
    FIELD(Engine::Ref<Engine::Transform>, spriteChild);
    FIELD(Engine::Ref<Engine::Animator>, customAnimator);
    // States that its animator has, with the side it is seen from: "walk_L"
    FIELD(std::string, idleAnimSprite, "idle");
    FIELD(std::string, walkAnimSprite, "walk");
    FIELD(std::string, runAnimSprite, "run");  // "" for the same as walking
    FIELD(std::string, talkAnimSprite, "talk");
    FIELD(bool, crossfadeAnims);
    FIELD(float, animCrossfadeSpeed, 0.2f);  // seconds
    FIELD(int, headLayer, 1);
    FIELD(int, mouthLayer, 2);
    // Clips that "Legacy" plays, on an animator without a controller. Without one for running it walks, without one
    // for turning or talking it stands.
    FIELD(Engine::Ref<Engine::AnimationClip>, idleAnim);
    FIELD(Engine::Ref<Engine::AnimationClip>, walkAnim);
    FIELD(Engine::Ref<Engine::AnimationClip>, runAnim);
    FIELD(Engine::Ref<Engine::AnimationClip>, talkAnim);
    FIELD(Engine::Ref<Engine::AnimationClip>, turnLeftAnim);
    FIELD(Engine::Ref<Engine::AnimationClip>, turnRightAnim);
    FIELD(Engine::Ref<Engine::AnimationClip>, headLookLeftAnim);  // from ahead to as far as the neck turns
    FIELD(Engine::Ref<Engine::AnimationClip>, headLookRightAnim);
    FIELD(Engine::Ref<Engine::AnimationClip>, headLookUpAnim);
    FIELD(Engine::Ref<Engine::AnimationClip>, headLookDownAnim);
    FIELD(Engine::Ref<Engine::Transform>, leftArmBone);  // of clips that move one part alone
    FIELD(Engine::Ref<Engine::Transform>, rightArmBone);
    // Parameters of its animator, by name; "" for one that it hasn't
    FIELD(std::string, moveSpeedParameter, "Speed");
    FIELD(std::string, verticalMovementParameter);
    FIELD(std::string, isGroundedParameter);
    FIELD(std::string, jumpParameter);
    FIELD(std::string, turnParameter);
    FIELD(std::string, talkParameter, "IsTalking");
    FIELD(std::string, directionParameter, "Direction");
    FIELD(std::string, angleParameter, "Angle");
    FIELD(std::string, headYawParameter);
    FIELD(std::string, headPitchParameter);
    FIELD(std::string, expressionParameter);
    FIELD(std::string, phonemeParameter);
    FIELD(std::string, phonemeNormalisedParameter);
    FIELD(float, rootTurningFactor);
    HIDDEN_FIELD(SpriteDirectionData, spriteDirectionData);
    FIELD(Vek_2DFrameFlipping, frameFlipping, Vek_2DFrameFlipping::None);
    FIELD(bool, flipCustomAnims);
    FIELD(AngleSnapping, angleSnapping, AngleSnapping::None);
    FIELD(RotateSprite3D, rotateSprite3D, RotateSprite3D::CameraFacingDirection);
    FIELD(bool, lockScale);
    FIELD(float, spriteScale, 1);
    FIELD(bool, lockDirection);
    FIELD(std::string, spriteDirection, "D");
    float spriteAngle = 0;  // 0 towards the viewer, 90 to the left, 180 away, 270 to the right

    AnimEngine* GetAnimEngine();
    void SetAnimEngine(AnimationEngine engine, const std::string& customClassName = "");
    void ResetAnimationEngine();
    Engine::Animator* GetAnimator() const;
    void ResetAnimator() { animator = nullptr; }
    MotionControl GetMotionControl() const { return motionControl; }

    SpriteDirectionData& spriteDirectionData() { return spriteDirectionData_; }
    const SpriteDirectionData& spriteDirectionData() const { return spriteDirectionData_; }
    /// "_" and the side that is shown, or with `ignoreFrameFlipping` the one that is meant.
    std::string GetSpriteDirection(bool ignoreFrameFlipping = false) const;
    std::string GetSpriteDirectionSuffix(bool ignoreFrameFlipping = false) const;
    /// As animators count them: D, L, R, U, DL, DR, UL, UR.
    int GetSpriteDirectionInt(bool ignoreFrameFlipping = false) const;
    std::string GetSpriteDirectionToSave() const;
    void SetSpriteDirection(CharDirection direction);
    float GetSpriteAngle() const { return spriteAngle; }
    static float FlattenSpriteAngle(float angle, AngleSnapping snapping);
    void UpdateFrameFlipping(bool ignoreLockDirectionOption = false);
    void SetSorting(int order);
    void SetSorting(const std::string& layerName);
    void ReleaseSorting();
    FollowSortingMap* GetFollowSortingMap() const;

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

    // ---- Bodies and walls (CharBody.cpp)

    FIELD(bool, useRigidbodyForMovement, true);
    FIELD(bool, useRigidbody2DForMovement);
    FIELD(float, simulatedMass, 1);  // how fast it falls with a CharacterBody
    FIELD(bool, freezeRigidbodyWhenIdle);
    FIELD(std::string, groundCheckLayer, "Default");
    FIELD(bool, doWallReduction);
    FIELD(std::string, wallLayer, "Default");
    FIELD(float, wallDistance, 0.5f);
    FIELD(bool, wallReductionOnlyParameter, true);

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
    float RunFactor() const { return isRunning && walkSpeedScale > 0 ? runSpeedScale / walkSpeedScale : 1; }
    void ApproachSpeed(float speed, float rate) { moveSpeed = moveSpeedLerp.Update(moveSpeed, speed, rate); }
    bool HasExactDestination() const;
    void AccurateAcc(float targetSpeed, bool canStop);
    void StopWaitingAtNode();
    /// True for the active player while it is held to its path.
    virtual bool IsLockedToPathNow() const { return false; }
    void TurnBeforeWalking();
    bool CanTurnBeforeMoving() const;
    bool IsTurningBeforeWalking();
    /// There, but as deep in a flat picture or as high in space as it is.
    Engine::Vector3 GetSmartPosition(Engine::Vector3 place) const;
    /// Into motion, as its path asks for; it may have to turn first.
    void FollowPath();

    Engine::Ref<Paths> ownPath;
    Vek_PathType lockedPathType = Vek_PathType::Loop;
    float moveSpeed = 0;           // of its own speed
    float pathfindUpdateTime = 0;  // seconds until it finds its way anew; 0 or below for never
    Engine::Vector3 moveDirection{0};
    bool pausePath = false;
    int prevNode = 0;
    HeadTurn headTurn;
    Engine::Quaternion newRotation{1, 0, 0, 0};
    Engine::Ref<Engine::CharacterBody> characterBody;
    Engine::Ref<Engine::RigidBody> rigidBody;
    float verticalSpeed = 0;  // of a CharacterBody: above 0 it rises
    int walk = 0;             // counts the paths it was set on
    int lastWalked = 0;

private:
    // Walking
    void UpdateSpeed();
    void Decelerate();
    void UpdatePath();
    void ReachNode();
    void SetNextNodes(bool justResumed);
    float ArrivalThreshold() const;
    float DecelerationRate() const { return deceleration > 0 ? deceleration : acceleration; }
    void PauseWalk();
    void PauseAndRun(float pauseTime, std::function<ActionList*()> run);
    Engine::Routine RunNodeList(float pauseTime, std::function<ActionList*()> run);
    void Move();
    Engine::Vector3 Velocity() const;
    static float VerticalReduction(Engine::Vector3 direction);
    /// As far as the node it walks to, at most.
    Engine::Vector3 Step(Engine::Vector3 way) const;
    void ReplaceChildren();

    // Bodies and walls
    void FindBody();
    bool IsMovedByBody() const;
    bool IsMovedBySpaceBody() const;
    void MoveBody();
    void UpdateWeight();
    /// With its weight.
    void Go(Engine::Vector3 way, float seconds);
    float FreeWay() const;  // before the next wall, as a part of the distance that it keeps
    void UpdateWallReduction();
    /// What stands in its way ends the walk after a while, or who waits for it would wait for ever.
    void NoticeBlockedWay();

    // Turning
    bool CanPhysicallyRotate() const;
    void DoTurn();

    // Looks
    void UpdateAnimation();
    void PlaySteps(Engine::AudioClip* clip);
    void PrepareSpriteChild();
    void UpdateSpriteChild();
    void UpdateScale();
    Engine::Transform* SpriteTransform() const;

    // Head and hands
    void OnAnimatorIK();
    void TurnHeadByIK(MovedBones& bones);

    void OnManuallyTurnVekOff() { EndPath(); }

    // Speech
    void OnStartSpeech(Speech* speech);
    void OnStopSpeech(Speech* speech);
    void ChangeExpression(int index);
    void ShapeMouth();

    std::unique_ptr<AnimEngine> animEngine;
    mutable Engine::Ref<Engine::Animator> animator;
    Engine::Ref<FollowSortingMap> followSortingMap;
    Engine::Ref<Engine::Body> body;
    LerpUtils::FloatLerp moveSpeedLerp, turnFloatLerp, newAngleLerp, newAngleLinearLerp{true}, wallReductionLerp;
    LerpUtils::FloatLerp nonFacingFactorLerp;
    LerpUtils::Vector3Lerp exactPositionLerp;

    // Walking
    Engine::Ref<Paths> lastPathActivePath;
    int lastPathTargetNode = 0, lastPathPrevNode = 0;
    double pausePathTime = 0;
    Engine::Ref<ActionList> nodeActionList;
    std::optional<Engine::Vector3> exactDestination;
    std::optional<Engine::Vector3> arrival;  // where the path ended that it comes to rest from
    bool isExactLerping = false;
    bool isTurningBeforeWalking = false;
    static constexpr float endless = std::numeric_limits<float>::infinity();
    float lastDist = endless;
    float prevHeight = 0, heightChange = 0;
    float wallReductionFactor = 1;
    bool hasWeight = true;
    float blockedSeconds = 0;
    Engine::Vector3 lastPlace{0};
    float nonFacingFactor = 1;
    const Engine::Sprite* shownSprite = nullptr;  // only compared
    float sortingMapScale = 1;
    Engine::Vector3 originalScale{1};

    // Turning
    Engine::Quaternion actualRotation{1, 0, 0, 0};  // of one whose object does not turn
    float turnTarget = 0;                           // in radians, on the way round that it has chosen

    // Looks
    bool flipFrames = false;
    bool isUnderTimelineControl = false;
    Engine::Ref<Engine::Object> activeCharacterAnimation2DShot;

    // Head and hands
    Engine::Ref<Engine::SceneObject> leftHandHeldObject, rightHandHeldObject;
    IKLimbController leftHandIKController, rightHandIKController;
    Engine::Ref<MovedBones> movedBones;  // once it needs them

    // Speech
    mutable std::string cachedLabel;
    mutable int cachedLanguage = 0;
    int currentExpression = -1;  // its place among them
    Mouth mouth;
};

}
