#pragma once
#include "engine/core/Math.h"

namespace Vek {

/// The screen in pixels, Y up.
class VekScreen {
public:
    static int width();
    static int height();
    /// What no notch or rounded corner cuts off, if the settings rely on it; else the whole screen.
    static Engine::Rect safeArea();

    inline static bool safeAreaSizeOffsetEnabled = false;
    inline static Engine::Vector2 safeAreaSizeOffsetMin{0, 0}, safeAreaSizeOffsetMax{0, 0};
};

}
