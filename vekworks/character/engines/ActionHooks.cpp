/*
 * Carries out animation, speech and rendering actions for engines that work with clips, with state
 * names or with animator parameters. An action that waits is run again and again: isRunning tells
 * the later calls from the first, which alone starts the animation, and Done or 0 ends the
 * waiting. A custom animation of a whole character puts it in CharState::Custom, and this shared
 * state also shows when something else has taken over. The helpers at the top hold what several
 * engines have in common.
 */
#include <algorithm>

#include "engine/motion/Animator.h"
#include "engine/sound/AudioClip.h"
#include "vekworks/actions/AnimationActions.h"
#include "vekworks/actions/SpeechActions.h"
#include "vekworks/character/engines/Engines.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/navigation/FollowSortingMap.h"
#include "vekworks/sound/Sound.h"

// The animation engines' part of the actions.
namespace Vek {

namespace {

/// Waits until the state has played once, or until the character does something else.
float awaitState(ActionCharAnim& action, Char& character, const Engine::Animator& animator) {
    const Engine::Animator::State present = animator.present(action.layerInt);
    // During a cross-fade the old state is still the present one and may have passed 1 long ago. A
    // next state therefore means that the new one has yet to play.
    const bool isOver = present.time >= 1 && animator.next(action.layerInt).name.empty();
    const bool isUnderWay = !isOver && !present.name.empty() && animator.isActive();
    if (isUnderWay && character.charState == CharState::Custom) return action.Again();
    // Checks the state again, because a character that has begun to walk meanwhile must not be set
    // back to idle.
    if (action.idleAfter && character.charState == CharState::Custom) character.charState = CharState::Idle;
    return action.Done();
}

// A fade time of 0 or less switches to the state at once.
void start(Engine::Animator& animator, const std::string& state, int layer, float fadeTime) {
    if (fadeTime > 0)
        animator.crossFade(state, fadeTime, layer);
    else
        animator.play(state, layer, 0);
}

// Serves the actions for characters and those for objects, which name their parameter fields
// alike.
template <class AnimationAction>
void setParameter(const AnimationAction& action, Engine::Animator* animator) {
    if (!animator || action.parameterName.empty()) return;
    switch (action.parameterKind) {
        case ParameterKind::Float:
            return animator->setFloat(action.parameterName, action.parameterValue);
        case ParameterKind::Int:
            // The fraction is cut off: 2.9 becomes 2.
            return animator->setInt(action.parameterName, int(action.parameterValue));
        case ParameterKind::Bool:
            // Only a value above 0 means true, so a negative one is false.
            return animator->setBool(action.parameterName, action.parameterValue > 0);
        case ParameterKind::Trigger:
            return animator->setTrigger(action.parameterName);
    }
}

// The first call halts the character and starts the state; later calls only watch it. Without
// willWait the character stays in Custom until something else changes that, as idleAfter is looked
// at only while waiting.
float playCustom(ActionCharAnim& action, Char& character, Engine::Animator* animator, const std::string& state) {
    // Comes before Halt, so a character without an animator or a state name isn't stopped for
    // nothing.
    if (!animator || state.empty()) return 0;
    if (action.isRunning) return awaitState(action, character, *animator);
    character.Halt();
    character.charState = CharState::Custom;
    start(*animator, state, action.layerInt, action.fadeTime);
    // A state that the animator doesn't have isn't waited for, since awaitState would then watch
    // whatever else is playing.
    return action.willWait && animator->has(state, action.layerInt) ? action.Again() : 0;
}

// Leaves other states alone, so stopping a custom animation doesn't interrupt a walk.
void endCustom(Char& character) {
    if (character.charState == CharState::Custom) character.charState = CharState::Idle;
}

/// Sets the speed and sound that belong to the new walk or run animation.
void setWalk(const ActionCharAnim& action, Char& character) {
    const bool isRun = action.standard == AnimStandard::Run;
    // The idle and talk animations have no speed or sound of their own to set.
    if (!isRun && action.standard != AnimStandard::Walk) return;
    if (action.changeSpeed) (isRun ? character.runSpeedScale : character.walkSpeedScale) = action.newSpeed;
    if (!action.changeSound) return;
    Engine::Ref<Engine::AudioClip>& sound = isRun ? character.runSound : character.walkSound;
    // Without a new sound, nothing else would end the old one.
    if (Sound* steps = character.soundChild; steps && steps->IsPlaying(sound)) steps->Stop();
    // The reference writes to the character itself. This has to follow the check above, which
    // needs the old clip.
    sound = action.newSound;
}

}

// ---- Clips

Engine::Transform* AnimEngine_Legacy::BoneOf(AnimLayer layer) const {
    // Null stands for the whole body. A layer without a case of its own gets the neck.
    switch (layer) {
        case AnimLayer::Base:
            return nullptr;
        case AnimLayer::UpperBody:
            return character->upperBodyBone;
        case AnimLayer::LeftArm:
            return character->leftArmBone;
        case AnimLayer::RightArm:
            return character->rightArmBone;
        default:
            return character->neckBone;
    }
}

// A clip on the base layer takes over the whole character: it halts and goes into Custom. A clip
// on another layer plays from a bone on, and the character carries on with what it does.
float AnimEngine_Legacy::PlayCustomClip(ActionCharAnim& action) {
    Engine::Animator* animator = this->animator();
    if (!animator || !action.clip) return action.Done();
    const AnimPlayMode mode = action.ClipPlayMode();
    const bool isWhole = action.layer == AnimLayer::Base;
    if (!action.isRunning) {
        if (isWhole) {
            character->Halt();
            character->charState = CharState::Custom;
            standard = nullptr;
        }
        const Engine::Transform* bone = BoneOf(action.layer);
        animator->play(*action.clip, Engine::Animator::Wrap(mode), action.fadeTime,
                       AdvGame::GetAnimLayerInt(action.layer), bone ? &bone->object() : nullptr);
        if (!action.willWait) return 0;
    }
    // The character has left Custom, so something else controls it now. This ends the waiting and
    // also keeps the line below from forcing it to idle. Clips on other layers never set Custom
    // and so are judged by isPlaying alone.
    const bool isElsewhere = isWhole && character->charState != CharState::Custom;
    // A looping clip would never end, so it isn't waited for.
    if (mode != AnimPlayMode::Loop && !isElsewhere && animator->isPlaying(*action.clip)) return action.Again();
    if (isWhole && action.idleAfterCustom && !isElsewhere) character->charState = CharState::Idle;
    return action.Done();
}

float AnimEngine_Legacy::ActionCharAnimRun(ActionCharAnim& action) {
    // As in AnimStandard
    Engine::Ref<Engine::AnimationClip>* const clips[] = {&character->idleAnim, &character->walkAnim,
                                                         &character->runAnim, &character->talkAnim};
    switch (action.method) {
        case AnimMethodChar::PlayCustom:
            return PlayCustomClip(action);
        case AnimMethodChar::StopCustom:
            if (Engine::Animator* animator = this->animator(); animator && action.clip)
                animator->stop(*action.clip);
            // Only base clips put the character in Custom, so only stopping one of them may end
            // it.
            if (action.layer == AnimLayer::Base) endCustom(*character);
            break;
        case AnimMethodChar::ResetToIdle:
            character->Halt();
            character->ForceIdle();
            break;
        case AnimMethodChar::SetStandard:
            // The enumeration's value is the index, so the array has to keep its order. Without a
            // clip the present one stays, and setWalk can still change the speed or sound.
            if (action.clip) *clips[int(action.standard)] = action.clip;
            setWalk(action, *character);
            break;
    }
    return action.Done();
}

// ---- Speech

void AnimEngine_SpritesStandard::ActionSpeechRun(const ActionSpeech& action) {
    Engine::Animator* animator = this->animator();
    // Any other way of talking leaves the head and mouth layers to the engine's usual animation.
    if (!animator || character->talkingAnimation != TalkingAnimation::CustomFace) return;
    if (action.play2DHeadAnim && !action.headClip2D.empty()) animator->play(action.headClip2D, action.headLayer);
    if (action.play2DMouthAnim && !action.mouthClip2D.empty())
        animator->play(action.mouthClip2D, action.mouthLayer);
}

void AnimEngine_StateMachineAnimator::ActionSpeechRun(const ActionSpeech& action) {
    Engine::Animator* animator = this->animator();
    if (!animator) return;
    if (!action.headClip2D.empty()) animator->crossFade(action.headClip2D, 0.1f, character->headLayer);
    if (!action.mouthClip2D.empty()) animator->crossFade(action.mouthClip2D, 0.1f, character->mouthLayer);
}

// ---- Animations by name

float AnimEngine_SpritesStandard::ActionCharAnimRun(ActionCharAnim& action) {
    // As in AnimStandard
    std::string* const standard[] = {&character->idleAnimSprite, &character->walkAnimSprite,
                                     &character->runAnimSprite, &character->talkAnimSprite};
    switch (action.method) {
        case AnimMethodChar::PlayCustom: {
            // Only on the first call, or the clip would be started again each time the action is
            // repeated.
            if (action.hideHead && !action.isRunning && HasSeparateHead())
                PlayCharAnim(hideHeadClip, character->headLayer);
            // The direction brings its own underscore: Wave becomes Wave_L. It counts only when
            // the state is started, so a turn during the wait doesn't change the animation.
            const std::string direction = action.includeDirection ? character->GetSpriteDirection() : "";
            // An empty name must stay empty. With a direction added, it would pass the check in
            // playCustom and halt the character.
            return playCustom(action, *character, animator(),
                              action.clip2D.empty() ? "" : action.clip2D + direction);
        }
        case AnimMethodChar::StopCustom:
            endCustom(*character);
            break;
        case AnimMethodChar::ResetToIdle:
            character->Halt();
            character->ForceIdle();
            break;
        case AnimMethodChar::SetStandard:
            if (!action.clip2D.empty()) *standard[int(action.standard)] = action.clip2D;
            setWalk(action, *character);
            break;
    }
    return action.Done();
}

// ---- Animations by parameters

float AnimEngine_SpritesStandardComplex::ActionCharAnimRun(ActionCharAnim& action) {
    Engine::Animator* animator = this->animator();
    // The name is used as it is, without a direction, since parameters select the direction in
    // this engine's controller.
    if (action.controllerMethod == CharControllerMethod::PlayCustom)
        return playCustom(action, *character, animator, action.clip2D);
    if (action.controllerMethod == CharControllerMethod::SetStandard) {
        // As in StandardParameter
        std::string* const standard[] = {&character->moveSpeedParameter, &character->talkParameter,
                                         &character->turnParameter};
        // Here a standard is the name of an animator parameter, not of an animation. An empty name
        // keeps the present one.
        if (!action.parameterName.empty()) *standard[int(action.standardParameter)] = action.parameterName;
        setWalk(action, *character);
        return action.Done();
    }
    // What is left sets a parameter, which takes effect at once, so there is nothing to wait for.
    setParameter(action, animator);
    return action.Done();
}

// ---- Objects

namespace {

float changeShape(ActionAnim& action, float seconds) {
    // The change takes a known time, so it is waited for once with that time instead of being
    // watched. The second call arrives here with isRunning set and finishes.
    if (action.isRunning || !action.runtimeShapeObject) return action.Done();
    action.runtimeShapeObject->Change(action.shapeKey, action.shapeValue, seconds);
    return action.willWait && seconds > 0 ? action.Again(seconds) : 0;
}

/// Waits until the state has played once or another one is playing. Doesn't wait for a looping state.
float playState(ActionAnim& action) {
    Engine::Animator* animator = action.runtimeAnim;
    // Also covers an object that has no animator, as the assignment may leave it null.
    if (!animator || !animator->has(action.clip2D, action.layerInt)) return action.Done();
    if (!action.isRunning) start(*animator, action.clip2D, action.layerInt, action.fadeTime);
    const Engine::Animator::State next = animator->next(action.layerInt),
                                  present = animator->present(action.layerInt);
    // While a cross-fade is under way, the state just started is the next one; afterwards it is
    // the present one. Looking only at the present one would end the wait during the fade.
    const Engine::Animator::State& played = next.name.empty() ? present : next;
    const bool isUnderWay =
        played.name == action.clip2D && !played.loops && played.time < 1 && animator->isActive();
    return action.willWait && isUnderWay ? action.Again() : action.Done();
}

}

void AnimEngine_Legacy::ActionAnimAssignValues(ActionAnim& action, ActionParameters* parameters) {
    // Shape actions work on runtimeShapeObject and need no animator.
    if (action.IsBlendShape()) return;
    action.runtimeAnim = Action::AssignFile(parameters, action.parameterID, action.constantID, action._anim.get());
}

float AnimEngine_Legacy::ActionAnimRun(ActionAnim& action) {
    if (action.method == AnimMethod::BlendShape) return changeShape(action, action.fadeTime);
    if (!action.runtimeAnim || !action.clip) return action.Done();
    if (action.method == AnimMethod::StopCustom) action.runtimeAnim->stop(*action.clip);
    // A stopped clip needs no waiting, so StopCustom ends here as well.
    if (action.method != AnimMethod::PlayCustom) return action.Done();
    if (!action.isRunning)
        AdvGame::PlayAnimClip(action.runtimeAnim, action.layerInt, action.clip, action.playMode, action.fadeTime);
    // As with characters, a looping clip isn't waited for.
    const bool isUnderWay = action.playMode != AnimPlayMode::Loop && action.runtimeAnim->isPlaying(*action.clip);
    return action.willWait && isUnderWay ? action.Again() : action.Done();
}

void AnimEngine_SpritesStandard::ActionAnimAssignValues(ActionAnim& action, ActionParameters* parameters) {
    if (action.IsBlendShape()) return;
    const Engine::Transform* object =
        Action::AssignFile(parameters, action.parameterID, action.constantID, action._anim2D.get());
    // The action refers to a Transform here, so the animator has to be looked up from its object.
    // Null is allowed: the run method checks for it.
    action.runtimeAnim = object ? object->object().getBelow<Engine::Animator>(true) : nullptr;
}

float AnimEngine_SpritesStandard::ActionAnimRun(ActionAnim& action) {
    if (action.method == AnimMethod::BlendShape) return changeShape(action, action.fadeTime);
    if (action.method == AnimMethod::PlayCustom) return playState(action);
    if (action.runtimeAnim) action.runtimeAnim->setController(action.runtimeAnim->controller());  // resets it
    return action.Done();
}

void AnimEngine_SpritesStandardComplex::ActionAnimAssignValues(ActionAnim& action, ActionParameters* parameters) {
    if (action.IsBlendShape()) return;
    action.runtimeAnim =
        Action::AssignFile(parameters, action.parameterID, action.constantID, action.animator.get());
}

float AnimEngine_SpritesStandardComplex::ActionAnimRun(ActionAnim& action) {
    if (action.controllerMethod == ControllerMethod::BlendShape) return changeShape(action, action.fadeTime);
    // Waits in the same way as the sprite engine, but the action names its animator directly.
    if (action.controllerMethod == ControllerMethod::PlayCustom) return playState(action);
    // Copes with a missing animator or an empty parameter name by doing nothing.
    setParameter(action, action.runtimeAnim);
    return action.Done();
}

// ---- Rendering

float AnimEngine::ActionCharRenderRun(ActionCharRender& action) {
    // NoChange keeps the lock, Set locks and any other value unlocks.
    if (action.renderLock_scale != RenderLock::NoChange)
        character->lockScale = action.renderLock_scale == RenderLock::Set;
    // The action gives a percentage: 150 becomes 1.5. A release leaves the last scale in place
    // until something else sets it.
    if (action.renderLock_scale == RenderLock::Set) character->spriteScale = float(action.scale) / 100;
    // What follows concerns directions and sorting, which only sprites have here. The scale above
    // applies to other characters too.
    if (!isSpriteBased) return 0;

    if (action.setNewDirections) {
        character->spriteDirectionData() = action.spriteDirectionData;
        // The assignment copies the table as it was, so it is rebuilt from the copied kind and
        // flags.
        character->spriteDirectionData().CalcDirections();
    }
    // SetSpriteDirection locks the direction itself. A release only clears the lock, and the side
    // shown stays until the next UpdateSide picks a new one.
    if (action.renderLock_direction == RenderLock::Set)
        character->SetSpriteDirection(action.direction);
    else if (action.renderLock_direction == RenderLock::Release)
        character->lockDirection = false;
    FollowSortingMap* follower = character->GetFollowSortingMap();
    // A character without a follower has no sorting to change.
    if (!follower || action.renderLock_sortingMap == RenderLock::NoChange) return 0;
    const bool isReleased = action.renderLock_sortingMap == RenderLock::Release;
    if (isReleased) follower->followSortingMap = true;  // even if this scene has no map
    // A release passes null, so a map chosen by an earlier action isn't kept.
    follower->SetSortingMap(isReleased ? nullptr : action.runtimeSortingMap.get());
    return 0;
}

}
