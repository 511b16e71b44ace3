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

/// One of the characters that a game with several players can switch between, and where it starts.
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
    /// With a number that is not among those; the first of all is the default one.
    explicit PlayerPrefab(const std::vector<int>& idArray);

    Player* GetSceneInstance(bool spawnIfNotPresent = false) const;
    void SpawnInScene(bool makeActivePlayer) const;
    void SpawnInScene(Engine::Scene& scene) const;
    void RemoveFromScene() const;

    /// Puts the record to where the character starts.
    void SetInitialPosition(PlayerData& playerData) const;
    // "" and -1 for the default character, who starts wherever the game does.
    std::string StartingSceneName() const;
    int StartingSceneIndex() const;
    void setStartingSceneName(const std::string& name);
    void setStartingSceneIndex(int index);

private:
    bool IsDefault() const;
};

}
