#include "engine/motion/Animator.h"
#include "engine/picture/Renderer.h"
#include "engine/picture/SpriteRenderer.h"
#include "vekworks/character/Char.h"
#include "vekworks/character/engines/AnimEngine.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/navigation/FollowSortingMap.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/sound/Sound.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

// ---- Its engine and animator

void Char::ResetAnimationEngine() {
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
    if (engine == AnimationEngine::Custom) customAnimationClass = customClassName;
    ResetAnimationEngine();
}

Engine::Animator* Char::GetAnimator() const {
    if (animator) return animator;
    if (customAnimator)
        animator = customAnimator;
    else if (spriteChild)
        animator = spriteChild->object().getBelow<Engine::Animator>(true);
    if (!animator) animator = object().getBelow<Engine::Animator>(true);
    return animator;
}

Engine::Transform* Char::SpriteTransform() const {
    return spriteChild ? spriteChild.get() : &transform();
}

void Char::OnChangeExpression() {
    if (animEngine) animEngine->OnSetExpression();
    EventManager::Call_OnCharacterSetExpression(this, const_cast<Expression*>(CurrentExpression()));
}

// ---- What it does now

bool Char::ShowsTalking() const {
    return isTalking() &&
           (talkingAnimation == TalkingAnimation::Standard || animationEngine == AnimationEngine::Custom);
}

void Char::UpdateAnimation() {
    if (!animEngine) return;
    UpdateMouth();
    if (IsMovingHead() || animEngine->updateHeadAlways()) animEngine->TurnHead(headTurn.Angles());
    if (activeCharacterAnimation2DShot) return;

    if (isJumping) {
        animEngine->PlayJump();
        PlaySteps(nullptr);
    } else if (charState == CharState::Move) {
        isRunning ? animEngine->PlayRun() : animEngine->PlayWalk();
        PlaySteps(isRunning ? runSound : walkSound);
    } else if (charState != CharState::Custom) {
        if (IsTurning())
            GetTurnFloat() < 0 ? animEngine->PlayTurnLeft() : animEngine->PlayTurnRight();
        else if (ShowsTalking())
            animEngine->PlayTalk();
        else
            animEngine->PlayIdle();
        PlaySteps(nullptr);
    }
    animEngine->PlayVertical();
    if (!animEngine->IKEnabled()) return;
    leftHand.Update();
    rightHand.Update();
}

void Char::PlaySteps(Engine::AudioClip* clip) {
    Engine::AudioSource* source = soundChild ? soundChild->audioSource() : nullptr;
    if (!source || (!walkSound && !runSound)) return;
    const bool isHeard = soundChild->IsPlaying() && source->clip;
    if (clip) {
        if (isHeard && source->clip == clip) return;
        source->clip = clip;
        soundChild->Play(true);
    } else if (isHeard && (source->clip == walkSound || source->clip == runSound)) {
        source->stop();
    }
}

// ---- The side it is seen from

void Char::PrepareSpriteChild() {
    Vector3 back{0, 0, 1}, right{1, 0, 0};
    const Engine::Transform* camera = KickStarter::CameraMainTransform();
    if (!SceneSettings::IsTopDown() && !SceneSettings::IsEngine2D() && camera) {
        back = glm::normalize(camera->forward() * Vector3(1, 0, 1));
        right = glm::normalize(camera->right());
    }
    const Vector3 forward = glm::normalize(TransformForward());
    UpdateSide(glm::dot(back, forward), glm::dot(right, forward), charState == CharState::Custom);
}

void Char::UpdateSpriteChild() {
    Engine::Transform& child = *spriteChild;
    if (frameFlipping != Vek_2DFrameFlipping::None) {
        const Vector3 scale = child.localScale();
        if ((scale.x > 0) == IsMirrored()) child.setLocalScale({-scale.x, scale.y, scale.z});
    }

    const Vector3 own = child.localEuler();
    const Engine::Transform* camera = KickStarter::CameraMainTransform();
    Engine::Quaternion rotation = child.rotation();
    if (SceneSettings::IsTopDown()) {
        const bool isFlat = !animEngine || animEngine->isSpriteBased;
        rotation =
            isFlat ? Engine::rotationOf({90, 0, own.z}) : Engine::rotationOf({90, 0, 0}) * TransformRotation();
    } else if (SceneSettings::IsEngine2D()) {
        rotation = Engine::rotationOf({0, 0, own.z});
    } else if (camera && rotateSprite3D == RotateSprite3D::CameraFacingDirection) {
        rotation = Engine::rotationOf({own.x, camera->euler().y, own.z});
    } else if (camera && rotateSprite3D == RotateSprite3D::RelativePositionToCamera) {
        const Vector3 way = transform().position() - camera->position();
        rotation = Engine::rotationOf({glm::degrees(-std::atan2(way.y, glm::length(Vector2(way.x, way.z)))),
                                       glm::degrees(std::atan2(way.x, way.z)), 0});
    } else if (camera) {
        rotation = camera->rotation();
    }
    if (std::abs(glm::dot(rotation, child.rotation())) < 0.9999999f) child.setRotation(rotation);
}

// ---- Size and order

void Char::UpdateScale() {
    if (!followSortingMap) return;
    if (!lockScale) spriteScale = followSortingMap->GetLocalScale();
    if (spriteScale > 0 && transform().localScale() != originalScale * spriteScale)
        transform().setLocalScale(originalScale * spriteScale);
    sortingMapScale = lockScale ? spriteScale : followSortingMap->GetLocalSpeed();
}

void Char::SetSorting(int order) {
    if (followSortingMap)
        followSortingMap->LockSortingOrder(order);
    else if (auto* renderer = object().getBelow<Engine::Renderer>())
        renderer->sortingOrder = order;
}

void Char::SetSorting(const std::string& layerName) {
    if (followSortingMap)
        followSortingMap->LockSortingLayer(layerName);
    else if (auto* renderer = object().getBelow<Engine::Renderer>())
        renderer->sortingLayer = Engine::SortingLayer::find(layerName);
}

void Char::ReleaseSorting() {
    if (followSortingMap) followSortingMap->lockSorting = false;
}

}
