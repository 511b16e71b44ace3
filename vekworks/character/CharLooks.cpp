/*
 * Drives what a character shows and how it sounds while moving. ResetAnimationEngine creates the
 * animation engine, and UpdateAnimation then picks what it plays from the character's state,
 * together with the step sound. Head targets are stored along with headFacing and announced by
 * events, and OnAnimatorIK adds head turning and reaching on top of the animation. Sorting goes to
 * the follower if there is one, otherwise to a renderer.
 */
#include "engine/motion/Animator.h"
#include "engine/picture/Renderer.h"
#include "vekworks/character/Char.h"
#include "vekworks/character/MovedBones.h"
#include "vekworks/character/engines/AnimEngine.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/navigation/FollowSortingMap.h"
#include "vekworks/sound/Sound.h"

namespace Vek {

using Engine::Vector3;

// ---- Animation engine and animator

void Char::ResetAnimationEngine() {
    // Replaces the current engine, so a raw pointer obtained from GetAnimEngine should not be kept
    // across this call. Declare then tells the new engine which character it serves.
    animEngine =
        AnimEngine::Make(animationEngine, customAnimationClass.empty() ? "AnimEngine" : customAnimationClass);
    if (animEngine) animEngine->Declare(this);
}

AnimEngine* Char::GetAnimEngine() {
    if (!animEngine) ResetAnimationEngine();
    return animEngine.get();
}

void Char::SetAnimEngine(AnimationEngine engine, const std::string& customClassName) {
    animationEngine = engine;
    // For other engines the name passed in is ignored and the authored one is kept.
    if (engine == AnimationEngine::Custom) customAnimationClass = customClassName;
    ResetAnimationEngine();
}

Engine::Animator* Char::GetAnimator() const {
    // The first animator found is cached, so a customAnimator assigned later has no effect while
    // the cache is set. An unsuccessful search is not remembered and runs again on the next call.
    if (animator) return animator;
    if (customAnimator)
        animator = customAnimator;
    else if (spriteChild)
        animator = spriteChild->object().getBelow<Engine::Animator>(true);
    if (!animator) animator = object().getBelow<Engine::Animator>(true);
    return animator;
}

void Char::OnChangeExpression() {
    if (animEngine) animEngine->OnSetExpression();
    EventManager::Call_OnCharacterSetExpression(this, const_cast<Expression*>(CurrentExpression()));
}

// ---- Current animation

bool Char::ShowsTalking() const {
    // A custom engine is told about talking even when the face is animated separately.
    return isTalking() &&
           (talkingAnimation == TalkingAnimation::Standard || animationEngine == AnimationEngine::Custom);
}

void Char::UpdateAnimation() {
    if (!animEngine) return;
    UpdateMouth();
    if (IsMovingHead() || animEngine->updateHeadAlways()) animEngine->TurnHead(HeadAngles());
    // Mouth and head have been updated by now, so they keep moving during a shot; body animation,
    // step sounds and hands are skipped.
    if (activeCharacterAnimation2DShot) return;

    // The order sets the priority: jumping, moving, turning, talking, idling. In the Custom state
    // without a jump no branch applies, so whatever is playing is left alone.
    if (isJumping) {
        animEngine->PlayJump();
        PlaySteps(nullptr);
    } else if (charState == CharState::Move ||
               (charState == CharState::Decelerate && stepsOut && moveSpeed > 0.1f)) {
        // Slowing down uses the walking animation, even for a character that was running.
        if (isRunning && charState == CharState::Move)
            animEngine->PlayRun();
        else
            animEngine->PlayWalk();
        PlaySteps(isRunning ? runSound : walkSound);
    } else if (charState != CharState::Custom) {
        // A negative turn value means left; zero or more while turning plays the right turn.
        if (IsTurning() && GetTurnFloat() < 0)
            animEngine->PlayTurnLeft();
        else if (IsTurning())
            animEngine->PlayTurnRight();
        else if (ShowsTalking())
            animEngine->PlayTalk();
        else
            animEngine->PlayIdle();
        PlaySteps(nullptr);
    }
    animEngine->PlayVertical();
    if (animEngine->IKEnabled()) UpdateHands();
}

void Char::PlaySteps(Engine::AudioClip* clip) {
    Engine::AudioSource* source = soundChild ? soundChild->audioSource() : nullptr;
    // Without any step sounds the source is left untouched, as it may be playing something else.
    if (!source || (!walkSound && !runSound)) return;
    const bool isHeard = soundChild->IsPlaying() && source->clip;
    if (clip) {
        // Called on every update, so a clip that is already playing must not be started again.
        if (isHeard && source->clip == clip) return;
        source->clip = clip;
        soundChild->Play(true);
    } else if (isHeard && (source->clip == walkSound || source->clip == runSound)) {
        // Only a walking or running clip is stopped, so another sound on the same source plays to
        // its end. This also happens when the character runs without a runSound, since the clip is
        // then null.
        source->stop();
    }
}

// ---- Sorting

void Char::SetSorting(int order) {
    // The renderer is set directly only if there is no follower; with neither, the call has no
    // effect.
    if (FollowSortingMap* follower = GetFollowSortingMap())
        follower->LockSortingOrder(order);
    else if (auto* renderer = object().getBelow<Engine::Renderer>())
        renderer->sortingOrder = order;
}

void Char::SetSorting(const std::string& layerName) {
    if (FollowSortingMap* follower = GetFollowSortingMap())
        follower->LockSortingLayer(layerName);
    else if (auto* renderer = object().getBelow<Engine::Renderer>())
        renderer->sortingLayer = Engine::SortingLayer::find(layerName);
}

// ---- Head

void Char::SnapHeadMovement() {
    SnapHead(transform().position(), TransformForward());
    if (animEngine) animEngine->TurnHead(HeadAngles());
}

void Char::SetHeadTurnTarget(Engine::Transform* target, Vector3 targetOffset, bool isInstant,
                             HeadFacing newHeadFacing) {
    // Manual facing blocks a hotspot only while it has a target. Once that is gone, the hotspot
    // can take over.
    const bool isBusy = headFacing == HeadFacing::Manual && GetHeadTurnTarget();
    if (newHeadFacing == HeadFacing::Hotspot && isBusy) return;
    // SetHeadTarget must stay on the left, since || would otherwise skip it when the head had no
    // facing, and the target would be lost.
    const bool isNew = SetHeadTarget(target, targetOffset) || headFacing == HeadFacing::None;
    headFacing = newHeadFacing;
    if (isInstant) SnapHeadMovement();
    if (isNew || isInstant) EventManager::Call_OnSetHeadTurnTarget(this, target, targetOffset, isInstant);
}

void Char::ClearHeadTurnTarget(bool isInstant) {
    // Changed before snapping, so that the snap already works with the cleared state.
    headFacing = HeadFacing::None;
    if (isInstant) SnapHeadMovement();
    EventManager::Call_OnClearHeadTurnTarget(this, isInstant);
}

void Char::ClearHeadTurnTarget(bool isInstant, HeadFacing onlyFor) {
    if (headFacing == onlyFor) ClearHeadTurnTarget(isInstant);
}

void Char::SetTimelineHeadTurnOverride(Engine::Transform* target, Vector3 targetOffset, float weight) {
    if (!target) return ReleaseTimelineHeadTurnOverride();
    // A false result ends the call without a warning or event.
    if (!SetTimelineHeadTarget(target, targetOffset, weight)) return;
    if (!animEngine || !animEngine->IKEnabled())
        VekDebug::LogWarning(
            "Character " + object().name() +
                " will not be able to respond to the head-turning Timeline track because they do not "
                "have IK head-turning enabled.",
            this);
    EventManager::Call_OnSetHeadTurnTarget(this, target, targetOffset, false);
}

void Char::ReleaseTimelineHeadTurnOverride() {
    if (SetTimelineHeadTarget(nullptr, {0, 0, 0}, 0)) EventManager::Call_OnClearHeadTurnTarget(this, false);
}

// ---- Inverse kinematics

void Char::OnAnimatorIK() {
    if (!animEngine || !animEngine->IKEnabled()) return;
    // Added on the first call that needs it, so characters without inverse kinematics don't get
    // the component here.
    if (!movedBones) movedBones = &object().add<MovedBones>();
    if (ikHeadTurning) TurnHeadBones(TransformRotation(), *movedBones);
    ReachOut(object(), *movedBones, -transform().up() - TransformForward() * 0.5f);
}

// ---- Hands

bool Char::HoldObject(Engine::SceneObject* objectToHold, Hand hand) {
    if (!objectToHold || KickStarter::IsEngine(*objectToHold)) return false;
    // Hold fails only for a missing bone, which is why the warning can name that as the cause.
    if (Hold(*objectToHold, hand)) return true;
    VekDebug::LogWarning(
        "Character " + object().name() + " cannot hold object " + objectToHold->name() + " - no hand bone found.",
        this);
    return false;
}

}
