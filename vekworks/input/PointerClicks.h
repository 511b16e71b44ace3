#pragma once
#include "vekworks/core/Enumerations.h"

namespace Vek {

/// Turns presses of a pointer button into clicks, double clicks, holding and releasing. Delays are in quarters of a
/// second.
class PointerClicks {
public:
    MouseState state = MouseState::Normal;

    /// Call these every frame, before and after reading the button.
    void BeginFrame();
    void EndFrame(float clickDelay);

    /// True if the press starts a new click, which may also start a drag.
    bool Press(float clickDelay, float doubleClickDelay);
    void Release(bool isDragging);
    bool CanClick() const { return clickTime <= 0; }
    /// Ignores presses for this long.
    void Delay(float clickDelay) { clickTime = clickDelay; }
    bool CanDoubleClick() const { return doubleClickTime > 0 && CanClick(); }
    void AwaitSecond(float doubleClickDelay) { doubleClickTime = doubleClickDelay; }
    bool WasDouble() const { return wasDouble; }
    bool HasClicked(bool twice) const { return rememberedTime > 0 && wasDouble == twice; }
    /// True if the button was released in this frame, but too soon after the press to count as LetGo.
    bool IsTapOver() const { return isTapOver; }

private:
    float clickTime = 0, doubleClickTime = 0;  // until the next press counts; during which it is a double click
    float rememberedTime = 0;                  // seconds during which the last click counts as recent
    bool wasDouble = false;
    bool isTapOver = false;
};

}
