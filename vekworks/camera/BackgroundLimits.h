#pragma once
#include "engine/core/Math.h"

namespace Engine {
class SpriteRenderer;
}

namespace Vek {

class _Camera;

/// How far an orthographic camera can move before its view leaves a background.
struct BackgroundLimits {
    struct Axis {
        bool isLimited;
        /// Lowest and highest position; both the background's middle if the view is larger.
        Engine::Vector2 range{0};
    };
    Axis horizontal, vertical;

    /// Along the axes that are limited. A view that is larger than the background zooms in, if it may.
    void Measure(_Camera& camera, const Engine::SpriteRenderer& background, bool zoomsIn);
};

}
