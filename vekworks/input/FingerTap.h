#pragma once
#include <optional>

#include "engine/core/Math.h"

namespace Vek {

/// Decides which presses of a finger or the mouse count as taps, and whether the scene gets them.
class FingerTap {
public:
    // ---- Presses near the moment when the player gets control

    /// Call it first in each frame. `extraClickTime` is in seconds.
    void NoticePress(float extraClickTime);
    /// Who clicks through text clicks once too often. True for another press in the same place, until `extraClickTime`
    /// after the player got control: it isn't meant for the scene.
    bool IsTooMany() const { return isTooMany; }
    /// True in the frame in which a tap on the scene counts that came while the player was held for a moment.
    bool IsLate() const { return isLate; }

    void Begin();  // in the frame in which a touch begins
    void Wait();   // in all other frames
    /// True for a touch that goes on and began just before the player got control.
    bool MayStillTap() const;
    void Decide();                    // now it is a tap in the scene, or is spent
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

    Engine::Vector2 lastPress{0, 0};
    bool isClickingThrough = false;  // the last press came before the player got control
    bool isTooMany = false, isLate = false;
    std::optional<double> held;  // when the player tapped while being held
    bool isSpent = false;
    float early = 0;  // seconds left
    float dragTime = 0;
};

}
