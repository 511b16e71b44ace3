#include "engine/ui/CanvasScaler.h"

#include <algorithm>
#include <cmath>

namespace Engine {

float CanvasScaler::scaleFor(Vector2 pixels) const {
    const Vector2 ratio = pixels / referenceResolution;
    float scale = scaleFactor;
    if (mode == Mode::ScaleWithScreenSize) {
        switch (fit) {
            // Interpolate exponents: twice as wide and half as high must cancel out.
            case Fit::Match:
                scale = std::exp2(lerp(std::log2(ratio.x), std::log2(ratio.y), clamp01(match)));
                break;
            case Fit::Expand:
                scale = std::min(ratio.x, ratio.y);
                break;
            case Fit::Shrink:
                scale = std::max(ratio.x, ratio.y);
                break;
        }
    }
    return std::isfinite(scale) && scale > 0 ? scale : 1;
}

}
