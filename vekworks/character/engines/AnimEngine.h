#pragma once
#include <string>

#include "engine/core/Class.h"
#include "vekworks/character/Char.h"
#include "vekworks/savetext/SavedText.h"

namespace Vek {

class ActionAnim;
class ActionCharAnim;
class ActionCharRender;
class ActionParameter;
class ActionSpeech;
class NPC;
class NPCData;
class PlayerData;
using ActionParameters = std::vector<ActionParameter>;

ENUMERATION(TurningStyle, Linear, Script, RootMotion)

/// Animates a character. Each type of engine is a class of its own: "AnimEngine_" plus its name in AnimationEngine,
/// or a custom class named by the character. Every character has its own instance.
class AnimEngine : public Engine::Object {
public:
    OBJECT_CLASS(AnimEngine)

    TurningStyle turningStyle = TurningStyle::Script;
    bool isSpriteBased = false;

    /// Creates an engine of this type, or of the custom class; null if that class doesn't exist.
    static std::unique_ptr<AnimEngine> Make(AnimationEngine kind, const std::string& customClass);
    virtual void Declare(Char* newCharacter);
    virtual bool updateHeadAlways() const { return false; }
    virtual bool IKEnabled() const { return false; }

    // ---- What the character is doing, called every frame

    virtual void PlayIdle() {}
    virtual void PlayWalk() {}
    virtual void PlayRun() {}
    virtual void PlayTalk() {}
    virtual void PlayVertical() {}
    virtual void PlayJump() { PlayIdle(); }
    virtual void PlayTurnLeft() { PlayIdle(); }
    virtual void PlayTurnRight() { PlayIdle(); }
    virtual void TurnHead(Engine::Vector2 /*angles*/) {}  // radians: sideways, up
    virtual void OnSetExpression() {}

    // ---- Engine data in saves

    virtual void SavePlayerData(PlayerData& playerData) const;
    virtual void LoadPlayerData(const PlayerData& playerData);
    virtual void SaveNPCData(NPCData& npcData) const;
    virtual void LoadNPCData(const NPCData& npcData);

    // ---- For actions. Run returns the time to wait.

    virtual void ActionCharAnimAssignValues(ActionCharAnim& /*action*/, ActionParameters* /*parameters*/) {}
    virtual float ActionCharAnimRun(ActionCharAnim& /*action*/) { return 0; }
    virtual bool ActionCharHoldPossible() const { return false; }
    virtual float ActionCharRenderRun(ActionCharRender& action);
    virtual void ActionSpeechRun(const ActionSpeech& /*action*/) {}
    virtual void ActionSpeechSkip(const ActionSpeech& action) { ActionSpeechRun(action); }

    // The same for other objects. In this case the engine has no character.
    virtual void ActionAnimAssignValues(ActionAnim& /*action*/, ActionParameters* /*parameters*/) {}
    virtual float ActionAnimRun(ActionAnim& /*action*/) { return 0; }

protected:
    /// The four texts that the record of a character has for its engine.
    struct SavedAnimations {
        SavedText idle, walk, run, talk;
    };
    virtual void Save(SavedAnimations& /*saved*/) const {}
    virtual void Load(const SavedAnimations& /*saved*/) {}

    Engine::Animator* animator() const { return character ? character->GetAnimator() : nullptr; }
    bool HasDirections() const { return character->spriteDirectionData().HasDirections(); }
    /// True if the character's own mouth moves, not just its portrait.
    bool LipSyncsCharacter() const;

    Engine::Ref<Char> character;
};

}
