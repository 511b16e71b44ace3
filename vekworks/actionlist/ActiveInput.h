#pragma once
#include <string>
#include <vector>

#include "engine/core/Flags.h"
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
    FIELD(Engine::Flags<GameState>, gameStateFlags, GameState::Normal);
    FIELD(Engine::Ref<ActionListAsset>, actionListAsset);
    FIELD(SimulateInputType, inputType, SimulateInputType::Button);
    FIELD(float, axisThreshold, 0.2f);
    FIELD(ButtonType, buttonType, ButtonType::OnButtonDown);
    FIELD(bool, hasUpgraded);

    ActiveInput() = default;
    explicit ActiveInput(int ID) : ID(ID) {}
    explicit ActiveInput(const std::vector<int>& idArray);

    /// What it is called; from then on that of its input if it has no name.
    const std::string& Label();
    void SetDefaultState() { isEnabled = enabledOnStart; }
    bool IsEnabled() const { return isEnabled; }
    void setIsEnabled(bool value);  // not without an input to watch
    bool IsGameStateValid(GameState state) const { return gameStateFlags.has(state); }

    /// For each frame: runs the list if the input has just been used. True if it did.
    bool TestForInput();
    bool TriggerIfStateMatches();

    /// Brings older data into today's form.
    static void Upgrade();
    // "1:1|2:0" for input 1 enabled and input 2 not. An input that a text does not name stays as it is.
    static std::string CreateSaveData(const std::vector<ActiveInput>& activeInputs);
    static void LoadSaveData(const std::string& dataString);

private:
    bool isEnabled = false;
};

}
