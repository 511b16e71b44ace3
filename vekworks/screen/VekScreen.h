#pragma once
#include "engine/core/Math.h"

namespace Vek {

/// The screen in pixels, y upwards.
class VekScreen {
public:
    static int width();
    static int height();
    static Engine::Vector2 size() { return {width(), height()}; }
    /// The area without notches and rounded corners, if the settings use it; otherwise the whole screen.
    static Engine::Rect safeArea();

    // Further margins of that area, at the lower left and the upper right, which a game can set.
    inline static bool safeAreaSizeOffsetEnabled = false;
    inline static Engine::Vector2 safeAreaSizeOffsetMin{0, 0}, safeAreaSizeOffsetMax{0, 0};
};

}
