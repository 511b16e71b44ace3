#pragma once
#include "engine/ui/RectTransform.h"

/// Slides its panel to `move_x`, or closes it across its width, when a list or timeline calls it.
class CanvasPanelMove : public Engine::Component {
public:
    COMPONENT(CanvasPanelMove)
    using NeedsTransform = Engine::RectTransform;
    FIELD(float, duration, 1);
    FIELD(float, move_x);
    void MoveX();
    void SizeXZero();
};

/// The same along y.
class CanvasPanelMoveY : public Engine::Component {
public:
    COMPONENT(CanvasPanelMoveY)
    using NeedsTransform = Engine::RectTransform;
    FIELD(float, duration, 1);
    FIELD(float, move_y);
    void MoveX();  // moves along y, despite its name
    void SizeXZero();
};
