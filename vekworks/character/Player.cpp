#include "vekworks/character/Player.h"

#include "engine/scene/SceneReader.h"
#include "vekworks/character/PlayerPrefab.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneInfo.h"

namespace Vek {

Player* Player::SpawnFromPrefab(int spawnID) {
    Engine::SceneObject& made = Engine::SceneObject::copy(object());
    Player* player = made.get<Player>();
    player->ID = spawnID;
    VekDebug::Log("Spawned instance of Player '" + player->GetName(0) +
                      (spawnID >= 0 ? "' into scene " + made.scene().name() + "." : "'."),
                  player);
    if (EventManager* events = KickStarter::eventManager()) events->Call_OnPlayerSpawn(player);
    return player;
}

void Player::RemoveFromScene() {
    if (EventManager* events = KickStarter::eventManager()) events->Call_OnPlayerRemove(this);
    Engine::destroy(&object());
}

Player* PlayerPrefab::GetSceneInstance(bool spawnIfNotPresent) const {
    for (Player* player : Engine::Scenes::findAll<Player>())
        if (player->ID == ID) return player;
    Player* original = playerOb && spawnIfNotPresent ? playerOb->object().get<Player>() : nullptr;
    return original ? original->SpawnFromPrefab(ID) : nullptr;
}

void PlayerPrefab::SpawnInScene(bool makeActivePlayer) const {
    Player* player = playerOb ? GetSceneInstance(true) : nullptr;
    if (!player) return;
    if (makeActivePlayer) KickStarter::setPlayer(player);
    if (PlayerData* record = KickStarter::saveSystem()->GetPlayerData(ID)) player->LoadData(*record);
}

void PlayerPrefab::SpawnInScene(Engine::Scene& scene) const {
    Player* player = playerOb ? GetSceneInstance(true) : nullptr;
    if (!player) return;
    Engine::Scenes::move(player->object(), scene);
    if (PlayerData* record = KickStarter::saveSystem()->GetPlayerData(ID)) player->LoadData(*record);
}

void PlayerPrefab::RemoveFromScene() const {
    if (Player* player = GetSceneInstance()) player->RemoveFromScene();
}

void PlayerPrefab::SetInitialPosition(PlayerData& playerData) const {
    const bool isGiven = !useSceneDefaultPlayerStart;
    const auto method = isGiven ? TeleportPlayerStartMethod::EnteredHere : TeleportPlayerStartMethod::SceneDefault;
    if (SceneInfo::IsReferredToByName())
        playerData.UpdatePosition(isDefault ? "" : startingSceneName, method, startingPlayerStartID);
    else
        playerData.UpdatePosition(isDefault ? -1 : startingSceneIndex, method, startingPlayerStartID);
}

// ---- Saves

PlayerData& Player::SaveData(PlayerData& playerData) {
    const Engine::Vector3 place = transform().position(), forward = TransformForward();
    playerData.playerID = ID;
    playerData.playerLocX = place.x;
    playerData.playerLocY = place.y;
    playerData.playerLocZ = place.z;
    playerData.playerRotY = glm::degrees(std::atan2(forward.x, forward.z));
    return playerData;
}

void Player::LoadData(PlayerData& playerData) {
    playerData.UpdateFromTempPosition(this);
    Teleport(playerData.PlayerPosition());
    SetLookDirection(playerData.PlayerRotation() * Engine::Vector3(0, 0, 1), true);
}

}
