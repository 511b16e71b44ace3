/*
 * Watches named buttons and axes and starts an action list asset when one is used in a fitting
 * game state. TestForInput checks the input and leaves the remaining conditions to
 * TriggerIfStateMatches. The inputs themselves live in the settings manager, where Upgrade and
 * LoadSaveData change them in place. Saves hold just the ID and whether the input is enabled, so
 * IDs must stay the same between saving and loading.
 */
#include "vekworks/actionlist/ActiveInput.h"

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/SettingsManager.h"

namespace Vek {

using Engine::numberOfText;
using Engine::textOfNumber;

ActiveInput::ActiveInput(const std::vector<int>& idArray) : ID(newID(idArray, 1)) {}

const std::string& ActiveInput::Label() {
    // The fallback is stored, so a later change of inputName doesn't alter the label.
    if (label.empty()) label = inputName.empty() ? "(Untitled)" : inputName;
    return label;
}

void ActiveInput::setIsEnabled(bool value) {
    if (value && inputName.empty())
        VekDebug::LogWarning("Active input " + textOfNumber(ID) + " has no input name!");
    else
        isEnabled = value;
}

bool ActiveInput::TestForInput() {
    const PlayerInput* input = KickStarter::playerInput();
    if (!isEnabled || !input) return false;
    bool isUsed = false;
    if (inputType == SimulateInputType::Axis) {
        const float value = input->InputGetAxis(inputName);
        // The sign of the threshold sets the direction: with 0.2 an axis at 0.3 counts, with -0.2
        // one at -0.3 does. The threshold itself doesn't count.
        isUsed = axisThreshold >= 0 ? value > axisThreshold : value < axisThreshold;
    } else {
        isUsed = buttonType == ButtonType::OnButtonDown ? input->InputGetButtonDown(inputName)
                                                        : input->InputGetButtonUp(inputName);
    }
    return isUsed && TriggerIfStateMatches();
}

// Doesn't look at isEnabled, which TestForInput has checked by then.
bool ActiveInput::TriggerIfStateMatches() {
    if (!actionListAsset || !IsGameStateValid(KickStarter::stateHandler().gameState())) return false;
    if (!actionListAsset->canRunMultipleInstances &&
        KickStarter::actionListAssetManager().IsListRunning(actionListAsset))
        return false;
    AdvGame::RunActionListAsset(actionListAsset);
    return true;
}

void ActiveInput::Upgrade() {
    SettingsManager& settings = KickStarter::settingsManager();
    if (settings.activeInputs.empty()) return;
    // The first input speaks for the whole list: if its ID is 0, the inputs are numbered 1, 2, 3
    // and so on in their present order.
    const bool isNumbered = settings.activeInputs.front().ID != 0;
    constexpr Engine::Flags onlyNormal = GameState::Normal;  // the default; older data had no other choice
    int number = 0;
    for (ActiveInput& input : settings.activeInputs) {
        ++number;
        if (!isNumbered) {
            input.ID = number;
            input.enabledOnStart = true;
        }
        // The exchange marks the input even if its flags differ from the default, so a second call
        // converts nothing.
        const bool isOld = !std::exchange(input.hasUpgraded, true) && input.gameStateFlags == onlyNormal;
        if (isOld) input.gameStateFlags = input.gameState;
    }
}

std::string ActiveInput::CreateSaveData(const std::vector<ActiveInput>& activeInputs) {
    return Engine::joined(activeInputs, "|", [](const ActiveInput& input) {
        return textOfNumber(input.ID) + (input.isEnabled ? ":1" : ":0");
    });
}

void ActiveInput::LoadSaveData(const std::string& dataString) {
    SettingsManager& settings = KickStarter::settingsManager();
    if (dataString.empty()) return;
    for (const std::string_view entry : Engine::split(dataString, '|')) {
        const auto parts = Engine::split(entry, ':');
        if (parts.size() < 2) continue;
        const int ID = numberOfText<int>(parts[0]).value_or(0);
        // Sets the field directly, without the check for an input name in setIsEnabled.
        for (ActiveInput& input : settings.activeInputs)
            if (input.ID == ID) input.isEnabled = numberOfText<int>(parts[1]) == 1;
    }
}

}
