/*
 * Keeps the records of the players in step with their characters. Saving copies the character and
 * the managers' current state into a record, and returning hands a record back to a character. For
 * characters in other scenes the record leads: a move changes the record first, then
 * UpdatePresenceInScene makes the open scenes agree with it. Nearly everything goes through
 * GetPlayerData, which creates a record on first use.
 */
#include "vekworks/save/PlayerRecords.h"

#include "engine/core/ClassOf.h"
#include "engine/scene/SceneReader.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/documents/RuntimeDocuments.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/objectives/RuntimeObjectives.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneChanger.h"

namespace Vek {

namespace {

LoadingGame loadingGame() {
    return KickStarter::saveSystem().loadingGame();
}

// Empty if players can't be switched, so the loops over all players then do nothing.
std::vector<int> allPlayers() {
    std::vector<int> ids;
    if (SettingsManager::CanSwitchPlayers())
        for (const PlayerPrefab& one : KickStarter::settingsManager().players) ids.push_back(one.ID);
    return ids;
}

/// The player's character in the open scenes, or null.
Player* instanceOf(int playerID) {
    const PlayerPrefab* character = KickStarter::settingsManager().GetPlayerPrefab(playerID);
    return character ? character->GetSceneInstance() : nullptr;
}

}

void PlayerRecords::SetInitialPlayerID() {
    setCurrentPlayerID(KickStarter::settingsManager().GetDefaultPlayerID());
}

// An existing record is returned as it is. A new one is filled from the character in the scene or,
// if there is none, from its prefab, so a player who has never appeared still has usable data.
PlayerData* PlayerRecords::GetPlayerData(int playerID) {
    for (PlayerData& one : players.records)
        if (one.playerID == playerID) return &one;
    SettingsManager& settings = KickStarter::settingsManager();
    const PlayerPrefab* character = settings.GetPlayerPrefab(playerID);
    // Only games with several players refuse an unknown ID. Otherwise a record is made even if no
    // prefab has this ID.
    if (SettingsManager::CanSwitchPlayers() && (playerID < 0 || !character)) return nullptr;

    Player* player = nullptr;
    if (!character)
        player = KickStarter::player() ? settings.GetDefaultPlayer(false) : nullptr;
    else if (!(player = character->GetSceneInstance()) && character->playerOb) {
        player = character->playerOb->object().get<Player>();
        if (player) player->displayLineID = player->lineID;  // as it does once it is created
    }

    PlayerData& made = players.records.emplace_back();
    made.playerID = playerID;  // must be set first, so that nested calls find the record
    if (player) player->SaveData(made);
    // SaveData has had the whole record to write to. The requested ID is set again, so that the
    // search at the top finds this record next time.
    made.playerID = playerID;
    // Comes after SaveData, so that the initial position takes precedence over the one the
    // character or prefab had.
    if (character) character->SetInitialPosition(made);
    return &made;
}

// Like other requests for a record, this can create one.
std::string PlayerRecords::GetPlayerSceneName(int playerID) {
    const PlayerData* record = GetPlayerData(playerID);
    return record ? record->currentSceneName.text() : "";
}

int PlayerRecords::GetPlayerSceneIndex(int playerID) {
    const PlayerData* record = GetPlayerData(playerID);
    return record ? record->currentScene : -1;
}

// ---- Saving characters to their records

void PlayerRecords::SaveCurrentPlayerData() {
    // During a mere switch of players the records stay as they are.
    if (loadingGame() == LoadingGame::JustSwitchingPlayer) return;
    // If the current ID has no record, the data goes into a temporary one that is discarded on
    // return. The save still runs, with its effects on the inventory.
    PlayerData unlisted, *record = GetPlayerData(CurrentPlayerID());
    SavePlayerData(record ? *record : unlisted, KickStarter::player());
}

// Meant for the active player: scene, items, documents, objectives and camera are taken from the
// running game, whichever record is passed. Only the last step depends on the given character.
void PlayerRecords::SavePlayerData(PlayerData& record, Player* player) {
    record.currentScene = SceneChanger::CurrentSceneIndex();
    record.currentSceneName = SceneChanger::CurrentSceneName();
    KickStarter::sceneChanger().SavePlayerData(record);
    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    // Must come before the items are read, so that recipes don't end up in the record. This
    // changes the live inventory, too.
    inventory.RemoveRecipes();
    record.inventoryData = inventory.PlayerInvCollection()->GetSaveData();
    KickStarter::runtimeDocuments().SavePlayerDocuments(record);
    KickStarter::runtimeObjectives().SavePlayerObjectives(record);
    if (MainCamera* camera = KickStarter::mainCamera()) camera->SaveData(record);
    if (player) {
        player->SaveData(record);
    } else {
        // Without a character the record takes the ID that stands for no player. It can then be
        // found under that ID, no longer under the one it was requested with.
        record.playerPortraitGraphic = "";
        record.playerID = KickStarter::settingsManager().GetEmptyPlayerID();
    }
}

// The active player is skipped, as it has its own way of being saved.
void PlayerRecords::SaveNonPlayerData(bool stopFollowCommands) {
    for (const int id : allPlayers()) {
        Player* player = instanceOf(id);
        if (!player || player == KickStarter::player()) continue;
        // Comes before SaveData, so that the record already shows that the character has stopped.
        // In an ordinary scene change, those who follow the active player across scenes go on. In
        // any other loading state, all of them stop.
        if (stopFollowCommands &&
            (loadingGame() != LoadingGame::No || !player->IsFollowingActivePlayerAcrossScenes()))
            player->StopFollowing();
        if (PlayerData* record = GetPlayerData(id)) player->SaveData(*record);
    }
}

// ---- Restoring characters from their records

void PlayerRecords::ReturnPlayerData(PlayerData& record, Player* player) {
    if (player) player->LoadData(record);
}

// Searches the records directly instead of asking GetPlayerData, so none is created here. A
// character without a record stays as it is.
void PlayerRecords::AssignPlayerData(Player* player) {
    if (!player) return;
    for (PlayerData& record : players.records)
        if (record.playerID == player->ID) return ReturnPlayerData(record, player);
}

void PlayerRecords::SpawnAllPlayers() {
    for (const int id : allPlayers())
        if (PlayerData* record = GetPlayerData(id)) record->UpdatePresenceInScene();
}

// The active player is left out before its record is requested, so this neither creates its record
// nor touches its character.
void PlayerRecords::SpawnAllInactivePlayers() {
    for (const int id : allPlayers())
        if (PlayerData* record = id == CurrentPlayerID() ? nullptr : GetPlayerData(id))
            record->UpdatePresenceInScene();
}

// Movement is stopped for each player with a record, the active one included, and before it is
// decided whether the character appears.
void PlayerRecords::SpawnFollowingPlayers() {
    for (const int id : allPlayers()) {
        PlayerData* record = GetPlayerData(id);
        if (!record) continue;
        record->StopPlayerMovementOnLoad();
        record->SpawnIfFollowingActive();
    }
}

// ---- Moving inactive characters

namespace {

/// True if this isn't an inactive character. Warns if it is the active one.
bool refusesMove(int playerID, int activePlayerID) {
    // Without switching there are no inactive players. That is refused without a warning.
    if (!SettingsManager::CanSwitchPlayers()) return true;
    if (playerID != activePlayerID) return false;
    const Player* player = KickStarter::player();
    VekDebug::LogWarning("Cannot update position of player " + std::to_string(playerID) + " because that Player (" +
                         (player ? player->object().name() : "") + ") is currently active!");
    return true;
}

}

void PlayerRecords::MoveInactivePlayerToCurrentScene(int playerID,
                                                     TeleportPlayerStartMethod teleportPlayerStartMethod,
                                                     PlayerStart* newPlayerStart) {
    if (refusesMove(playerID, CurrentPlayerID())) return;
    PlayerData* record = GetPlayerData(playerID);
    if (!record) return;
    // A stored path belongs to the previous position, so it is dropped before the new one is set.
    record->ClearPathData();
    record->UpdatePosition(teleportPlayerStartMethod, newPlayerStart);
    record->UpdatePresenceInScene();
}

// Brings the record up to date while the character still exists, because updating its presence
// afterwards can remove it. The path is cleared after saving, as SaveData could otherwise write it
// back.
void PlayerRecords::OnMoveInactivePlayer(int playerID) {
    if (refusesMove(playerID, CurrentPlayerID())) return;
    PlayerData* record = GetPlayerData(playerID);
    if (!record) return;
    if (Player* player = instanceOf(playerID)) player->SaveData(*record);
    record->ClearPathData();
}

// The steps are the same for a scene index and a scene name, and UpdatePosition has a form for
// either. The position must be set before the presence is updated, because the record decides
// whether the character belongs in an open scene.
template <class Scene>
void PlayerRecords::MovePlayer(int playerID, const Scene& scene, TeleportPlayerStartMethod method,
                               int playerStartID) {
    OnMoveInactivePlayer(playerID);
    PlayerData* record = GetPlayerData(playerID);
    if (!record) return;
    record->UpdatePosition(scene, method, playerStartID);
    record->UpdatePresenceInScene();
}

void PlayerRecords::MoveInactivePlayer(int playerID, int newSceneIndex,
                                       TeleportPlayerStartMethod teleportPlayerStartMethod,
                                       int newPlayerStartConstantID) {
    MovePlayer(playerID, newSceneIndex, teleportPlayerStartMethod, newPlayerStartConstantID);
}

void PlayerRecords::MoveInactivePlayer(int playerID, const std::string& newSceneName,
                                       TeleportPlayerStartMethod teleportPlayerStartMethod,
                                       int newPlayerStartConstantID) {
    MovePlayer(playerID, newSceneName, teleportPlayerStartMethod, newPlayerStartConstantID);
}

// ---- Inventory and objectives

/// If they share their items, the records don't count.
std::shared_ptr<InvCollection> PlayerRecords::GetItemsFromPlayer(int playerID) {
    // This is the live collection itself, so changes to it take effect at once.
    if (playerID == CurrentPlayerID() || KickStarter::settingsManager().shareInventory)
        return KickStarter::runtimeInventory().PlayerInvCollection()->shared_from_this();
    const PlayerData* record = GetPlayerData(playerID);
    // Here the collection is built anew from the record. Changes to it are lost unless they are
    // passed to AssignItemsToPlayer. An unknown player has an empty collection.
    return record ? InvCollection::LoadData(record->inventoryData) : std::make_shared<InvCollection>();
}

// Replaces all items in the record instead of adding to them. An ID without a record is ignored.
void PlayerRecords::AssignItemsToPlayer(const InvCollection& invCollection, int playerID) {
    if (PlayerData* record = GetPlayerData(playerID)) record->inventoryData = invCollection.GetSaveData();
}

// The text is stored unchecked and replaces the previous objectives. It should have the form that
// SavePlayerObjectives writes to a record.
void PlayerRecords::AssignObjectivesToPlayer(const std::string& dataString, int playerID) {
    if (PlayerData* record = GetPlayerData(playerID)) record->playerObjectivesData = dataString;
}

}
