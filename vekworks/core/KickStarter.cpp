#include "vekworks/core/KickStarter.h"

#include "engine/core/Hash.h"
#include "engine/picture/Camera.h"
#include "engine/scene/SceneReader.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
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
#include "vekworks/menu/elements/MenuInventoryBox.h"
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

// ---- Cached references. If an object has been destroyed, its reference is null and it is looked up again.

#define SLOT(Type, name) Engine::Ref<Type> KickStarter::name##Slot;
VEK_MANAGERS(SLOT)
VEK_PERSISTENT_COMPONENTS(SLOT)
VEK_SCENE_COMPONENTS(SLOT)
#undef SLOT
Engine::Ref<Player> KickStarter::playerSlot;
Engine::Ref<MainCamera> KickStarter::mainCameraSlot;
Engine::Ref<Engine::Camera> KickStarter::cameraSlot;
Engine::Ref<Engine::Transform> KickStarter::cameraTransformSlot;
Engine::Ref<SceneObject> KickStarter::persistentEngine, KickStarter::gameEngine;

#define FIND(Type, name)                                                                          \
    Type& KickStarter::find##Type() {                                                             \
        static Type& defaults = *new Type;                                                        \
        if (const References* references = Resource::References()) name##Slot = references->name; \
        return name##Slot ? *name##Slot : defaults;                                               \
    }                                                                                             \
    void KickStarter::set##Type(Type* value) {                                                    \
        name##Slot = value;                                                                       \
    }
VEK_MANAGERS(FIND)
#undef FIND

#define FIND(Type, name)                                                  \
    Type& KickStarter::find##Type() {                                     \
        static Type& defaults = *new Type;                                \
        if (persistentEngine) name##Slot = persistentEngine->get<Type>(); \
        return name##Slot ? *name##Slot : defaults;                       \
    }
VEK_PERSISTENT_COMPONENTS(FIND)
#undef FIND

#define FIND(Type, name)                                      \
    Type* KickStarter::find##Type() {                         \
        SetGameEngine();                                      \
        if (gameEngine) name##Slot = gameEngine->get<Type>(); \
        return name##Slot;                                    \
    }
VEK_SCENE_COMPONENTS(FIND)
#undef FIND

Music* KickStarter::music() {
    return hasStateHandler() ? stateHandler().GetMusicEngine() : nullptr;
}

Ambience* KickStarter::ambience() {
    return hasStateHandler() ? stateHandler().GetAmbienceEngine() : nullptr;
}

MainCamera* KickStarter::mainCamera() {
    if (!mainCameraSlot) mainCameraSlot = Scenes::findFirst<MainCamera>();
    return mainCameraSlot;
}

void KickStarter::setMainCamera(MainCamera* value) {
    if (value) mainCameraSlot = value;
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
    if (!cameraSlot || !cameraSlot->isActive()) setCameraMain(taggedCamera());  // the main scene has changed
    return cameraSlot;
}

void KickStarter::setCameraMain(Engine::Camera* value) {
    if (value) cameraSlot = value;
}

Engine::Transform* KickStarter::CameraMainTransform() {
    if (const Engine::Camera* camera = CameraMain()) cameraTransformSlot = &camera->transform();
    return cameraTransformSlot;
}

// ---- Engine objects

#define EMPTY(Type, name) name##Slot = nullptr;

void KickStarter::SetGameEngine(SceneObject* engineObject) {
    if (engineObject) {
        gameEngine = engineObject;
        VEK_SCENE_COMPONENTS(EMPTY)
    } else if (!gameEngine) {
        if (const SceneSettings* found = EngineVersionHandler::GetKickStarterComponent<SceneSettings>())
            gameEngine = &found->object();
    }
}

bool KickStarter::SetPersistentEngine() {
    if (!persistentEngine)
        if (const StateHandler* found = EngineVersionHandler::GetKickStarterComponent<StateHandler>())
            persistentEngine = &found->object();
    if (persistentEngine) {
        stateHandler().RegisterInitialConstantIDs();
        return true;
    }

    constexpr const char* name = "PersistentEngine";
    if (settingsManager().spawnPersistentEngine) {
        if (const Engine::Template* stencil = Resource::PersistentEngine()) {
            persistentEngine = &stencil->make();
            persistentEngine->setName(name);
        } else {
            VekDebug::LogWarning("There is no template \"" + std::string(name) +
                                 "\" among the resources: the persistent engine object is created from scratch.");
        }
    }
    if (!persistentEngine) persistentEngine = &SceneObject::make(name);
#define ADD(Type, name) \
    if (!has##Type()) name##Slot = &persistentEngine->add<Type>();
    VEK_PERSISTENT_COMPONENTS(ADD)  // adds whatever the template lacks
#undef ADD
    stateHandler().Initialise(true);
    return true;
}

bool KickStarter::IsEngine(SceneObject& object) {
    for (const SceneObject* part : {persistentEngine.get(), gameEngine.get()})
        for (; part; part = part->parent())
            if (part == &object) {
                VekDebug::LogWarning("\"" + object.name() + "\" can't be removed, because it contains the engine.",
                                     &object);
                return true;
            }
    return false;
}

void KickStarter::CheckRequiredManagerPackage(ManagerPackage* /*package*/) {}

void KickStarter::ClearManagerCache() {
    VEK_MANAGERS(EMPTY)
}

void KickStarter::ClearVariables() {
    playerSlot = nullptr;
    mainCameraSlot = nullptr;
    persistentEngine = gameEngine = nullptr;
    VEK_MANAGERS(EMPTY)
    VEK_PERSISTENT_COMPONENTS(EMPTY)
    VEK_SCENE_COMPONENTS(EMPTY)
    SetGameEngine();
}

#undef EMPTY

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

namespace {

// The ID of a player that belongs to a scene, as authors leave it. In the game it gets one of its own, below that.
constexpr int unnumberedLocal = -1;

/// An ID for the scene's own player, from the scene's index in the build table, otherwise from a hash of its name. It
/// is used in saves, so it must never change.
int localPlayerID(ChooseSceneBy referredToBy) {
    const int index = SceneChanger::CurrentSceneIndex();
    const bool isNumbered = referredToBy == ChooseSceneBy::Number && index >= 0;
    const int scene = isNumbered ? index : int(Engine::hash32(SceneChanger::CurrentSceneName()) & 0x3fffffff);
    return unnumberedLocal - 1 - scene;
}

void warnOfLocalPlayers(const std::vector<Player*>& present) {
    for (Player* one : present) {
        if (one->ID >= 0) continue;
        VekDebug::LogWarning("Local Player " + one->GetName(0) + " found in scene " + one->object().scene().name() +
                                 ". This is not allowed when Player Switching is enabled - in this mode, Players "
                                 "can only be spawned in.",
                             one);
    }
}

/// Its destination was in the previous scene.
void halt(Player& player) {
    player.EndPath();
    player.Halt(false);
}

}

void KickStarter::PreparePlayer() {
    SettingsManager& settings = settingsManager();
    SaveSystem& saves = saveSystem();

    saves.SpawnAllPlayers();
    const std::vector<Player*> present = Scenes::findAll<Player>();
    if (settings.playerSwitching == PlayerSwitching::DoNotAllow) {
        const auto withID = [&](int id) -> Player* {
            for (Player* one : present)
                if (one->ID == id) return one;
            return nullptr;
        };
        if (Player* local = withID(unnumberedLocal)) {
            local->ID = localPlayerID(settings.referenceScenesInSave);
            setPlayer(local);
            return;
        }
        if (Player* kept = withID(0)) {
            setPlayer(kept);
            halt(*kept);
            return;
        }
        if (Player* original = settings.GetDefaultPlayer()) setPlayer(original->SpawnFromPrefab(0));
    } else {
        warnOfLocalPlayers(present);
        if (PlayerPrefab* entry = settings.GetPlayerPrefab(saves.CurrentPlayerID())) entry->SpawnInScene(true);
    }

    if (player()) {
        halt(*player());
    } else if (settings.movementMethod != MovementMethod::None) {
        VekDebug::LogWarning("No Player found - this can be assigned in the Settings Manager.");
    }
    saves.SpawnFollowingPlayers();
}

namespace {

void loadBelongings(const PlayerData& record) {
    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    inventory.SetNull();
    inventory.RemoveRecipes();
    KickStarter::runtimeObjectives().ClearUniqueToPlayer();
    KickStarter::runtimeDocuments().ClearCollection();
    inventory.AssignPlayerInventory(InvCollection::LoadData(record.inventoryData));
    KickStarter::runtimeDocuments().AssignPlayerDocuments(record);
    KickStarter::runtimeObjectives().AssignPlayerObjectives(record);
    for (const Menu* menu : PlayerMenus::GetMenus())
        for (const auto& element : menu->elements)
            if (auto* box = dynamic_cast<MenuInventoryBox*>(element.get())) box->ResetOffset();
}

}

void KickStarter::setPlayer(Player* value) {
    if (value == player()) return;
    if (player()) Scenes::move(player()->object(), SceneChanger::CurrentScene());  // the scene owns it now
    playerSlot = value;
    if (!value) return;

    SettingsManager& settings = settingsManager();
    if (value->IsLocalPlayer()) {
        for (Player* other : Scenes::findAll<Player>())
            if (other != value) other->RemoveFromScene();
        if (Player* original = settings.GetDefaultPlayer(false))
            VekDebug::Log("Local player " + value->GetName(0) + " found - this will override the default, " +
                              original->GetName(0) + ", for the duration of scene " +
                              value->object().scene().name(),
                          value);
    } else {
        if (SettingsManager::CanSwitchPlayers()) {
            if (const PlayerData* found = saveSystem().GetPlayerData(value->ID)) {
                const PlayerData record = *found;  // a copy, because event listeners may add records
                if (!settings.shareInventory) loadBelongings(record);
                if (mainCamera()) mainCamera()->LoadData(record, false);
            }
        }
        Scenes::keep(value->object());
    }

    StateHandler& states = stateHandler();
    states.IgnoreNavMeshCollisions();
    states.UpdateAllMaxVolumes();
    for (_Camera* camera : states.cameras) camera->ResetTarget();
    saveSystem().setCurrentPlayerID(value->ID);
    EventManager::Call_OnSetPlayer(value);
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

/// While isLoading is set, the new game's records don't get positions from the old scene.
template <class Scene>
void restartIn(const Scene& scene, bool isElsewhere, bool rebuildMenus, bool killActionLists) {
    SceneChanger& scenes = KickStarter::sceneChanger();
    if (!isElsewhere) return KickStarter::OnRestart(rebuildMenus, killActionLists);
    scenes.StopLoading();
    scenes.isLoading = true;
    KickStarter::OnRestart(rebuildMenus, killActionLists);
    scenes.isLoading = false;
    if (scenes.ChangeScene(scene, false, true, false)) scenes.ForgetPreviousScene();
}

}

void KickStarter::RestartGame(bool rebuildMenus, int newSceneIndex, bool killActionLists) {
    restartIn(newSceneIndex, newSceneIndex >= 0, rebuildMenus, killActionLists);
}

void KickStarter::RestartGame(bool rebuildMenus, const std::string& newSceneName, bool killActionLists) {
    restartIn(newSceneName, !newSceneName.empty(), rebuildMenus, killActionLists);
}

}
