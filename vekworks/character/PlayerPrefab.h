#pragma once
#include <string>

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

    Player* GetSceneInstance(bool spawnIfNotPresent = false) const;
    void SpawnInScene(bool makeActivePlayer) const;
    void SpawnInScene(Engine::Scene& scene) const;
    void RemoveFromScene() const;
    /// Puts the record to where the character starts.
    void SetInitialPosition(PlayerData& playerData) const;
};

}
