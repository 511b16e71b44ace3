/*
 * Checks which player is controlled, switches control to another one, and moves the recorded
 * position of an inactive one. A switch first saves the current player, then either puts the new
 * player in the old one's place or goes to where the new one was recorded. Most of the work is
 * done on the PlayerData records in SaveSystem, because the new player's instance is made from
 * them. Items, open sub-scenes and position must therefore be in the record before
 * GetSceneInstance or a scene change. The actions return 0 and don't make the list wait.
 */
#include "vekworks/actions/PlayerActions.h"

#include "engine/core/Numbers.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/character/Player.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/InvCollection.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/scene/SubScene.h"

namespace Vek {

bool ActionPlayerCheck::CheckCondition() {
    const Player* player = KickStarter::player();
    // Without a current player the check fails, whatever ID is asked for.
    return player && player->ID == playerID;
}

// ---- ActionPlayerSwitch

void ActionPlayerSwitch::Upgrade() {
    // Turns the older choice into takeOldPlayerPosition. The old value is replaced as well, so a
    // later upgrade doesn't set the flag again after someone has turned it off.
    if (newPlayerPosition == NewPlayerPosition::ReplaceCurrentPlayer) {
        newPlayerPosition = NewPlayerPosition::ReplaceNPC;
        takeOldPlayerPosition = true;
    }
    Action::Upgrade();
}

float ActionPlayerSwitch::Run() {
    SettingsManager& settings = KickStarter::settingsManager();
    if (settings.playerSwitching != PlayerSwitching::Allow) return 0;
    const PlayerPrefab* next = settings.GetPlayerPrefab(playerID);
    const Player* present = KickStarter::player();
    if (!next) {
        LogWarning("Cannot switch Player - no Player with ID = " + Engine::textOfNumber(playerID) + " is defined.");
    } else if (present && present->ID == playerID) {
        // Only a log entry and not a warning, since the wanted player is already in control.
        Log("Cannot switch Player - already controlling the desired character.");
    } else if (!next->playerOb) {
        LogWarning("Cannot switch Player - the Player with ID = " + Engine::textOfNumber(playerID) + " is empty.");
    } else {
        LeaveHotspot();
        // Has to come before the items are transferred. The transfer leaves the live inventory as
        // it is, so saving afterwards could write the given items back into the old player's
        // record.
        KickStarter::saveSystem().SaveCurrentPlayerData();
        if (takeOldPlayerPosition)
            TakePlace(*next);
        else
            SwitchWhereTheyAre(*next);
        if (ActionListManager* lists = KickStarter::actionListManager()) lists->skip.NotePlayer();
    }
    return 0;
}

/// The old player may still finish its walk.
void ActionPlayerSwitch::LeaveHotspot() const {
    PlayerInteraction* interaction = KickStarter::playerInteraction();
    if (!interaction) return;
    // When the old player is replaced or told to stop, the walk to the hotspot ends too. Otherwise
    // only the hotspot is given up and the head turned away from it, while the walk goes on.
    if (takeOldPlayerPosition || stopOldMoving) return interaction->StopMovingToHotspot();
    interaction->GiveUpHotspot();
    if (Player* old = KickStarter::player()) old->ClearHeadTurnTarget(false, HeadFacing::Hotspot);
}

/// Adds the items to those of the new player. Only the records change, because the next player loads theirs.
void ActionPlayerSwitch::TransferItems() const {
    const Player* present = KickStarter::player();
    // With a shared inventory there is nothing to hand over, as both players already use the same
    // items.
    if (!keepInventory || !present || !SettingsManager::InventoryIsPerPlayer()) return;
    SaveSystem& saves = KickStarter::saveSystem();
    // Going through the save data gives a separate collection, so the transfer doesn't touch the
    // live one. What is left in it afterwards becomes the old player's record.
    const auto given = InvCollection::LoadData(present->Inventory()->GetSaveData());
    const auto all = saves.GetItemsFromPlayer(playerID);
    all->TransferAll(given.get());
    saves.AssignItemsToPlayer(*all, playerID);
    saves.AssignItemsToPlayer(*given, present->ID);
}

void ActionPlayerSwitch::CopyOpenScenes() const {
    // Collected in a temporary record, so that only the two sub-scene fields reach the new
    // player's and the rest of it stays as it was.
    PlayerData open;
    KickStarter::sceneChanger().SavePlayerData(open);
    if (PlayerData* record = KickStarter::saveSystem().GetPlayerData(playerID)) {
        record->openSubScenes = open.openSubScenes;
        record->openSubSceneNames = open.openSubSceneNames;
    }
}

void ActionPlayerSwitch::TakePlace(const PlayerPrefab& next) {
    Player* old = KickStarter::player();
    if (!old) {
        LogWarning("Cannot take the old Player's position because no Player is currently active!");
        return;
    }
    SaveSystem& saves = KickStarter::saveSystem();
    MainCamera* mainCamera = KickStarter::mainCamera();
    // Remembered now, because bringing in the new player may attach another camera. It stays null
    // without a main camera, which the test near the end relies on.
    const Engine::Ref<_Camera> camera = mainCamera ? mainCamera->attachedCamera : nullptr;
    // Reads the inventory of the old player and so must run before RemoveFromScene.
    TransferItems();
    old->RemoveFromScene();
    CopyOpenScenes();
    // CurrentPlayerID still names the old player here, because setPlayer follows further down.
    PlayerData *record = saves.GetPlayerData(playerID), *oldRecord = saves.GetPlayerData(saves.CurrentPlayerID());
    if (record && oldRecord) {
        // The copy has to come before the old record is cleared. The other way round, the new
        // player would inherit scene -1, which stands for no scene.
        record->CopyPosition(*oldRecord);
        record->UpdatePresenceInScene();
        oldRecord->currentScene = -1;
        oldRecord->currentSceneName = "";
    }
    Player* player = next.GetSceneInstance(true);
    KickStarter::setPlayer(player);
    if (player) {
        // The new player stands in someone else's place, so a path or a character it was following
        // before no longer applies.
        player->EndPath();
        player->StopFollowing();
    }
    // Goes back to the earlier camera only if the switch changed it. That camera moves to its
    // target first, so the main camera doesn't arrive at an outdated view.
    if (!camera || mainCamera->attachedCamera == camera) return;
    camera->MoveCameraInstant();
    mainCamera->SetGameCamera(camera, 0, MoveMethod::Linear, {}, false, alwaysSnapCamera);
}

void ActionPlayerSwitch::SwitchWhereTheyAre(const PlayerPrefab& next) {
    Player* old = KickStarter::player();
    // A walk found by pathfinding may finish unless stopOldMoving is set. Any other path is ended
    // in both cases.
    if (old && (stopOldMoving || !old->IsPathfinding())) old->EndPath();

    SaveSystem& saves = KickStarter::saveSystem();
    const SceneChanger& scenes = KickStarter::sceneChanger();
    const bool isByName = SceneInfo::IsReferredToByName();
    const std::string sceneName = saves.GetPlayerSceneName(playerID);
    const int sceneIndex = saves.GetPlayerSceneIndex(playerID);
    // A record without a scene gives no place to switch to. The check comes before the items are
    // given away, so a refused switch costs the old player nothing.
    if (isByName ? sceneName.empty() : sceneIndex < 0) {
        const std::string scene =
            isByName ? "scene name = " + sceneName : "scene index = " + Engine::textOfNumber(sceneIndex);
        LogWarning("Cannot switch to Player ID " + Engine::textOfNumber(playerID) + " because " +
                   (saves.GetPlayerData(playerID) ? "their current " + scene : "no save data was found for them."));
        return;
    }
    // The scene counts as open if it is the current one or a loaded sub-scene. With scene 1
    // current and 2 open beside it, a player recorded in 2 is reached without a scene change.
    const bool isOpen = isByName
                            ? sceneName == SceneChanger::CurrentSceneName() || scenes.GetSubScene(sceneName)
                            : sceneIndex == SceneChanger::CurrentSceneIndex() || scenes.GetSubScene(sceneIndex);
    if (old && !isOpen) {
        // The old player's scene is about to be left, so its walk can't finish even when
        // stopOldMoving is off.
        old->Halt();
        saves.SaveCurrentPlayerData();  // so that the old player stands here when control returns
    }
    // Comes after the second save for the same reason as in Run, and before the scene change,
    // which returns from this method.
    TransferItems();
    if (!isOpen)
        return isByName ? saves.SwitchToPlayerInDifferentScene(playerID, sceneName, assignScreenOverlay)
                        : saves.SwitchToPlayerInDifferentScene(playerID, sceneIndex, assignScreenOverlay);

    CopyOpenScenes();
    Player* player = next.GetSceneInstance(true);
    KickStarter::setPlayer(player);
    if (stopNewMoving && player) {
        player->EndPath();
        player->StopFollowing();
    }
    // Null unless the camera should snap, so one test below covers both the option and a missing
    // camera.
    const MainCamera* mainCamera = alwaysSnapCamera ? KickStarter::mainCamera() : nullptr;
    if (mainCamera && mainCamera->attachedCamera) mainCamera->attachedCamera->MoveCameraInstant();
}

// ---- ActionPlayerTeleportInactive

std::shared_ptr<ActionPlayerTeleportInactive> ActionPlayerTeleportInactive::CreateNew(int playerID,
                                                                                      PlayerStart* newPlayerStart,
                                                                                      _Camera* /*newCamera*/) {
    auto made = std::make_shared<ActionPlayerTeleportInactive>();
    made->playerID = playerID;
    made->newTransform = newPlayerStart;
    // Needed for the given start to be used. moveToCurrentScene keeps its default of true, so Run
    // passes the object itself and not just its constant ID.
    made->teleportPlayerStartMethod = TeleportPlayerStartMethod::EnteredHere;
    return made;
}

float ActionPlayerTeleportInactive::Run() {
    SaveSystem& saves = KickStarter::saveSystem();
    const SceneChanger& scenes = KickStarter::sceneChanger();
    // The scene can be chosen by name or by number, while the settings decide which of the two
    // SaveSystem gets. A mismatch is converted: a chosen name goes through NameToIndex when scenes
    // are known by index, and a chosen number through IndexToName in the opposite case.
    const bool isNamed = chooseSceneBy == ChooseSceneBy::Name;
    const std::string name = ConvertTokens(newSceneName);
    if (moveToCurrentScene)
        saves.MoveInactivePlayerToCurrentScene(playerID, teleportPlayerStartMethod, runtimePlayerStart);
    else if (SceneInfo::IsReferredToByName())
        saves.MoveInactivePlayer(playerID, isNamed ? name : scenes.IndexToName(newSceneIndex),
                                 teleportPlayerStartMethod, newTransformConstantID);
    else
        saves.MoveInactivePlayer(playerID, isNamed ? scenes.NameToIndex(name) : newSceneIndex,
                                 teleportPlayerStartMethod, newTransformConstantID);
    return 0;
}

}
