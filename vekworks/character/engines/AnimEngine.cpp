#include "vekworks/character/engines/AnimEngine.h"

#include "engine/core/ClassOf.h"
#include "engine/core/Reader.h"

namespace Vek {

std::unique_ptr<AnimEngine> AnimEngine::Make(AnimationEngine kind, const std::string& customClass) {
    const std::string className =
        kind == AnimationEngine::Custom ? customClass : "AnimEngine_" + Engine::labelOf(kind);
    const Engine::Class* type = Engine::Classes::all().find(className);
    std::unique_ptr<Engine::Object> made = type && type->make ? type->make() : nullptr;
    auto* engine = dynamic_cast<AnimEngine*>(made.get());
    if (engine) made.release();
    return std::unique_ptr<AnimEngine>(engine);
}

void AnimEngine::Declare(Char* newCharacter) {
    character = newCharacter;
    turningStyle = TurningStyle::Script;
    isSpriteBased = false;
}

bool AnimEngine::LipSyncsCharacter() const {
    return character->IsLipSyncing() && character->MovesMouth();
}

}
