/*
 * Turns held keys, pad buttons and touches into a level, and the level or a pause into the
 * engine's time scale. A level or a pause refills a countdown of two frames. When it runs out, the
 * scale goes back to 1 once, and after that this code leaves the scale to others.
 */
#include "game/debug/DebugTimeScaler.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/input/Pads.h"
#include "engine/platform/Screen.h"
#include "game/common/DevelopmentBuild.h"

using namespace Engine;

namespace Qarn::UI {

void DebugTimeScaler::onFrame() {
    if (!isDevelopmentBuild) return;
    const int level = std::max(KeyLevel(), TouchLevel());
    const bool wasPaused = pause_;
    UpdatePause();
    if (level > 0 || pause_) enableFrameCounter_ = 2;
    if (enableFrameCounter_ <= 0) return;
    --enableFrameCounter_;
    // Without wasPaused, the frame that ends our own pause would return here too, and the scale
    // would stay at 0.
    if (Time::scale() == 0 && !pause_ && !wasPaused) return;  // other code has paused it
    if (enableFrameCounter_ <= 0)
        Time::setScale(1);
    else
        Time::setScale(pause_ ? 0 : ScaleOf(level));
}

float DebugTimeScaler::ScaleOf(int level) const {
    if (level < 1 || timeScaleArr_.empty()) return 1;
    // With 1, 5, 10, 30, level 1 gives 5 and level 3 or more gives 30.
    return timeScaleArr_[std::min(size_t(level), timeScaleArr_.size() - 1)];
}

int DebugTimeScaler::KeyLevel() {
    constexpr size_t start = 6;  // a pad's button
    const auto held = std::ranges::count_if(Pads::all(), [](const Pad& pad) { return pad.buttons[start].down; });
    const int before = std::exchange(pressedKeyCount_, int(held) + (Input::isKeyHeld("1") ? 1 : 0));
    if (pressedKeyCount_ == 0) return 0;
    // While something stays held, the level stays too; a further button doesn't count as a new
    // press.
    if (before > 0) return keyTimeScaleLv_;
    const double now = Time::unscaled();
    // Presses at 10.0, 10.3 and 10.6 seconds give levels 1, 2 and 3, while a longer gap starts
    // again at 1. Unscaled time keeps the interval the same at any speed.
    const bool isQuick = lastShiftDownTime_ >= 0 && now - lastShiftDownTime_ < keyInterval_;
    lastShiftDownTime_ = now;
    return keyTimeScaleLv_ = isQuick ? keyTimeScaleLv_ + 1 : 1;
}

int DebugTimeScaler::TouchLevel() {
    const std::vector<Touch>& touches = Input::touches();
    if (touches.size() != 2) return 0;
    const Touch& second = touches[1];
    if (second.phase == Touch::Phase::Began) beginTouchPosition_ = second.position;
    // One level for each tenth of the height: 250 up on a screen of 1000 gives 2, and sliding down
    // gives 0.
    return std::max(int((second.position.y - beginTouchPosition_.y) / (float(Screen::height()) / 10)), 0);
}

void DebugTimeScaler::UpdatePause() {
    if (pauseTouchCountdown_ > 0) pauseTouchCountdown_ -= Time::unscaledDelta();
    const std::vector<Touch>& touches = Input::touches();
    if (touches.size() == 2) {
        const float width = float(Screen::width()), height = float(Screen::height());
        const auto isTouched = [&](float left) {
            const Rect strip{left, 0, width * 0.1f, height};
            return std::ranges::any_of(touches, [&](const Touch& touch) { return strip.contains(touch.position); });
        };
        // Renewed while both edges are touched, so the fingers may leave up to 0.1 seconds apart
        // and still count as lifted together.
        if (isTouched(0) && isTouched(width * 0.9f)) pauseTouchCountdown_ = 0.1f;
    } else if (touches.empty() && pauseTouchCountdown_ > 0) {
        // Emptied so that one lift toggles the pause once.
        pauseTouchCountdown_ = 0;
        pause_ = !pause_;
    }
    if (Input::isKeyPressed("0")) pause_ = !pause_;
}

}
