#pragma once
#include "vekworks/actionlist/ActionCheck.h"
#include "vekworks/save/records/PlayerData.h"
#include "vekworks/scene/PlayerStart.h"

// Actions that switch between player characters and place inactive ones. They need player switching in the
// settings.
namespace Vek {

class _Camera;
struct PlayerPrefab;

ENUMERATION(NewPlayerPosition, ReplaceCurrentPlayer, ReplaceNPC, AppearAtMarker, AppearInOtherScene,
            ReplaceAssociatedNPC)

class ActionPlayerCheck final : public ActionCheck {
public:
    ACTION(ActionPlayerCheck, Player, "Check", "Queries which Player is being controlled.")
    INPUT(int, playerID, playerIDParameterID);
    FACTORY(CreateNew, playerID)

    bool CheckCondition() override;
};

class ActionPlayerSwitch final : public Action {
public:
    ACTION(ActionPlayerSwitch, Player, "Switch",
           "Switches control to another Player, either where it is or in place of the current one.")
    INPUT(int, playerID, playerIDParameterID);
    FIELD(bool, keepInventory);           // the old player gives its items to the new one
    FIELD(bool, alwaysSnapCamera, true);  // the camera cuts to the new player instead of gliding
    FIELD(bool, assignScreenOverlay);     // to another scene: fades from this one's last picture
    FIELD(bool, stopOldMoving);           // otherwise the old player finishes its walk
    FIELD(bool, stopNewMoving);
    FIELD(bool, takeOldPlayerPosition);  // the new player replaces the old one; otherwise both stay where they are
    FIELD(NewPlayerPosition, newPlayerPosition, NewPlayerPosition::ReplaceNPC);  // older data
    FACTORY(CreateNew, playerID, takeOldPlayerPosition, keepInventory)

    void Upgrade() override;
    float Run() override;

private:
    void TakePlace(const PlayerPrefab& next);
    void SwitchWhereTheyAre(const PlayerPrefab& next);
    void LeaveHotspot() const;
    void TransferItems() const;
    void CopyOpenScenes() const;
};

class ActionPlayerTeleportInactive final : public Action {
public:
    ACTION(ActionPlayerTeleportInactive, Player, "Teleport inactive",
           "Moves the recorded position of an inactive Player to the current scene.")
    INPUT(int, playerID, playerIDParameterID);
    FIELD(bool, moveToCurrentScene, true);
    FIELD(ChooseSceneBy, chooseSceneBy, ChooseSceneBy::Number);  // without moveToCurrentScene
    FIELD(std::string, newSceneName);
    FIELD(int, newSceneIndex);
    FIELD(TeleportPlayerStartMethod, teleportPlayerStartMethod, TeleportPlayerStartMethod::SceneDefault);
    /// For EnteredHere. In another scene, only the constant id can refer to it.
    OBJECT(PlayerStart, newTransform, newTransformConstantID, newTransformParameterID, runtimePlayerStart);
    /// The camera isn't used: the player's start names its own.
    static std::shared_ptr<ActionPlayerTeleportInactive> CreateNew(int playerID, PlayerStart* newPlayerStart,
                                                                   _Camera* newCamera = nullptr);

    float Run() override;
};

}
