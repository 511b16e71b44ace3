#pragma once
#include <array>

#include "engine/core/Math.h"

namespace Vek {

/// The part of the screen that the game is seen in, and the bars that keep its shape. In pixels from the lower left,
/// "inverted" from the upper left.
class PlayableArea {
public:
    void Measure();
    Engine::Rect Area() const { return area; }  // without a width before it is measured
    bool HasBars() const { return hasBars; }
    const std::array<Engine::Rect, 2>& Bars() const { return bars; }  // inverted
    /// Of the size that the device leaves.
    Engine::Vector2 Scale() const { return scale; }
    Engine::Vector2 Offset() const { return (lowerLeft + upperRight) / 2.0f; }
    /// Moved, and if need be made smaller, until no bar covers it. Inverted.
    Engine::Rect LimitMenu(Engine::Rect rect) const;

    /// Width by height; 0 for any.
    static float WantedAspect();
    /// The same rectangle measured from the other edge of the screen.
    static Engine::Rect Inverted(Engine::Rect rect);

private:
    void PlaceBars();

    Engine::Rect area;
    bool hasBars = false, areAtSides = false;  // else above and below
    std::array<Engine::Rect, 2> bars;
    Engine::Vector2 lowerLeft{0}, upperRight{0};  // how much each takes
    Engine::Vector2 scale{1};
};

}
