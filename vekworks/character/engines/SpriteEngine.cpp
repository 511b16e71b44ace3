/*
 * Plays animator states whose names are built from the character's animation name and a direction,
 * "walk" and "_L" giving "walk_L". The body plays on layer 0. If the character talks on a separate
 * layer, the head plays its own idle or talk state there, after the body. TurnHead stores the
 * head's direction in headDirection, and the head states use it the next time they are played.
 * With lip sync, the position in the talk state follows the speech instead of time.
 */
#include "engine/motion/Animator.h"
#include "vekworks/character/engines/Engines.h"
#include "vekworks/core/VekDebug.h"

namespace Vek {

void AnimEngine_SpritesStandard::Declare(Char* newCharacter) {
    AnimEngine::Declare(newCharacter);
    turningStyle = TurningStyle::Linear;
    isSpriteBased = true;
}

// ---- Playing states

bool AnimEngine_SpritesStandard::PlayCharAnim(const std::string& state, int layer) {
    Engine::Animator* animator = this->animator();
    // Not every state needs to exist in every direction or on the head layer. A missing one leaves
    // the present state playing.
    if (!animator || !animator->has(state, layer)) return false;
    // These methods are called every frame. A crossfade is started only if the state is neither
    // playing nor coming next, or it would begin anew each time.
    if (!character->crossfadeAnims)
        animator->play(state, layer);
    else if (animator->next(layer).name != state && animator->present(layer).name != state)
        animator->crossFade(state, character->animCrossfadeSpeed, layer);
    return true;
}

void AnimEngine_SpritesStandard::PlayStandardAnim(const std::string& name, bool includeDirection) {
    if (name.empty()) return;
    PlayCharAnim(includeDirection ? name + character->GetSpriteDirection() : name, 0);
}

void AnimEngine_SpritesStandard::PlayIdle() {
    PlayStandardAnim(character->idleAnimSprite, HasDirections());
    PlaySeparateHead();
}

void AnimEngine_SpritesStandard::PlayWalk() {
    PlayStandardAnim(character->walkAnimSprite, HasDirections());
    PlaySeparateHead();
}

void AnimEngine_SpritesStandard::PlayRun() {
    // PlayWalk also plays the separate head, so nothing is left to do here.
    if (character->runAnimSprite.empty()) return PlayWalk();
    PlayStandardAnim(character->runAnimSprite, HasDirections());
    PlaySeparateHead();
}

void AnimEngine_SpritesStandard::PlayTalk() {
    // With a separate head the body stays idle, and PlayIdle lets the head do the talking through
    // PlaySeparateHead.
    if (character->talkAnimSprite.empty() || HasSeparateHead())
        PlayIdle();
    else if (LipSyncsCharacter() && animator())
        PlayLipSync(false);
    else
        PlayStandardAnim(character->talkAnimSprite, HasDirections());
}

// ---- The head

bool AnimEngine_SpritesStandard::HasSeparateHead() const {
    // Both settings are needed: the separate layer counts only with the standard way of talking.
    return character->talkingAnimation == TalkingAnimation::Standard && character->separateTalkingLayer;
}

void AnimEngine_SpritesStandard::PlaySeparateHead() {
    if (!HasSeparateHead()) return;
    if (!character->isTalking())
        PlayHeadAnim(character->idleAnimSprite, HasDirections());
    else if (LipSyncsCharacter() && animator())
        PlayLipSync(true);
    else
        PlayHeadAnim(character->talkAnimSprite, HasDirections());
}

void AnimEngine_SpritesStandard::PlayHeadAnim(const std::string& name, bool includeDirection) {
    if (name.empty()) return;
    // Until TurnHead has set a direction, the head faces the same way as the body.
    const std::string direction = headDirection.empty() ? character->GetSpriteDirection() : headDirection;
    PlayCharAnim(includeDirection ? name + direction : name, character->headLayer);
}

void AnimEngine_SpritesStandard::PlayLipSync(bool onlyHead) {
    Engine::Animator& animator = *this->animator();
    const int layer = onlyHead ? character->headLayer : 0;
    std::string state = character->talkAnimSprite;
    if (HasDirections()) state += layer > 0 ? headDirection : character->GetSpriteDirection();
    // The third argument is the position in the state, so each call shows the mouth that fits the
    // speech at this moment. A missing state is reported here, while PlayCharAnim skips it
    // silently.
    if (animator.has(state, layer))
        animator.play(state, layer, character->GetLipSyncNormalised());
    else
        VekDebug::LogWarning(
            "Cannot play clip " + state + " (layer " + std::to_string(layer) + ") on " + character->object().name(),
            character);
}

void AnimEngine_SpritesStandard::TurnHead(Engine::Vector2 angles) {
    // A locked character can't look aside, so its head takes the direction of the body, even if it
    // has no separate head.
    if (character->lockDirection) {
        headDirection = character->GetSpriteDirection();
        return;
    }
    if (!HasSeparateHead()) return;
    // The body's angle plus the head's turn, in degrees: a body at 90 and a head turned by 0.5
    // radians give about 118.6. The direction is then picked from this sum as it would be for a
    // whole body facing that way.
    const float angle = character->spriteAngle + glm::degrees(angles.x);
    headDirection =
        "_" + character->DrawnSide(std::string(character->spriteDirectionData().GetDirectionalSuffix(angle)));
}

// ---- Saves

void AnimEngine_SpritesStandard::Save(SavedAnimations& saved) const {
    // The order is that of the struct: idle, walk, run, talk. The names are stored without a
    // direction, which is added only when a state is played.
    saved = {character->idleAnimSprite, character->walkAnimSprite, character->runAnimSprite,
             character->talkAnimSprite};
}

void AnimEngine_SpritesStandard::Load(const SavedAnimations& saved) {
    // Replaces all four names, even with empty ones. An empty run name makes the character run
    // with its walk animation, and an empty talk name makes it stand idle.
    character->idleAnimSprite = saved.idle.text();
    character->walkAnimSprite = saved.walk.text();
    character->runAnimSprite = saved.run.text();
    character->talkAnimSprite = saved.talk.text();
}

}
