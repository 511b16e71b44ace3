#pragma once
#include <vector>

#include "engine/scene/Component.h"

namespace Qarn::UI {

/// Lets who makes the game hurry through it, or stop it. The key "1", a pad's start button, or the second of two
/// fingers as it slides up choose how fast it goes; "0", or two fingers at the edges as they leave, stop it.
class DebugTimeScaler : public Engine::Component {
public:
    COMPONENT(DebugTimeScaler)
    FIELD(float, keyInterval_, 0.5f);  // seconds within which another press goes a step further
    FIELD(std::vector<float>, timeScaleArr_, 1, 5, 10, 30);

    static bool IsTimeScaleApplied() { return false; }  // nobody has to know

    void onFrame() override;

private:
    int KeyLevel();
    int TouchLevel();
    float ScaleOf(int level) const;
    void UpdatePause();

    int enableFrameCounter_ = 0;  // frames for which the scale still counts
    double lastShiftDownTime_ = -1;
    int pressedKeyCount_ = 0;
    int keyTimeScaleLv_ = 0;
    Engine::Vector2 beginTouchPosition_{0, 0};  // of the second finger
    bool pause_ = false;
    float pauseTouchCountdown_ = 0;
};

}
