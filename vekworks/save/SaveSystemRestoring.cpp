// What happens when a scene has opened: it becomes as the player left it, or as it is in the game that is being loaded.
#include <set>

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
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/objectives/RuntimeObjectives.h"
#include "vekworks/save/Autosave.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/files/LocalAutosave.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/sound/Soundtrack.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/variables/RuntimeVariables.h"

namespace Vek {

void SaveSystem::InitAfterLoad() {
    // A loading scene lies between two others. `load` stays untouched here, so the scene that
    // follows still finds it.
    if (KickStarter::settingsManager().IsInLoadingScene()) return;
    EventManager::Call_OnInitialiseScene();
    Autosave::OnScene();

    // From here on no loading is pending, while `entered` still tells how the scene was reached:
    // empty for an ordinary change, otherwise by a loaded game or a switch of player.
    const std::optional<Load> entered = std::exchange(load, std::nullopt);
    const bool isLoaded = entered && entered->IsGame();
    // If it fails, games must still be saved and loaded afterwards.
    Engine::LifeCycle::tell(*this, [&] { Restore(entered); });
    KickStarter::sceneChanger().OnRestored();
    if (isLoaded) {  // before its lists, which may save
        Autosave::OnLoad();
        LocalAutosave::begin(entered->file.saveID);
    }

    SceneSettings* scene = KickStarter::sceneSettings();
    // An ordinary change starts the scene, while a loaded game or another player comes back to it.
    // The inventory boxes are reset here only for the switch, as a loaded game has restored its
    // menus already.
    if (!entered) {
        if (scene) scene->OnStart();
    } else {
        if (PlayerInput* input = KickStarter::playerInput()) input->OnLoad();
        if (scene) scene->OnLoad();
        if (!isLoaded) PlayerMenus::ResetInventoryBoxes();
    }
    if (isLoaded) EventManager::Call_OnLoad(FileAccessState::After, -1);
    EventManager::Call_OnAfterChangeScene(entered ? entered->way : LoadingGame::No);
    ActionListManager* lists = KickStarter::actionListManager();
    // Comes last, so that the lists go on in a scene that is fully restored and whose events have
    // been called. Without a loaded game they go on only if something was left to be resumed.
    if (lists && (isLoaded || lists->resumption.IsToGoOn())) lists->resumption.GoOn();
}

/// The open scene and, if it was entered by one, the loaded game or the other player.
void SaveSystem::Restore(const std::optional<Load>& entered) {
    LevelStorage& levels = KickStarter::levelStorage();
    levels.arrivals.TakeAll();  // so that what is restored now counts
    // After loading, this is already the saved record, because ReplaceGame exchanged the players
    // before the scene opened.
    PlayerData* record = GetPlayerData(CurrentPlayerID());
    const bool isLoaded = entered && entered->IsGame();
    if (isLoaded) {
        isLoadingSave = true;
        // Wrapped on its own, so that a failure in here neither leaves isLoadingSave set nor skips
        // the level data below.
        Engine::LifeCycle::tell(*this, [&] { ReturnMainData(entered->parts); });
        isLoadingSave = false;
        if (entered->parts.loadSceneObjects) levels.RemoveOtherHeldObjects();
    } else if (record && !entered) {
        // The player walked into this scene, so the record follows the scene. In the next case it
        // is the other way round: the record says how the scene and its camera must be.
        record->MoveToOpenScene();
    } else if (record) {
        ReturnCameraData(*record, true);
        KickStarter::sceneChanger().LoadPlayerData(*record, true);
    }
    // Needed in all three cases, and after the main data, so that the rooms are restored on top of
    // the loaded state.
    levels.ReturnCurrentLevelData();
    // The null pointer skips this for a loaded game, whose saved lists InitAfterLoad still has to
    // resume. In the other cases saved lists are out of date.
    if (ActionListManager* lists = isLoaded ? nullptr : KickStarter::actionListManager())
        lists->resumption.ForgetSaved();
}

void SaveSystem::BringBack(Soundtrack& track) const {
    // A track that hasn't changed since it was loaded isn't loaded a second time.
    if (track.HasChangedSinceLoading()) track.LoadMainData(mainData);
}

void SaveSystem::ReturnCameraData(const PlayerData& record, bool snapCamera) {
    if (MainCamera* camera = KickStarter::mainCamera()) camera->LoadData(record, snapCamera);
}

namespace {

/// An older version of the game saved none of the variables that came later. They are as in a new game.
void resetVariablesMissingIn(std::string_view saved) {
    std::set<int> known;
    // Takes the number before the first ':' of each record, so "3:1|7:0" gives 3 and 7. A variable
    // 9 that the game has gained since then would otherwise keep its value from the game played
    // before loading.
    for (const std::string_view record : Engine::split(saved, '|'))
        if (const auto id = Engine::numberOfText<int>(record.substr(0, record.find(':')))) known.insert(*id);
    for (const GVar& authored : KickStarter::variablesManager().vars) {
        // Variables linked to the options or to a script have their values outside the save, so a
        // missing record says nothing about them.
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
    // Without either of these nothing is restored, not even the parts that don't use them. Both
    // warnings come first, so that the log names everything that is missing.
    if (!input || !hasSettings) return;

    PlayerData* record = GetPlayerData(CurrentPlayerID());
    if (parts.loadPlayer) {
        // Must come before the next line, which asks for the player that this may have spawned.
        SpawnAllPlayers();
        if (record) ReturnPlayerData(*record, KickStarter::player());
    }
    if (parts.loadSceneObjects && record) ReturnCameraData(*record, true);
    KickStarter::stateHandler().LoadMainData(mainData);
    // Clears what the assets kept from the replaced game before the saved lists are started from
    // them.
    ActionListAsset::ResetAll();
    KickStarter::actionListAssetManager().LoadData(mainData.activeAssetLists);
    ActiveInput::LoadSaveData(mainData.activeInputsData);
    if (parts.loadScene && record) scenes.LoadPlayerData(*record, parts.loadSubScenes);
    // Done even if the inventory isn't loaded.
    KickStarter::runtimeInventory().RemoveRecipes();
    if (parts.loadInventory) ReturnInventory(record);
    input->LoadMainData(mainData);
    if (parts.loadVariables) {
        // A save with no variable data at all is left out, because every variable would count as
        // missing and be reset.
        if (!mainData.runtimeVariablesData.isMissing()) resetVariablesMissingIn(mainData.runtimeVariablesData);
        AssignVariables(mainData.runtimeVariablesData, false);
        RuntimeVariables& variables = KickStarter::runtimeVariables();
        // Cleared first, or tokens of the replaced game that the save doesn't mention would
        // remain.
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
    // Without a record the items, documents and objectives stay as they are, and only the general
    // inventory data is loaded.
    if (record) {
        inventory.AssignPlayerInventory(InvCollection::LoadData(record->inventoryData));
        RuntimeDocuments& documents = KickStarter::runtimeDocuments();
        // A negative ID means that no document was open, so one left open by the replaced game is
        // closed.
        if (record->activeDocumentID < 0) documents.CloseDocument();
        documents.AssignPlayerDocuments(*record);
        KickStarter::runtimeObjectives().AssignPlayerObjectives(*record);
    }
    inventory.LoadMainData(mainData);
}

}
