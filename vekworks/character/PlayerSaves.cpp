#include "engine/motion/Animator.h"
#include "vekworks/character/Player.h"
#include "vekworks/character/engines/AnimEngine.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/save/records/PlayerData.h"

namespace Vek {

using Engine::Vector3;

PlayerData& Player::SaveData(PlayerData& playerData) {
    Save(playerData);
    if (isSteered) playerData.playerPathData = "";  // who continues holds no key
    if (GetAnimEngine()) GetAnimEngine()->SavePlayerData(playerData);
    playerData.playerID = ID;
    const Vector3 place = transform().position();
    playerData.playerLocX = place.x;
    playerData.playerLocY = place.y;
    playerData.playerLocZ = place.z;
    playerData.playerRotY = Engine::eulerOf(TransformRotation()).y;
    playerData.playerUpLock = upMovementLocked;
    playerData.playerDownLock = downMovementLocked;
    playerData.playerLeftlock = leftMovementLocked;
    playerData.playerRightLock = rightMovementLocked;
    playerData.playerRunLock = int(runningLocked);
    playerData.playerFreeAimLock = freeAimLocked;
    playerData.playerIgnoreGravity = ignoreGravity;
    playerData.playerLockHotspotHeadTurning = lockHotspotHeadTurning;
    const bool isLocked = lockedPath && activePath && !IsPathfinding();
    playerData.playerLockedPath = isLocked;
    playerData.playerLockedPathReversing = isLocked && lockedPathCanReverse;
    playerData.playerLockedPathType = isLocked ? int(lockedPathType) : 0;
    return object().isActive() ? KickStarter::levelStorage().SavePlayerData(this, playerData) : playerData;
}

void Player::LoadData(PlayerData& playerData) {
    upMovementLocked = playerData.playerUpLock;
    downMovementLocked = playerData.playerDownLock;
    leftMovementLocked = playerData.playerLeftlock;
    rightMovementLocked = playerData.playerRightLock;
    runningLocked = PlayerMoveLock(std::clamp(playerData.playerRunLock, 0, int(PlayerMoveLock::NoChange)));
    freeAimLocked = playerData.playerFreeAimLock;
    if (lockedPath) EndPath();

    playerData.UpdateFromTempPosition(this);
    Teleport(playerData.PlayerPosition());
    SetRotation(playerData.playerRotY);
    SetMoveDirectionAsForward();
    if (GetAnimEngine()) GetAnimEngine()->LoadPlayerData(playerData);
    lockHotspotHeadTurning = playerData.playerLockHotspotHeadTurning;
    ignoreGravity = playerData.playerIgnoreGravity;
    Load(playerData);
    if (playerData.playerLockedPath && activePath && !IsPathfinding()) {
        lockedPath = true;
        lockedPathCanReverse = playerData.playerLockedPathReversing;
        lockedPathType = Vek_PathType(playerData.playerLockedPathType);
    }
    if (ID >= -1) KickStarter::levelStorage().LoadPlayerData(this, playerData);
    if (GetAnimator()) GetAnimator()->step(0);
}

}
