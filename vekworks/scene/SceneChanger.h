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

/// Switches between scenes, either immediately or while the current one stays visible, and opens additional ones.
/// Scenes are identified by their number in the build table or by file name.
class SceneChanger : public Engine::Component {
public:
    COMPONENT(SceneChanger)

    /// What the open scene is to the player.
    enum class Phase {
        Entering,  // it is open, but not yet as it was left
        Here,
        Leaving,  // the next one loads, while this one goes on
    };
    Phase phase() const {
        if (isLeaving) return Phase::Leaving;
        return isRestored ? Phase::Here : Phase::Entering;
    }

    /// Frees memory before a scene is loaded while another one is running. The label identifies the caller.
    inline static std::function<Engine::Routine(std::string label)> CleanMemory;

    static Engine::Scene& CurrentScene();
    static const std::string& CurrentSceneName();
    static int CurrentSceneIndex();
    static SceneId CurrentSceneId() { return {CurrentSceneIndex(), CurrentSceneName()}; }

    /// Null, with a warning, if the number isn't in the build table.
    const SceneInfo* GetSceneInfo(int sceneIndex) const;
    SceneInfo GetSceneInfo(const std::string& sceneName, bool requireInBuildSettings = false) const;
    /// Also 0 if the name is unknown.
    int NameToIndex(const std::string& sceneName) const;
    std::string IndexToName(int sceneIndex) const;

    // ---- Changing the main scene

    /// False if it refuses: the scene is already open and `forceReload` isn't set, another one is being loaded, or
    /// there is none with this number. If the next scene can't be opened in the end, the current one stays.
    /// `saveRoomData` stores the state of the current scene. `doOverlay` shows its last picture until the next one
    /// fades in.
    bool ChangeScene(int nextSceneIndex, bool saveRoomData, bool forceReload = false, bool doOverlay = false);
    bool ChangeScene(const std::string& nextSceneName, bool saveRoomData, bool forceReload = false,
                     bool doOverlay = false);
    void ResetCurrentScene();
    void PrepareSceneForExit() { PrepareSceneForExit(false, true, false); }
    virtual void PrepareSceneForExit(bool isInstant, bool saveRoomData, bool doOverlay);
    bool IsLoading() const { return isLeaving; }    // the next scene
    bool isLoading() const { return IsLoading(); }  // the same
    float GetLoadingProgress() const;
    /// Opens the loaded scene, which is waiting for this (OnAwaitSceneActivation).
    void ActivateLoadedScene() { change.mayOpen = true; }
    /// Cancels a scene change in progress. If the loading screen is open already, it stays, so open another scene.
    void StopLoading();
    /// Calls `step` as if the current scene were being left: nobody is placed there any more.
    void AsIfLeaving(const std::function<void()>& step);

    /// Loads a scene in advance. The next ChangeScene uses it, or discards it if it opens another one.
    void PreloadScene(int nextSceneIndex);
    void PreloadScene(const std::string& nextSceneName);

    // ---- Data for the next scene

    /// Keeps the player's offset from this marker, relative to the start position in the next scene that has one.
    void SetRelativePosition(const Marker* marker);
    virtual Engine::Vector3 GetStartPosition(Engine::Vector3 playerStartPosition);  // adds that offset, once
    void SetTransitionTexture(std::shared_ptr<Engine::Texture> texture) {
        textureOnTransition = std::move(texture);
    }
    std::shared_ptr<Engine::Texture> GetAndResetTransitionTexture() { return std::move(textureOnTransition); }

    int PreviousSceneIndex() const { return previous.number; }
    const std::string& PreviousSceneName() const { return previous.name; }
    /// For a new game. Also forgets the offset from a marker.
    void ForgetPreviousScene();
    /// The previous scene of the game or, if the flag is set, of the current player.
    int GetPreviousSceneIndex(bool forPlayer) const;
    std::string GetPreviousSceneName(bool forPlayer) const;

    // ---- Additional scenes

    /// False if the scene is already open, is being opened, or can't be.
    bool AddSubScene(int sceneIndex);
    bool AddSubScene(const std::string& sceneName);
    /// If this removes the main scene, an additional one becomes the main scene.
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

    void OnRestoring() { isRestored = false; }  // a game is loaded into the open scene
    void OnRestored() { isRestored = true; }    // the open scene is as it was left
    PlayerData& SavePlayerData(PlayerData& playerData) const;
    void LoadPlayerData(const PlayerData& playerData, bool loadSubScenes = true);
    MainData& SaveMainData(MainData& mainData) const;
    void LoadMainData(const MainData& mainData);

    /// Destroys the object at the end of the frame and ends any list that runs on it.
    void ScheduleForDeletion(Engine::SceneObject* object);
    /// Also if that is so for an object above it. It is no longer a part of the scene for whoever stores that.
    bool IsScheduledForDeletion(const Engine::SceneObject& object) const;
    void DrawStatus() const;

    void OnInitPersistentEngine();
    void onCreated() override { Enter(CurrentScene()); }
    void onEnabled() override;
    void onDestroyed() override { textureOnTransition.reset(); }

protected:
    virtual void PopulateBuildSceneData();

private:
    struct Preload {
        Engine::SceneLoad load;
        Engine::RoutineHandle routine;
        SceneId scene;  // without a name if there is none
    };
    /// The way to the next scene, and back if that can't be opened.
    struct Change {
        Engine::RoutineHandle routine;
        Engine::SceneLoad load;  // the one that it waits for
        bool mayOpen = false;
        bool remembersRooms = false;
        std::vector<Engine::Ref<SubScene>> subScenes;
        SceneId from, previous;
    };

    bool Refuse();
    bool Leave(const SceneInfo& next, const std::string& nameInWarnings, bool saveRoomData, bool forceReload,
               bool doOverlay);
    bool RefusesChange() const;
    void LoadLevel(const SceneInfo& next, bool forceReload, bool doOverlay);
    void StayHere(bool isFaulty);
    void StartPreload(const SceneInfo& next);
    void DropPreload();
    bool Remove(SubScene* subScene, const SceneInfo& scene, const std::string& nameInWarnings);

    Engine::Routine LoadLevelImmediately(SceneInfo next, bool forceReload, bool doOverlay);
    Engine::Routine LoadLevelAsync(SceneInfo next, bool doOverlay);
    Engine::Routine LoadLevelBehindScreen(SceneInfo loadingScene, SceneInfo next, bool loadAsync, bool doOverlay);
    Engine::Routine FollowLoad(std::string sceneName, bool isHeld, bool doOverlay, float delay);
    Engine::Routine PreloadLevel(SceneInfo next);
    Engine::Routine DestroyLater(Engine::Ref<Engine::SceneObject> object);

    void Enter(const Engine::Scene& scene);
    void OnInitialiseScene();
    void OnAfterChangeScene(LoadingGame loadingGame);
    void OnReplacing();
    void OnActiveSceneChanged(Engine::Scene* oldScene, Engine::Scene* newScene);
    void OnSceneLoaded(Engine::Scene& scene);

    bool isRestored = false, isLeaving = false;  // see Phase
    SceneId previous;
    std::vector<Engine::Ref<SubScene>> subScenes;  // in the order they were opened
    std::vector<SceneInfo> buildScenes;
    std::vector<Engine::Ref<Engine::SceneObject>> scheduledForDeletion;
    Engine::Vector3 relativePosition{0};
    Preload preload;
    Change change;
    std::shared_ptr<Engine::Texture> textureOnTransition;
    Engine::Vector2 simulatedCursorPositionOnExit{-1, -1};
};

}
