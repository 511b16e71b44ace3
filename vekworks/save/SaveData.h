#pragma once
#include <string>
#include <vector>

#include "engine/core/Field.h"

namespace Vek {

/// What a save holds of one player.
class PlayerData {
public:
    FIELD(int, playerID);
    FIELD(int, currentScene, -1);
    FIELD(int, previousScene, -1);
    FIELD(std::string, currentSceneName);
    FIELD(std::string, previousSceneName);
    FIELD(std::string, inventoryData);
};

/// What a save holds of the game as a whole.
class MainData {
public:
    FIELD(int, currentPlayerID);
    FIELD(bool, cursorIsOff);
    FIELD(bool, inputIsOff);
    FIELD(bool, interactionIsOff);
    FIELD(bool, menuIsOff);
    FIELD(bool, movementIsOff);
    FIELD(bool, cameraIsOff);
    FIELD(bool, triggerIsOff);
    FIELD(bool, playerIsOff);
};

/// The state of the game that a save consists of, but for its scenes.
class SaveData {
public:
    FIELD(MainData, mainData);
    FIELD(std::vector<PlayerData>, playerData);
};

}
