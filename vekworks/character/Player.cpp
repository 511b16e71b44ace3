#include "vekworks/character/Player.h"

#include "engine/scene/SceneReader.h"
#include "vekworks/character/PlayerPrefab.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"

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
    if (player && makeActivePlayer) KickStarter::setPlayer(player);
}

}
