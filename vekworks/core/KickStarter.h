#pragma once
#include <string>

#include "engine/scene/Component.h"

// Every manager asset and component that the framework accesses by name, in the order in which they are created. KickStarter
// has an operation with each of these names. (A manager also needs a field with that name in References.)
// clang-format off
#define VEK_MANAGERS(X)                   \
    X(SceneManager, sceneManager)         \
    X(SettingsManager, settingsManager)   \
    X(ActionsManager, actionsManager)     \
    X(VariablesManager, variablesManager) \
    X(InventoryManager, inventoryManager) \
    X(SpeechManager, speechManager)       \
    X(CursorManager, cursorManager)       \
    X(MenuManager, menuManager)
#define VEK_PERSISTENT_COMPONENTS(X)                  \
    X(Options, options)                               \
    X(RuntimeInventory, runtimeInventory)             \
    X(RuntimeVariables, runtimeVariables)             \
    X(StateHandler, stateHandler)                     \
    X(SceneChanger, sceneChanger)                     \
    X(SaveSystem, saveSystem)                         \
    X(LevelStorage, levelStorage)                     \
    X(PlayerMenus, playerMenus)                       \
    X(RuntimeLanguages, runtimeLanguages)             \
    X(ActionListAssetManager, actionListAssetManager) \
    X(RuntimeDocuments, runtimeDocuments)             \
    X(RuntimeObjectives, runtimeObjectives)
#define VEK_SCENE_COMPONENTS(X)             \
    X(MenuSystem, menuSystem)               \
    X(Dialog, dialog)                       \
    X(PlayerInput, playerInput)             \
    X(PlayerInteraction, playerInteraction) \
    X(PlayerMovement, playerMovement)       \
    X(PlayerCursor, playerCursor)           \
    X(PlayerQTE, playerQTE)                 \
    X(SceneSettings, sceneSettings)         \
    X(NavigationManager, navigationManager) \
    X(ActionListManager, actionListManager) \
    X(LocalVariables, localVariables)       \
    X(MenuPreview, menuPreview)             \
    X(EventManager, eventManager)           \
    X(KickStarter, kickStarter)
// clang-format on

namespace Engine {
class Camera;
}

namespace Vek {

#define DECLARE(Type, name) class Type;
VEK_MANAGERS(DECLARE)
VEK_PERSISTENT_COMPONENTS(DECLARE)
VEK_SCENE_COMPONENTS(DECLARE)
#undef DECLARE
class Ambience;
class MainCamera;
class ManagerPackage;
class Music;
class Player;

// The getters' quick path is inline because they are called everywhere. `find…` looks up what isn't cached.
#define REFERENCE_GETTER(Type, name)                  \
    static Type& name() {                             \
        if (Type* found = cached.name) return *found; \
        return *cached.find##Type();                  \
    }                                                 \
    static bool has##Type() {                         \
        name();                                       \
        return cached.name;                           \
    }
#define POINTER_GETTER(Type, name)                   \
    static Type* name() {                            \
        if (Type* found = cached.name) return found; \
        return cached.find##Type();                  \
    }
#define SETTER(Type, name) static void set##Type(Type* value);
#define CACHED(Type, name)  \
    Engine::Ref<Type> name; \
    Type* find##Type();

/// The registry. It gives access to the manager assets, the components of the persistent engine object and of the
/// current scene's engine object, the player and the cameras. Managers and persistent components are never null: if
/// there is none, or not yet, you get one with default values, and `has…` returns false. The others can be null.
/// KickStarter is also a component of each scene's engine object and starts the scene.
class KickStarter : public Engine::Component {
public:
    COMPONENT(KickStarter)

    VEK_MANAGERS(REFERENCE_GETTER)
    VEK_PERSISTENT_COMPONENTS(REFERENCE_GETTER)
    VEK_SCENE_COMPONENTS(POINTER_GETTER)
    VEK_MANAGERS(SETTER)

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
        VEK_MANAGERS(CACHED)
    };
    struct PersistentComponents {
        VEK_PERSISTENT_COMPONENTS(CACHED)
    };
    struct SceneComponents {
        VEK_SCENE_COMPONENTS(CACHED)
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
#undef POINTER_GETTER
#undef REFERENCE_GETTER
#undef SETTER
#undef CACHED

}
