#pragma once
#include <vector>

#include "engine/scene/Component.h"

namespace Qarn::UI {

/// Lets developers speed up or pause the game. The key "1", a pad's start button, or sliding up the second of two
/// fingers choose the speed; "0", or lifting two fingers at the screen's edges, pauses.
class DebugTimeScaler : public Engine::Component {
public:
    COMPONENT(DebugTimeScaler)
    FIELD(float, keyInterval_, 0.5f);  // if pressed again within these seconds, it goes one step faster
    FIELD(std::vector<float>, timeScaleArr_, 1, 5, 10, 30);

    static bool IsTimeScaleApplied() { return false; }  // no other code needs to know

    void onFrame() override;

private:
    int KeyLevel();
    int TouchLevel();
    float ScaleOf(int level) const;
    void UpdatePause();

    int enableFrameCounter_ = 0;  // frames for which the scale still applies
    double lastShiftDownTime_ = -1;
    int pressedKeyCount_ = 0;
    int keyTimeScaleLv_ = 0;
    Engine::Vector2 beginTouchPosition_{0, 0};  // where the second finger began
    bool pause_ = false;
    float pauseTouchCountdown_ = 0;
};

}
