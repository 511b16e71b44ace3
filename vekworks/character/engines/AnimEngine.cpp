/*
 * Creates the animation engine of a character by class name and moves its four animation texts
 * between save records and the engine. Player and NPC records name their fields differently, so
 * both are copied into one SavedAnimations, and a subclass only overrides Save and Load for that
 * struct. Declare ties the engine to its character and has to run before methods that use the
 * character.
 */
#include "vekworks/character/engines/AnimEngine.h"

#include <tuple>

#include "engine/core/ClassOf.h"
#include "engine/core/Labels.h"
#include "vekworks/save/records/PlayerData.h"
#include "vekworks/save/remember/NPCData.h"

namespace Vek {

std::unique_ptr<AnimEngine> AnimEngine::Make(AnimationEngine kind, const std::string& customClass) {
    const std::string className =
        kind == AnimationEngine::Custom ? customClass : "AnimEngine_" + Engine::labelOf(kind);
    const Engine::Class* type = Engine::Classes::all().find(className);
    std::unique_ptr<Engine::Object> made = type && type->make ? type->make() : nullptr;
    auto* engine = dynamic_cast<AnimEngine*>(made.get());
    // Ownership moves only after the cast has succeeded. An object of another class stays in made,
    // is destroyed with it, and the caller gets null.
    if (engine) made.release();
    return std::unique_ptr<AnimEngine>(engine);
}

void AnimEngine::Declare(Char* newCharacter) {
    // Resets the defaults as well, so an override calls this first and sets its own values
    // afterwards.
    character = newCharacter;
    turningStyle = TurningStyle::Script;
    isSpriteBased = false;
}

// ---- Engine data in saves

void AnimEngine::SavePlayerData(PlayerData& data) const {
    // Starts from what the record already holds, because Save may fill only some of the four texts
    // or none. The others are then written back unchanged.
    SavedAnimations saved{data.playerIdleAnim, data.playerWalkAnim, data.playerRunAnim, data.playerTalkAnim};
    Save(saved);
    std::tie(data.playerIdleAnim, data.playerWalkAnim, data.playerRunAnim, data.playerTalkAnim) =
        std::tie(saved.idle, saved.walk, saved.run, saved.talk);
}

void AnimEngine::LoadPlayerData(const PlayerData& data) {
    Load({data.playerIdleAnim, data.playerWalkAnim, data.playerRunAnim, data.playerTalkAnim});
}

void AnimEngine::SaveNPCData(NPCData& data) const {
    SavedAnimations saved{data.idleAnim, data.walkAnim, data.runAnim, data.talkAnim};
    Save(saved);
    std::tie(data.idleAnim, data.walkAnim, data.runAnim, data.talkAnim) =
        std::tie(saved.idle, saved.walk, saved.run, saved.talk);
}

void AnimEngine::LoadNPCData(const NPCData& data) {
    Load({data.idleAnim, data.walkAnim, data.runAnim, data.talkAnim});
}

bool AnimEngine::LipSyncsCharacter() const {
    return character->IsLipSyncing() && character->MovesMouth();
}

}
