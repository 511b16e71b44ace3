#pragma once
#include <string>
#include <vector>

#include "engine/core/Field.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

class ActionListAsset;

/// A list that a named input runs, in some of the game's states.
class ActiveInput {
public:
    INNER_ENUMERATION(ButtonType, OnButtonDown, OnButtonUp)

    FIELD(std::string, label);
    FIELD(int, ID, 1);
    FIELD(std::string, inputName);
    FIELD(bool, enabledOnStart, true);
    FIELD(GameState, gameState, GameState::Normal);
    FIELD(int, gameStateFlags, 1);  // a bit for each GameState
    FIELD(Engine::Ref<ActionListAsset>, actionListAsset);
    FIELD(SimulateInputType, inputType, SimulateInputType::Button);
    FIELD(float, axisThreshold, 0.2f);
    FIELD(ButtonType, buttonType, ButtonType::OnButtonDown);
    FIELD(bool, hasUpgraded);

    void SetDefaultState() { isEnabled = enabledOnStart; }
    bool IsEnabled() const { return isEnabled; }
    static void Upgrade() {}

private:
    bool isEnabled = false;
};

}
