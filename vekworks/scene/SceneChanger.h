#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/frame/Routine.h"
#include "engine/scene/Scenes.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/scene/SceneInfo.h"

namespace Engine {
class Texture;
}

namespace Vek {

class MainData;
class Marker;
class PlayerData;
class SubScene;

/// Changes scenes, at once or while the present one stays in view, and opens others beside the main one. A scene
/// can be named by its number in the build table or by its file name.
class SceneChanger : public Engine::Component {
public:
    COMPONENT(SceneChanger)

    /// What is to happen before a scene is loaded beside the running one. It gets a label that says who asks.
    inline static std::function<Engine::Routine(std::string label)> CleanMemory;

    static Engine::Scene& CurrentScene();
    static const std::string& CurrentSceneName();
    static int CurrentSceneIndex();

    /// None, with a warning, for a number that is not in the build table.
    const SceneInfo* GetSceneInfo(int sceneIndex) const;
    SceneInfo GetSceneInfo(const std::string& sceneName, bool requireInBuildSettings = false) const;
    /// 0 for an unknown name too.
    int NameToIndex(const std::string& sceneName) const;
    std::string IndexToName(int sceneIndex) const;

    // ---- Changing the main scene

    /// False if nothing changes: for the present scene, unless it is to be reloaded, or while another one loads.
    /// `saveRoomData` keeps what happened in this one; `doOverlay` its last picture, until the next one fades in.
    bool ChangeScene(int nextSceneIndex, bool saveRoomData, bool forceReload = false, bool doOverlay = false);
    bool ChangeScene(const std::string& nextSceneName, bool saveRoomData, bool forceReload = false,
                     bool doOverlay = false);
    void ResetCurrentScene();
    void PrepareSceneForExit() { PrepareSceneForExit(false, true, false); }
    virtual void PrepareSceneForExit(bool isInstant, bool saveRoomData, bool doOverlay);
    bool IsLoading() const { return isLoading; }
    float GetLoadingProgress() const;
    /// Lets a loaded scene open that waits for it (OnAwaitSceneActivation).
    void ActivateLoadedScene() { completeSceneActivation = true; }
    /// Gives up a change that is under way, and stays here.
    void StopLoading();

    void PreloadScene(int nextSceneIndex);
    void PreloadScene(const std::string& nextSceneName);

    // ---- What goes along into the next scene

    /// The player will stand to the next scene's start as it stands to this marker now.
    void SetRelativePosition(const Marker* marker);
    virtual Engine::Vector3 GetStartPosition(Engine::Vector3 playerStartPosition);
    void SetTransitionTexture(std::shared_ptr<Engine::Texture> texture) {
        textureOnTransition = std::move(texture);
    }
    std::shared_ptr<Engine::Texture> GetAndResetTransitionTexture() { return std::move(textureOnTransition); }

    int PreviousSceneIndex() const { return previousGlobalSceneIndex; }
    const std::string& PreviousSceneName() const { return previousGlobalSceneName; }
    /// A new game comes from nowhere.
    void ForgetPreviousScene();
    /// That of the game, or of the present player alone.
    int GetPreviousSceneIndex(bool forPlayer) const;
    std::string GetPreviousSceneName(bool forPlayer) const;

    // ---- Scenes beside the main one

    bool AddSubScene(int sceneIndex);
    bool AddSubScene(const std::string& sceneName);
    /// Of the main scene, if others are open: one of them takes its place.
    bool RemoveScene(int sceneIndex);
    bool RemoveScene(const std::string& sceneName);
    const std::vector<Engine::Ref<SubScene>>& SubScenes() const { return subScenes; }
    bool SubScenesAreOpen() const { return !subScenes.empty(); }
    SubScene* GetSubScene(const Engine::Scene& scene) const;
    SubScene* GetSubScene(int sceneIndex) const;
    SubScene* GetSubScene(const std::string& sceneName) const;
    void RegisterSubScene(SubScene* subScene);
    void UnregisterSubScene(SubScene* subScene);

    // ---- Saves

    PlayerData& SavePlayerData(PlayerData& playerData) const;
    void LoadPlayerData(const PlayerData& playerData, bool loadSubScenes = true);
    MainData& SaveMainData(MainData& mainData) const;
    void LoadMainData(const MainData& mainData);

    /// Destroys it at the end of the frame, and ends a list that runs on it.
    void ScheduleForDeletion(Engine::SceneObject* object);
    void DrawStatus() const;

    void OnInitPersistentEngine();
    void onEnabled() override;
    void onDestroyed() override { textureOnTransition.reset(); }

    bool isLoading = false;
    int previousGlobalSceneIndex = -1;
    std::string previousGlobalSceneName;
    std::vector<Engine::Ref<SubScene>> subScenes;  // in the order of their opening

protected:
    virtual void PopulateBuildSceneData();

private:
    struct Preload {
        Engine::SceneLoad load;
        Engine::RoutineHandle routine;
        int sceneIndex = -1;
        std::string sceneName;  // "" for none
    };
    /// What to go back to when the next scene can't be opened.
    struct Departure {
        std::vector<Engine::Ref<SubScene>> subScenes;
        int sceneIndex = -1, previousSceneIndex = -1;
        std::string sceneName, previousSceneName;
    };

    bool Refuse();
    bool Change(const SceneInfo& next, const std::string& nameInWarnings, bool saveRoomData, bool forceReload,
                bool doOverlay);
    bool RefusesChange() const;
    void LoadLevel(const SceneInfo& next, bool forceReload, bool doOverlay);
    void StayHere(bool isFaulty);
    void StartPreload(const SceneInfo& next);
    void DropPreload();
    bool Add(const SceneInfo& scene);
    bool Remove(SubScene* subScene, const SceneInfo& scene, const std::string& nameInWarnings);

    Engine::Routine LoadLevelImmediately(SceneInfo next, bool forceReload, bool doOverlay);
    Engine::Routine LoadLevelAsync(SceneInfo next, bool isPreloaded, bool doOverlay);
    Engine::Routine LoadLevelBehindScreen(SceneInfo loadingScene, SceneInfo next, bool loadAsync, bool doOverlay);
    Engine::Routine FollowLoad(std::string sceneName, bool isHeld, bool doOverlay, float delay);
    Engine::Routine PreloadLevel(SceneInfo next);
    Engine::Routine CloseScene(SceneInfo scene);
    Engine::Routine DestroyLater(Engine::Ref<Engine::SceneObject> object);

    void OnInitialiseScene();
    void OnAfterChangeScene(LoadingGame loadingGame);
    void OnActiveSceneChanged(Engine::Scene* oldScene, Engine::Scene* newScene);

    std::vector<SceneInfo> buildScenes;
    Engine::Vector3 relativePosition{0};
    Preload preload;
    Engine::RoutineHandle loading;
    Engine::SceneLoad load;  // what that waits for
    Departure departure;
    std::shared_ptr<Engine::Texture> textureOnTransition;
    float loadingProgress = 0;
    Engine::Vector2 simulatedCursorPositionOnExit{-1, -1};
    bool completeSceneActivation = false;
};

}
