#pragma once
#include "vekworks/character/engines/AnimEngine.h"

// The engines, most of them for figures that are drawn.
namespace Vek {

/// Plays clips by themselves, those of the figure or an object's.
class AnimEngine_Legacy : public AnimEngine {
public:
    OBJECT_CLASS(AnimEngine_Legacy)

    void PlayIdle() override { PlayStandardAnim(character->idleAnim); }
    void PlayWalk() override { PlayStandardAnim(character->walkAnim); }
    void PlayRun() override { PlayStandardAnim(character->runAnim ? character->runAnim : character->walkAnim); }
    void PlayTalk() override { PlayOrStand(character->talkAnim); }
    void PlayJump() override;
    void PlayTurnLeft() override { PlayOrStand(character->turnLeftAnim); }
    void PlayTurnRight() override { PlayOrStand(character->turnRightAnim); }
    void TurnHead(Engine::Vector2 angles) override;

    void SavePlayerData(PlayerData& playerData) const override;
    void LoadPlayerData(const PlayerData& playerData) override;
    void SaveNPCData(NPCData& npcData) const override;
    void LoadNPCData(const NPCData& npcData) override;

    float ActionCharAnimRun(ActionCharAnim& action) override;
    bool ActionCharHoldPossible() const override { return true; }
    void ActionAnimAssignValues(ActionAnim& action, ActionParameters* parameters) override;
    float ActionAnimRun(ActionAnim& action) override;

private:
    void PlayStandardAnim(Engine::AnimationClip* clip);
    void PlayOrStand(Engine::AnimationClip* clip) { PlayStandardAnim(clip ? clip : character->idleAnim.get()); }
    void ShowHead(float angle, float farthest, Engine::AnimationClip* below, Engine::AnimationClip* above,
                  int layer);
    Engine::Transform* BoneOf(AnimLayer layer) const;
    float PlayCustomClip(ActionCharAnim& action);

    Engine::Ref<Engine::AnimationClip> standard;  // what it does now, unless a list has had it do something else
};

/// Plays states of an animator by their names, each with the side that is seen: "walk_L".
class AnimEngine_SpritesStandard : public AnimEngine {
public:
    OBJECT_CLASS(AnimEngine_SpritesStandard)

    std::string hideHeadClip = "HideHead";
    std::string headDirection;  // with its "_"; "" for the body's

    void Declare(Char* newCharacter) override;
    bool updateHeadAlways() const override { return true; }
    void PlayIdle() override;
    void PlayWalk() override;
    void PlayRun() override;
    void PlayTalk() override;
    void TurnHead(Engine::Vector2 angles) override;

    void SavePlayerData(PlayerData& playerData) const override;
    void LoadPlayerData(const PlayerData& playerData) override;
    void SaveNPCData(NPCData& npcData) const override;
    void LoadNPCData(const NPCData& npcData) override;

    float ActionCharAnimRun(ActionCharAnim& action) override;
    bool ActionCharHoldPossible() const override { return true; }
    void ActionSpeechRun(const ActionSpeech& action) override;
    void ActionAnimAssignValues(ActionAnim& action, ActionParameters* parameters) override;
    float ActionAnimRun(ActionAnim& action) override;

private:
    bool PlayCharAnim(const std::string& state, int layer);
    void PlayStandardAnim(const std::string& name, bool includeDirection);
    void PlayHeadAnim(const std::string& name, bool includeDirection);
    void PlayLipSync(bool onlyHead);
    void PlaySeparateHead();
    bool HasSeparateHead() const;
};

/// Tells an animator what the figure does, by the parameters that the figure names.
class AnimEngine_SpritesStandardComplex : public AnimEngine {
public:
    OBJECT_CLASS(AnimEngine_SpritesStandardComplex)

    void Declare(Char* newCharacter) override;
    bool updateHeadAlways() const override { return true; }
    void PlayIdle() override { Tell(character->GetMoveSpeed(false), 0); }
    void PlayWalk() override { PlayIdle(); }
    void PlayRun() override { PlayIdle(); }
    void PlayTalk() override { PlayIdle(); }
    void PlayTurnLeft() override { Tell(0, -1); }
    void PlayTurnRight() override { Tell(0, 1); }
    void PlayVertical() override;
    void TurnHead(Engine::Vector2 angles) override;

    void SavePlayerData(PlayerData& playerData) const override;
    void LoadPlayerData(const PlayerData& playerData) override;
    void SaveNPCData(NPCData& npcData) const override;
    void LoadNPCData(const NPCData& npcData) override;

    float ActionCharAnimRun(ActionCharAnim& action) override;
    bool ActionCharHoldPossible() const override { return true; }
    void ActionAnimAssignValues(ActionAnim& action, ActionParameters* parameters) override;
    float ActionAnimRun(ActionAnim& action) override;

protected:
    void Tell(float speed, float turn);
};

/// The same for a figure that is a body in space. Its head and hands can be moved on top of what its animator
/// plays.
class AnimEngine_StateMachineAnimator : public AnimEngine_SpritesStandardComplex {
public:
    OBJECT_CLASS(AnimEngine_StateMachineAnimator)

    void Declare(Char* newCharacter) override;
    bool updateHeadAlways() const override { return character && character->ikHeadTurning; }
    bool IKEnabled() const override { return true; }
    void PlayJump() override;
    void TurnHead(Engine::Vector2 angles) override;
    void ActionSpeechRun(const ActionSpeech& action) override;
};

/// Would hand everything to a kit for sprite sheets, which isn't here.
class AnimEngine_SpritesAtlas : public AnimEngine {
public:
    OBJECT_CLASS(AnimEngine_SpritesAtlas)

    void Declare(Char* newCharacter) override;
    void PlayIdle() override { Play(character->idleAnimSprite); }
    void PlayWalk() override { Play(character->walkAnimSprite); }
    void PlayRun() override { Play(character->runAnimSprite); }
    void PlayTalk() override { Play(character->talkAnimSprite); }

private:
    void Play(const std::string& name) const;
};

}
