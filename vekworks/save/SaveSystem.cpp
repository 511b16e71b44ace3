#include "vekworks/save/SaveSystem.h"

#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

void SaveSystem::SetInitialPlayerID() {
    if (const SettingsManager* settings = KickStarter::settingsManager())
        setCurrentPlayerID(settings->GetDefaultPlayerID());
}

PlayerData* SaveSystem::GetPlayerData(int playerID) {
    for (PlayerData& one : saveData.playerData)
        if (one.playerID == playerID) return &one;
    // Each player has a record from the first time it is asked for. Where the game switches between players, only
    // those that the settings list are any.
    SettingsManager* settings = KickStarter::settingsManager();
    if (!settings) return nullptr;
    if (settings->playerSwitching == PlayerSwitching::Allow && !settings->GetPlayerPrefab(playerID)) return nullptr;
    PlayerData& made = saveData.playerData.emplace_back();
    made.playerID = playerID;
    return &made;
}

std::shared_ptr<InvCollection> SaveSystem::GetItemsFromPlayer(int playerID) {
    const RuntimeInventory* inventory = KickStarter::runtimeInventory();
    if (inventory && playerID == CurrentPlayerID()) return inventory->PlayerInvCollection()->shared_from_this();
    const PlayerData* record = GetPlayerData(playerID);
    return record ? InvCollection::LoadData(record->inventoryData) : std::make_shared<InvCollection>();
}

void SaveSystem::AssignItemsToPlayer(const InvCollection& invCollection, int playerID) {
    if (PlayerData* record = GetPlayerData(playerID)) record->inventoryData = invCollection.GetSaveData();
}

void SaveSystem::AssignObjectivesToPlayer(const std::string& dataString, int playerID) {
    if (PlayerData* record = GetPlayerData(playerID)) record->playerObjectivesData = dataString;
}

namespace {

void noteScene(PlayerData& playerData) {
    if (const int index = SceneChanger::CurrentSceneIndex(); playerData.currentScene != index)
        playerData.previousScene = std::exchange(playerData.currentScene, index);
    if (const std::string& name = SceneChanger::CurrentSceneName(); playerData.currentSceneName != name) {
        playerData.previousSceneName = playerData.currentSceneName;
        playerData.currentSceneName = name;
    }
}

}

void SaveSystem::InitAfterLoad() {
    const SettingsManager* settings = KickStarter::settingsManager();
    if (settings && settings->IsInLoadingScene()) return;
    EventManager* events = KickStarter::eventManager();
    if (events) events->Call_OnInitialiseScene();

    PlayerData* playerData = GetPlayerData(CurrentPlayerID());
    const LoadingGame entered = std::exchange(loadingGame_, LoadingGame::No);
    if (entered == LoadingGame::No) {
        if (playerData) noteScene(*playerData);
        if (KickStarter::levelStorage()) KickStarter::levelStorage()->ReturnCurrentLevelData();
        if (KickStarter::sceneSettings()) KickStarter::sceneSettings()->OnStart();
    }
    if (events) events->Call_OnAfterChangeScene(entered);
}

}
