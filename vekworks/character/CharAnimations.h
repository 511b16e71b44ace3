#pragma once
#include <string>

#include "engine/core/Field.h"
#include "vekworks/character/CharEnumerations.h"

namespace Engine {
class AnimationClip;
class Transform;
}

namespace Vek {

/// The authored names and clips of a figure's animations. Its animation engine alone reads them, each kind of engine
/// another part.
struct CharAnimations {
    FIELD(TalkingAnimation, talkingAnimation, TalkingAnimation::Standard);
    FIELD(bool, separateTalkingLayer);  // the head has an animator layer of its own
    FIELD(int, headLayer, 1);
    FIELD(int, mouthLayer, 2);
    FIELD(bool, crossfadeAnims);
    FIELD(float, animCrossfadeSpeed, 0.2f);  // seconds

    // States that its animator has, with the side it is seen from: "walk_L"
    FIELD(std::string, idleAnimSprite, "idle");
    FIELD(std::string, walkAnimSprite, "walk");
    FIELD(std::string, runAnimSprite, "run");  // "" for the same as walking
    FIELD(std::string, talkAnimSprite, "talk");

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
};

}
