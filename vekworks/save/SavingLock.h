#pragma once

namespace Vek {

class Action;

/// What keeps the player from saving.
class SavingLock {
public:
    /// By talk, by a list that is at work, or by hand. With `showDebug` it tells why.
    bool IsSavingLocked(const Action* actionToIgnore = nullptr, bool showDebug = false) const;
    void SetManualSaveLock(bool state) { lockSave = state; }

private:
    bool lockSave = false;
};

}
