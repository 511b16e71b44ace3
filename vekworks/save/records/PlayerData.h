#pragma once
#include "engine/core/Math.h"
#include "vekworks/save/records/ScriptData.h"

namespace Vek {

class Player;
class PlayerStart;
struct SceneId;

ENUMERATION(TeleportPlayerStartMethod, SceneDefault, BasedOnPrevious, EnteredHere)

/// The saved state of a player character. The names and their order are part of the file format.
class PlayerData {
public:
    FIELD(int, playerID);
    FIELD(int, currentScene, -1);
    FIELD(SavedText, currentSceneName, "");
    FIELD(int, previousScene, -1);
    FIELD(SavedText, previousSceneName, "");
    FIELD(SavedText, openSubScenes, "");
    FIELD(SavedText, openSubSceneNames, "");
    FIELD(float, playerLocX);
    FIELD(float, playerLocY);
    FIELD(float, playerLocZ);
    FIELD(float, playerRotY);
    FIELD(float, playerWalkSpeed);
    FIELD(float, playerRunSpeed);
    FIELD(SavedText, playerIdleAnim, "");
    FIELD(SavedText, playerWalkAnim, "");
    FIELD(SavedText, playerTalkAnim, "");
    FIELD(SavedText, playerRunAnim, "");
    FIELD(SavedText, playerWalkSound, "");
    FIELD(SavedText, playerRunSound, "");
    FIELD(SavedText, playerPortraitGraphic, "");
    FIELD(SavedText, playerSpeechLabel, "");
    FIELD(int, playerDisplayLineID);
    FIELD(int, playerTargetNode);
    FIELD(int, playerPrevNode);
    FIELD(SavedText, playerPathData, "");
    FIELD(bool, playerIsRunning);
    FIELD(bool, playerLockedPath);
    FIELD(bool, playerLockedPathReversing);
    FIELD(int, playerLockedPathType);
    FIELD(int, playerActivePath);
    FIELD(bool, playerPathAffectY);
    FIELD(int, lastPlayerTargetNode);
    FIELD(int, lastPlayerPrevNode);
    FIELD(int, lastPlayerActivePath);
    FIELD(bool, playerUpLock);
    FIELD(bool, playerDownLock);
    FIELD(bool, playerLeftlock);
    FIELD(bool, playerRightLock);
    FIELD(int, playerRunLock);
    FIELD(bool, playerFreeAimLock);
    FIELD(bool, playerIgnoreGravity);
    FIELD(bool, playerLockDirection);
    FIELD(SavedText, playerSpriteDirection, "");
    FIELD(bool, playerLockScale);
    FIELD(float, playerSpriteScale);
    FIELD(bool, playerLockSorting);
    FIELD(int, playerSortingOrder);
    FIELD(SavedText, playerSortingLayer, "");
    FIELD(SavedText, inventoryData, "");
    FIELD(bool, inCustomCharState);
    FIELD(bool, playerLockHotspotHeadTurning);
    FIELD(bool, isHeadTurning);
    FIELD(int, headTargetID);
    FIELD(float, headTargetX);
    FIELD(float, headTargetY);
    FIELD(float, headTargetZ);
    FIELD(int, gameCamera);
    FIELD(int, lastNavCamera);
    FIELD(int, lastNavCamera2);
    FIELD(float, mainCameraLocX);
    FIELD(float, mainCameraLocY);
    FIELD(float, mainCameraLocZ);
    FIELD(float, mainCameraRotX);
    FIELD(float, mainCameraRotY);
    FIELD(float, mainCameraRotZ);
    FIELD(bool, isSplitScreen);
    FIELD(bool, isTopLeftSplit);
    FIELD(bool, splitIsVertical);
    FIELD(int, splitCameraID);
    FIELD(float, splitAmountMain);
    FIELD(float, splitAmountOther);
    FIELD(float, shakeIntensity);
    FIELD(float, shakeDuration);
    FIELD(int, shakeEffect);
    FIELD(float, overlayRectX);
    FIELD(float, overlayRectY);
    FIELD(float, overlayRectWidth);
    FIELD(float, overlayRectHeight);
    FIELD(bool, followSortingMap);
    FIELD(int, customSortingMapID);
    FIELD(int, activeDocumentID, -1);
    FIELD(SavedText, collectedDocumentData, "");
    FIELD(SavedText, lastOpenDocumentPagesData, "");
    FIELD(SavedText, playerObjectivesData, "");
    FIELD(int, followTargetID);
    FIELD(bool, followTargetIsPlayer);
    FIELD(float, followFrequency);
    FIELD(float, followDistance);
    FIELD(float, followDistanceMax);
    FIELD(bool, followFaceWhenIdle);
    FIELD(bool, followRandomDirection);
    FIELD(bool, followAcrossScenes);
    FIELD(SavedText, leftHandIKState, "");
    FIELD(SavedText, rightHandIKState, "");
    FIELD(SavedText, spriteDirectionData, "");
    FIELD(std::vector<ScriptData>, playerScriptData);
    // Where the character will enter a scene that isn't open yet.
    FIELD(int, tempPlayerStart);  // constant ID; -1 to choose by the method, 0 if there is nothing to do
    FIELD(TeleportPlayerStartMethod, tempTeleportPlayerStartMethod);

    // ---- Where the character is. If that scene isn't open, the character will enter it at the stored start
    // position.

    void UpdateCurrentAndShiftPrevious(int newSceneIndex);
    void UpdateCurrentAndShiftPrevious(const std::string& newSceneName);
    void MoveToOpenScene();
    void UpdatePosition(int newSceneIndex, TeleportPlayerStartMethod teleportPlayerStartMethod, int playerStartID);
    void UpdatePosition(const std::string& newSceneName, TeleportPlayerStartMethod teleportPlayerStartMethod,
                        int playerStartID);
    /// Moves the character to the open scene. `newPlayerStart` only counts with the method EnteredHere.
    void UpdatePosition(TeleportPlayerStartMethod teleportPlayerStartMethod, PlayerStart* newPlayerStart);
    void UpdatePositionFromPlayerStart(PlayerStart* playerStart);
    /// Places the character at its stored start position once it has appeared in the scene.
    void UpdateFromTempPosition(const Player* sceneInstance);
    void CopyPosition(const PlayerData& originalData);
    /// Creates the character if its scene is open, otherwise removes it.
    void UpdatePresenceInScene();
    void SpawnIfFollowingActive();

    void ClearPathData();
    void StopPlayerMovementOnLoad();
    Engine::Vector3 PlayerPosition() const { return {playerLocX, playerLocY, playerLocZ}; }
    Engine::Quaternion PlayerRotation() const;

private:
    void OnUpdatePosition(bool inCurrentScene, TeleportPlayerStartMethod teleportPlayerStartMethod,
                          int playerStartID);
    bool IsIn(const SceneId& scene) const;
};

}
