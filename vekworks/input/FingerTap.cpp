#include "vekworks/input/FingerTap.h"

#include <algorithm>

#include "engine/frame/Time.h"

namespace Vek {

void FingerTap::Begin(bool isInGameplay, bool mayTapLater) {
    isSpent = !isInGameplay;
    constexpr float grace = 0.3f;  // seconds
    early = mayTapLater ? grace : 0;
}

void FingerTap::Wait() {
    early = std::max(early - Engine::Time::unscaledDelta(), 0.0f);
}

void FingerTap::Decide(bool isForScene) {
    early = 0;
    isSpent = !isForScene;
}

void FingerTap::DragCursor(bool isDown, float threshold) {
    if (isDown)
        dragTime += Engine::Time::unscaledDelta();
    else
        dragTime = IsShort(threshold) ? justTapped : 0;
}

}
