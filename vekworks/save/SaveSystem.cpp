#include "vekworks/save/SaveSystem.h"

#include "engine/files/Files.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

iSaveFileHandler& SaveSystem::SaveFileHandler() {
    return *saveFileHandlerOverride;
}
const std::string& SaveSystem::PersistentDataPath() {
    return Engine::Files::folder();
}

std::string SaveSystem::SaveLabel() {
    return "Save";
}
std::string SaveSystem::ImportLabel() {
    return "Import";
}
std::string SaveSystem::AutosaveLabel() {
    return "Autosave";
}
std::string SaveSystem::GenerateSaveSuffix(int saveID, int) {
    return "_" + std::to_string(saveID);
}
void SaveSystem::GatherSaveFiles() {}
void SaveSystem::UpdateSaveFileLabels() {}
void SaveSystem::GatherImportFiles(const std::string&, const std::string&, int) {}
void SaveSystem::CheckSaveDataExistence(const std::function<void()>& callback) {
    callback();
}
void SaveSystem::CopyTrialSaveData() {}
bool SaveSystem::DoesSaveExist(int, int, bool) {
    return false;
}
bool SaveSystem::DoesImportExist(int) {
    return false;
}
int SaveSystem::GetNumSaves(bool) const {
    return 0;
}
int SaveSystem::GetNumSlots() {
    return 0;
}
int SaveSystem::GetNumImportSlots() {
    return 0;
}
std::string SaveSystem::GetSaveSlotLabel(int, int, bool) {
    return "";
}
std::string SaveSystem::GetImportSlotLabel(int, int, bool) {
    return "";
}
Engine::Texture* SaveSystem::GetSaveSlotScreenshot(int, int, bool) {
    return nullptr;
}
Engine::Texture* SaveSystem::GetImportSlotScreenshot(int, int, bool) {
    return nullptr;
}
const SaveFile* SaveSystem::GetSaveFile(int) const {
    return nullptr;
}
void SaveSystem::DeleteSave(int) {}
void SaveSystem::DeleteSave(int, int, bool) {}
void SaveSystem::RenameSave(const std::string&, int) {}
void SaveSystem::RenameSaveByID(const std::string&, int) {}
void SaveSystem::DeleteProfile(int, bool) {}
void SaveSystem::DeleteProfileID(int) {}
void SaveSystem::SaveAutoSave() {}
void SaveSystem::SaveGame(int, bool, const std::string&) {}
void SaveSystem::SaveGame(int, int, bool, bool, const std::string&) {}
void SaveSystem::SaveNewGame(bool, const std::string&) {}
void SaveSystem::SaveNewSaveGame(bool, const std::string&) {}
void SaveSystem::SaveSaveGame(int, bool, const std::string&) {}
std::shared_ptr<Engine::Texture> SaveSystem::GetScreenshotTexture() {
    return nullptr;
}
int SaveSystem::ScreenshotWidth() const {
    return 0;
}
int SaveSystem::ScreenshotHeight() const {
    return 0;
}
void SaveSystem::OnFinishSaveRequest(const SaveFile&, bool) {}
void SaveSystem::OnCompleteSaveOperation(const SaveFile&, bool) {}
bool SaveSystem::LoadGame(int, int, bool) {
    return false;
}
bool SaveSystem::LoadAutoSave() {
    return false;
}
bool SaveSystem::ContinueGame() {
    return false;
}
void SaveSystem::LoadSaveGame(const SaveFile*) {}
void SaveSystem::ReceiveDataToLoad(const SaveFile*, const std::string&) {}
void SaveSystem::ReturnMainData() {}
void SaveSystem::ReturnCameraData(const PlayerData&, bool) {}
void SaveSystem::KillActionLists() {}
void SaveSystem::ImportGame(int, int, bool) {}
void SaveSystem::ImportSaveGame(int) {}
void SaveSystem::ReceiveDataToImport(const SaveFile*, const std::string&) {}
bool SaveSystem::DoImportCheck(const std::string&, int) {
    return false;
}
std::optional<std::vector<GVar>> SaveSystem::ExtractSaveFileVariables(const SaveFile*) {
    return {};
}
std::string SaveSystem::GetPlayerSceneName(int) {
    return "";
}
int SaveSystem::GetPlayerSceneIndex(int) {
    return -1;
}
void SaveSystem::SaveCurrentPlayerData() {}
void SaveSystem::SavePlayerData(PlayerData&, Player*) {}
void SaveSystem::SaveNonPlayerData(bool) {}
void SaveSystem::ReturnPlayerData(const PlayerData&, Player*) {}
void SaveSystem::AssignPlayerData(Player*) {}
void SaveSystem::SpawnAllPlayers() {}
void SaveSystem::SpawnAllInactivePlayers() {}
void SaveSystem::SpawnFollowingPlayers() {}
void SaveSystem::MoveInactivePlayerToCurrentScene(int, TeleportPlayerStartMethod, PlayerStart*) {}
void SaveSystem::MoveInactivePlayer(int, int, TeleportPlayerStartMethod, int) {}
void SaveSystem::MoveInactivePlayer(int, const std::string&, TeleportPlayerStartMethod, int) {}
void SaveSystem::SwitchToPlayerInDifferentScene(int, int, bool) {}
void SaveSystem::SwitchToPlayerInDifferentScene(int, const std::string&, bool) {}
void SaveSystem::onEnabled() {}
void SaveSystem::onDisabled() {}
void SaveSystem::OnAddSubScene(SubScene*) {}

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
