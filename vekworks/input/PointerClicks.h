#pragma once
#include "vekworks/core/Enumerations.h"

namespace Vek {

/// What a pointer's button does: from one press to the next it clicks, perhaps twice, is held, and let go. Delays are in
/// quarters of a second.
class PointerClicks {
public:
    MouseState state = MouseState::Normal;

    /// In each frame, before the button is read and after it.
    void BeginFrame();
    void EndFrame(float clickDelay);

    /// Whether it begins a click, with which a drag may begin as well.
    bool Press(float clickDelay, float doubleClickDelay);
    void Release(bool isDragging);
    bool CanClick() const { return clickTime <= 0; }
    /// The next press has to wait.
    void Delay(float clickDelay) { clickTime = clickDelay; }
    bool CanDoubleClick() const { return doubleClickTime > 0 && CanClick(); }
    void AwaitSecond(float doubleClickDelay) { doubleClickTime = doubleClickDelay; }
    bool WasDouble() const { return wasDouble; }
    bool HasClicked(bool twice) const { return rememberedTime > 0 && wasDouble == twice; }
    /// In this frame, too soon after the press to be a letting go.
    bool IsTapOver() const { return isTapOver; }

private:
    float clickTime = 0, doubleClickTime = 0;  // until the next press counts; in which it is a double click
    float rememberedTime = 0;                  // seconds in which the last click is recent
    bool wasDouble = false;
    bool isTapOver = false;
};

}
