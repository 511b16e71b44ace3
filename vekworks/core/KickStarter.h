#pragma once
#include <string>

#include "engine/scene/Component.h"
#include "vekworks/core/KickStarterTable.h"

namespace Engine {
class Camera;
}

namespace Vek {

VEK_MANAGERS(VEK_DECLARE)
VEK_PERSISTENT_COMPONENTS(VEK_DECLARE)
VEK_SCENE_COMPONENTS(VEK_DECLARE)
class Ambience;
class MainCamera;
class ManagerPackage;
class Music;
class Player;

/// The registry: `KickStarter::playerMenus()`, `KickStarter::player()`. It gives access to the player, the cameras and all
/// that KickStarterTable.h lists: the manager assets, the components of the persistent engine object and those of the
/// current scene's engine object. Managers and persistent components are never null: if there is none, or not yet, you
/// get one with default values, and `hasPlayerMenus()` returns false. The others can be null.
/// KickStarter is also a component of each scene's engine object and starts the scene.
class KickStarter : public Engine::Component {
public:
    COMPONENT(KickStarter)

    VEK_MANAGERS(VEK_REFERENCE_GETTER)
    VEK_PERSISTENT_COMPONENTS(VEK_REFERENCE_GETTER)
    VEK_SCENE_COMPONENTS(VEK_POINTER_GETTER)
    VEK_MANAGERS(VEK_SETTER)

    static Music* music();
    static Ambience* ambience();
    static Player* player() { return cached.player; }
    static void setPlayer(Player* value);
    static MainCamera* mainCamera();
    static void setMainCamera(MainCamera* value);  // ignores null
    static Engine::Camera* CameraMain();
    static void setCameraMain(Engine::Camera* value);  // ignores null
    static Engine::Transform* CameraMainTransform();   // keeps the last one if there is no camera

    // ---- Engine objects and what is cached of them

    /// Uses this object as the scene's engine object. Without one, searches for it if there is none yet.
    static void SetGameEngine(Engine::SceneObject* engineObject = nullptr);
    /// Finds the persistent engine object, or creates and starts it. Always returns true.
    static bool SetPersistentEngine();
    /// True if the object is an engine object or contains one. Lists mustn't remove it then, and a warning is
    /// logged.
    static bool IsEngine(Engine::SceneObject& object);
    static void CheckRequiredManagerPackage(ManagerPackage* package);  // does nothing; only for authoring tools
    static void ClearManagerCache();  // the managers are then read from the References again
    static void ClearVariables();     // the same for everything that is cached here

    // ---- Starting a scene, restarting the game

    /// Starts the scene that contains this component.
    void Initialise();
    static void PreparePlayer();  // part of it: finds the scene's player, or spawns it

    /// For games that switch the whole framework off for a while.
    static void TurnOnVek();
    static void TurnOffVek();
    /// Resets the framework and opens the scene. With an empty name or a negative index it stays in this scene.
    static void RestartGame(bool rebuildMenus, int newSceneIndex, bool killActionLists = false);
    static void RestartGame(bool rebuildMenus, const std::string& newSceneName, bool killActionLists = false);
    static void OnRestart(bool rebuildMenus, bool killActionLists);  // the reset alone, in the same scene

    void onCreated() override;

private:
    struct Managers {
        VEK_MANAGERS(VEK_CACHED)
    };
    struct PersistentComponents {
        VEK_PERSISTENT_COMPONENTS(VEK_CACHED)
    };
    struct SceneComponents {
        VEK_SCENE_COMPONENTS(VEK_CACHED)
    };
    // If one of them is destroyed, its reference becomes null and it is looked up again.
    struct Cached : Managers, PersistentComponents, SceneComponents {
        Engine::Ref<Player> player;
        Engine::Ref<MainCamera> mainCamera;
        Engine::Ref<Engine::Camera> camera;
        Engine::Ref<Engine::Transform> cameraTransform;
        Engine::Ref<Engine::SceneObject> persistentEngine, gameEngine;
    };
    static Cached cached;
};

}
