/*
 * Declares two actions that limit the player's control. The first sets a group of locks in one go,
 * each of which starts at NoChange so that a list can alter one aspect and leave the others alone,
 * and it can also take a path. The second deals with a path only, but adds a way to release it and
 * a choice of where the player joins it.
 */
#pragma once
#include "vekworks/actions/SystemActions.h"
#include "vekworks/character/Player.h"

// Actions that restrict what the player can do.
namespace Vek {

class ActionPlayerLock final : public Action {
public:
    ACTION(ActionPlayerLock, Player, "Constrain",
           "Locks and unlocks various aspects of the Player's control, and can limit their movement to a path.")
    FIELD(LockType, doUpLock, LockType::NoChange);
    FIELD(LockType, doDownLock, LockType::NoChange);
    FIELD(LockType, doLeftLock, LockType::NoChange);
    FIELD(LockType, doRightLock, LockType::NoChange);
    FIELD(LockType, doJumpLock, LockType::NoChange);
    FIELD(LockType, freeAimLock, LockType::NoChange);
    FIELD(LockType, cursorState, LockType::NoChange);
    FIELD(LockType, doGravityLock, LockType::NoChange);
    FIELD(LockType, doHotspotHeadTurnLock, LockType::NoChange);
    // Has its own type, so a LockType can't be assigned here as it can for the other locks.
    FIELD(PlayerMoveLock, doRunLock, PlayerMoveLock::NoChange);
    /// Null ends the current path, except for a walk to a point if no direction is locked or unlocked.
    FIELD(Engine::Ref<Paths>, movePath);
    FIELD(bool, lockedPathCanReverse);
    // Not in the order of the fields: doRunLock comes before doGravityLock. As
    // lockedPathCanReverse isn't listed, set it on the action once made.
    FACTORY(CreateNew, doUpLock, doDownLock, doLeftLock, doRightLock, doJumpLock, freeAimLock, cursorState,
            doRunLock, doGravityLock, doHotspotHeadTurnLock, movePath)
    /// Uses the same lock for all four directions.
    static std::shared_ptr<ActionPlayerLock> CreateNew(LockType movementLock, LockType jumpLock,
                                                       LockType freeAimLock, LockType cursorLock,
                                                       PlayerMoveLock movementSpeedLock, LockType gravityLock,
                                                       LockType hotspotHeadTurnLock, Paths* limitToPath);

    float Run() override;

private:
    void LimitToPath(Player& player);
};

class ActionPlayerLockPath final : public Action {
public:
    ACTION(ActionPlayerLockPath, Player, "Lock to Path",
           "When using Direct or First Person control, constrains the Player's movement to a pre-defined Path.")
    FIELD(bool, unlock);
    OBJECT(Paths, movePath, movePathConstantID, movePathParameterID, runtimeMovePath);
    INPUT(int, snapNodeIndex, snapNodeIndexParameterID);  // for SnapToNode
    FIELD(bool, lockedPathCanReverse);
    FIELD(PathSnapping, pathSnapping, PathSnapping::SnapToStart);
    // Takes just the path; set unlock, the snapping and lockedPathCanReverse on the action
    // afterwards.
    FACTORY(CreateNew, movePath)

    float Run() override;
};

}
