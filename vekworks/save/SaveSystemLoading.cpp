#include <algorithm>
#include <map>
#include <ranges>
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

std::shared_ptr<InvCollection> SaveSystem::HeldIn(const SaveFile& file) {
    const auto read = ExtractMainData(SaveFileHandler().Load(file, false));
    if (!read) return nullptr;
    const auto player = std::ranges::find(read->playerData, read->mainData.currentPlayerID, &PlayerData::playerID);
    return InvCollection::LoadData(player == read->playerData.end() ? "" : player->inventoryData);
}

namespace {

/// By item and number.
std::optional<std::map<int, int>> itemsOf(const InvCollection* held) {
    if (!held) return std::nullopt;
    std::map<int, int> items;
    for (const auto& stack : held->InvInstances())
        if (InvInstance::IsValid(stack.get())) items[stack->ItemID()] += stack->Count();
    return items;
}

}

std::vector<int> SaveSystem::ObjectivesIn(const SaveFile& saveFile) {
    std::vector<int> given;
    const auto read = ExtractMainData(SaveFileHandler().Load(saveFile, false));
    if (!read) return given;
    for (const auto& one : RuntimeObjectives::ExtractGlobalObjectiveData(read->mainData))
        given.push_back(one->Objective()->ID);
    return given;
}

Engine::Sprite* SaveSystem::LatestFind(const SaveFile& saveFile) {
    const auto held = HeldIn(saveFile);
    if (!held) return nullptr;
    for (const auto& stack : held->InvInstances() | std::views::reverse)
        if (InvInstance::IsValid(stack.get()) && stack->InvItem()->savePicture)
            return stack->InvItem()->savePicture;
    return nullptr;
}

bool SaveSystem::WouldLoseAutosave() {
    SaveSystem& saves = KickStarter::saveSystem();
    saves.FinishSaving();
    const SaveFile* autosave = saves.GetSaveFile(0);
    const auto items = Autosave::IsGameOn() ? itemsOf(KickStarter::runtimeInventory().PlayerInvCollection())
                       : autosave           ? itemsOf(HeldIn(*autosave).get())
                                            : std::nullopt;
    return items && std::ranges::none_of(saves.foundSaveFiles, [&](const SaveFile& file) {
               return !file.IsAutoSave() && itemsOf(HeldIn(file).get()) == items;
           });
}

void SaveSystem::LoadSaveGame(const SaveFile* saveFile) {
    if (!saveFile) {
        VekDebug::LogWarning("saveFile is null");
        return;
    }
    requestedLoad = *saveFile;
    const std::string text = SaveFileHandler().Load(*saveFile, true);
    VekDebug::Log("Load saveData = " + text);
    ReceiveDataToLoad(saveFile, text);
}

// ---- Applying the save. The running game isn't changed until the whole save has been checked.

namespace {

/// Clears the request if it was for this save.
bool answers(const SaveFile* saveFile, std::optional<SaveFile>& request) {
    if (!saveFile || !request || saveFile->saveID != request->saveID || saveFile->profileID != request->profileID)
        return false;
    request.reset();
    return true;
}

}

/// Moves the players' records out of the save.
SaveSystem::Players SaveSystem::PlayersOf(SaveData& loaded) {
    return {loaded.mainData.currentPlayerID,
            {std::make_move_iterator(loaded.playerData.begin()), std::make_move_iterator(loaded.playerData.end())}};
}

void SaveSystem::ReceiveDataToLoad(const SaveFile* saveFile, const std::string& saveFileContents) {
    if (!saveFile) return;
    SaveFile file = *saveFile;
    if (!answers(&file, requestedLoad)) return;
    const SelectiveLoad parts = std::exchange(requestedParts, std::nullopt).value_or(activeSelectiveLoad);
    SettingsManager& settings = KickStarter::settingsManager();
    SceneChanger& scenes = KickStarter::sceneChanger();
    auto loaded = ExtractMainData(saveFileContents);
    auto loadedLevels = ExtractSceneData(saveFileContents);
    const auto refuse = [&](const std::string& reason) {
        VekDebug::LogWarning("Could not load game " + file.fileName + ": " + reason);
    };
    if (load || scenes.IsLoading()) {
        refuse("another scene is about to open");  // the current game couldn't stay here either
        return FailLoading(file.saveID);
    }
    const std::string scene = loaded ? SceneOf(*loaded) : "";
    const bool isHere = scene == SceneChanger::CurrentSceneName();
    const bool changesScene = settings.reloadSceneWhenLoading || (!isHere && parts.loadScene);
    if (!loaded || !loadedLevels || (changesScene && !Engine::Scenes::exists(scene))) {
        refuse(FaultOf(saveFileContents));
        return GoOnFromAnother(file.saveID, parts);
    }

    GiveUpSaves([](const SaveRequest&) { return true; });  // they would be of the loaded game
    EventManager::Call_OnLoad(FileAccessState::Before, file.saveID, &file);
    load = Load{changesScene ? LoadingGame::InNewScene : LoadingGame::InSameScene, parts, file.saveID};
    ReplaceGame(std::move(*loaded), std::move(*loadedLevels));
    KillActionLists();
    if (!parts.loadSceneObjects) KickStarter::levelStorage().StoreAllOpenLevelData();  // rooms stay as they are now
    if (!changesScene) return LoadInSameScene();
    if (MainCamera* camera = KickStarter::mainCamera(); camera && settings.reloadSceneWhenLoading)
        camera->FadeOut(0);
    const bool reloads = settings.reloadSceneWhenLoading;
    if (!scenes.ChangeScene(scene, false, reloads)) OnStayInScene(false);
}

/// Keeps the current game in `load`.
void SaveSystem::ReplaceGame(SaveData loaded, std::vector<SingleLevelData> loadedLevels) {
    SettingsManager& settings = KickStarter::settingsManager();
    mainData.movementMethod = int(settings.movementMethod);
    load->players = ReplacePlayers(PlayersOf(loaded));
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
    std::optional<Load> failed = std::exchange(load, std::nullopt);
    if (!failed) return;
    if (failed->way == LoadingGame::JustSwitchingPlayer) return setCurrentPlayerID(failed->players.currentPlayerID);
    mainData = std::move(failed->mainData);
    ReplacePlayers(std::move(failed->players));
    KickStarter::settingsManager().movementMethod = MovementMethod(mainData.movementMethod);
    if (failed->allLevelData) KickStarter::levelStorage().allLevelData = std::move(*failed->allLevelData);
    if (isFaulty)
        GoOnFromAnother(failed->saveID, failed->parts);
    else
        FailLoading(failed->saveID);
}

/// If the autosave can't be loaded, loads the latest save that works instead.
void SaveSystem::GoOnFromAnother(int saveID, const SelectiveLoad& parts) {
    if (saveID != 0 || !SaveFileHandler().ReplaceAutosave()) return FailLoading(saveID);
    requestedLoad = SaveFile();  // the autosave
    startRoutine([](SaveSystem& self, SelectiveLoad parts) -> Engine::Routine {
        co_await Engine::nextFrame();                                     // the scene changer must finish first
        if (!std::exchange(self.requestedLoad, std::nullopt)) co_return;  // the game was restarted
        if (!self.LoadSelectively(parts, [] { return LoadGame(0); })) self.FailLoading(0);
    }(*this, parts));
}

void SaveSystem::FailLoading(int saveID) {
    EventManager::Call_OnLoad(FileAccessState::Fail, saveID);
}

bool SaveSystem::LoadSelectively(const SelectiveLoad& selectiveLoad, const std::function<bool()>& request) {
    requestedParts = selectiveLoad;
    const bool hasBegun = request();
    requestedParts.reset();
    return hasBegun;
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
    requestedLoad.reset();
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
    isLoadingSave = false;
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
    if (lists && (isLoaded || lists->IsToGoOn())) lists->GoOnAsSaved();
}

/// The open scene and, if `entered` brings one, the loaded game.
void SaveSystem::Restore(const std::optional<Load>& entered) {
    LevelStorage& levels = KickStarter::levelStorage();
    levels.arrivals.TakeAll();  // so that what is restored now counts
    PlayerData* record = GetPlayerData(CurrentPlayerID());
    const bool isLoaded = entered && entered->way != LoadingGame::JustSwitchingPlayer;
    if (isLoaded) {
        isLoadingSave = true;
        ReturnMainData(entered->parts);
        isLoadingSave = false;
    } else if (record && !entered) {
        record->MoveToOpenScene();
    } else if (record) {
        ReturnCameraData(*record, true);
        KickStarter::sceneChanger().LoadPlayerData(*record, true);
    }
    levels.ReturnCurrentLevelData();
    if (ActionListManager* lists = isLoaded ? nullptr : KickStarter::actionListManager()) lists->ForgetSaved();
    if (isLoaded && entered->parts.loadSceneObjects) levels.RemoveOtherHeldObjects();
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
        known.insert(Engine::numberOfText<int>(record.substr(0, record.find(':'))).value_or(0));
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
    if (!answers(saveFile, requestedImport)) return;
    auto imported = ExtractMainData(saveFileContents);
    if (!imported) {
        EventManager::Call_OnImport(FileAccessState::Fail);
        return;
    }
    EventManager::Call_OnImport(FileAccessState::Before);
    ReplacePlayers(PlayersOf(*imported));
    mainData = std::move(imported->mainData);
    KillActionLists();
    AssignVariables(mainData.runtimeVariablesData, false);
    EventManager::Call_OnImport(FileAccessState::After);
}

bool SaveSystem::DoImportCheck(const std::string& fileData, int boolID) {
    const auto read = ExtractMainData(fileData);
    if (!read) return false;
    for (const std::string_view variable : Engine::split(read->mainData.runtimeVariablesData.text(), '|')) {
        const auto fields = Engine::split(variable, ':');
        if (fields.size() > 1 && Engine::numberOfText<int>(fields[0]) == boolID)
            return Engine::numberOfText<int>(fields[1]) == 1;
    }
    return false;
}

std::optional<std::vector<GVar>> SaveSystem::ExtractSaveFileVariables(const SaveFile* saveFile) {
    if (!saveFile) return std::nullopt;
    const auto read = ExtractMainData(SaveFileHandler().Load(*saveFile, false));
    if (!read) {
        VekDebug::LogWarning("Cannot extract variable data from save file ID = " +
                             std::to_string(saveFile->saveID));
        return std::nullopt;
    }
    std::vector<GVar> copies;
    for (const GVar& variable : KickStarter::runtimeVariables().globalVars) {
        copies.push_back(variable.RuntimeCopy());
        copies.back().CreateRuntimeTranslations();
    }
    UnloadVariablesData(read->mainData.runtimeVariablesData, copies, false, VariableLocation::Global);
    return copies;
}

}
