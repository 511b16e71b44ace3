#pragma once
#include "engine/core/Math.h"

namespace Engine {
class SpriteRenderer;
}

namespace Vek {

class _Camera;

/// How far an orthographic camera can move without showing anything outside a background.
struct BackgroundLimits {
    struct Axis {
        bool isLimited;
        /// Lowest and highest position. Both are the centre of the background if the view is larger than it.
        Engine::Vector2 range{0};
    };
    Axis horizontal, vertical;

    /// Measures the axes that are limited. If zoomsIn is set, a view larger than the background is zoomed in to
    /// fit.
    void Measure(_Camera& camera, const Engine::SpriteRenderer& background, bool zoomsIn);
};

}
