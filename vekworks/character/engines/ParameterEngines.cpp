/*
 * Drives animators whose controller chooses the animation itself, by setting parameters that the
 * character names. Most calls end in Tell, which sends the full state, while height, head and jump
 * have parameters of their own. An empty name means that the character doesn't use that parameter.
 * The 3D engine inherits all this but replaces the setup and the head. The sprite sheet engine at
 * the end plays nothing and only logs.
 */
#include "engine/motion/Animator.h"
#include "vekworks/character/engines/Engines.h"
#include "vekworks/core/VekDebug.h"

namespace Vek {

// ---- AnimEngine_SpritesStandardComplex

void AnimEngine_SpritesStandardComplex::Declare(Char* newCharacter) {
    // Must come first: it sets the character that is used below, and it would reset the two fields
    // that follow.
    AnimEngine::Declare(newCharacter);
    turningStyle = TurningStyle::Linear;
    isSpriteBased = true;
    // Directions reach the animator as parameters here, so the frames aren't mirrored as well.
    character->frameFlipping = Vek_2DFrameFlipping::None;
}

void AnimEngine_SpritesStandardComplex::Tell(float speed, float turn) {
    Engine::Animator* animator = this->animator();
    if (!animator) return;
    const Char& told = *character;
    const auto setFloat = [&](const std::string& name, float value) {
        if (!name.empty()) animator->setFloat(name, value);
    };
    const auto setInt = [&](const std::string& name, int value) {
        if (!name.empty()) animator->setInt(name, value);
    };
    setFloat(told.moveSpeedParameter, speed);
    setFloat(told.turnParameter, turn);
    if (!told.talkParameter.empty()) animator->setBool(told.talkParameter, told.isTalking());
    // While the lips aren't synced, both phoneme parameters keep their last values. The talk
    // parameter above is what tells the animator that speech has ended.
    if (LipSyncsCharacter()) {
        setInt(told.phonemeParameter, told.GetLipSyncFrame());
        setFloat(told.phonemeNormalisedParameter, told.GetLipSyncNormalised());
    }
    if (told.useExpressions) setInt(told.expressionParameter, told.GetExpressionID());
    setFloat(told.angleParameter, told.spriteAngle);
    if (HasDirections()) setInt(told.directionParameter, told.GetSpriteDirectionInt());
}

void AnimEngine_SpritesStandardComplex::PlayVertical() {
    if (Engine::Animator* animator = this->animator(); animator && !character->verticalMovementParameter.empty())
        animator->setFloat(character->verticalMovementParameter, character->GetHeightChange());
}

void AnimEngine_SpritesStandardComplex::TurnHead(Engine::Vector2 angles) {
    Engine::Animator* animator = this->animator();
    if (!animator || character->headYawParameter.empty()) return;
    // The head's angle is relative to the body and in radians, the sprite's is in degrees. A body
    // at 350 with a head turned by 20 degrees gives 370, which wraps to 10 before it is snapped.
    float angle = glm::degrees(angles.x) + character->spriteAngle;
    if (angle > 360) angle -= 360;
    if (angle < 0) angle += 360;
    animator->setFloat(character->headYawParameter, Char::FlattenSpriteAngle(angle, character->angleSnapping));
}

// Saves have no fields for parameter names. They are stored in place of animations.
void AnimEngine_SpritesStandardComplex::Save(SavedAnimations& saved) const {
    // Load must read the same fields: walk holds the speed parameter, talk the talk parameter and
    // run the turn parameter. The idle text isn't touched and keeps what the record had.
    saved.walk = character->moveSpeedParameter;
    saved.talk = character->talkParameter;
    saved.run = character->turnParameter;
}

void AnimEngine_SpritesStandardComplex::Load(const SavedAnimations& saved) {
    character->moveSpeedParameter = saved.walk.text();
    character->talkParameter = saved.talk.text();
    character->turnParameter = saved.run.text();
}

// ---- AnimEngine_StateMachineAnimator

void AnimEngine_StateMachineAnimator::Declare(Char* newCharacter) {
    // Calls the base class directly and skips the parent's Declare, which would make the character
    // sprite-based and change its frame flipping.
    AnimEngine::Declare(newCharacter);
    turningStyle = TurningStyle::RootMotion;
}

void AnimEngine_StateMachineAnimator::PlayJump() {
    PlayIdle();
    // Sent on every call with the current state, so it can also become false again while this
    // method is still being called.
    if (Engine::Animator* animator = this->animator(); animator && !character->jumpParameter.empty())
        animator->setBool(character->jumpParameter, character->isJumping);
}

void AnimEngine_StateMachineAnimator::TurnHead(Engine::Vector2 angles) {
    Engine::Animator* animator = this->animator();
    if (!animator) return;
    // 3D heads get both angles in radians as they are, relative to the body and without snapping.
    if (!character->headYawParameter.empty()) animator->setFloat(character->headYawParameter, angles.x);
    if (!character->headPitchParameter.empty()) animator->setFloat(character->headPitchParameter, angles.y);
}

// ---- AnimEngine_SpritesAtlas

void AnimEngine_SpritesAtlas::Declare(Char* newCharacter) {
    AnimEngine::Declare(newCharacter);
    turningStyle = TurningStyle::Linear;
    isSpriteBased = true;
}

void AnimEngine_SpritesAtlas::Play(const std::string& name) const {
    if (!name.empty()) VekDebug::Log("The sprite sheet toolkit is not included", character);
}

}
