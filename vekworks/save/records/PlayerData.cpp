/*
 * Keeps track of which scene a player character is in and where it stands there, even while that
 * scene isn't open. A move first updates the scene fields, then either takes the place of a
 * PlayerStart at once or stores the choice in tempPlayerStart and tempTeleportPlayerStartMethod.
 * UpdateFromTempPosition carries out a stored choice once the character exists.
 * UpdatePresenceInScene goes by the scene fields, so they have to be up to date before it is
 * called.
 */
#include "vekworks/save/records/PlayerData.h"

#include "vekworks/camera/_Camera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EngineVersionHandler.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/scene/PlayerStart.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/scene/SubScene.h"

namespace Vek {

void PlayerData::UpdateCurrentAndShiftPrevious(int newSceneIndex) {
    // Moving to the same scene again keeps the previous one: from current 3 and previous 1, a move
    // to 5 gives 5 and 3, and a second move to 5 changes nothing.
    if (currentScene != newSceneIndex) previousScene = std::exchange(currentScene, newSceneIndex);
}

void PlayerData::UpdateCurrentAndShiftPrevious(const std::string& newSceneName) {
    if (currentSceneName.text() != newSceneName)
        previousSceneName = std::exchange(currentSceneName, SavedText(newSceneName));
}

void PlayerData::MoveToOpenScene() {
    UpdateCurrentAndShiftPrevious(SceneChanger::CurrentSceneIndex());
    UpdateCurrentAndShiftPrevious(SceneChanger::CurrentSceneName());
}

bool PlayerData::IsIn(const SceneId& scene) const {
    return scene == SceneId{currentScene, currentSceneName};
}

// ---- Choosing the start position

namespace {

// The scene settings are looked up anew at each call that doesn't pass them. Methods other than
// SceneDefault choose by player ID, so callers deal with EnteredHere themselves. Null if there are
// no settings.
PlayerStart* startByRule(TeleportPlayerStartMethod method, int playerID,
                         const SceneSettings* scene = KickStarter::sceneSettings()) {
    if (!scene) return nullptr;
    return method == TeleportPlayerStartMethod::SceneDefault ? scene->defaultPlayerStart.get()
                                                             : scene->GetPlayerStart(playerID);
}

}

void PlayerData::UpdatePosition(int newSceneIndex, TeleportPlayerStartMethod teleportPlayerStartMethod,
                                int playerStartID) {
    UpdateCurrentAndShiftPrevious(newSceneIndex);
    OnUpdatePosition(newSceneIndex == SceneChanger::CurrentSceneIndex(), teleportPlayerStartMethod, playerStartID);
}

void PlayerData::UpdatePosition(const std::string& newSceneName,
                                TeleportPlayerStartMethod teleportPlayerStartMethod, int playerStartID) {
    UpdateCurrentAndShiftPrevious(newSceneName);
    OnUpdatePosition(newSceneName == SceneChanger::CurrentSceneName(), teleportPlayerStartMethod, playerStartID);
}

void PlayerData::OnUpdatePosition(bool inCurrentScene, TeleportPlayerStartMethod teleportPlayerStartMethod,
                                  int playerStartID) {
    const bool isGiven = teleportPlayerStartMethod == TeleportPlayerStartMethod::EnteredHere;
    // Drops a choice left from an earlier move, which would otherwise still be carried out later.
    tempPlayerStart = 0;
    if (!inCurrentScene || KickStarter::sceneChanger().IsLoading()) {  // or if the current scene is about to close
        tempTeleportPlayerStartMethod = teleportPlayerStartMethod;
        // The -1 isn't an ID; it only has to differ from 0, so that UpdateFromTempPosition doesn't
        // return early. A given ID of 0 leaves nothing to carry out.
        tempPlayerStart = isGiven ? playerStartID : -1;
        return;
    }
    PlayerStart* start = isGiven ? ConstantID::GetComponent<PlayerStart>(playerStartID)
                                 : startByRule(teleportPlayerStartMethod, playerID);
    if (start)
        UpdatePositionFromPlayerStart(start);
    else if (isGiven && playerStartID)
        VekDebug::LogWarning("Cannot find PlayerStart with Constant ID = " + std::to_string(playerStartID) +
                             " for Player ID = " + std::to_string(playerID) + " in the current scene.");
    else
        VekDebug::LogWarning("Cannot find suitable PlayerStart for Player ID = " + std::to_string(playerID) +
                             " in the current scene");
}

void PlayerData::UpdatePosition(TeleportPlayerStartMethod teleportPlayerStartMethod, PlayerStart* newPlayerStart) {
    MoveToOpenScene();
    // Needed here as well, because UpdatePositionFromPlayerStart returns on null before it clears
    // the field.
    tempPlayerStart = 0;
    UpdatePositionFromPlayerStart(teleportPlayerStartMethod == TeleportPlayerStartMethod::EnteredHere
                                      ? newPlayerStart
                                      : startByRule(teleportPlayerStartMethod, playerID));
}

void PlayerData::UpdateFromTempPosition(const Player* sceneInstance) {
    if (!tempPlayerStart || !sceneInstance) return;
    PlayerStart* start = nullptr;
    if (tempTeleportPlayerStartMethod == TeleportPlayerStartMethod::EnteredHere) {
        const Engine::SceneObject& object = sceneInstance->object();
        // A persistent character isn't searched for in its own scene but in the current one. Any
        // other may stand in a sub-scene, so its own scene is searched.
        start = ConstantID::GetComponent<PlayerStart>(
            tempPlayerStart,
            SceneObjectExtensions::IsPersistent(&object) ? SceneChanger::CurrentScene() : object.scene(), false);
    } else {
        const SceneSettings* scene = KickStarter::sceneSettings();
        // The settings of a sub-scene take precedence if the character is in it; otherwise those
        // of the main scene remain.
        for (const auto& subScene : KickStarter::sceneChanger().SubScenes())
            if (subScene && IsIn(subScene->Id())) scene = subScene->sceneSettings();
        start = startByRule(tempTeleportPlayerStartMethod, playerID, scene);
    }
    // If no start was found, this does nothing and the choice stays stored, so a later call can
    // try again.
    UpdatePositionFromPlayerStart(start);
}

void PlayerData::UpdatePositionFromPlayerStart(PlayerStart* playerStart) {
    if (!playerStart) return;
    tempPlayerStart = 0;
    const Engine::Vector3 place = playerStart->Position();
    playerLocX = place.x;
    playerLocY = place.y;
    playerLocZ = place.z;
    playerRotY = playerStart->ForwardAngle();
    // Cleared first, so that the camera of the old place doesn't remain if no new one can be
    // determined. The position is kept even then, and only a warning is logged.
    gameCamera = 0;

    const SceneSettings* scene = KickStarter::sceneSettings();
    const _Camera* camera = playerStart->cameraOnStart;
    // A start without a camera borrows that of the scene's default start.
    if (!camera && scene && scene->defaultPlayerStart) camera = scene->defaultPlayerStart->cameraOnStart;
    const std::string warning = "Cannot set Player ID = " + std::to_string(playerID) + "'s active camera because ";
    if (!camera)
        VekDebug::LogWarning(warning + "PlayerStart " + playerStart->object().name() +
                                 " has no Camera On Start with a ConstantID component.",
                             playerStart);
    else if (const auto* id = camera->get<ConstantID>())
        gameCamera = id->constantID;
    else
        VekDebug::LogWarning(warning + camera->object().name() + " has no ConstantID component.", playerStart);
}

// The previous scene isn't copied: it becomes the one this character was in until now. A stored
// start is dropped, as it would later override the copied position.
void PlayerData::CopyPosition(const PlayerData& originalData) {
    UpdateCurrentAndShiftPrevious(originalData.currentScene);
    UpdateCurrentAndShiftPrevious(originalData.currentSceneName);
    tempPlayerStart = 0;
    playerLocX = originalData.playerLocX;
    playerLocY = originalData.playerLocY;
    playerLocZ = originalData.playerLocZ;
    playerRotY = originalData.playerRotY;
    gameCamera = 0;
}

// ---- Presence in the open scenes

void PlayerData::UpdatePresenceInScene() {
    const PlayerPrefab* character = KickStarter::settingsManager().GetPlayerPrefab(playerID);
    if (!character) return;
    // The order matters: the active player is spawned without a look at its scene fields, the
    // others only where those fields place them, and the main scene is tried before the
    // sub-scenes.
    if (KickStarter::saveSystem().CurrentPlayerID() == playerID) return character->SpawnInScene(true);
    if (IsIn(SceneChanger::CurrentSceneId())) return character->SpawnInScene(false);
    for (const auto& subScene : KickStarter::sceneChanger().SubScenes())
        if (subScene && IsIn(subScene->Id())) return character->SpawnInScene(subScene->object().scene());
    character->RemoveFromScene();
}

void PlayerData::SpawnIfFollowingActive() {
    if (playerID == KickStarter::saveSystem().CurrentPlayerID() || !followTargetIsPlayer || !followAcrossScenes ||
        IsIn(SceneChanger::CurrentSceneId()))
        return;
    // The path is cleared before the move. The scene fields must then change before
    // UpdatePresenceInScene, or it would still find the character in its old scene. The null start
    // is ignored with this method.
    ClearPathData();
    UpdatePosition(TeleportPlayerStartMethod::BasedOnPrevious, nullptr);
    UpdatePresenceInScene();
}

void PlayerData::ClearPathData() {
    playerPathData = "";
    playerActivePath = lastPlayerActivePath = 0;
}

// Goes further than ClearPathData, which leaves the nodes and flags alone. The last target and
// previous nodes are kept in both.
void PlayerData::StopPlayerMovementOnLoad() {
    ClearPathData();
    playerTargetNode = playerPrevNode = 0;
    playerIsRunning = playerLockedPath = playerLockedPathReversing = false;
}

Engine::Quaternion PlayerData::PlayerRotation() const {
    // The angle is stored in degrees and glm expects radians: 90 becomes about 1.571, a quarter
    // turn around the vertical axis.
    return glm::angleAxis(glm::radians(playerRotY), Engine::Vector3(0, 1, 0));
}

}
