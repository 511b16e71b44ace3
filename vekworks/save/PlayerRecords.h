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

/// The saved data of each player. It also changes during the game, because it is the only record of a character in
/// another scene. A record is created when first requested, and kept until a game is loaded or restarted.
class PlayerRecords {
public:
    int CurrentPlayerID() const { return players.currentPlayerID; }
    void setCurrentPlayerID(int playerID) { players.currentPlayerID = playerID; }
    void SetInitialPlayerID();
    PlayerData* GetPlayerData(int playerID);       // null if the settings have no such player
    std::string GetPlayerSceneName(int playerID);  // "" if unknown
    int GetPlayerSceneIndex(int playerID);         // -1 if unknown

    // Saving and returning: from the character in the scene to its record, and back.
    void SaveCurrentPlayerData();
    void SavePlayerData(PlayerData& record, Player* player);
    void SaveNonPlayerData(bool stopFollowCommands);  // of the other players in the scene
    void ReturnPlayerData(PlayerData& record, Player* player);
    void AssignPlayerData(Player* player);  // returns the record with its ID

    /// Creates the characters whose records place them in an open scene, and removes the others.
    void SpawnAllPlayers();
    void SpawnAllInactivePlayers();
    /// Brings those who follow the active player across scenes, and stops the movements of all.
    void SpawnFollowingPlayers();
    // For the active player, the first of these only logs a warning. The others also move it.
    void MoveInactivePlayerToCurrentScene(int playerID, TeleportPlayerStartMethod teleportPlayerStartMethod,
                                          PlayerStart* newPlayerStart = nullptr);
    void MoveInactivePlayer(int playerID, int newSceneIndex, TeleportPlayerStartMethod teleportPlayerStartMethod,
                            int newPlayerStartConstantID = 0);
    void MoveInactivePlayer(int playerID, const std::string& newSceneName,
                            TeleportPlayerStartMethod teleportPlayerStartMethod, int newPlayerStartConstantID = 0);
    void OnMoveInactivePlayer(int playerID);  // called before moving to a scene by index or name

    /// The active player's items, or a copy of another player's.
    std::shared_ptr<InvCollection> GetItemsFromPlayer(int playerID);
    // These two only change the record, which the active player overwrites when saving.
    void AssignItemsToPlayer(const InvCollection& invCollection, int playerID);
    void AssignObjectivesToPlayer(const std::string& dataString, int playerID);

protected:
    ~PlayerRecords() = default;

    struct Players {
        int currentPlayerID = 0;
        std::deque<PlayerData> records;  // a deque, because references must stay valid when players are added
    };
    const Players& AllPlayers() const { return players; }
    /// Returns the previous ones.
    Players ReplacePlayers(Players next) { return std::exchange(players, std::move(next)); }

private:
    template <class Scene>
    void MovePlayer(int playerID, const Scene& scene, TeleportPlayerStartMethod method, int playerStartID);

    Players players;
};

}
