/*
 * Brings playable characters into and out of the open scenes and decides where each one starts.
 * Characters are matched to their instances by ID, so spawning reuses an instance that exists and
 * otherwise creates one from the template. Either way the saved record, if there is one, is then
 * loaded onto it. A start position isn't applied to the character here but written into its
 * record, where it waits for the next load.
 */
#include "vekworks/character/PlayerPrefab.h"

#include <algorithm>

#include "engine/scene/SceneReader.h"
#include "engine/scene/Scenes.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/Ids.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneChanger.h"

namespace Vek {

PlayerPrefab::PlayerPrefab(const std::vector<int>& idArray) : ID(newID(idArray)), isDefault(idArray.empty()) {}

Player* PlayerPrefab::GetSceneInstance(bool spawnIfNotPresent) const {
    for (Player* player : Engine::Scenes::findAll<Player>())
        if (player->ID == ID) return player;
    // The template's own Player component does the spawning. The result stays null if there is no
    // template or it carries no Player.
    Player* original = playerOb && spawnIfNotPresent ? playerOb->object().get<Player>() : nullptr;
    return original ? original->SpawnFromPrefab(ID) : nullptr;
}

namespace {

void restore(Player& player) {
    if (PlayerData* record = KickStarter::saveSystem().GetPlayerData(player.ID)) player.LoadData(*record);
}

}

void PlayerPrefab::SpawnInScene(bool makeActivePlayer) const {
    if (!makeActivePlayer) return SpawnInScene(SceneChanger::CurrentScene());
    Player* player = playerOb ? GetSceneInstance(true) : nullptr;
    if (!player) return;
    // Control is handed over before the record is loaded, so the state goes to a character that is
    // already the active one.
    KickStarter::setPlayer(player);
    restore(*player);
}

void PlayerPrefab::SpawnInScene(Engine::Scene& scene) const {
    Player* player = playerOb ? GetSceneInstance(true) : nullptr;
    if (!player) return;
    // An instance that already exists is moved too, whichever scene it was in. The saved position
    // is applied after the move.
    Engine::Scenes::move(player->object(), scene);
    restore(*player);
}

void PlayerPrefab::RemoveFromScene() const {
    if (Player* player = GetSceneInstance()) player->RemoveFromScene();
}

// ---- Start position

/// The PlayerStart is only looked up when the character appears, because the previous game's scene may still be
/// open now.
void PlayerPrefab::SetInitialPosition(PlayerData& playerData) const {
    if (SceneInfo::IsReferredToByName())
        playerData.UpdateCurrentAndShiftPrevious(StartingSceneName());
    else
        playerData.UpdateCurrentAndShiftPrevious(StartingSceneIndex());
    playerData.tempTeleportPlayerStartMethod = useSceneDefaultPlayerStart ? TeleportPlayerStartMethod::SceneDefault
                                                                          : TeleportPlayerStartMethod::EnteredHere;
    playerData.tempPlayerStart = useSceneDefaultPlayerStart ? -1 : startingPlayerStartID;
}

bool PlayerPrefab::IsDefault() const {
    // The settings decide this, not the isDefault field.
    return KickStarter::settingsManager().GetDefaultPlayerID() == ID;
}

std::string PlayerPrefab::StartingSceneName() const {
    if (IsDefault()) return "";
    // If the scene was chosen by number, its name is looked up: index 3 gives the name of scene 3.
    // StartingSceneIndex does the reverse.
    return chooseSceneBy == ChooseSceneBy::Name ? startingSceneName : Engine::Scenes::nameOf(startingSceneIndex);
}

int PlayerPrefab::StartingSceneIndex() const {
    if (IsDefault()) return -1;
    return chooseSceneBy == ChooseSceneBy::Number ? startingSceneIndex : Engine::Scenes::indexOf(startingSceneName);
}

void PlayerPrefab::setStartingSceneName(const std::string& name) {
    startingSceneName = name;
    // Without this switch a scene number chosen earlier would still win.
    chooseSceneBy = ChooseSceneBy::Name;
}

void PlayerPrefab::setStartingSceneIndex(int index) {
    startingSceneIndex = index;
    chooseSceneBy = ChooseSceneBy::Number;
}

}
