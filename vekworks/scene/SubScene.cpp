/*
 * Keeps an added scene dormant and later turns it into the main one. Initialise records the
 * scene's identity and components, switches off its engine object, camera and player, and
 * registers with the scene changer. MakeMain switches them on again, hands over from the previous
 * engine and destroys this object. A sub-scene that initialises itself records just its identity,
 * so MakeMain skips the steps whose references are empty.
 */
#include "vekworks/scene/SubScene.h"

#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EngineVersionHandler.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/scene/MultiSceneChecker.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/variables/LocalVariables.h"

namespace Vek {

void SubScene::Initialise(MultiSceneChecker& multiSceneChecker) {
    Engine::SceneObject& engineObject = multiSceneChecker.object();
    Engine::Scene& scene = engineObject.scene();
    sceneIndex = scene.buildIndex();
    sceneName = scene.name();
    kickStarter = engineObject.get<KickStarter>();
    localVariables_ = engineObject.get<LocalVariables>();
    sceneSettings_ = engineObject.get<SceneSettings>();
    object().setName("SubScene " + std::to_string(sceneIndex));
    // Moved before the camera and player are looked up, because those lookups are given this
    // object to tell which scene is meant.
    Engine::Scenes::move(object(), scene);

    engineObject.setActive(false);
    mainCamera = EngineVersionHandler::GetOwnSceneInstance<MainCamera>(&object());
    if (mainCamera) mainCamera->object().setActive(false);
    player = EngineVersionHandler::GetOwnSceneInstance<Player>(&object());
    if (player) player->object().setActive(false);

    // This is only reported. The sub-scene is registered all the same.
    if (sceneSettings_ && sceneSettings_->OverridesCameraPerspective())
        VekDebug::LogError("The added scene (" + sceneName + ", " + std::to_string(sceneIndex) +
                               ") overrides the default camera perspective - this feature should not be used in "
                               "conjunction with multiple-open scenes.",
                           &object());
    if (KickStarter::hasSceneChanger())
        KickStarter::sceneChanger().RegisterSubScene(this);
    else
        VekDebug::LogWarning(
            "Cannot register " + sceneName +
            " as a sub-scene - no SceneChanger component was found. Is the main scene an Vek scene?");
}

void SubScene::onCreated() {
    // One created by MultiSceneChecker leaves here and is registered by Initialise instead.
    if (!selfInitialise) return;
    sceneIndex = EngineVersionHandler::GetSceneIndexFromObject(&object());
    sceneName = EngineVersionHandler::GetSceneNameFromObject(&object());
    KickStarter::sceneChanger().RegisterSubScene(this);
}

void SubScene::onDestroyed() {
    // Also reached after MakeMain, so the scene changer gets this call twice for a sub-scene that
    // became the main one.
    KickStarter::sceneChanger().UnregisterSubScene(this);
}

void SubScene::MakeMain() {
    if (mainCamera) {
        mainCamera->object().setActive(true);
        mainCamera->AssignFadeTexture();  // it was inactive when its scene started
        if (KickStarter::settingsManager().blackOutWhenInitialising) mainCamera->overlayFrames = 4;
    }
    if (kickStarter) {
        // Must be read before SetGameEngine, because the same accessor is used afterwards to get
        // the new manager, which then takes over from this one.
        ActionListManager* former = KickStarter::actionListManager();
        kickStarter->object().setActive(true);
        KickStarter::SetGameEngine(&kickStarter->object());
        if (former && KickStarter::actionListManager()) KickStarter::actionListManager()->TakeOver(*former);
        KickStarter::setMainCamera(mainCamera);
    }
    // If a player is still present it stays in charge, and this scene's own player remains
    // inactive.
    if (player && !KickStarter::player()) {  // the previous player was destroyed with its scene
        player->object().setActive(true);
        KickStarter::PreparePlayer();
    }
    KickStarter::sceneChanger().UnregisterSubScene(this);
    Engine::destroy(&object());
}

}
