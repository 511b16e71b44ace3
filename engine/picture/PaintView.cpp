#include "engine/picture/PaintView.h"

#include <cmath>

#include "engine/picture/RenderTexture.h"

namespace Engine {

Vector2 PaintView::targetSize() const {
    return {target->width(), target->height()};
}

Matrix PaintView::worldToTarget() const {
    const Vector2 part = Vector2(viewport.width, viewport.height) / targetSize();
    Matrix toTarget(1);
    toTarget[0][0] = part.x;
    toTarget[1][1] = part.y;
    toTarget[3] = {viewport.centre() / targetSize() * 2.0f - 1.0f, 0, 1};
    return toTarget * worldToClip;
}

Vector2 PaintView::pixelOf(Vector4 clip) const {
    const Vector2 part = Vector2(clip) / clip.w * 0.5f + 0.5f;
    return Vector2(viewport.x, viewport.y) + part * Vector2(viewport.width, viewport.height);
}

Vector2 PaintView::pixelOf(Vector3 worldPoint) const {
    return pixelOf(worldToClip * Vector4(worldPoint, 1));
}

std::optional<std::pair<Vector2, Vector2>> PaintView::pixelsOf(const Matrix& place, Rect area) const {
    const Matrix toClip = worldToClip * place;
    Vector2 corners[4];  // clockwise from the lower left
    for (int at = 0; at < 4; ++at) {
        const bool isRight = at == 2 || at == 3, isUpper = at == 1 || at == 2;
        const Vector4 corner =
            toClip * Vector4(area.x + (isRight ? area.width : 0), area.y + (isUpper ? area.height : 0), 0, 1);
        if (corner.w <= 0) return std::nullopt;
        corners[at] = pixelOf(corner);
    }
    const auto isSame = [](float a, float b) { return std::abs(a - b) < 0.05f; };
    if (!isSame(corners[0].x, corners[1].x) || !isSame(corners[1].y, corners[2].y) ||
        !isSame(corners[2].x, corners[3].x) || !isSame(corners[3].y, corners[0].y))
        return std::nullopt;
    return std::pair(glm::min(corners[0], corners[2]), glm::max(corners[0], corners[2]));
}

}
