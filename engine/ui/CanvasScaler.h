#pragma once
#include "engine/ui/RectTransform.h"

namespace Engine {

/// Decides how large one unit of the root canvas on its object is. Canvases in the scene keep their own scale.
class CanvasScaler : public Component {
public:
    COMPONENT(CanvasScaler)
    using NeedsTransform = RectTransform;
    INNER_ENUMERATION(Mode, ConstantPixelSize, ScaleWithScreenSize)
    /// Where the screen has not the proportions of the reference: between its width and its height as `match` says;
    /// so that the whole reference is to be seen; or so that it fills the screen.
    INNER_ENUMERATION(Fit, Match, Expand, Shrink)

    FIELD(Mode, mode, Mode::ScaleWithScreenSize);
    FIELD(float, scaleFactor, 1);  // pixels a unit, with a constant size
    FIELD(Vector2, referenceResolution, 1920, 1080);
    FIELD(Fit, fit, Fit::Match);
    FIELD(float, match, 0);  // 0: the width alone counts, 1: the height alone

    float scaleFor(Vector2 pixels) const;
};

}
