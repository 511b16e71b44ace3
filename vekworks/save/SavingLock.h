#pragma once

namespace Vek {

class Action;

/// Whether the player can currently save.
class SavingLock {
public:
    /// True during speech or a running list, or if it was locked manually. `showDebug` logs the reason.
    bool IsSavingLocked(const Action* actionToIgnore = nullptr, bool showDebug = false) const;
    void SetManualSaveLock(bool state) { lockSave = state; }

private:
    bool lockSave = false;
};

}
