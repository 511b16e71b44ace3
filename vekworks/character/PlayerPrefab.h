#pragma once
#include <string>
#include <vector>

#include "engine/core/Field.h"
#include "vekworks/core/Enumerations.h"

namespace Engine {
class Scene;
class Template;
}

namespace Vek {

class Player;
class PlayerData;

/// One of the characters that the player can switch between, and where it starts.
struct PlayerPrefab {
    FIELD(Engine::Ref<Engine::Template>, playerOb);
    FIELD(int, ID);
    FIELD(bool, isDefault);
    FIELD(int, startingSceneIndex);
    FIELD(ChooseSceneBy, chooseSceneBy, ChooseSceneBy::Number);
    FIELD(std::string, startingSceneName);
    FIELD(bool, useSceneDefaultPlayerStart, true);
    FIELD(int, startingPlayerStartID);

    PlayerPrefab() = default;
    /// Takes an ID that isn't in the array. The first one becomes the default.
    explicit PlayerPrefab(const std::vector<int>& idArray);

    Player* GetSceneInstance(bool spawnIfNotPresent = false) const;  // null if there is none
    // Create the character, unless it exists, and restore its saved state.
    void SpawnInScene(bool makeActivePlayer) const;
    void SpawnInScene(Engine::Scene& scene) const;
    void RemoveFromScene() const;

    /// Sets the saved record to the character's start position.
    void SetInitialPosition(PlayerData& playerData) const;
    // "" and -1 for the default character, who starts in the game's first scene.
    std::string StartingSceneName() const;
    int StartingSceneIndex() const;
    void setStartingSceneName(const std::string& name);
    void setStartingSceneIndex(int index);

private:
    bool IsDefault() const;
};

}
