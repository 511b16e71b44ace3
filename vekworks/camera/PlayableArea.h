#pragma once
#include <array>

#include "engine/core/Math.h"

namespace Vek {

/// The part of the screen that shows the game, and the borders that preserve its aspect ratio. In pixels from the
/// lower left; "inverted" means from the upper left.
class PlayableArea {
public:
    void Measure();
    Engine::Rect Area() const { return area; }  // zero width until measured
    bool HasBars() const { return hasBars; }
    const std::array<Engine::Rect, 2>& Bars() const { return bars; }  // inverted
    /// Relative to the device's safe area.
    Engine::Vector2 Scale() const { return scale; }
    Engine::Vector2 Offset() const { return (lowerLeft + upperRight) / 2.0f; }
    /// Moves the rectangle, and shrinks it if necessary, so that no border covers it. Inverted.
    Engine::Rect LimitMenu(Engine::Rect rect) const;

    /// Width divided by height; 0 allows any.
    static float WantedAspect();
    /// Converts between rectangles measured from the bottom and from the top of the screen.
    static Engine::Rect Inverted(Engine::Rect rect);

private:
    void PlaceBars();

    Engine::Rect area;
    bool hasBars = false;
    bool areAtSides = false;  // bars at the left and right, otherwise at the top and bottom
    std::array<Engine::Rect, 2> bars;
    Engine::Vector2 lowerLeft{0}, upperRight{0};  // thickness of the borders on each side
    Engine::Vector2 scale{1};
};

}
