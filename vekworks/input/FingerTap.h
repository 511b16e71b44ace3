#pragma once

namespace Vek {

/// Decides whether a touch counts as a tap, and whether the scene gets it.
class FingerTap {
public:
    // ---- A touch that began just before the player got control can still count as a tap in the scene.

    void Begin(bool isInGameplay, bool mayTapLater);  // in the frame in which a touch begins
    void Wait();                                      // in all other frames
    bool MayStillTap() const { return early > 0; }
    void Decide(bool isForScene);     // once the player has control: it is a tap, or is spent
    void Lift() { isSpent = false; }  // no finger is down any more
    /// True if the touch was used to close a line or a screen, so that it doesn't also point at something behind.
    bool IsSpent() const { return isSpent; }

    // ---- If fingers drag the cursor, a short touch counts as a tap when it ends. Thresholds are in seconds.

    void DragCursor(bool isDown, float threshold);
    bool IsTap() const { return dragTime == justTapped; }
    bool IsShort(float threshold) const { return dragTime > 0 && dragTime < threshold; }
    bool IsLong(float threshold) const { return dragTime > threshold; }

private:
    static constexpr float justTapped = -1;

    bool isSpent = false;
    float early = 0;  // seconds left
    float dragTime = 0;
};

}
