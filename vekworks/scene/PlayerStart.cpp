/*
 * Puts the active player and the camera in place at a start, and tells whether a start fits the
 * scene that a player came from. Placing goes in a fixed order: the player, the player's
 * companions, the camera, then the event that announces it. For matching, the previous scene comes
 * from SceneChanger or, if players can be switched, from the saved record of the player in
 * question.
 */
#include "vekworks/scene/PlayerStart.h"

#include <algorithm>

#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

void PlayerStart::PlacePlayerAt() {
    MainCamera* mainCamera = KickStarter::mainCamera();
    // Without a main camera nothing happens at all: the player isn't moved and no event is sent.
    if (!mainCamera) return;
    if (fadeInOnStart) mainCamera->FadeIn(fadeSpeed);
    const SettingsManager& settings = KickStarter::settingsManager();

    Player* player = KickStarter::player();
    if (player) {
        player->SetLookDirection(ForwardDirection(), true);
        // This call uses up the offset carried over from the last scene, so it must be made once
        // per placement. A second call would return the bare position.
        const Engine::Vector3 place = KickStarter::sceneChanger().GetStartPosition(Position());
        player->Teleport(SceneSettings::ActInScreenSpace() ? AdvGame::GetScreenNavMesh(place) : place);
        // Whoever has come along, or waits right there, would be hidden.
        for (Char* other : KickStarter::stateHandler().characters)
            if (auto* one = dynamic_cast<Player*>(other); one && one != player) one->ArriveBeside(*player);
    }
    // First person comes before the start's own camera. Without either, the default start lends
    // its camera; if that has none, the current camera stays.
    if (settings.movementMethod == MovementMethod::FirstPerson) {
        mainCamera->SetFirstPerson();
    } else if (cameraOnStart) {
        SetCameraOnStart();
    } else {
        if (!settings.IsInFirstPerson())
            VekDebug::Log("PlayerStart '" + object().name() + "' has no Camera On Start", this);
        const SceneSettings* scene = KickStarter::sceneSettings();
        if (PlayerStart* other = scene ? scene->defaultPlayerStart : nullptr; other && other != this)
            other->SetCameraOnStart();
    }
    EventManager::Call_OnOccupyPlayerStart(player, this);
}

void PlayerStart::SetCameraOnStart() {
    MainCamera* mainCamera = KickStarter::mainCamera();
    if (!cameraOnStart || !mainCamera) return;
    cameraOnStart->MoveCameraInstant();
    mainCamera->SetGameCamera(cameraOnStart);
    mainCamera->lastNavCamera = cameraOnStart;
}

// ---- Choosing the start

bool PlayerStart::IsFor(int playerID) const {
    // With limitByPlayer set and no IDs listed, the start fits nobody.
    if (limitByPlayer && std::ranges::find(playerIDs, playerID) == playerIDs.end()) return false;
    const bool isActive = playerID == KickStarter::saveSystem().CurrentPlayerID();
    // With player 2 active and InactivePlayersOnly set, the right side is false: player 2 gives
    // true and is turned down, player 3 gives false and fits.
    return limitByActive == PlayerStartActiveOption::NoLimit ||
           isActive == (limitByActive == PlayerStartActiveOption::ActivePlayerOnly);
}

bool PlayerStart::MatchesPreviousScene(int playerID) const {
    if (SettingsManager::CanSwitchPlayers() && !IsFor(playerID)) return false;

    const bool isByName = chooseSceneBy == ChooseSceneBy::Name;
    if (isByName ? previousSceneName.empty() : previousScene < 0) return false;
    // The start stores just a number or a name. The other half is looked up, since the previous
    // scene has both.
    const SceneId own = isByName ? SceneId{Engine::Scenes::indexOf(previousSceneName), previousSceneName}
                                 : SceneId{previousScene, Engine::Scenes::nameOf(previousScene)};
    const SceneId from{GetPlayerPreviousSceneIndex(playerID), GetPlayerPreviousSceneName(playerID)};
    // With neither a number nor a name there is no previous scene, so nothing matches.
    return (from.number >= 0 || !from.name.empty()) && own == from;
}

std::string PlayerStart::GetPlayerPreviousSceneName(int playerID) const {
    if (!SettingsManager::CanSwitchPlayers()) return KickStarter::sceneChanger().PreviousSceneName();
    const PlayerData* record = KickStarter::saveSystem().GetPlayerData(playerID);
    return record ? record->previousSceneName.text() : "";
}

int PlayerStart::GetPlayerPreviousSceneIndex(int playerID) const {
    if (!SettingsManager::CanSwitchPlayers()) return KickStarter::sceneChanger().PreviousSceneIndex();
    const PlayerData* record = KickStarter::saveSystem().GetPlayerData(playerID);
    return record ? record->previousScene : -1;
}

}
