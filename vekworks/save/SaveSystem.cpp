/*
 * Takes requests to save and carries them to their result. Request checks the slot and queues the
 * request. PrepareSaveRoutine waits until no scene is changing, collects the game's state and
 * passes it on as an operation, which onFrame keeps moving. The file handler reports to
 * OnFinishSaveRequest, which brings the list of saves and the options up to date or raises the
 * failure. For slot 0, Autosave is told as well when saving begins and ends.
 */
#include "vekworks/save/SaveSystem.h"

#include <algorithm>

#include "engine/loop/Loop.h"
#include "engine/scene/LifeCycle.h"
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
    // Just the rescue slots are left out, so the autosave takes up one of maxSaves too.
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
    // Taking an item in hand and putting it away are handled alike.
    for (auto* event : {&EventManager::OnInventorySelect_Alt, &EventManager::OnInventoryDeselect_Alt})
        hear(*event, [](InvCollection*, InvInstance*) { Autosave::OnHand(); });
}
void SaveSystem::onPaused(bool paused) {
    if (!paused) return;
    // Quitting pauses the game as well, so the two cases are told apart here.
    if (Engine::Loop::isQuitting())
        Autosave::KeepBeforeLeaving();
    else
        Autosave::KeepInBackground();
}
void SaveSystem::onDisabled() {
    // Comes first, as the saves that are finished here may still report to Autosave, which forgets
    // the game next.
    FinishSaving();
    Autosave::ForgetGame();
}
void SaveSystem::onFrame() {
    Autosave::OnFrame();
    // Doesn't wait: an operation whose job is still running is looked at again in the next frame.
    queue.Proceed(false);
}

bool SaveSystem::IsBetweenScenes() const {
    return load || KickStarter::sceneChanger().phase() != SceneChanger::Phase::Here || SceneInfo::AreChanging();
}

void SaveSystem::OnAddSubScene(SubScene* /*subScene*/) {
    SpawnAllInactivePlayers();
}

// ---- Requesting a save

void SaveSystem::SaveAutoSave(bool hasNews) {
    // The empty label with the flag set asks for the default label, for which Prepared can make a
    // note.
    KickStarter::saveSystem().Request({0, Options::GetActiveProfileID(), true, "", hasNews});
}

void SaveSystem::SaveGame(int saveID, bool overwriteLabel, const std::string& newLabel) {
    SaveGame(0, saveID, true, overwriteLabel, newLabel);
}

void SaveSystem::SaveGame(int elementSlot, int saveID, bool useSaveID, bool overwriteLabel,
                          const std::string& newLabel) {
    SaveSystem& saves = KickStarter::saveSystem();
    if (!useSaveID) {
        // The element slot is an index into the list of saves. One outside of it gives -1, which
        // makes a new save below.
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
    // Saves in progress count, or two requests in a row could get the same new ID.
    std::set<int> ids = queue.SaveIDs();
    for (const SaveFile& file : foundSaveFiles)
        if (file.saveID < MAX_SAVES) ids.insert(file.saveID);
    return ids;
}

/// On purpose the first free one above the lowest in use, even if there are lower ones. MAX_SAVES or more if all of the
/// player's slots are used.
int SaveSystem::NewSaveID() const {
    const std::set<int> used = UsedIDs();
    // With 3 and 4 in use the search starts at 3 and gets to 5, though 1 and 2 are free. Without
    // any saves it starts at 1, as 0 is the autosave.
    int id = used.empty() ? 1 : *used.begin();
    while (used.contains(id)) ++id;
    if (id < MAX_SAVES && !SaveFile::IsRescueSlot(id)) return id;
    id = 1;  // that one would be hidden, or the game would overwrite it
    while (used.contains(id) || SaveFile::IsRescueSlot(id)) ++id;
    return id;
}

bool SaveSystem::HasRoomForNewSave() const {
    // maxSaves limits how many saves there are, MAX_SAVES limits their IDs, so both have to be
    // checked.
    return isRoomBeside(UsedIDs()) && NewSaveID() < MAX_SAVES;
}

void SaveSystem::SaveNewSaveGame(bool overwriteLabel, const std::string& newLabel) {
    SaveSaveGame(NewSaveID(), overwriteLabel, newLabel);
}

void SaveSystem::SaveSaveGame(int saveID, bool overwriteLabel, const std::string& newLabel) {
    Request({saveID, Options::GetActiveProfileID(), overwriteLabel, newLabel});
}

void SaveSystem::Request(SaveRequest request) {
    const int saveID = request.saveID;
    const std::set<int> used = UsedIDs();
    // The game's own saves always have room, or the player could lose a whole night.
    const bool isOwn = saveID == 0 || SaveFile::IsRescueSlot(saveID);
    // Overwriting takes no more room. With maxSaves 3 and three saves that count, a fourth is
    // refused, but each of the three can be saved again.
    const bool hasRoom = isOwn || used.contains(saveID) || isRoomBeside(used);
    if (saveID < 0 || saveID >= MAX_SAVES || !hasRoom) {
        VekDebug::LogWarning("Cannot save - maximum number of save files has already been reached.");
        FailSaving(saveID);
        return;
    }
    // Listeners are called before the state is collected, so what they change now is still saved.
    EventManager::Call_OnSave(FileAccessState::Before, saveID);
    if (!KickStarter::hasSaveSystem()) return FailSaving(saveID);  // no game has started yet
    if (saveID == 0) Autosave::OnBegin();
    queue.asked.push_back(std::move(request));
    // The first routine that gets past the scene change prepares all requests. Others that waited
    // beside it find none left and end.
    startRoutine(PrepareSaveRoutine());
}

void SaveSystem::FailSaving(int saveID) {
    // Autosave learns of it before the event's listeners do.
    if (saveID == 0) Autosave::OnEnd(false);
    EventManager::Call_OnSave(FileAccessState::Fail, saveID);
}

void SaveSystem::EndSaving(int profileID, std::optional<int> saveID) {
    // What has been prepared is still written. Only requests that wait for the scene are given up
    // below.
    FinishSaving();
    GiveUpSaves([&](const SaveRequest& one) {
        // Without an ID, the request's ID is compared with itself, so all requests of the profile
        // match.
        return one.profileID == profileID && one.saveID == saveID.value_or(one.saveID);
    });
}

void SaveSystem::GiveUpSaves(const std::function<bool(const SaveRequest& asked)>& isGone) {
    // The list is taken out first because FailSaving raises an event, and a listener may ask for
    // another save meanwhile. Requests that stay keep their order.
    for (const SaveRequest& one : std::exchange(queue.asked, {}))
        if (isGone(one))
            FailSaving(one.saveID);
        else
            queue.asked.push_back(one);
}

// ---- Contents

/// Prepares all saves that were asked for, as soon as the scene is there.
Engine::Routine SaveSystem::PrepareSaveRoutine() {
    if (IsBetweenScenes()) VekDebug::Log("Delaying request to save due to the game currently loading.");
    while (IsBetweenScenes()) co_await Engine::endOfFrame();
    while (!queue.asked.empty()) {
        const SaveRequest request = std::move(queue.asked.front());
        queue.asked.pop_front();
        std::unique_ptr<SaveOperation> operation;  // none if a component fails to tell its state
        Engine::LifeCycle::tell(*this, [&] { operation = Prepared(request); });
        if (!operation) {
            FailSaving(request.saveID);
            continue;
        }
        // Copied now, as Add may write the save at once and destroy the operation.
        const SaveFile file = operation->RequestedSave();
        queue.Add(std::move(operation));
        startRoutine(AddScreenshot(file));  // last, because the game may end before there is one
    }
}

std::unique_ptr<SaveOperation> SaveSystem::Prepared(const SaveRequest& request) {
    LevelStorage& levels = KickStarter::levelStorage();
    // The open scenes have to be stored before allLevelData is copied for the operation at the
    // end.
    levels.StoreAllOpenLevelData();
    levels.StoreHeldObjects();

    // Without overwriteLabel the label stays empty, by which RememberLast knows that the old label
    // and note are to be kept.
    SaveFile file(request.saveID, request.profileID, request.overwriteLabel ? request.newLabel : "", "", nullptr,
                  "", 0);
    if (request.overwriteLabel && request.newLabel.empty()) {
        file.label = SaveFileHandler().GetDefaultSaveLabel(request.saveID);
        // A file handler may have a name of its own for it.
        if (file.label == SaveFileHandler_Mobile().GetDefaultSaveLabel(request.saveID))
            file.note = SaveNotes::make();
    }

    file.hasNews = request.hasNews;

    // These bring the main data and the players' records up to date, so they come before both are
    // copied. The operation then has data of its own, and the game can go on while it is written.
    SaveCurrentPlayerData();
    SaveNonPlayerData(false);
    SaveMainData();
    const std::deque<PlayerData>& players = AllPlayers().records;
    return std::make_unique<SaveOperation>(SaveData{mainData, {players.begin(), players.end()}},
                                           levels.allLevelData, file);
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
    // Without a player, the settings' empty ID is used. It has to be set before the next line
    // reads it.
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
    // Only the front operation can be finished; a report that doesn't match it is ignored. From
    // here on its own SaveFile is used, which has the label and the note of the request.
    std::optional<SaveFile> file = queue.Finish(saveFile);
    if (!file) return;
    if (!wasSuccessful) return FailSaving(file->saveID);
    if (file->saveID == 0) Autosave::OnEnd(true);
    OnCompleteSaveOperation(*file);
}

void SaveSystem::OnCompleteSaveOperation(SaveFile& saveFile) {
    // Comes first, so that a new save is in the list when RememberLast looks for it.
    GatherSaveFiles();
    // A file handler may take so long that the player has switched to another profile.
    if (Options::optionsData && saveFile.profileID == Options::GetActiveProfileID()) RememberLast(saveFile);
    // Listeners must not keep the pointer: the SaveFile is a local of OnFinishSaveRequest.
    EventManager::Call_OnSave(FileAccessState::After, saveFile.saveID, &saveFile);
}

void SaveSystem::RememberLast(const SaveFile& saved) {
    const auto own = std::ranges::find(foundSaveFiles, saved.saveID, &SaveFile::saveID);
    if (own != foundSaveFiles.end() && !saved.label.empty()) {
        own->SetLabel(saved.label);
        own->note = saved.note;
    }
    OptionsData& options = *Options::optionsData;
    // The last save joins the earlier ones, and the present one is taken out of them. With 3 as
    // the last and 1 and 2 before it, saving 2 makes 2 the last and leaves 1 and 3.
    std::vector<int> previous = options.GetPreviousSaveIDs();
    if (options.lastSaveID >= 0) previous.push_back(options.lastSaveID);
    options.lastSaveID = saved.saveID;
    std::erase(previous, saved.saveID);
    options.SetPreviousSaveIDs(previous);
    // Comes at the end, so that the label and the note set above are included.
    Options::UpdateSaveLabels(foundSaveFiles);
}

}
