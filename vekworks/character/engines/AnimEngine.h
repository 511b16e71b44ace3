#pragma once
#include <string>

#include "engine/core/Class.h"
#include "vekworks/character/Char.h"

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

/// Makes a figure's doings seen. Each way to do so is a class of its own, "AnimEngine_" and its name in
/// AnimationEngine, or one that the figure names itself; every figure has an engine to itself.
class AnimEngine : public Engine::Object {
public:
    OBJECT_CLASS(AnimEngine)

    TurningStyle turningStyle = TurningStyle::Script;
    bool isSpriteBased = false;

    /// One of its kind, or of the class that a custom one is called by; none if there is no such class.
    static std::unique_ptr<AnimEngine> Make(AnimationEngine kind, const std::string& customClass);
    virtual void Declare(Char* newCharacter);
    virtual bool updateHeadAlways() const { return false; }
    virtual bool IKEnabled() const { return false; }

    // ---- What the figure does now, told each frame

    virtual void PlayIdle() {}
    virtual void PlayWalk() {}
    virtual void PlayRun() {}
    virtual void PlayTalk() {}
    virtual void PlayVertical() {}
    virtual void PlayJump() { PlayIdle(); }
    virtual void PlayTurnLeft() { PlayIdle(); }
    virtual void PlayTurnRight() { PlayIdle(); }
    virtual void TurnHead(Engine::Vector2 /*angles*/) {}  // radians: to the side, up
    virtual void OnSetExpression() {}

    // ---- What an engine keeps in saves

    virtual void SavePlayerData(PlayerData& /*playerData*/) const {}
    virtual void LoadPlayerData(const PlayerData& /*playerData*/) {}
    virtual void SaveNPCData(NPCData& /*npcData*/) const {}
    virtual void LoadNPCData(const NPCData& /*npcData*/) {}

    // ---- What lists ask for. Run gives the time to wait.

    virtual void ActionCharAnimAssignValues(ActionCharAnim& /*action*/, ActionParameters* /*parameters*/) {}
    virtual float ActionCharAnimRun(ActionCharAnim& /*action*/) { return 0; }
    virtual bool ActionCharHoldPossible() const { return false; }
    virtual float ActionCharRenderRun(ActionCharRender& action);
    virtual void ActionSpeechRun(const ActionSpeech& /*action*/) {}
    virtual void ActionSpeechSkip(const ActionSpeech& action) { ActionSpeechRun(action); }

    // The same for objects that are no figures: such an engine has none.
    virtual void ActionAnimAssignValues(ActionAnim& /*action*/, ActionParameters* /*parameters*/) {}
    virtual float ActionAnimRun(ActionAnim& /*action*/) { return 0; }

protected:
    Engine::Animator* animator() const { return character ? character->GetAnimator() : nullptr; }
    bool HasDirections() const { return character->spriteDirectionData().HasDirections(); }
    /// The mouth's shapes are the figure's own, not only its portrait's.
    bool LipSyncsCharacter() const;

    Engine::Ref<Char> character;
};

}
