#pragma once
#include <string>

#include "engine/core/Field.h"
#include "vekworks/character/CharEnumerations.h"

namespace Engine {
class AnimationClip;
class Transform;
}

namespace Vek {

/// The authored names and clips of a character's animations. Only its animation engine reads them, and each engine
/// uses a different part.
struct CharAnimations {
    FIELD(TalkingAnimation, talkingAnimation, TalkingAnimation::Standard);
    FIELD(bool, separateTalkingLayer);  // the head has its own animator layer
    FIELD(int, headLayer, 1);
    FIELD(int, mouthLayer, 2);
    FIELD(bool, crossfadeAnims);
    FIELD(float, animCrossfadeSpeed, 0.2f);  // seconds

    // Names of animator states; the direction is appended: "walk_L"
    FIELD(std::string, idleAnimSprite, "idle");
    FIELD(std::string, walkAnimSprite, "walk");
    FIELD(std::string, runAnimSprite, "run");  // "" uses the walking animation
    FIELD(std::string, talkAnimSprite, "talk");

    // Clips for the "Legacy" engine, played on an animator without a controller. If there is none for running, the
    // walking one is used; if there is none for turning or talking, the idle one.
    FIELD(Engine::Ref<Engine::AnimationClip>, idleAnim);
    FIELD(Engine::Ref<Engine::AnimationClip>, walkAnim);
    FIELD(Engine::Ref<Engine::AnimationClip>, runAnim);
    FIELD(Engine::Ref<Engine::AnimationClip>, talkAnim);
    FIELD(Engine::Ref<Engine::AnimationClip>, turnLeftAnim);
    FIELD(Engine::Ref<Engine::AnimationClip>, turnRightAnim);
    FIELD(Engine::Ref<Engine::AnimationClip>, headLookLeftAnim);  // from looking ahead to fully turned
    FIELD(Engine::Ref<Engine::AnimationClip>, headLookRightAnim);
    FIELD(Engine::Ref<Engine::AnimationClip>, headLookUpAnim);
    FIELD(Engine::Ref<Engine::AnimationClip>, headLookDownAnim);
    FIELD(Engine::Ref<Engine::Transform>, leftArmBone);  // for clips that only move one body part
    FIELD(Engine::Ref<Engine::Transform>, rightArmBone);

    // Names of animator parameters; "" if the animator doesn't have one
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
};

}
