#include "vekworks/core/KickStarter.h"

#include "engine/picture/Camera.h"
#include "engine/scene/SceneReader.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EngineVersionHandler.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/Resource.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/documents/RuntimeDocuments.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/input/PlayerMovement.h"
#include "vekworks/input/PlayerQTE.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/ActionsManager.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/MenuManager.h"
#include "vekworks/managers/References.h"
#include "vekworks/managers/SceneManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/menu/MenuSystem.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/navigation/NavigationManager.h"
#include "vekworks/objectives/RuntimeObjectives.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/MultiSceneChecker.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/sound/Soundtrack.h"
#include "vekworks/speech/Dialog.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/variables/LocalVariables.h"
#include "vekworks/variables/RuntimeVariables.h"

namespace Vek {

using Engine::SceneObject;
namespace Scenes = Engine::Scenes;

// ---- Managers and components

KickStarter::Cached KickStarter::cached;

namespace {

template <class T>
T* orDefaults(T* found) {
    static T& defaults = *new T;
    return found ? found : &defaults;
}

}

#define MANAGER(Type, name)                                                                 \
    Type* KickStarter::Managers::find##Type() {                                             \
        if (const References* references = Resource::References()) name = references->name; \
        return orDefaults(name.get());                                                      \
    }                                                                                       \
    void KickStarter::set##Type(Type* value) {                                              \
        cached.name = value;                                                                \
    }
VEK_MANAGERS(MANAGER)
#undef MANAGER

#define PERSISTENT_COMPONENT(Type, name)                                          \
    Type* KickStarter::PersistentComponents::find##Type() {                       \
        if (cached.persistentEngine) name = cached.persistentEngine->get<Type>(); \
        return orDefaults(name.get());                                            \
    }
VEK_PERSISTENT_COMPONENTS(PERSISTENT_COMPONENT)
#undef PERSISTENT_COMPONENT

#define SCENE_COMPONENT(Type, name)                                   \
    Type* KickStarter::SceneComponents::find##Type() {                \
        SetGameEngine();                                              \
        if (cached.gameEngine) name = cached.gameEngine->get<Type>(); \
        return name;                                                  \
    }
VEK_SCENE_COMPONENTS(SCENE_COMPONENT)
#undef SCENE_COMPONENT

// ---- Sound and cameras

Music* KickStarter::music() {
    return hasStateHandler() ? stateHandler().GetMusicEngine() : nullptr;
}

Ambience* KickStarter::ambience() {
    return hasStateHandler() ? stateHandler().GetAmbienceEngine() : nullptr;
}

MainCamera* KickStarter::mainCamera() {
    if (!cached.mainCamera) cached.mainCamera = Scenes::findFirst<MainCamera>();
    return cached.mainCamera;
}

void KickStarter::setMainCamera(MainCamera* value) {
    if (value) cached.mainCamera = value;
}

namespace {

Engine::Camera* taggedCamera() {
    for (Engine::Camera* camera : Engine::Camera::all())
        if (camera->object().tag() == "MainCamera") return camera;
    return nullptr;
}

}

Engine::Camera* KickStarter::CameraMain() {
    if (!settingsManager().cacheCameraMain) return taggedCamera();
    if (!cached.camera || !cached.camera->isActive()) setCameraMain(taggedCamera());  // the main scene has changed
    return cached.camera;
}

void KickStarter::setCameraMain(Engine::Camera* value) {
    if (value) cached.camera = value;
}

Engine::Transform* KickStarter::CameraMainTransform() {
    if (const Engine::Camera* camera = CameraMain()) cached.cameraTransform = &camera->transform();
    return cached.cameraTransform;
}

// ---- Engine objects

void KickStarter::SetGameEngine(SceneObject* engineObject) {
    if (engineObject) {
        cached.gameEngine = engineObject;
        static_cast<SceneComponents&>(cached) = {};
    } else if (!cached.gameEngine) {
        if (const SceneSettings* found = EngineVersionHandler::GetKickStarterComponent<SceneSettings>())
            cached.gameEngine = &found->object();
    }
}

bool KickStarter::SetPersistentEngine() {
    if (!cached.persistentEngine)
        if (const StateHandler* found = EngineVersionHandler::GetKickStarterComponent<StateHandler>())
            cached.persistentEngine = &found->object();
    if (cached.persistentEngine) {
        stateHandler().RegisterInitialConstantIDs();
        return true;
    }

    constexpr const char* name = "PersistentEngine";
    if (settingsManager().spawnPersistentEngine) {
        if (const Engine::Template* stencil = Resource::PersistentEngine()) {
            cached.persistentEngine = &stencil->make();
            cached.persistentEngine->setName(name);
        } else {
            VekDebug::LogWarning("There is no template \"" + std::string(name) +
                                 "\" among the resources: the persistent engine object is created from scratch.");
        }
    }
    if (!cached.persistentEngine) cached.persistentEngine = &SceneObject::make(name);
#define ADD(Type, name) \
    if (!has##Type()) cached.name = &cached.persistentEngine->add<Type>();
    VEK_PERSISTENT_COMPONENTS(ADD)  // adds whatever the template lacks
#undef ADD
    stateHandler().Initialise(true);
    return true;
}

bool KickStarter::IsEngine(SceneObject& object) {
    for (const SceneObject* part : {cached.persistentEngine.get(), cached.gameEngine.get()})
        if (part && part->isPartOf(object)) {
            VekDebug::LogWarning("\"" + object.name() + "\" can't be removed, because it contains the engine.",
                                 &object);
            return true;
        }
    return false;
}

void KickStarter::CheckRequiredManagerPackage(ManagerPackage* /*package*/) {}

void KickStarter::ClearManagerCache() {
    static_cast<Managers&>(cached) = {};
}

void KickStarter::ClearVariables() {
    cached = {.camera = cached.camera, .cameraTransform = cached.cameraTransform};
    SetGameEngine();
}

// ---- Starting a scene

void KickStarter::onCreated() {
    if (!get<MultiSceneChecker>())
        VekDebug::LogError("A MultiSceneChecker component must be attached to the scene's engine object.",
                           &object());
}

void KickStarter::Initialise() {
    if (settingsManager().IsInLoadingScene()) {
        VekDebug::Log("Bypassing regular Vek startup because the current scene is the 'Loading' scene.");
        return;
    }
    ClearVariables();
    SetGameEngine(&object());
    SetPersistentEngine();
    if (sceneSettings()) CheckRequiredManagerPackage(sceneSettings()->requiredManagerPackage);
    PreparePlayer();

    if (mainCamera())
        mainCamera()->OnInitGameEngine(true);
    else
        VekDebug::LogWarning(
            "No MainCamera found - please organise the scene at the top of the Scene Manager to create one.",
            &object());
    if (playerInput()) playerInput()->OnInitGameEngine();
    if (localVariables()) localVariables()->OnInitGameEngine();
    if (sceneSettings()) sceneSettings()->OnInitGameEngine();
}

// ---- Turning the framework on and off, restarting

void KickStarter::TurnOnVek() {
    if (!hasStateHandler()) {
        VekDebug::LogWarning("Cannot turn Vek on because the PersistentEngine and GameEngine are not present!");
        return;
    }
    stateHandler().SetVekState(true);
    EventManager::Call_OnManuallySwitchVek(true);
    VekDebug::Log("Vek Works has been turned on.");
}

void KickStarter::TurnOffVek() {
    if (!hasStateHandler()) {
        VekDebug::LogWarning("Cannot turn Vek off because it is not on!");
        return;
    }
    EventManager::Call_OnManuallySwitchVek(false);
    stateHandler().SetVekState(false);
    VekDebug::Log("Vek Works has been turned off.");
}

namespace {

/// Otherwise the new game's records would be created from the old players.
void destroyPlayers() {
    if (KickStarter::player()) Engine::destroyNow(&KickStarter::player()->object());
    if (SettingsManager::CanSwitchPlayers())
        for (const PlayerPrefab& entry : KickStarter::settingsManager().players)
            if (const Player* one = entry.GetSceneInstance()) Engine::destroyNow(&one->object());
}

}

void KickStarter::OnRestart(bool rebuildMenus, bool killActionLists) {
    if (actionListManager()) {
        if (killActionLists) actionListManager()->KillAllLists();
        actionListManager()->ForgetPausedLists();
    }
    runtimeInventory().SetNull();
    runtimeInventory().RemoveRecipes();
    if (settingsManager().blackOutWhenInitialising && mainCamera()) mainCamera()->ForceOverlayForFrames(6);
    destroyPlayers();
    settingsManager().ResetMovementMethod();
    saveSystem().ClearAllData();
    levelStorage().ClearAllLevelData();
    ActionListAsset::ResetAll();
    stateHandler().ResetSystems();
    stateHandler().Initialise(rebuildMenus);
    EventManager::Call_OnRestartGame();
    stateHandler().CanGlobalOnStart();
}

namespace {

/// The new game's records don't get positions from the old scene. A scene that can't be opened costs nobody their game.
template <class Scene>
void restartIn(const Scene& scene, const std::string& name, bool rebuildMenus, bool killActionLists) {
    SceneChanger& scenes = KickStarter::sceneChanger();
    if (!Scenes::exists(name)) {
        VekDebug::LogWarning("The game can't restart: there is no scene \"" + name + "\"");
        return;
    }
    scenes.StopLoading();
    scenes.AsIfLeaving([&] { KickStarter::OnRestart(rebuildMenus, killActionLists); });
    if (scenes.ChangeScene(scene, false, true, false)) scenes.ForgetPreviousScene();
}

}

void KickStarter::RestartGame(bool rebuildMenus, int newSceneIndex, bool killActionLists) {
    if (newSceneIndex < 0) return OnRestart(rebuildMenus, killActionLists);
    restartIn(newSceneIndex, Scenes::nameOf(newSceneIndex), rebuildMenus, killActionLists);
}

void KickStarter::RestartGame(bool rebuildMenus, const std::string& newSceneName, bool killActionLists) {
    if (newSceneName.empty()) return OnRestart(rebuildMenus, killActionLists);
    restartIn(newSceneName, newSceneName, rebuildMenus, killActionLists);
}

}
