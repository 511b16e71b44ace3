#pragma once
#include "engine/core/Math.h"

namespace Engine {
class Camera;
class SpriteRenderer;
}

namespace Vek {

class _Camera;

/// How far an orthographic camera can move without showing anything outside a background.
class BackgroundLimits {
public:
    /// Measures the axes that are limited; false if there is nothing to measure. If `zoomsIn` is set, a view larger than
    /// the background is zoomed in to fit.
    bool Measure(_Camera& camera, const Engine::SpriteRenderer* background, bool isHorizontal, bool isVertical,
                 bool zoomsIn);
    // Lowest and highest position. Both are the centre of the background if the view is larger than it.
    Engine::Vector2 Horizontal() const { return horizontal; }
    Engine::Vector2 Vertical() const { return vertical; }
    /// True if somebody else has set the size of the view.
    bool HasNewSize(const Engine::Camera& view) const;

private:
    Engine::Vector2 horizontal{0}, vertical{0};
    float ownSize = 0, shownSize = 0;  // of the view, before and after zooming in
};

}
