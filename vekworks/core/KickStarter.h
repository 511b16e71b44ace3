#pragma once
#include <string>

#include "engine/scene/Component.h"

// Every manager asset and component that the framework reaches by name: one line each, in the order of their
// making.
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

#define GETTER(Type, name)                          \
    static Type* name() {                           \
        if (Type* found = name##Slot) return found; \
        return find##Type();                        \
    }
#define ALWAYS(Type, name)                           \
    static Type& name() {                            \
        if (Type* found = name##Slot) return *found; \
        return find##Type();                         \
    }                                                \
    static bool has##Type() {                        \
        name();                                      \
        return name##Slot;                           \
    }
#define SETTER(Type, name) static void set##Type(Type* value);
#define SLOT(Type, name)                 \
    static Engine::Ref<Type> name##Slot; \
    static Type* find##Type();
#define ALWAYS_SLOT(Type, name)          \
    static Engine::Ref<Type> name##Slot; \
    static Type& find##Type();

/// The registry: through it every part finds the manager assets, the persistent engine object's components, those
/// of the present scene's engine object, the player and the cameras. The managers and the persistent components are
/// always there: one that nobody has authored, or that hasn't started yet, is one as it is made, and `has…` tells.
/// The others read as none where there is no such thing. It is itself a component of each scene's engine object and
/// starts the scene.
class KickStarter : public Engine::Component {
public:
    COMPONENT(KickStarter)

    VEK_MANAGERS(ALWAYS)
    VEK_PERSISTENT_COMPONENTS(ALWAYS)
    VEK_SCENE_COMPONENTS(GETTER)
    VEK_MANAGERS(SETTER)

    static Music* music();
    static Ambience* ambience();
    static Player* player() { return playerSlot; }
    static void setPlayer(Player* value);
    static MainCamera* mainCamera();
    static void setMainCamera(MainCamera* value);  // none changes nothing
    static Engine::Camera* CameraMain();
    static void setCameraMain(Engine::Camera* value);  // none changes nothing
    static Engine::Transform* CameraMainTransform();   // while there is no camera, that of the last one

    static void SetGameEngine(Engine::SceneObject* engineObject = nullptr);
    static bool SetPersistentEngine();
    /// Whether an engine object is part of it. Then no list may take it away, and the log says so.
    static bool IsEngine(Engine::SceneObject& object);
    static void CheckRequiredManagerPackage(ManagerPackage* package);
    static void ClearManagerCache();
    static void ClearVariables();
    static void PreparePlayer();

    /// Starts the scene that this component lies in.
    void Initialise();

    static void TurnOnVek();
    static void TurnOffVek();
    /// Puts the framework back to its start and changes to the scene; without a name no scene changes.
    static void RestartGame(bool rebuildMenus, int newSceneIndex, bool killActionLists = false);
    static void RestartGame(bool rebuildMenus, const std::string& newSceneName, bool killActionLists = false);
    static void OnRestart(bool rebuildMenus, bool killActionLists);

    void onCreated() override;

private:
    VEK_MANAGERS(ALWAYS_SLOT)
    VEK_PERSISTENT_COMPONENTS(ALWAYS_SLOT)
    VEK_SCENE_COMPONENTS(SLOT)
    static Engine::Ref<Player> playerSlot;
    static Engine::Ref<MainCamera> mainCameraSlot;
    static Engine::Ref<Engine::Camera> cameraSlot;
    static Engine::Ref<Engine::Transform> cameraTransformSlot;
    static Engine::Ref<Engine::SceneObject> persistentEngine, gameEngine;
};
#undef GETTER
#undef ALWAYS
#undef ALWAYS_SLOT
#undef SETTER
#undef SLOT

}
