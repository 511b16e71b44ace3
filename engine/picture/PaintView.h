#pragma once
#include <optional>
#include <utility>

#include "engine/core/Math.h"

namespace Engine {

class Camera;
class RenderTexture;

/// Where a painter paints: what a camera shows, or all of the screen.
struct PaintView {
    const Camera* camera = nullptr;  // null for overlays
    RenderTexture* target = nullptr;
    Rect viewport;          // on the target, in pixels
    Matrix worldToClip{1};  // which goes from -1 to 1 within the viewport

    Vector2 targetSize() const;
    Matrix worldToTarget() const;  // like worldToClip, but for the whole target
    Vector2 pixelOf(Vector3 worldPoint) const;
    /// The lower left and upper right corner of a rectangle, in pixels; nullopt if it looks rotated.
    std::optional<std::pair<Vector2, Vector2>> pixelsOf(const Matrix& place, Rect area) const;

private:
    Vector2 pixelOf(Vector4 clip) const;
};

}
