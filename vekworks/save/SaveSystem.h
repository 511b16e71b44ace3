#pragma once
#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/save/SaveData.h"

namespace Vek {

/// Saves the game and restores it, and sets every scene up that is entered.
class SaveSystem : public Engine::Component {
public:
    COMPONENT(SaveSystem)

    bool isTakingSaveScreenshot = false;
    bool isLoadingSave = false;

    LoadingGame loadingGame() const { return loadingGame_; }
    int CurrentPlayerID() const { return saveData.mainData.currentPlayerID; }
    void setCurrentPlayerID(int playerID) { saveData.mainData.currentPlayerID = playerID; }
    PlayerData* GetPlayerData(int playerID);

    void SetInitialPlayerID();
    void ClearAllData() { saveData = SaveData(); }
    /// Restores what a save holds of the scene just entered, or starts it.
    void InitAfterLoad();

    void SpawnAllPlayers() {}
    void SpawnFollowingPlayers() {}
    void SaveNonPlayerData(bool /*stopFollowCommands*/) {}
    void SaveCurrentPlayerData() {}

private:
    SaveData saveData;
    LoadingGame loadingGame_ = LoadingGame::No;
};

}
