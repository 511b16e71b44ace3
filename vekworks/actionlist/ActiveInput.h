#pragma once
#include <string>
#include <vector>

#include "engine/core/Flags.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

class ActionListAsset;

/// Runs a list when a named input is used, in some of the game's states.
class ActiveInput {
public:
    INNER_ENUMERATION(ButtonType, OnButtonDown, OnButtonUp)

    FIELD(std::string, label);
    FIELD(int, ID, 1);
    FIELD(std::string, inputName);
    FIELD(bool, enabledOnStart, true);
    FIELD(GameState, gameState, GameState::Normal);  // older data: the only state in gameStateFlags
    FIELD(Engine::Flags<GameState>, gameStateFlags, GameState::Normal);
    FIELD(Engine::Ref<ActionListAsset>, actionListAsset);
    FIELD(SimulateInputType, inputType, SimulateInputType::Button);
    FIELD(float, axisThreshold, 0.2f);  // if negative, the axis must fall below it
    FIELD(ButtonType, buttonType, ButtonType::OnButtonDown);
    FIELD(bool, hasUpgraded);

    ActiveInput() = default;
    explicit ActiveInput(int ID) : ID(ID) {}
    explicit ActiveInput(const std::vector<int>& idArray);

    /// Its label. If it has none, it takes the name of its input.
    const std::string& Label();
    void SetDefaultState() { isEnabled = enabledOnStart; }
    bool IsEnabled() const { return isEnabled; }
    void setIsEnabled(bool value);  // has no effect without an input to watch
    bool IsGameStateValid(GameState state) const { return gameStateFlags.has(state); }

    /// Called every frame: runs the list if the input has just been used, and returns true if so.
    bool TestForInput();
    bool TriggerIfStateMatches();

    /// Converts older data to the current format.
    static void Upgrade();
    // "1:1|2:0" means that input 1 is enabled and input 2 isn't. Inputs that aren't listed keep their state.
    static std::string CreateSaveData(const std::vector<ActiveInput>& activeInputs);
    static void LoadSaveData(const std::string& dataString);

private:
    bool isEnabled = false;
};

}
