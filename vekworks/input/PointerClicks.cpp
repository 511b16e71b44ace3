/*
 * Times the presses of a button to tell clicks, double clicks, taps and releases apart. BeginFrame
 * runs the countdowns down, Press and Release then move the state, and EndFrame remembers a click
 * for a while.
 */
#include "vekworks/input/PointerClicks.h"

#include <algorithm>

#include "engine/frame/Time.h"

namespace Vek {

void PointerClicks::BeginFrame() {
    // Four units pass in each second, so a delay of 2 lasts half a second.
    const float passed = 4 * Engine::Time::unscaledDelta();
    clickTime = std::max(clickTime - passed, 0.0f);
    doubleClickTime = std::max(doubleClickTime - passed, 0.0f);
    isTapOver = false;
}

bool PointerClicks::Press(float clickDelay, float doubleClickDelay) {
    if (state != MouseState::Normal || !CanClick()) return false;
    const bool isSecond = doubleClickTime > 0;
    state = isSecond ? MouseState::DoubleClick : MouseState::SingleClick;
    Delay(clickDelay);
    if (!isSecond) AwaitSecond(doubleClickDelay);
    return !isSecond;
}

void PointerClicks::Release(bool isDragging) {
    if (state == MouseState::Normal) return;
    const bool isLetGo = state == MouseState::HeldDown && !isDragging && CanClick();
    state = isLetGo ? MouseState::LetGo : MouseState::Normal;
    isTapOver = !isLetGo && !CanClick();
}

void PointerClicks::EndFrame(float clickDelay) {
    switch (state) {
        case MouseState::SingleClick:
        case MouseState::RightClick:
        case MouseState::DoubleClick:
            wasDouble = state == MouseState::DoubleClick;
            rememberedTime = clickDelay;
            return;
        case MouseState::LetGo:
            wasDouble = false;
            [[fallthrough]];
        default:
            // The countdown starts only once the state has left the click, as each frame spent in
            // it sets the time again.
            if (rememberedTime > 0) rememberedTime -= Engine::Time::delta();
    }
}

}
