/*
 * Carries out what action lists ask of a character's animation engine: face clips during speech,
 * animations by name or parameter, and sprite rendering. Both ActionCharAnimRun variants share
 * playCustom, which starts a state and, for an action that is already running, hands over to
 * awaitState. The float they return goes back to the action: again() while it waits, done() or 0
 * when it doesn't. Skipping a sprite animation runs the same code once and then settles on the
 * final pose or on idle.
 */
#include <algorithm>

#include "engine/motion/Animator.h"
#include "engine/sound/AudioClip.h"
#include "vekworks/actions/CharacterActions.h"
#include "vekworks/actions/SpeechActions.h"
#include "vekworks/character/SpriteEngines.h"
#include "vekworks/navigation/FollowSortingMap.h"
#include "vekworks/scene/SceneSettings.h"

// What lists ask of the animation engines.
namespace Vek {

namespace {

/// Until the state has been played once; a figure that has something else to do by then doesn't care.
float awaitState(ActionCharAnim& action, Char& character, const Engine::Animator& animator) {
    // Over means played to its end with no transition under way, since during a cross-fade the
    // present state is still the old one.
    const bool isOver = animator.present(action.layerInt).time >= 1 && animator.next(action.layerInt).name.empty();
    if (!isOver && character.charState == CharState::Custom) return action.again();
    // A charState that something else has changed is left alone.
    if (action.idleAfter && character.charState == CharState::Custom) character.charState = CharState::Idle;
    return action.done();
}

float playCustom(ActionCharAnim& action, Char& character, Engine::Animator* animator, const std::string& state) {
    if (!animator || state.empty()) return 0;
    if (action.isRunning) return awaitState(action, character, *animator);
    character.Halt();
    // Set after Halt, so that Custom stands whatever Halt leaves behind.
    character.charState = CharState::Custom;
    if (action.fadeTime > 0)
        animator->crossFade(state, action.fadeTime, action.layerInt);
    else
        animator->play(state, action.layerInt, 0);
    // A state that the layer lacks isn't waited for, as awaitState would watch whatever else plays
    // there.
    return action.willWait && animator->has(state, action.layerInt) ? action.again() : 0;
}

}

// ---- Speech

void AnimEngine_SpritesStandard::ActionSpeechRun(const ActionSpeech& action) {
    Engine::Animator* animator = this->animator();
    if (!animator || character->talkingAnimation != TalkingAnimation::CustomFace) return;
    if (action.play2DHeadAnim && !action.headClip2D.empty()) animator->play(action.headClip2D, action.headLayer);
    if (action.play2DMouthAnim && !action.mouthClip2D.empty()) animator->play(action.mouthClip2D, action.mouthLayer);
}

void AnimEngine_StateMachineAnimator::ActionSpeechRun(const ActionSpeech& action) {
    Engine::Animator* animator = this->animator();
    if (!animator) return;
    // Head and mouth layers come from the character here, not from the action as in the sprite
    // engine.
    if (!action.headClip2D.empty()) animator->crossFade(action.headClip2D, 0.1f, character->headLayer);
    if (!action.mouthClip2D.empty()) animator->crossFade(action.mouthClip2D, 0.1f, character->mouthLayer);
}

// ---- Animations by name

float AnimEngine_SpritesStandard::ActionCharAnimRun(ActionCharAnim& action) {
    // The value of AnimStandard is the index below, so the order here has to follow that
    // enumeration.
    std::string* const standard[] = {&character->idleAnimSprite, &character->walkAnimSprite, &character->runAnimSprite,
                                     &character->talkAnimSprite};
    switch (action.method) {
        case AnimMethodChar::PlayCustom: {
            // Just on the first call, not again on each check of a running action.
            if (action.hideHead && !action.isRunning && HasSeparateHead()) PlayCharAnim(hideHeadClip, character->headLayer);
            const std::string direction = action.includeDirection ? character->GetSpriteDirection() : "";
            // An empty clip stays empty instead of becoming a mere direction suffix, so playCustom
            // returns at once.
            return playCustom(action, *character, animator(), action.clip2D.empty() ? "" : action.clip2D + direction);
        }
        case AnimMethodChar::StopCustom:
            if (character->charState == CharState::Custom) character->charState = CharState::Idle;
            break;
        case AnimMethodChar::ResetToIdle:
            character->Halt();
            character->ForceIdle();
            break;
        case AnimMethodChar::SetStandard:
            if (!action.clip2D.empty()) *standard[std::clamp(int(action.standard), 0, 3)] = action.clip2D;
            if (action.standard == AnimStandard::Walk) {
                if (action.changeSpeed) character->walkSpeedScale = action.newSpeed;
                if (action.changeSound) character->walkSound = action.newSound;
            } else if (action.standard == AnimStandard::Run) {
                if (action.changeSpeed) character->runSpeedScale = action.newSpeed;
                if (action.changeSound) character->runSound = action.newSound;
            }
            break;
    }
    return action.done();
}

void AnimEngine_SpritesStandard::ActionCharAnimSkip(ActionCharAnim& action) {
    // Cleared so that the run starts the state instead of checking on it, and again afterwards
    // because a skipped action isn't continued.
    action.isRunning = false;
    ActionCharAnimRun(action);
    action.isRunning = false;
    Engine::Animator* animator = this->animator();
    if (action.method != AnimMethodChar::PlayCustom || !animator) return;
    // An action that would have waited and then gone idle ends up idle, with no last pose to show.
    if (action.willWait && action.idleAfter) return character->ForceIdle();
    const Engine::Animator::State next = animator->next(action.layerInt);
    // During a cross-fade the wanted state is the next one, otherwise the present one; time 1 puts
    // it at its end.
    animator->play((next.name.empty() ? animator->present(action.layerInt) : next).hash, action.layerInt, 1);
}

// ---- Animations by parameters

float AnimEngine_SpritesStandardComplex::ActionCharAnimRun(ActionCharAnim& action) {
    Engine::Animator* animator = this->animator();
    if (action.methodMecanim == AnimMethodCharMecanim::PlayCustom)
        return playCustom(action, *character, animator, action.clip2D);
    if (action.methodMecanim == AnimMethodCharMecanim::SetStandard) {
        // The index below is mecanimCharParameter, so the same rule holds for the order here.
        std::string* const standard[] = {&character->moveSpeedParameter, &character->talkParameter,
                                         &character->turnParameter};
        if (!action.parameterName.empty()) *standard[int(action.mecanimCharParameter)] = action.parameterName;
        if (action.changeSpeed && action.standard == AnimStandard::Walk) character->walkSpeedScale = action.newSpeed;
        if (action.changeSpeed && action.standard == AnimStandard::Run) character->runSpeedScale = action.newSpeed;
        return action.done();
    }
    if (!animator || action.parameterName.empty()) return action.done();
    switch (action.mecanimParameterType) {
        case MecanimParameterType::Float:
            animator->setFloat(action.parameterName, action.parameterValue);
            break;
        case MecanimParameterType::Int:
            // The fraction is cut off: 2.9 is set as 2.
            animator->setInt(action.parameterName, int(action.parameterValue));
            break;
        case MecanimParameterType::Bool:
            // A value above zero counts as true, so 0.5 does and -1 doesn't.
            animator->setBool(action.parameterName, action.parameterValue > 0);
            break;
        case MecanimParameterType::Trigger:
            animator->setTrigger(action.parameterName);
            break;
    }
    return action.done();
}

// ---- Rendering

float AnimEngine::ActionCharRenderRun(ActionCharRender& action) {
    if (action.renderLock_scale != RenderLock::NoChange) character->lockScale = action.renderLock_scale == RenderLock::Set;
    // The action holds a percentage: 150 gives a sprite scale of 1.5.
    if (action.renderLock_scale == RenderLock::Set) character->spriteScale = float(action.scale) / 100;
    // The scale is handled for both kinds of engine; directions and sorting maps need sprites.
    if (!isSpriteBased) return 0;

    if (action.setNewDirections) {
        character->spriteDirectionData() = action.spriteDirectionData;
        // Works on the data just copied, so it has to follow the assignment.
        character->spriteDirectionData().CalcDirections();
    }
    if (action.renderLock_direction == RenderLock::Set)
        character->SetSpriteDirection(action.direction);
    else if (action.renderLock_direction == RenderLock::Release)
        character->lockDirection = false;
    FollowSortingMap* follower = character->GetFollowSortingMap();
    const SceneSettings* scene = KickStarter::sceneSettings();
    // Set takes the action's map, Release returns to the scene's, and NoChange leaves the present
    // one.
    if (follower && action.renderLock_sortingMap == RenderLock::Set)
        follower->SetSortingMap(action.runtimeSortingMap);
    else if (follower && scene && action.renderLock_sortingMap == RenderLock::Release)
        follower->SetSortingMap(scene->sortingMap);
    return 0;
}

}
