/*
 * Writes a player's state into its saved record and reads it back. What players share with other
 * characters travels through a temporary NPCData, which Save fills and Load consumes, and one list
 * of field pairs copies it in both directions. Movement locks, place and the locked path are
 * copied directly. When loading, the order matters: the old path lock ends first, then the place
 * is set, then the shared state is loaded, and only then can the locked path be found again.
 */
#include "engine/motion/Animator.h"
#include "vekworks/character/Player.h"
#include "vekworks/character/engines/AnimEngine.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/save/records/PlayerData.h"
#include "vekworks/save/remember/NPCData.h"

namespace Vek {

using Engine::Vector3;

namespace {

/// Calls `copy` for each value that a player's record shares with that of any other character.
template <class Any, class Own, class Copy>
void eachShared(Any& any, Own& own, const Copy& copy) {
    // The NPCData member is always the first argument and the player's the second. The direction
    // of the copy lies in the callback, so a pair added here is both saved and loaded.
    copy(any.walkSpeed, own.playerWalkSpeed);
    copy(any.runSpeed, own.playerRunSpeed);
    copy(any.walkSound, own.playerWalkSound);
    copy(any.runSound, own.playerRunSound);
    copy(any.portraitGraphic, own.playerPortraitGraphic);
    copy(any.speechLabel, own.playerSpeechLabel);
    copy(any.displayLineID, own.playerDisplayLineID);
    copy(any.lockDirection, own.playerLockDirection);
    copy(any.spriteDirection, own.playerSpriteDirection);
    copy(any.spriteDirectionData, own.spriteDirectionData);
    copy(any.lockScale, own.playerLockScale);
    copy(any.spriteScale, own.playerSpriteScale);
    copy(any.lockSorting, own.playerLockSorting);
    copy(any.sortingOrder, own.playerSortingOrder);
    copy(any.sortingLayer, own.playerSortingLayer);
    copy(any.followSortingMap, own.followSortingMap);
    copy(any.customSortingMapID, own.customSortingMapID);
    copy(any.pathID, own.playerActivePath);
    copy(any.pathData, own.playerPathData);
    copy(any.targetNode, own.playerTargetNode);
    copy(any.prevNode, own.playerPrevNode);
    copy(any.isRunning, own.playerIsRunning);
    copy(any.pathAffectY, own.playerPathAffectY);
    copy(any.lastPathID, own.lastPlayerActivePath);
    copy(any.lastTargetNode, own.lastPlayerTargetNode);
    copy(any.lastPrevNode, own.lastPlayerPrevNode);
    copy(any.followTargetID, own.followTargetID);
    copy(any.followTargetIsPlayer, own.followTargetIsPlayer);
    copy(any.followFrequency, own.followFrequency);
    copy(any.followDistance, own.followDistance);
    copy(any.followDistanceMax, own.followDistanceMax);
    copy(any.followFaceWhenIdle, own.followFaceWhenIdle);
    copy(any.followRandomDirection, own.followRandomDirection);
    copy(any.inCustomCharState, own.inCustomCharState);
    copy(any.isHeadTurning, own.isHeadTurning);
    copy(any.headTargetID, own.headTargetID);
    copy(any.headTargetX, own.headTargetX);
    copy(any.headTargetY, own.headTargetY);
    copy(any.headTargetZ, own.headTargetZ);
    copy(any.leftHandIKState, own.leftHandIKState);
    copy(any.rightHandIKState, own.rightHandIKState);
}

}

PlayerData& Player::SaveData(PlayerData& playerData) {
    NPCData shared;
    Save(shared);
    eachShared(shared, playerData, [](const auto& from, auto& to) { to = from; });
    // Must come after the shared copy, which would otherwise put the path data back.
    if (isSteered) playerData.playerPathData = "";  // who continues holds no key
    // Only kept when the followed character is the player. With any other target it is saved as
    // false, even if followAcrossScenes is set.
    playerData.followAcrossScenes = playerData.followTargetIsPlayer && followAcrossScenes;
    if (GetAnimEngine()) GetAnimEngine()->SavePlayerData(playerData);
    playerData.playerID = ID;
    const Vector3 place = transform().position();
    playerData.playerLocX = place.x;
    playerData.playerLocY = place.y;
    playerData.playerLocZ = place.z;
    // The rotation isn't in the shared list, so it is taken from what Save has just stored.
    playerData.playerRotY = shared.RotY;
    playerData.playerUpLock = upMovementLocked;
    playerData.playerDownLock = downMovementLocked;
    playerData.playerLeftlock = leftMovementLocked;
    playerData.playerRightLock = rightMovementLocked;
    playerData.playerRunLock = int(runningLocked);
    playerData.playerFreeAimLock = freeAimLocked;
    playerData.playerIgnoreGravity = ignoreGravity;
    playerData.playerLockHotspotHeadTurning = lockHotspotHeadTurning;
    // The lock counts only while its path is the active one or the one to resume. Otherwise the
    // three values are saved as false, false and 0, even if lockedPath is still set.
    playerData.playerLockedPath = IsLockedToPath();
    playerData.playerLockedPathReversing = IsLockedToPath() && lockedPathCanReverse;
    playerData.playerLockedPathType = IsLockedToPath() ? int(lockedPathType) : 0;
    // An inactive object skips the level storage, and its record is returned as filled in above.
    return object().isActive() ? KickStarter::levelStorage().SavePlayerData(this, playerData) : playerData;
}

void Player::LoadData(PlayerData& playerData) {
    upMovementLocked = playerData.playerUpLock;
    downMovementLocked = playerData.playerDownLock;
    leftMovementLocked = playerData.playerLeftlock;
    rightMovementLocked = playerData.playerRightLock;
    // A number outside the enumeration is moved to its nearest end: 7 becomes NoChange and -1
    // becomes Free.
    runningLocked = PlayerMoveLock(std::clamp(playerData.playerRunLock, 0, int(PlayerMoveLock::NoChange)));
    freeAimLocked = playerData.playerFreeAimLock;
    // A lock from before the load ends here, ahead of the teleport, so that it doesn't carry over
    // into the restored state.
    if (lockedPath) EndPath();

    // Runs before the position and rotation are read, so that the player gets whatever this call
    // changes in the record.
    playerData.UpdateFromTempPosition(this);
    Teleport(playerData.PlayerPosition());
    SetRotation(playerData.playerRotY);
    SetMoveDirectionAsForward();
    if (GetAnimEngine()) GetAnimEngine()->LoadPlayerData(playerData);
    lockHotspotHeadTurning = playerData.playerLockHotspotHeadTurning;
    ignoreGravity = playerData.playerIgnoreGravity;
    NPCData shared;
    eachShared(shared, playerData, [](auto& to, const auto& from) { to = from; });
    Load(shared, playerData.followAcrossScenes);
    // Has to follow Load, because the path is taken from the active or last path that Load
    // restores. A walk on the character's own path is left out, since that path is rebuilt each
    // time. If there is nothing to resume, lockedPath becomes null and the player is not locked.
    if (playerData.playerLockedPath && !IsPathfinding()) {
        lockedPath = activePath ? activePath.get() : PathToResume();  // something may have stopped the player on it
        lockedPathCanReverse = playerData.playerLockedPathReversing;
        lockedPathType = Vek_PathType(playerData.playerLockedPathType);
    }
    // Players made local to a scene, with IDs of -2 and below, skip this step.
    if (ID >= -1) KickStarter::levelStorage().LoadPlayerData(this, playerData);
    // A step of zero length lets the animator take in the restored values without moving on in
    // time.
    if (GetAnimator()) GetAnimator()->step(0);
}

}
