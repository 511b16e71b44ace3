#pragma once
#include <utility>
#include <vector>

#include "engine/frame/Routine.h"
#include "engine/scene/Component.h"
#include "vekworks/save/records/SingleLevelData.h"

namespace Engine {
class Scene;
}

namespace Vek {

class LocalVariables;
class MainData;
class Player;
class PlayerData;
class Remember;
class RememberTransform;
class SceneSettings;
class SubScene;

/// Keeps the state of every scene that was left, and gives it back when the scene is entered again. Saves hold all
/// of it.
class LevelStorage : public Engine::Component {
public:
    COMPONENT(LevelStorage)

    std::vector<SingleLevelData> allLevelData;  // at most one a scene

    void OnInitPersistentEngine() { ClearAllLevelData(); }
    void ClearAllLevelData() { allLevelData.clear(); }
    void ClearLevelData(int sceneIndex);
    void ClearLevelData(const std::string& sceneName);
    void ClearCurrentLevelData();
    void RemoveDataFromCurrentLevelData(int constantID);
    /// None for a scene that was never left.
    SingleLevelData* GetLevelData();
    SingleLevelData* GetLevelData(const std::string& sceneName);
    SingleLevelData* GetLevelData(int sceneNumber);

    void StoreAllOpenLevelData();
    void StoreCurrentLevelData();
    void StoreSubSceneData(SubScene* subScene);
    void ReturnCurrentLevelData();
    void ReturnSubSceneData(SubScene* subScene);

    // ---- What the player holds comes along from scene to scene. Only saves keep it, with the scene that is open.

    void StoreHeldObjects();
    /// After a game was loaded: what else is held was picked up later.
    void RemoveOtherHeldObjects();

    // ---- What lasts from scene to scene is kept with the game, what a player has on him with the player.

    MainData& SavePersistentData(MainData& mainData);
    void LoadPersistentData(const MainData& mainData);
    PlayerData& SavePlayerData(Player* player, PlayerData& playerData);
    void LoadPlayerData(Player* player, const PlayerData& playerData);

    /// A constant id from there on that nothing has, here or in a scene that was left.
    static int UnusedID(int from);

private:
    using Objects = std::vector<RememberTransform*>;

    /// One that is open.
    struct Place {
        Engine::Scene& scene;
        SubScene* subScene;  // none for the main scene
        SceneSettings* settings;
        LocalVariables* variables;
    };
    static Place MainScene();
    static Place PlaceOf(SubScene& subScene);
    SingleLevelData* Find(const std::string& sceneName, int sceneNumber);

    void SaveSceneData(const Place& place);
    void LoadSceneData(SingleLevelData data, const Place& place);
    static void UnloadSettings(const SingleLevelData& data, SceneSettings& settings);
    void UnloadTransformData(const SingleLevelData& data, const Place& place);
    static RememberTransform* Bring(const TransformData& record, Engine::Scene& scene);
    Engine::Routine UnloadTransformDataByAddress(SingleLevelData data, int sceneHandle);

    std::vector<std::pair<int, Engine::RoutineHandle>> arriving;  // things on their way into a scene, by its handle
};

}
