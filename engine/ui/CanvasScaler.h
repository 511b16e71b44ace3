#pragma once
#include "engine/ui/RectTransform.h"

namespace Engine {

/// Sets the size of a unit on the root canvas of its object. World canvases keep their own scale.
class CanvasScaler : public Component {
public:
    COMPONENT(CanvasScaler)
    using NeedsTransform = RectTransform;
    INNER_ENUMERATION(Mode, ConstantPixelSize, ScaleWithScreenSize)
    /// If the screen's aspect ratio differs from the reference: Match blends between scaling by width and by
    /// height, Expand shows the whole reference, and Shrink fills the screen with it.
    INNER_ENUMERATION(Fit, Match, Expand, Shrink)

    FIELD(Mode, mode, Mode::ScaleWithScreenSize);
    FIELD(float, scaleFactor, 1);  // pixels per unit, in constant-size mode
    FIELD(Vector2, referenceResolution, 1920, 1080);
    FIELD(Fit, fit, Fit::Match);
    FIELD(float, match, 0);  // 0: only the width counts, 1: only the height

    float scaleFor(Vector2 pixels) const;
};

}
