#pragma once
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/frame/Event.h"
#include "engine/scene/Component.h"
#include "vekworks/save/Arrivals.h"
#include "vekworks/save/records/SingleLevelData.h"
#include "vekworks/scene/SceneInfo.h"

namespace Engine {
class Scene;
class Template;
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

/// Stores the state of each scene when the player leaves it or the game is saved, and restores it when they return.
/// All of this is included in saves.
class LevelStorage : public Engine::Component {
public:
    COMPONENT(LevelStorage)

    std::vector<SingleLevelData> allLevelData;  // at most one per scene
    Arrivals arrivals;                          // of what was restored; whatever is stored has arrived by then
    /// Before the main scene is stored: what counts as done, but could be missed, is taken back.
    Engine::Event<> onStore;

    void OnInitPersistentEngine() { ClearAllLevelData(); }
    void ClearAllLevelData();
    void ClearLevelData(int sceneIndex);
    void ClearLevelData(const std::string& sceneName);
    void ClearCurrentLevelData();
    void RemoveDataFromCurrentLevelData(int constantID);
    /// What was last stored for a scene, or null. Becomes invalid when another scene is stored or cleared.
    SingleLevelData* GetLevelData();
    SingleLevelData* GetLevelData(const std::string& sceneName);
    SingleLevelData* GetLevelData(int sceneNumber);

    void StoreAllOpenLevelData();  // the main scene and the additional ones
    void StoreCurrentLevelData();
    void StoreSubSceneData(SubScene* subScene);
    void ReturnCurrentLevelData();  // applies what was last stored
    void ReturnSubSceneData(SubScene* subScene);

    // ---- Held objects stay with the player when the scene changes. They are only stored with the current scene if the game
    // is saved, or if the player stays there while another one is played.

    void StoreHeldObjects();
    /// Called before a loaded scene is restored: removes held objects that the save doesn't include, because they were
    /// picked up later, and those that the scene has brought back as it opened.
    void RemoveOtherHeldObjects();

    // ---- Persistent objects are saved with the game, a player's own objects with the player.

    MainData& SavePersistentData(MainData& mainData);
    void LoadPersistentData(const MainData& mainData);
    PlayerData& SavePlayerData(Player* player, PlayerData& playerData);
    void LoadPlayerData(Player* player, const PlayerData& playerData);

    /// The first constant ID, starting at `from`, that isn't used in the open or stored scenes.
    static int UnusedID(int from);

    void onFrame() override { arrivals.Take(); }

private:
    using Objects = std::vector<RememberTransform*>;
    using Room = std::shared_ptr<const SingleLevelData>;  // a copy, because restoring it can store scenes

    /// An open scene.
    struct Place {
        Engine::Scene& scene;
        SubScene* subScene;  // null for the main scene
        SceneSettings* settings;
        LocalVariables* variables;
    };
    static Place MainScene();
    static Place PlaceOf(SubScene& subScene);
    SingleLevelData* Find(const SceneId& scene);

    static Objects ObjectsIn(const Engine::Scene& scene);
    static Objects HeldBy(const Player& player);
    static Objects HeldObjects();
    static void Tell(const std::vector<Remember*>& components, const std::vector<ScriptData>& records,
                     bool toActiveOnly);

    void SaveSceneData(const Place& place);
    void LoadSceneData(const Room& room, const Place& place);
    static void UnloadSettings(const SingleLevelData& data, SceneSettings& settings);

    // Objects (LevelStorageObjects.cpp)
    static std::unordered_map<int, RememberTransform*> ByNumber(const Engine::Scene& scene);
    void UnloadTransformData(const Room& room, Engine::Scene& scene);
    RememberTransform* Bring(const TransformData& record, const Room& room, Engine::Scene& scene);
    void UnloadTransformDataByAddress(const Engine::Template* original, const TransformData& record,
                                      const SingleLevelData& room, Engine::Scene& scene);
};

}
