/*
 * Declares the engines that turn calls such as PlayWalk or TurnHead into animation, each by
 * another means: clips, named states or animator parameters. They read clips, names and settings
 * from the character on every call, so a change there takes effect with the next call. Save and
 * Load put whatever an engine uses into the same four texts, so a saved record only makes sense to
 * the kind of engine that wrote it.
 */
#pragma once
#include "vekworks/character/engines/AnimEngine.h"

// The animation engines, most of them for 2D characters.
namespace Vek {

/// Plays clips directly, without an animator controller.
class AnimEngine_Legacy : public AnimEngine {
public:
    OBJECT_CLASS(AnimEngine_Legacy)

    void PlayIdle() override { PlayStandardAnim(character->idleAnim); }
    void PlayWalk() override { PlayStandardAnim(character->walkAnim); }
    // A character without a run clip runs with its walk clip. If that is missing too,
    // PlayStandardAnim does nothing and the current clip goes on.
    void PlayRun() override { PlayStandardAnim(character->runAnim ? character->runAnim : character->walkAnim); }
    // Without a talk clip the character stands idle, whereas a missing walk clip leaves the
    // current one playing.
    void PlayTalk() override { PlayOrStand(character->talkAnim); }
    void PlayJump() override;
    void PlayTurnLeft() override { PlayOrStand(character->turnLeftAnim); }
    void PlayTurnRight() override { PlayOrStand(character->turnRightAnim); }
    void TurnHead(Engine::Vector2 angles) override;

    float ActionCharAnimRun(ActionCharAnim& action) override;
    bool ActionCharHoldPossible() const override { return true; }
    void ActionAnimAssignValues(ActionAnim& action, ActionParameters* parameters) override;
    float ActionAnimRun(ActionAnim& action) override;

private:
    void Save(SavedAnimations& saved) const override;
    void Load(const SavedAnimations& saved) override;
    // Ignores null, and also a clip that is already the standard one and still plays, so it can be
    // called every frame without restarting the loop.
    void PlayStandardAnim(Engine::AnimationClip* clip);
    void PlayOrStand(Engine::AnimationClip* clip) { PlayStandardAnim(clip ? clip : character->idleAnim.get()); }
    // Shows one axis of the head's turn on one layer: below is the clip for negative angles, above
    // the one for zero and more. Either may be null.
    void ShowHead(float angle, float farthest, Engine::AnimationClip* below, Engine::AnimationClip* above,
                  int layer);
    Engine::Transform* BoneOf(AnimLayer layer) const;
    float PlayCustomClip(ActionCharAnim& action);

    Engine::Ref<Engine::AnimationClip> standard;  // the current standard clip, unless a list plays something else
};

/// Plays animator states by name, with the direction appended: "walk_L".
class AnimEngine_SpritesStandard : public AnimEngine {
public:
    OBJECT_CLASS(AnimEngine_SpritesStandard)

    std::string hideHeadClip = "HideHead";
    std::string headDirection;  // with its "_"; "" uses the body's

    void Declare(Char* newCharacter) override;
    bool updateHeadAlways() const override { return true; }
    void PlayIdle() override;
    void PlayWalk() override;
    void PlayRun() override;
    void PlayTalk() override;
    void TurnHead(Engine::Vector2 angles) override;

    float ActionCharAnimRun(ActionCharAnim& action) override;
    bool ActionCharHoldPossible() const override { return true; }
    void ActionSpeechRun(const ActionSpeech& action) override;
    void ActionAnimAssignValues(ActionAnim& action, ActionParameters* parameters) override;
    float ActionAnimRun(ActionAnim& action) override;

private:
    void Save(SavedAnimations& saved) const override;
    void Load(const SavedAnimations& saved) override;
    // Returns false and leaves the animator as it is if there is no animator or the layer lacks
    // this state.
    bool PlayCharAnim(const std::string& state, int layer);
    void PlayStandardAnim(const std::string& name, bool includeDirection);
    void PlayHeadAnim(const std::string& name, bool includeDirection);
    // Needs an animator, which the callers check first. With onlyHead it plays on the character's
    // head layer, otherwise on layer 0.
    void PlayLipSync(bool onlyHead);
    // Does nothing unless the character talks on a layer of its own. PlayIdle, PlayWalk and
    // PlayRun call it after the body, so that the head can talk while the body does something
    // else.
    void PlaySeparateHead();
    bool HasSeparateHead() const;
};

/// Sets animator parameters, whose names the character defines.
class AnimEngine_SpritesStandardComplex : public AnimEngine {
public:
    OBJECT_CLASS(AnimEngine_SpritesStandardComplex)

    void Declare(Char* newCharacter) override;
    bool updateHeadAlways() const override { return true; }
    // Idle, walk and run all send the same parameters. The speed is what tells them apart, so
    // choosing the animation is left to the animator's controller.
    void PlayIdle() override { Tell(character->GetMoveSpeed(false), 0); }
    void PlayWalk() override { PlayIdle(); }
    void PlayRun() override { PlayIdle(); }
    void PlayTalk() override { PlayIdle(); }
    // Turning on the spot: the speed is 0 and the sign gives the side, -1 for left and 1 for
    // right.
    void PlayTurnLeft() override { Tell(0, -1); }
    void PlayTurnRight() override { Tell(0, 1); }
    void PlayVertical() override;
    void TurnHead(Engine::Vector2 angles) override;

    float ActionCharAnimRun(ActionCharAnim& action) override;
    bool ActionCharHoldPossible() const override { return true; }
    void ActionAnimAssignValues(ActionAnim& action, ActionParameters* parameters) override;
    float ActionAnimRun(ActionAnim& action) override;

protected:
    void Save(SavedAnimations& saved) const override;
    void Load(const SavedAnimations& saved) override;
    // Sends the character's whole state at once: speed, turn, talking, lip sync, expression, angle
    // and direction. A parameter with an empty name is skipped.
    void Tell(float speed, float turn);
};

/// The same for 3D characters. Their heads and hands can also move on top of the animation.
class AnimEngine_StateMachineAnimator : public AnimEngine_SpritesStandardComplex {
public:
    OBJECT_CLASS(AnimEngine_StateMachineAnimator)

    void Declare(Char* newCharacter) override;
    // The character can be null, as an engine that animates another object has none.
    bool updateHeadAlways() const override { return character && character->ikHeadTurning; }
    bool IKEnabled() const override { return true; }
    // Adds the jump parameter to what PlayIdle sends.
    void PlayJump() override;
    void TurnHead(Engine::Vector2 angles) override;
    void ActionSpeechRun(const ActionSpeech& action) override;
};

/// Would use a sprite-sheet toolkit, which this build doesn't include.
class AnimEngine_SpritesAtlas : public AnimEngine {
public:
    OBJECT_CLASS(AnimEngine_SpritesAtlas)

    void Declare(Char* newCharacter) override;
    void PlayIdle() override { Play(character->idleAnimSprite); }
    void PlayWalk() override { Play(character->walkAnimSprite); }
    void PlayRun() override { Play(character->runAnimSprite); }
    void PlayTalk() override { Play(character->talkAnimSprite); }

private:
    // Only logs that the toolkit is missing, and only if the character names an animation.
    void Play(const std::string& name) const;
};

}
