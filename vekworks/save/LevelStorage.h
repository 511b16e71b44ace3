#pragma once
#include "engine/scene/Component.h"

namespace Vek {

class SubScene;

/// Keeps the state of every scene that was left.
class LevelStorage : public Engine::Component {
public:
    COMPONENT(LevelStorage)

    void OnInitPersistentEngine() { ClearAllLevelData(); }
    void ClearAllLevelData() {}
    void ClearCurrentLevelData() {}
    void StoreAllOpenLevelData() {}
    void StoreCurrentLevelData() {}
    void StoreSubSceneData(SubScene* /*subScene*/) {}
    void ReturnCurrentLevelData() {}
    void ReturnSubSceneData(SubScene* /*subScene*/) {}
};

}
