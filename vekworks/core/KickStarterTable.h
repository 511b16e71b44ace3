#pragma once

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

// ---- What KickStarter declares for each of them

#define VEK_DECLARE(Type, name) class Type;
// The getters' quick path is inline because they are called everywhere. `find…` looks up what isn't cached.
#define VEK_REFERENCE_GETTER(Type, name)              \
    static Type& name() {                             \
        if (Type* found = cached.name) return *found; \
        return *cached.find##Type();                  \
    }                                                 \
    static bool has##Type() {                         \
        name();                                       \
        return cached.name;                           \
    }
#define VEK_POINTER_GETTER(Type, name)               \
    static Type* name() {                            \
        if (Type* found = cached.name) return found; \
        return cached.find##Type();                  \
    }
#define VEK_SETTER(Type, name) static void set##Type(Type* value);
#define VEK_CACHED(Type, name) \
    Engine::Ref<Type> name;    \
    Type* find##Type();
