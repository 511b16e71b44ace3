#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/save/SingleLevelData.h"

namespace Vek {

class MainData;
class Player;
class PlayerData;
class SubScene;

/// Keeps the state of every scene that was left.
class LevelStorage : public Engine::Component {
public:
    COMPONENT(LevelStorage)

    std::vector<SingleLevelData> allLevelData;

    void OnInitPersistentEngine() { ClearAllLevelData(); }
    void ClearAllLevelData() { allLevelData.clear(); }
    void ClearCurrentLevelData() {}
    void StoreAllOpenLevelData() {}
    void StoreCurrentLevelData() {}
    void StoreSubSceneData(SubScene* /*subScene*/) {}
    void ReturnCurrentLevelData() {}
    void ReturnSubSceneData(SubScene* /*subScene*/) {}

    MainData& SavePersistentData(MainData& mainData) { return mainData; }
    void LoadPersistentData(const MainData& /*mainData*/) {}
    PlayerData& SavePlayerData(Player* /*player*/, PlayerData& playerData) { return playerData; }
    void LoadPlayerData(Player* /*player*/, const PlayerData& /*playerData*/) {}
};

}
