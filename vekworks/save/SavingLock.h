#pragma once

namespace Vek {

class Action;

/// Whether the player can currently save.
class SavingLock {
public:
    /// True during a conversation, while a list blocks gameplay, or if it was locked manually. For an action that
    /// asks, its own list doesn't count, nor do those that a loaded game can resume. `showDebug` logs the reason.
    bool IsSavingLocked(const Action* actionToIgnore = nullptr, bool showDebug = false) const;
    /// True if the running lists and conversations don't matter, because a loaded game can resume them.
    bool CanSaveMidway() const;
    void SetManualSaveLock(bool state) { lockSave = state; }

private:
    bool lockSave = false;
};

}
