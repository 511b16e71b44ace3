#include "vekworks/save/SaveSystem.h"

#include <algorithm>

#include "engine/loop/Loop.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/Autosave.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/save/SaveNotes.h"
#include "vekworks/save/files/SaveFileHandler_Mobile.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/variables/RuntimeVariables.h"

namespace Vek {

namespace {

/// The starts of episodes take none, as players can't delete them.
bool isRoomBeside(const std::set<int>& used) {
    const auto counted = std::ranges::count_if(used, [](int id) { return !SaveFile::IsRescueSlot(id); });
    return counted < KickStarter::settingsManager().maxSaves;
}

}

void SaveSystem::onEnabled() {
    hear(EventManager::OnAddSubScene, &SaveSystem::OnAddSubScene);
    hear(EventManager::OnInventoryAdd_Alt, [](InvCollection* collection, InvInstance*, int) {
        // Other collections only belong to saves that are being read.
        if (collection->IsPlayerInventory() || collection->GetSourceContainer()) Autosave::OnChange();
    });
    for (auto* event : {&EventManager::OnInventorySelect_Alt, &EventManager::OnInventoryDeselect_Alt})
        hear(*event, [](InvCollection*, InvInstance*) { Autosave::OnChange(); });
}
void SaveSystem::onPaused(bool paused) {
    if (!paused) return;
    if (Engine::Loop::isQuitting())
        Autosave::KeepBeforeLeaving();
    else
        Autosave::KeepInBackground();
}
void SaveSystem::onDisabled() {
    FinishSaving();
    Autosave::ForgetGame();
}
void SaveSystem::onFrame() {
    Autosave::OnFrame();
    queue.Proceed(false);
}

bool SaveSystem::IsBetweenScenes() const {
    return load || requestedLoad || KickStarter::sceneChanger().phase() != SceneChanger::Phase::Here;
}

void SaveSystem::OnAddSubScene(SubScene* /*subScene*/) {
    SpawnAllInactivePlayers();
}

// ---- Requesting a save

void SaveSystem::SaveAutoSave() {
    KickStarter::saveSystem().SaveSaveGame(0, true, "");
}

void SaveSystem::SaveGame(int saveID, bool overwriteLabel, const std::string& newLabel) {
    SaveGame(0, saveID, true, overwriteLabel, newLabel);
}

void SaveSystem::SaveGame(int elementSlot, int saveID, bool useSaveID, bool overwriteLabel,
                          const std::string& newLabel) {
    SaveSystem& saves = KickStarter::saveSystem();
    if (!useSaveID) {
        const bool isThere = elementSlot >= 0 && elementSlot < GetNumSlots();
        saveID = isThere ? saves.foundSaveFiles[size_t(elementSlot)].saveID : -1;
    }
    if (saveID == -1)
        saves.SaveNewSaveGame(overwriteLabel, newLabel);
    else
        saves.SaveSaveGame(saveID, overwriteLabel, newLabel);
}

void SaveSystem::SaveNewGame(bool overwriteLabel, const std::string& newLabel) {
    KickStarter::saveSystem().SaveNewSaveGame(overwriteLabel, newLabel);
}

/// The ids of all saves, including those in progress. Hidden ones take no room.
std::set<int> SaveSystem::UsedIDs() const {
    std::set<int> ids(queue.SaveIDs().begin(), queue.SaveIDs().end());
    for (const SaveFile& file : foundSaveFiles)
        if (file.saveID < MAX_SAVES) ids.insert(file.saveID);
    return ids;
}

/// On purpose the first free one above the lowest in use, even if there are lower ones. MAX_SAVES or more if all of the
/// player's slots are used.
int SaveSystem::NewSaveID() const {
    const std::set<int> used = UsedIDs();
    int id = used.empty() ? 1 : *used.begin();
    while (used.contains(id)) ++id;
    if (id < MAX_SAVES && !SaveFile::IsRescueSlot(id)) return id;
    id = 1;  // that one would be hidden, or the game would overwrite it
    while (used.contains(id) || SaveFile::IsRescueSlot(id)) ++id;
    return id;
}

bool SaveSystem::HasRoomForNewSave() const {
    return isRoomBeside(UsedIDs()) && NewSaveID() < MAX_SAVES;
}

void SaveSystem::SaveNewSaveGame(bool overwriteLabel, const std::string& newLabel) {
    SaveSaveGame(NewSaveID(), overwriteLabel, newLabel);
}

void SaveSystem::SaveSaveGame(int saveID, bool overwriteLabel, const std::string& newLabel) {
    const std::set<int> used = UsedIDs();
    // The game's own saves always have room, or the player could lose a whole night.
    const bool isOwn = saveID == 0 || SaveFile::IsRescueSlot(saveID);
    const bool hasRoom = isOwn || used.contains(saveID) || isRoomBeside(used);
    if (saveID < 0 || saveID >= MAX_SAVES || !hasRoom) {
        VekDebug::LogWarning("Cannot save - maximum number of save files has already been reached.");
        FailSaving(saveID);
        return;
    }
    EventManager::Call_OnSave(FileAccessState::Before, saveID);
    if (!KickStarter::hasSaveSystem()) return FailSaving(saveID);  // no game has started yet
    if (saveID == 0) Autosave::OnBegin();
    queue.Expect(saveID);
    startRoutine(PrepareSaveRoutine(saveID, overwriteLabel, newLabel));
}

void SaveSystem::FailSaving(int saveID) {
    EventManager::Call_OnSave(FileAccessState::Fail, saveID);
}

// ---- Contents

Engine::Routine SaveSystem::PrepareSaveRoutine(int saveID, bool overwriteLabel, std::string newLabel) {
    if (IsBetweenScenes()) VekDebug::Log("Delaying request to save due to the game currently loading.");
    while (IsBetweenScenes()) co_await Engine::endOfFrame();
    LevelStorage& levels = KickStarter::levelStorage();
    levels.StoreAllOpenLevelData();
    levels.StoreHeldObjects();

    const bool isCalledAsUsual = overwriteLabel && newLabel.empty();
    if (isCalledAsUsual) newLabel = SaveFileHandler().GetDefaultSaveLabel(saveID);
    SaveFile file(saveID, Options::GetActiveProfileID(), overwriteLabel ? newLabel : "", "", nullptr, "", 0);
    // A file handler may have a name of its own for it.
    if (isCalledAsUsual && newLabel == SaveFileHandler_Mobile().GetDefaultSaveLabel(saveID))
        file.note = SaveNotes::make();

    SaveCurrentPlayerData();
    SaveNonPlayerData(false);
    SaveMainData();
    const std::deque<PlayerData>& players = AllPlayers().records;
    queue.Add(std::make_unique<SaveOperation>(SaveData{mainData, {players.begin(), players.end()}},
                                              levels.allLevelData, file));
    co_await AddScreenshot(file);  // last, because the game may end before there is one
}

void SaveSystem::SaveMainData() {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (PlayerInput* input = KickStarter::playerInput()) input->SaveMainData(mainData);
    mainData.activeAssetLists = KickStarter::actionListAssetManager().GetSaveData();
    KickStarter::levelStorage().SavePersistentData(mainData);
    KickStarter::stateHandler().SaveMainData(mainData);
    mainData.movementMethod = int(settings.movementMethod);
    mainData.activeInputsData = ActiveInput::CreateSaveData(settings.activeInputs);
    const Player* player = KickStarter::player();
    setCurrentPlayerID(player ? player->ID : settings.GetEmptyPlayerID());
    mainData.currentPlayerID = CurrentPlayerID();
    KickStarter::runtimeInventory().SaveMainData(mainData);
    KickStarter::runtimeVariables().SaveMainData(mainData);
    KickStarter::playerMenus().SaveMainData(mainData);
    KickStarter::runtimeLanguages().SaveMainData(mainData);
    KickStarter::sceneChanger().SaveMainData(mainData);
}

// ---- When it has been written

void SaveSystem::OnFinishSaveRequest(const SaveFile& saveFile, bool wasSuccessful) {
    std::optional<SaveFile> file = queue.Finish(saveFile);
    if (!file) return;
    if (file->saveID == 0) Autosave::OnEnd(wasSuccessful);
    if (wasSuccessful)
        OnCompleteSaveOperation(*file);
    else
        FailSaving(file->saveID);
}

void SaveSystem::OnCompleteSaveOperation(SaveFile& saveFile) {
    GatherSaveFiles();
    // A file handler may take so long that the player has switched to another profile.
    if (Options::optionsData && saveFile.profileID == Options::GetActiveProfileID()) RememberLast(saveFile);
    EventManager::Call_OnSave(FileAccessState::After, saveFile.saveID, &saveFile);
}

void SaveSystem::RememberLast(const SaveFile& saved) {
    const auto own = std::ranges::find(foundSaveFiles, saved.saveID, &SaveFile::saveID);
    if (own != foundSaveFiles.end() && !saved.label.empty()) {
        own->SetLabel(saved.label);
        own->note = saved.note;
    }
    OptionsData& options = *Options::optionsData;
    std::vector<int> previous = options.GetPreviousSaveIDs();
    if (options.lastSaveID >= 0) previous.push_back(options.lastSaveID);
    options.lastSaveID = saved.saveID;
    std::erase(previous, saved.saveID);
    options.SetPreviousSaveIDs(previous);
    Options::UpdateSaveLabels(foundSaveFiles);
}

}
