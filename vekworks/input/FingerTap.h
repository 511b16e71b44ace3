#pragma once

namespace Vek {

/// What a finger on the screen is good for, besides pointing.
class FingerTap {
public:
    // ---- The scene may have its tap even if it came before the player had control, but only soon after.

    void Begin(bool isInGameplay, bool mayTapLater);
    void Wait();
    bool MayStillTap() const { return early > 0; }
    void Decide(bool isForScene);
    void Lift() { isSpent = false; }
    /// It has closed a line or a screen, and points at nothing behind that.
    bool IsSpent() const { return isSpent; }

    // ---- Where it drags the cursor, a short touch is a tap once it is over. Thresholds are seconds.

    void DragCursor(bool isDown, float threshold);
    bool IsTap() const { return dragTime == justTapped; }
    bool IsShort(float threshold) const { return dragTime > 0 && dragTime < threshold; }
    bool IsLong(float threshold) const { return dragTime > threshold; }

private:
    static constexpr float justTapped = -1;

    bool isSpent = false;
    float early = 0;  // seconds that are left
    float dragTime = 0;
};

}
