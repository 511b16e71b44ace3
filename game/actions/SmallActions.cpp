/*
 * Runs short actions such as pauses, scene titles, random hint lines and pad vibration, and
 * answers two checks. The pauses, the hint and the unloading share one pattern: the first call
 * does the work and returns Again, and the next finds isRunning set and ends. The title takes more
 * calls because it also waits for its menu to vanish, and the wait for a local variable reads that
 * variable afresh on each call.
 */
#include "game/actions/SmallActions.h"

#include "engine/core/Numbers.h"
#include "engine/core/Random.h"
#include "engine/core/Reader.h"
#include "engine/core/Split.h"
#include "engine/files/Assets.h"
#include "game/hud/SceneTitleManager.h"
#include "game/input/GameReset.h"
#include "game/input/VekInputBridge.h"
#include "game/online/DefineType.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/variables/GlobalVariables.h"
#include "vekworks/variables/LocalVariables.h"

namespace Vek {

float ActionPauseCustom::Run() {
    if (isRunning) return Done();
    // A variable held by a component isn't used, so timeToPause stands in for it, as it does for a
    // missing one. A negative time from either becomes defaultPauseTime.
    const bool isKnown = runtimeVariable && location != VariableLocation::Component;
    const float time = isKnown ? runtimeVariable->FloatValue() : timeToPause;
    return Again(time < 0 ? defaultPauseTime : time);
}

float ActionHintRandomSpeech::Run() {
    if (isRunning) return Done();
    const std::string text =
        RuntimeLanguages::Translated(line_buffer, lineID_1, Options::GetLanguage(), Vek_TextType::Speech);
    // The translated text is split, not line_buffer itself, so the languages may differ in their
    // number of lines.
    const auto lines = Engine::split(text, '\n');
    const int chosen = Engine::Random::range(0, int(lines.size()));
    GlobalVariables::SetStringValue(var_number, std::string(lines[size_t(chosen)]), true);
    return Again();
}

// ---- The title of a scene

float ActionSceneTitle::Run() {
    Menu* menu = PlayerMenus::GetMenuWithName("SceneTitle");
    if (!menu) return Done();
    // After the three seconds, the first call here starts the fade-out and the following ones
    // repeat until the menu is off. Only then does the list go on.
    if (isRunning) {
        if (menu->IsOff()) return Done();
        menu->TurnOff(true);
        return Again();
    }
    menu->TurnOn(true);
    if (auto* caption =
            menu->runtimeCanvas ? menu->runtimeCanvas->object().getBelow<SceneTitleManager>(true) : nullptr)
        caption->SetCanvas(
            RuntimeLanguages::Translated(sceneTitle, lineID, Options::GetLanguage(), Vek_TextType::Speech));
    return Again(3);
}

void ActionSceneTitle::Skip() {
    isRunning = false;
    if (Menu* menu = PlayerMenus::GetMenuWithName("SceneTitle")) menu->TurnOff(false);
}

bool ActionLeaveCheck::CheckCondition() {
    return GameReset::MayLeave();
}

bool ActionDefineCheck::CheckCondition() {
    using Qarn::DefineType;
    std::optional<int> value = Engine::valueOfLabel(labelsOf(DefineType{}), defineName);
    if (!value) value = Engine::numberOfText<int>(defineName);
    return value && Qarn::DefineTypeHelper::isDefined(DefineType(*value));
}

// ---- The machine

std::shared_ptr<ActionUnloadUnusedAssets> ActionUnloadUnusedAssets::CreateNew(float waitTime) {
    auto made = std::make_shared<ActionUnloadUnusedAssets>();
    made->timeToPause = waitTime;
    return made;
}

float ActionUnloadUnusedAssets::Run() {
    if (isRunning) return Done();
    Engine::Assets::unloadUnused();
    return Again(timeToPause < 0 ? defaultPauseTime : timeToPause);
}

float ActionControllerVibration::Run() {
    // With a delay of 0.5 the first call just waits and the second vibrates; with 0 the first call
    // does it. The list doesn't wait for duration.
    if (!isRunning && delay > 0) return Again(delay);
    VekInputBridge::VibrationIfNeeded(motorIndex, motorLevel, duration);
    return Done();
}

}

float ActionWaitForLocalVar::Run() {
    const Vek::GVar* variable = Vek::LocalVariables::GetVariable(variableID);
    // A variable that is missing or isn't a Boolean ends the wait at once, so that the list can't
    // hang on it.
    const bool isAwaited = variable && variable->type == Vek::VariableType::Boolean && !variable->BooleanValue();
    return isAwaited ? Again() : Done();
}
