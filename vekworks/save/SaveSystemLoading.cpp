#include <set>

#include "engine/core/ClassOf.h"
#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/scene/LifeCycle.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/documents/RuntimeDocuments.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/moveable/Moveable.h"
#include "vekworks/objectives/RuntimeObjectives.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/Autosave.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/sound/Soundtrack.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/variables/GlobalVariables.h"
#include "vekworks/variables/RuntimeVariables.h"

namespace Vek {

// ---- Choosing a save

bool SaveSystem::LoadGame(int elementSlot, int saveID, bool useSaveID) {
    SaveSystem& saves = KickStarter::saveSystem();
    if (!useSaveID) {
        const int count = GetNumSlots();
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
    std::optional<SaveFile> chosen;
    if (const SaveFile* found = saves.GetSaveFile(saveID))
        chosen = *found;
    else if (useSaveID && saveID < 0)
        chosen = SaveFileHandler().GetSaveFile(saveID, Options::GetActiveProfileID());
    if (!chosen) {
        VekDebug::LogWarning("Could not load game: file with ID " + std::to_string(saveID) + " does not exist.");
        return false;
    }
    saves.LoadSaveGame(&*chosen);
    return true;
}

bool SaveSystem::LoadAutoSave() {
    KickStarter::saveSystem().FinishSaving();
    if (DoesSaveExist(0)) return LoadGame(0);
    VekDebug::LogWarning("Could not load autosave - file does not exist.");
    return false;
}

bool SaveSystem::ContinueGame() {
    KickStarter::saveSystem().FinishSaving();
    return Options::optionsData && Options::optionsData->lastSaveID >= 0 &&
           LoadGame(Options::optionsData->lastSaveID);
}

void SaveSystem::LoadSaveGame(const SaveFile* saveFile) {
    if (!saveFile) {
        VekDebug::LogWarning("saveFile is null");
        return;
    }
    if (loadingGame() != LoadingGame::No || KickStarter::sceneChanger().IsLoading()) {
        // The current game couldn't stay here either.
        VekDebug::LogWarning("Could not load game " + saveFile->fileName + ": another scene is about to open");
        return FailLoading(saveFile->saveID);
    }
    const std::string text = SaveFileHandler().Load(*saveFile, true);  // first, as it may throw
    load = Load{.file = *saveFile, .parts = activeSelectiveLoad};
    VekDebug::Log("Load saveData = " + text);
    ReceiveDataToLoad(saveFile, text);
}

// ---- Applying the save. The running game isn't changed until the whole save has been checked.

/// Moves the players' records out of the save.
SaveSystem::Players SaveSystem::PlayersOf(SaveData& loaded) {
    return {loaded.mainData.currentPlayerID,
            {std::make_move_iterator(loaded.playerData.begin()), std::make_move_iterator(loaded.playerData.end())}};
}

void SaveSystem::ReceiveDataToLoad(const SaveFile* saveFile, const std::string& saveFileContents) {
    if (!saveFile || !IsLoadRequested() || !saveFile->IsSameSlot(load->file)) return;
    Load next = *std::exchange(load, std::nullopt);
    auto loaded = ExtractMainData(saveFileContents);
    auto loadedLevels = ExtractSceneData(saveFileContents);
    const std::string scene = loaded ? SceneOf(*loaded) : "";
    const bool reloads = KickStarter::settingsManager().reloadSceneWhenLoading;
    const bool isOpen = scene == SceneChanger::CurrentSceneName();
    // While scenes open and close, this one may be about to close, too.
    const bool changesScene = reloads || (next.parts.loadScene && (!isOpen || SceneInfo::AreChanging()));
    if (!loaded || !loadedLevels || (changesScene && !Engine::Scenes::exists(scene))) {
        VekDebug::LogWarning("Could not load game " + next.file.fileName + ": " + FaultOf(saveFileContents));
        return GoOnFromAnother(next.file.saveID, next.parts);
    }

    GiveUpSaves([](const SaveRequest&) { return true; });  // they would be of the loaded game
    EventManager::Call_OnLoad(FileAccessState::Before, next.file.saveID, &next.file);
    next.way = changesScene ? LoadingGame::InNewScene : LoadingGame::InSameScene;
    load = std::move(next);
    ReplaceGame(std::move(*loaded), std::move(*loadedLevels));
    KillActionLists();
    if (!load->parts.loadSceneObjects)
        KickStarter::levelStorage().StoreAllOpenLevelData();  // rooms stay as they are now
    if (!changesScene) return LoadInSameScene();
    if (MainCamera* camera = KickStarter::mainCamera(); camera && reloads) camera->FadeOut(0);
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
    mainData.movementMethod = int(settings.movementMethod);
    const SelectiveLoad& parts = load->parts;
    Players next = PlayersOf(loaded);
    if (!parts.loadInventory) {  // everybody keeps what they have now
        SaveNonPlayerData(false);
        SaveCurrentPlayerData();
        for (PlayerData& record : next.records)
            if (const PlayerData* present = GetPlayerData(record.playerID)) copyBelongings(*present, record);
        const bool isAnybodyLoaded = parts.loadPlayer || parts.loadScene || parts.loadSceneObjects;
        if (!isAnybodyLoaded) next = AllPlayers();
    }
    load->players = ReplacePlayers(std::move(next));
    load->mainData = std::exchange(mainData, std::move(loaded.mainData));
    settings.movementMethod = MovementMethod(mainData.movementMethod);  // objects in the new scene depend on it
    mainData.activeConversation = 0;
    if (load->parts.loadSceneObjects)
        load->allLevelData = std::exchange(KickStarter::levelStorage().allLevelData, std::move(loadedLevels));
}

void SaveSystem::LoadInSameScene() {
    KickStarter::sceneChanger().OnRestoring();
    if (SettingsManager::CanSwitchPlayers()) KickStarter::PreparePlayer();
    if (MainCamera* camera = KickStarter::mainCamera()) camera->FadeIn(0);
    for (Sound* sound : Engine::Scenes::findAll<Sound>()) {
        Engine::AudioSource* source = sound->audioSource();
        if (source && sound->soundType != SoundType::Music && !source->loops) sound->Stop();
    }
    InitAfterLoad();
}

void SaveSystem::OnStayInScene(bool isFaulty) {
    if (loadingGame() == LoadingGame::No) return;
    std::optional<Load> failed = std::exchange(load, std::nullopt);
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
    if (saveID != 0 || !SaveFileHandler().ReplaceAutosave()) return FailLoading(saveID);
    load = Load{.parts = parts};  // of the autosave
    startRoutine([](SaveSystem& self) -> Engine::Routine {
        co_await Engine::nextFrame();            // the scene changer must finish first
        if (!self.IsLoadRequested()) co_return;  // the game was restarted
        const SelectiveLoad parts = std::exchange(self.load, std::nullopt)->parts;
        if (!self.LoadSelectively(parts, [] { return LoadGame(0); })) self.FailLoading(0);
    }(*this));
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
    load.reset();
    Autosave::ForgetGame();
}

// ---- When a scene has opened

void SaveSystem::InitAfterLoad() {
    if (KickStarter::settingsManager().IsInLoadingScene()) return;
    EventManager::Call_OnInitialiseScene();
    Autosave::OnScene();

    const LoadingGame entered = loadingGame();
    const bool isLoaded = entered == LoadingGame::InSameScene || entered == LoadingGame::InNewScene;
    // If it fails, games must still be saved and loaded afterwards.
    Engine::LifeCycle::tell(*this, [this] { Restore(std::exchange(load, std::nullopt)); });
    KickStarter::sceneChanger().OnRestored();
    if (isLoaded) Autosave::OnLoad();  // before its lists, which may save

    SceneSettings* scene = KickStarter::sceneSettings();
    if (entered == LoadingGame::No) {
        if (scene) scene->OnStart();
    } else {
        if (PlayerInput* input = KickStarter::playerInput()) input->OnLoad();
        if (scene) scene->OnLoad();
    }
    if (entered == LoadingGame::JustSwitchingPlayer) PlayerMenus::ResetInventoryBoxes();
    if (isLoaded) EventManager::Call_OnLoad(FileAccessState::After, -1);
    EventManager::Call_OnAfterChangeScene(entered);
    ActionListManager* lists = KickStarter::actionListManager();
    if (lists && (isLoaded || lists->resumption.IsToGoOn())) lists->resumption.GoOn();
}

/// The open scene and, if `entered` brings one, the loaded game.
void SaveSystem::Restore(const std::optional<Load>& entered) {
    LevelStorage& levels = KickStarter::levelStorage();
    levels.arrivals.TakeAll();  // so that what is restored now counts
    PlayerData* record = GetPlayerData(CurrentPlayerID());
    const bool isLoaded = entered && entered->way != LoadingGame::JustSwitchingPlayer;
    if (isLoaded) {
        isLoadingSave = true;
        Engine::LifeCycle::tell(*this, [&] { ReturnMainData(entered->parts); });
        isLoadingSave = false;
    } else if (record && !entered) {
        record->MoveToOpenScene();
    } else if (record) {
        ReturnCameraData(*record, true);
        KickStarter::sceneChanger().LoadPlayerData(*record, true);
    }
    if (isLoaded && entered->parts.loadSceneObjects) levels.RemoveOtherHeldObjects();
    levels.ReturnCurrentLevelData();
    if (ActionListManager* lists = isLoaded ? nullptr : KickStarter::actionListManager())
        lists->resumption.ForgetSaved();
}

void SaveSystem::BringBack(Soundtrack& track) const {
    if (track.HasChangedSinceLoading()) track.LoadMainData(mainData);
}

void SaveSystem::ReturnCameraData(const PlayerData& record, bool snapCamera) {
    if (MainCamera* camera = KickStarter::mainCamera()) camera->LoadData(record, snapCamera);
}

namespace {

/// An older version of the game saved none of the variables that came later. They are as in a new game.
void resetVariablesMissingIn(std::string_view saved) {
    std::set<int> known;
    for (const std::string_view record : Engine::split(saved, '|'))
        if (const auto id = Engine::numberOfText<int>(record.substr(0, record.find(':')))) known.insert(*id);
    for (const GVar& authored : KickStarter::variablesManager().vars) {
        const bool isKeptElsewhere =
            authored.link == VarLink::OptionsData || authored.link == VarLink::CustomScript;
        GVar* present = KickStarter::runtimeVariables().GetVariable(authored.id);
        if (!present || isKeptElsewhere || known.contains(authored.id)) continue;
        *present = authored.RuntimeCopy();
        present->CreateRuntimeTranslations();
    }
}

}

/// The order matters, because later parts depend on earlier ones.
void SaveSystem::ReturnMainData(const SelectiveLoad& parts) {
    PlayerInput* input = KickStarter::playerInput();
    SceneChanger& scenes = KickStarter::sceneChanger();
    const bool hasSettings = KickStarter::hasSettingsManager();
    if (!input) VekDebug::LogWarning("Load failed - no PlayerInput found.");
    if (!hasSettings) VekDebug::LogWarning("Load failed - no Settings Manager found.");
    if (!input || !hasSettings) return;

    PlayerData* record = GetPlayerData(CurrentPlayerID());
    if (parts.loadPlayer) {
        SpawnAllPlayers();
        if (record) ReturnPlayerData(*record, KickStarter::player());
    }
    if (parts.loadSceneObjects && record) ReturnCameraData(*record, true);
    KickStarter::stateHandler().LoadMainData(mainData);
    ActionListAsset::ResetAll();
    KickStarter::actionListAssetManager().LoadData(mainData.activeAssetLists);
    ActiveInput::LoadSaveData(mainData.activeInputsData);
    if (parts.loadScene && record) scenes.LoadPlayerData(*record, parts.loadSubScenes);
    KickStarter::runtimeInventory().RemoveRecipes();
    if (parts.loadInventory) ReturnInventory(record);
    input->LoadMainData(mainData);
    if (parts.loadVariables) {
        if (!mainData.runtimeVariablesData.isMissing()) resetVariablesMissingIn(mainData.runtimeVariablesData);
        AssignVariables(mainData.runtimeVariablesData, false);
        RuntimeVariables& variables = KickStarter::runtimeVariables();
        variables.ClearCustomTokens();
        variables.AssignCustomTokensFromString(mainData.customTokenData);
    }
    PlayerMenus& menus = KickStarter::playerMenus();
    menus.ResetJournals();
    menus.LoadMainData(mainData);
    KickStarter::runtimeLanguages().LoadMainData(mainData);
    scenes.LoadMainData(mainData);
    KickStarter::levelStorage().LoadPersistentData(mainData);
}

/// The player's items, documents and objectives.
void SaveSystem::ReturnInventory(const PlayerData* record) {
    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    if (record) {
        inventory.AssignPlayerInventory(InvCollection::LoadData(record->inventoryData));
        RuntimeDocuments& documents = KickStarter::runtimeDocuments();
        if (record->activeDocumentID < 0) documents.CloseDocument();
        documents.AssignPlayerDocuments(*record);
        KickStarter::runtimeObjectives().AssignPlayerObjectives(*record);
    }
    inventory.LoadMainData(mainData);
}

// ---- Switching to a player in another scene

template <class Scene>
void SaveSystem::SwitchPlayer(int playerID, const Scene& scene, bool doOverlay) {
    if (load) return VekDebug::LogWarning("Cannot switch to another player while a game is being loaded.");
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

// ---- Importing variables from another save

void SaveSystem::ImportGame(int elementSlot, int saveID, bool useSaveID) {
    SaveSystem& saves = KickStarter::saveSystem();
    if (!useSaveID && elementSlot >= 0 && elementSlot < GetNumImportSlots())
        saveID = saves.foundImportFiles[size_t(elementSlot)].saveID;
    if (saveID >= 0) saves.ImportSaveGame(saveID);
}

void SaveSystem::ImportSaveGame(int saveID) {
    for (const SaveFile& one : foundImportFiles) {
        if (one.saveID != saveID) continue;
        const SaveFile file = one;
        requestedImport = file;
        return ReceiveDataToImport(&file, SaveFileHandler().Load(file, true));
    }
}

void SaveSystem::ReceiveDataToImport(const SaveFile* saveFile, const std::string& saveFileContents) {
    if (!saveFile || !requestedImport || !saveFile->IsSameSlot(*requestedImport)) return;
    requestedImport.reset();
    const auto imported = ExtractMainData(saveFileContents);
    if (!imported) {
        EventManager::Call_OnImport(FileAccessState::Fail);
        return;
    }
    EventManager::Call_OnImport(FileAccessState::Before);
    KillActionLists();
    AssignVariables(imported->mainData.runtimeVariablesData);
    EventManager::Call_OnImport(FileAccessState::After);
}

}
