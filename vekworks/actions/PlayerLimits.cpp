/*
 * Restricts what the player may do: directions, jumping, aiming, running, gravity, head turning
 * and movement along a fixed path. ActionPlayerLock writes flags on the Player, skipping those
 * that the movement method or camera perspective has no use for, and then settles the path.
 * ActionPlayerLockPath only ties the player to a path or releases it. Both finish in one call.
 */
#include "vekworks/actions/PlayerLimits.h"

#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

namespace {

void lock(LockType type, bool& locked) {
    // Disabled gives true and Enabled gives false, because the flags say what is locked. NoChange
    // leaves the flag as an earlier action set it.
    if (type != LockType::NoChange) locked = type == LockType::Disabled;
}

}

std::shared_ptr<ActionPlayerLock> ActionPlayerLock::CreateNew(LockType movementLock, LockType jumpLock,
                                                              LockType freeAimLock, LockType cursorLock,
                                                              PlayerMoveLock movementSpeedLock,
                                                              LockType gravityLock, LockType hotspotHeadTurnLock,
                                                              Paths* limitToPath) {
    // The single movement lock is used for all four directions.
    return CreateNew(movementLock, movementLock, movementLock, movementLock, jumpLock, freeAimLock, cursorLock,
                     movementSpeedLock, gravityLock, hotspotHeadTurnLock, limitToPath);
}

float ActionPlayerLock::Run() {
    Player* player = KickStarter::player();
    const SettingsManager& settings = KickStarter::settingsManager();
    if (!player) {
        LogWarning("No Player found!");
        return 0;
    }
    // Pointer movement has no separate directions, so the lock for up decides for all four. It is
    // written into the fields themselves, so LimitToPath sees the same values.
    if (settings.IsMovedByPointer()) doDownLock = doLeftLock = doRightLock = doUpLock;
    lock(doUpLock, player->upMovementLocked);
    lock(doDownLock, player->downMovementLocked);
    lock(doLeftLock, player->leftMovementLocked);
    lock(doRightLock, player->rightMovementLocked);
    if (settings.movementMethod != MovementMethod::PointAndClick) lock(doJumpLock, player->jumpingLocked);
    if (settings.IsInFirstPerson()) lock(freeAimLock, player->freeAimLocked);
    // The cursor has no flag on the player, so NoChange must be tested here instead of in lock().
    if (PlayerInput* input = KickStarter::playerInput(); input && cursorState != LockType::NoChange)
        input->SetInGameCursorState(cursorState == LockType::Enabled);
    if (doRunLock != PlayerMoveLock::NoChange) player->runningLocked = doRunLock;
    LimitToPath(*player);
    // Disabled gravity sets ignoreGravity to true, which fits the sense of lock() without turning
    // it round.
    lock(doGravityLock, player->ignoreGravity);
    if (SceneSettings::CameraPerspective() != CameraPerspective::TwoD && settings.playerFacesHotspots)
        lock(doHotspotHeadTurnLock, player->lockHotspotHeadTurning);
    return 0;
}

void ActionPlayerLock::LimitToPath(Player& player) {
    if (movePath) {
        player.SetLockedPath(movePath, lockedPathCanReverse);
        player.SetMoveDirectionAsForward();
        return;
    }
    if (!player.GetPath()) return;
    // Enabling a direction counts as a change just like disabling it. If only doUpLock is set,
    // even to Enabled, a walk found by pathfinding ends; with all four at NoChange it goes on.
    const bool changesMovement = doUpLock != LockType::NoChange || doDownLock != LockType::NoChange ||
                                 doLeftLock != LockType::NoChange || doRightLock != LockType::NoChange;
    if (!player.IsPathfinding() || changesMovement) return player.EndPath();
    // Only a forced walk or run alters the speed of a walk in progress. The character and its path
    // are set together so that they agree.
    if (doRunLock != PlayerMoveLock::AlwaysWalk && doRunLock != PlayerMoveLock::AlwaysRun) return;
    player.isRunning = doRunLock == PlayerMoveLock::AlwaysRun;
    player.GetPath()->pathSpeed = player.isRunning ? PathSpeed::Run : PathSpeed::Walk;
}

float ActionPlayerLockPath::Run() {
    const SettingsManager& settings = KickStarter::settingsManager();
    Player* player = KickStarter::player();
    if (settings.movementMethod != MovementMethod::Direct &&
        settings.movementMethod != MovementMethod::FirstPerson) {
        LogWarning("The Player can only be locked to a Path when using Direct or First Person movement.");
    } else if (!player) {
        LogWarning("No Player found!");
    } else if (unlock) {
        // Unlocking comes first, so a path that is also assigned is ignored. With neither of them,
        // nothing happens.
        player->ReleaseLockedPath();
    } else if (runtimeMovePath) {
        player->SetLockedPath(runtimeMovePath, lockedPathCanReverse, pathSnapping, snapNodeIndex);
        player->SetMoveDirectionAsForward();
    }
    return 0;
}

}
