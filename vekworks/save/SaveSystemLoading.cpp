// How a saved game, or another player, takes the place of the present one. The rest follows once the scene has opened.
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/moveable/Moveable.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/Autosave.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/sound/Sound.h"

namespace Vek {

// ---- Choosing a save

bool SaveSystem::LoadGame(int elementSlot, int saveID, bool useSaveID) {
    SaveSystem& saves = KickStarter::saveSystem();
    if (!useSaveID) {
        const int count = GetNumSlots();
        // A slot that isn't in the list leaves -1. With 3 saves, slots 0 to 2 are accepted, and
        // slot 3 logs the warning. The lookup by negative ID further down is kept for callers that
        // pass an ID themselves.
        saveID = -1;
        if (elementSlot >= 0 && elementSlot < count) {
            saveID = saves.foundSaveFiles[size_t(elementSlot)].saveID;
            VekDebug::Log("saveID = " + std::to_string(saveID));
        } else {
            VekDebug::LogWarning("Can't select save slot " + std::to_string(elementSlot) + " because only " +
                                 std::to_string(count) + " have been found!");
        }
    }
    saves.FinishSaving();  // the requested save may still be in progress
    // Holds a copy, so that loading doesn't rely on a pointer from GetSaveFile while the saves may
    // be gathered anew.
    std::optional<SaveFile> chosen;
    if (const SaveFile* found = saves.GetSaveFile(saveID))
        chosen = *found;
    else if (useSaveID && saveID < 0)
        chosen = SaveFileHandler().GetSaveFile(saveID, Options::GetActiveProfileID());
    if (!chosen) {
        VekDebug::LogWarning("Could not load game: file with ID " + std::to_string(saveID) + " does not exist.");
        return false;
    }
    // Returning true means that a file was found and handed over, not that the game was loaded.
    // Later failures are reported by the event in FailLoading.
    saves.LoadSaveGame(&*chosen);
    return true;
}

bool SaveSystem::LoadAutoSave() {
    // An autosave that is still being written must be finished before its existence is tested.
    KickStarter::saveSystem().FinishSaving();
    if (DoesSaveExist(0)) return LoadGame(0);
    VekDebug::LogWarning("Could not load autosave - file does not exist.");
    return false;
}

bool SaveSystem::ContinueGame() {
    // Comes before lastSaveID is read, so that a save in progress is complete by then. A negative
    // lastSaveID, or no options at all, gives false.
    KickStarter::saveSystem().FinishSaving();
    return Options::optionsData && Options::optionsData->lastSaveID >= 0 &&
           LoadGame(Options::optionsData->lastSaveID);
}

void SaveSystem::LoadSaveGame(const SaveFile* saveFile) {
    if (!saveFile) {
        VekDebug::LogWarning("saveFile is null");
        return;
    }
    // Only one change of scene or game can be under way, because `load` has room for a single
    // request and the game it replaces.
    if (loadingGame() != LoadingGame::No || KickStarter::sceneChanger().IsLoading()) {
        // The current game couldn't stay here either.
        VekDebug::LogWarning("Could not load game " + saveFile->fileName + ": another scene is about to open");
        return FailLoading(saveFile->saveID);
    }
    const std::string text = SaveFileHandler().Load(*saveFile, true);  // first, as it may throw
    // The parts are copied now, since LoadSelectively puts the usual ones back as soon as the
    // request returns, which can be long before the new scene has opened.
    load = Load{.file = *saveFile, .parts = activeSelectiveLoad};
    VekDebug::Log("Load saveData = " + text);
    ReceiveDataToLoad(saveFile, text);
}

// ---- Applying the save. The running game isn't changed until the whole save has been checked.

/// Moves the players' records out of the save.
SaveSystem::Players SaveSystem::PlayersOf(SaveData& loaded) {
    // The ID is read and the records are moved out, while the rest of mainData stays intact for
    // ReplaceGame to move later.
    return {loaded.mainData.currentPlayerID,
            {std::make_move_iterator(loaded.playerData.begin()), std::make_move_iterator(loaded.playerData.end())}};
}

void SaveSystem::ReceiveDataToLoad(const SaveFile* saveFile, const std::string& saveFileContents) {
    // Contents that nobody requested, or that belong to another slot, are dropped.
    if (!saveFile || !IsLoadRequested() || !saveFile->IsSameSlot(load->file)) return;
    // Takes the request out of `load`, so that a failure below leaves nothing pending. It is put
    // back once the save has passed the checks.
    Load next = *std::exchange(load, std::nullopt);
    auto loaded = ExtractMainData(saveFileContents);
    auto loadedLevels = ExtractSceneData(saveFileContents);
    const std::string scene = loaded ? SceneOf(*loaded) : "";
    const bool reloads = KickStarter::settingsManager().reloadSceneWhenLoading;
    const bool isOpen = scene == SceneChanger::CurrentSceneName();
    // While scenes open and close, this one may be about to close, too.
    const bool changesScene = reloads || (next.parts.loadScene && (!isOpen || SceneInfo::AreChanging()));
    // The scene needs to exist only if it is going to be opened.
    if (!loaded || !loadedLevels || (changesScene && !Engine::Scenes::exists(scene))) {
        VekDebug::LogWarning("Could not load game " + next.file.fileName + ": " + FaultOf(saveFileContents));
        return GoOnFromAnother(next.file.saveID, next.parts);
    }

    GiveUpSaves([](const SaveRequest&) { return true; });  // they would be of the loaded game
    EventManager::Call_OnLoad(FileAccessState::Before, next.file.saveID, &next.file);
    next.way = changesScene ? LoadingGame::InNewScene : LoadingGame::InSameScene;
    // Must be in place before ReplaceGame, which reads the parts from it and stores the replaced
    // game in it.
    load = std::move(next);
    ReplaceGame(std::move(*loaded), std::move(*loadedLevels));
    KillActionLists();
    if (!load->parts.loadSceneObjects)
        KickStarter::levelStorage().StoreAllOpenLevelData();  // rooms stay as they are now
    if (!changesScene) return LoadInSameScene();
    if (MainCamera* camera = KickStarter::mainCamera(); camera && reloads) camera->FadeOut(0);
    // If the change is refused, the replaced game is put back at once. Otherwise `load` waits
    // until InitAfterLoad takes it in the opened scene.
    if (!KickStarter::sceneChanger().ChangeScene(scene, false, reloads || isOpen)) OnStayInScene(false);
}

namespace {

void copyBelongings(const PlayerData& from, PlayerData& to) {
    to.inventoryData = from.inventoryData;
    to.activeDocumentID = from.activeDocumentID;
    to.collectedDocumentData = from.collectedDocumentData;
    to.lastOpenDocumentPagesData = from.lastOpenDocumentPagesData;
    to.playerObjectivesData = from.playerObjectivesData;
}

}

/// Keeps the current game in `load`.
void SaveSystem::ReplaceGame(SaveData loaded, std::vector<SingleLevelData> loadedLevels) {
    SettingsManager& settings = KickStarter::settingsManager();
    // Noted in the present mainData before that is put aside, because OnStayInScene takes the
    // method from there if loading fails.
    mainData.movementMethod = int(settings.movementMethod);
    const SelectiveLoad& parts = load->parts;
    Players next = PlayersOf(loaded);
    if (!parts.loadInventory) {  // everybody keeps what they have now
        // Brings the present records up to date first, as the belongings are copied from them. A
        // player who exists only in the save keeps the saved belongings.
        SaveNonPlayerData(false);
        SaveCurrentPlayerData();
        for (PlayerData& record : next.records)
            if (const PlayerData* present = GetPlayerData(record.playerID)) copyBelongings(*present, record);
        // If neither players nor scenes nor their objects are loaded, for example when only
        // variables are wanted, the present records are kept whole.
        const bool isAnybodyLoaded = parts.loadPlayer || parts.loadScene || parts.loadSceneObjects;
        if (!isAnybodyLoaded) next = AllPlayers();
    }
    load->players = ReplacePlayers(std::move(next));
    // Comes after the present data was saved above, so that `load` keeps the latest state of the
    // replaced game.
    load->mainData = std::exchange(mainData, std::move(loaded.mainData));
    settings.movementMethod = MovementMethod(mainData.movementMethod);  // objects in the new scene depend on it
    mainData.activeConversation = 0;
    // Kept only if it is replaced. OnStayInScene tells by this whether there is level data to put
    // back.
    if (load->parts.loadSceneObjects)
        load->allLevelData = std::exchange(KickStarter::levelStorage().allLevelData, std::move(loadedLevels));
}

// No scene opens here, so this does what opening one would have led to, ending with InitAfterLoad.
void SaveSystem::LoadInSameScene() {
    KickStarter::sceneChanger().OnRestoring();
    if (SettingsManager::CanSwitchPlayers()) KickStarter::PreparePlayer();
    if (MainCamera* camera = KickStarter::mainCamera()) camera->FadeIn(0);
    // Sounds that play once belong to the moment that has just been left. Music and loops are
    // spared.
    for (Sound* sound : Engine::Scenes::findAll<Sound>()) {
        Engine::AudioSource* source = sound->audioSource();
        if (source && sound->soundType != SoundType::Music && !source->loops) sound->Stop();
    }
    InitAfterLoad();
}

void SaveSystem::OnStayInScene(bool isFaulty) {
    if (loadingGame() == LoadingGame::No) return;
    // Emptied first, so that GoOnFromAnother below can make a new request.
    std::optional<Load> failed = std::exchange(load, std::nullopt);
    // Switching players changed nothing but the current ID, so setting the earlier one undoes it.
    // No failed loading is reported.
    if (failed->way == LoadingGame::JustSwitchingPlayer) return setCurrentPlayerID(failed->players.currentPlayerID);
    mainData = std::move(failed->mainData);
    ReplacePlayers(std::move(failed->players));
    KickStarter::settingsManager().movementMethod = MovementMethod(mainData.movementMethod);
    if (failed->allLevelData) KickStarter::levelStorage().allLevelData = std::move(*failed->allLevelData);
    if (isFaulty)
        GoOnFromAnother(failed->file.saveID, failed->parts);
    else
        FailLoading(failed->file.saveID);
}

/// If the autosave can't be loaded, loads the latest save that works instead.
void SaveSystem::GoOnFromAnother(int saveID, const SelectiveLoad& parts) {
    // Another save is tried only for the autosave, ID 0. If the replacement can't be read either,
    // the same path runs again until ReplaceAutosave gives false.
    if (saveID != 0 || !SaveFileHandler().ReplaceAutosave()) return FailLoading(saveID);
    // Keeps a request pending while the routine waits. ClearAllData removes it, which is how the
    // routine notices a restart.
    load = Load{.parts = parts};  // of the autosave
    startRoutine(LoadReplacedAutosave());
}

Engine::Routine SaveSystem::LoadReplacedAutosave() {
    co_await Engine::nextFrame();       // the scene changer must finish first
    if (!IsLoadRequested()) co_return;  // the game was restarted
    const SelectiveLoad parts = std::exchange(load, std::nullopt)->parts;
    // The routine runs after the original call has returned, so the parts wanted then have to be
    // made active again.
    if (!LoadSelectively(parts, [] { return LoadGame(0); })) FailLoading(0);
}

void SaveSystem::FailLoading(int saveID) {
    EventManager::Call_OnLoad(FileAccessState::Fail, saveID);
}

bool SaveSystem::LoadSelectively(const SelectiveLoad& selectiveLoad, const std::function<bool()>& request) {
    struct Usual {
        SelectiveLoad& active;
        SelectiveLoad parts;
        ~Usual() { active = parts; }  // even if the request throws
    };
    // The exchange makes the requested parts active and hands the earlier ones to `usual`, whose
    // destructor puts them back on return.
    const Usual usual{activeSelectiveLoad, std::exchange(activeSelectiveLoad, selectiveLoad)};
    return request();
}

void SaveSystem::KillActionLists() {
    ActionListManager::KillAll();
    for (Moveable* one : Engine::Scenes::findAll<Moveable>()) one->StopMoving();
}

void SaveSystem::ClearAllData() {
    GiveUpSaves([](const SaveRequest&) { return true; });  // they would be of the next game
    mainData = MainData();
    ReplacePlayers({});
    // Also stops a routine that is waiting to load the replaced autosave.
    load.reset();
    Autosave::ForgetGame();
}

// ---- Switching to a player in another scene

template <class Scene>
void SaveSystem::SwitchPlayer(int playerID, const Scene& scene, bool doOverlay) {
    if (load) return VekDebug::LogWarning("Cannot switch to another player while a game is being loaded.");
    // The present ID must be read before it is changed in the next line. It is all that
    // OnStayInScene needs to undo the switch.
    load = Load{.way = LoadingGame::JustSwitchingPlayer, .players = {CurrentPlayerID(), {}}};
    setCurrentPlayerID(playerID);
    if (!KickStarter::sceneChanger().ChangeScene(scene, true, false, doOverlay)) OnStayInScene(false);
}

void SaveSystem::SwitchToPlayerInDifferentScene(int playerID, int sceneIndex, bool doOverlay) {
    SwitchPlayer(playerID, sceneIndex, doOverlay);
}
void SaveSystem::SwitchToPlayerInDifferentScene(int playerID, const std::string& sceneName, bool doOverlay) {
    SwitchPlayer(playerID, sceneName, doOverlay);
}

}
