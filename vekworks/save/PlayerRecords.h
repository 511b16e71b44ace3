#pragma once
#include <deque>
#include <memory>
#include <string>
#include <utility>

#include "vekworks/core/Enumerations.h"
#include "vekworks/save/records/PlayerData.h"

namespace Vek {

class InvCollection;
class Player;
class PlayerStart;

/// What is known of each player. They are written into while the game runs: where a character is that nobody sees
/// stands here alone. Each has a record from the first time it is asked for, until a game is loaded or restarted.
class PlayerRecords {
public:
    int CurrentPlayerID() const { return players.currentPlayerID; }
    void setCurrentPlayerID(int playerID) { players.currentPlayerID = playerID; }
    void SetInitialPlayerID();
    PlayerData* GetPlayerData(int playerID);
    std::string GetPlayerSceneName(int playerID);  // "" for none
    int GetPlayerSceneIndex(int playerID);         // -1 for none

    void SaveCurrentPlayerData();
    void SavePlayerData(PlayerData& record, Player* player);
    void SaveNonPlayerData(bool stopFollowCommands);
    void ReturnPlayerData(PlayerData& record, Player* player);
    void AssignPlayerData(Player* player);

    void SpawnAllPlayers();
    void SpawnAllInactivePlayers();
    void SpawnFollowingPlayers();
    void MoveInactivePlayerToCurrentScene(int playerID, TeleportPlayerStartMethod teleportPlayerStartMethod,
                                          PlayerStart* newPlayerStart = nullptr);
    void MoveInactivePlayer(int playerID, int newSceneIndex, TeleportPlayerStartMethod teleportPlayerStartMethod,
                            int newPlayerStartConstantID = 0);
    void MoveInactivePlayer(int playerID, const std::string& newSceneName,
                            TeleportPlayerStartMethod teleportPlayerStartMethod, int newPlayerStartConstantID = 0);
    void OnMoveInactivePlayer(int playerID);

    /// What the active player carries, or a copy of what another one does.
    std::shared_ptr<InvCollection> GetItemsFromPlayer(int playerID);
    void AssignItemsToPlayer(const InvCollection& invCollection, int playerID);
    void AssignObjectivesToPlayer(const std::string& dataString, int playerID);

protected:
    ~PlayerRecords() = default;

    struct Players {
        int currentPlayerID = 0;
        std::deque<PlayerData> records;  // each keeps its place while others join
    };
    const Players& AllPlayers() const { return players; }
    /// Gives those that there were.
    Players ReplacePlayers(Players next) { return std::exchange(players, std::move(next)); }

private:
    template <class Scene>
    void MovePlayer(int playerID, const Scene& scene, TeleportPlayerStartMethod method, int playerStartID);

    Players players;
};

}
