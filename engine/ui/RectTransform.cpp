/*
 * Derives a rectangle's size and local position from its anchors and its parent's rectangle.
 * Setters store the new values and call moved(); settle() turns them into rect_ and position_.
 * Getters go through localToWorld() before they read these two, so callers don't depend on any
 * order of updates. Screen points are converted by cutting a ray with the rectangle's plane.
 */
#include "engine/ui/RectTransform.h"

#include "engine/ui/Canvas.h"

namespace Engine {

void RectTransform::change(Vector2& value, Vector2 to) {
    if (value == to) return;
    value = to;
    moved();
}

void RectTransform::setAnchors(Vector2 lowerLeft, Vector2 upperRight) {
    setAnchorMin(lowerLeft);
    setAnchorMax(upperRight);
}

const RectTransform* RectTransform::parent() const {
    return dynamic_cast<const RectTransform*>(above());
}

/// Without a parent rectangle, the anchors are a single point.
void RectTransform::settle() const {
    // Reads the parent's rect_ directly, so that must be settled first. With a parent 400 wide,
    // anchors 0 and 1, sizeDelta -20 and pivot 0.5, the width is 380 and rect_.x is -190.
    const RectTransform* parent = this->parent();
    const Rect room = parent ? parent->rect_ : Rect{};
    const Vector2 whole(room.width, room.height);
    const Vector2 size = whole * (anchorMax_ - anchorMin_) + sizeDelta_;
    rect_ = {-pivot_.x * size.x, -pivot_.y * size.y, size.x, size.y};
    const Vector2 anchor = Vector2(room.x, room.y) + whole * (anchorMin_ + (anchorMax_ - anchorMin_) * pivot_);
    position_.x = anchor.x + anchoredPosition_.x;
    position_.y = anchor.y + anchoredPosition_.y;
}

Rect RectTransform::rect() const {
    localToWorld();
    return rect_;
}

void RectTransform::setSize(Vector2 size) {
    // The anchors' share of the size stays the same, so the difference goes into sizeDelta in
    // full: from 380 to 300, a delta of -20 becomes -100.
    setSizeDelta(sizeDelta_ + size - this->size());
}

void RectTransform::lay(int axis, float start, float size) {
    const auto with = [axis](Vector2 value, float part) {
        value[axis] = part;
        return value;
    };
    // Both anchors go to one edge, so sizeDelta is the size itself. As y points up, the top edge
    // is 1 and distances from it are negative: start 10, size 80 and pivot 0.5 give -50.
    const float edge = axis == 0 ? 0 : 1, pivot = pivot_[axis];
    setAnchors(with(anchorMin_, edge), with(anchorMax_, edge));
    setSizeDelta(with(sizeDelta_, size));
    setAnchoredPosition(with(anchoredPosition_, axis == 0 ? start + size * pivot : -start - size * (1 - pivot)));
}

Vector3 RectTransform::localPosition() const {
    localToWorld();
    return position_;
}

void RectTransform::setLocalPosition(Vector3 position) {
    const Vector3 now = localPosition();
    // x and y are derived in settle(), so only a change of anchoredPosition_ lasts; z is stored
    // directly because settle() leaves it alone.
    anchoredPosition_ += Vector2(position - now);
    position_.z = position.z;
    moved();
}

std::array<Vector3, 4> RectTransform::worldCorners() const {
    const Rect area = rect();
    const float right = area.x + area.width, top = area.y + area.height;
    return {toWorld({area.x, area.y, 0}), toWorld({area.x, top, 0}), toWorld({right, top, 0}),
            toWorld({right, area.y, 0})};
}

// ---- Screen points

ScreenRay::ScreenRay(Vector2 point, const Camera* camera) : origin(point, 0), direction(0, 0, 1) {
    if (!camera) return;
    const Camera::Ray ray = camera->screenRay(point);
    origin = ray.origin;
    direction = ray.direction;
}

std::optional<Vector2> RectTransform::localPoint(Vector2 screenPoint, const Camera* camera) const {
    if (Canvas* canvas = Canvas::around(&object()); canvas && !canvas->isActive()) canvas->root().fit();
    return meet({screenPoint, camera});
}

std::optional<Vector2> RectTransform::meet(const ScreenRay& ray) const {
    const Matrix& toWorld = localToWorld();
    const Vector3 right(toWorld[0]), up(toWorld[1]), start(toWorld[3]);
    const Vector3 normal = glm::cross(right, up);
    const float slope = glm::dot(normal, ray.direction), area = glm::dot(normal, normal);
    // Both sides grow with the rectangle's scale, so the limit depends on the angle alone. A
    // rectangle scaled to nothing also ends here, before the division by area.
    if (std::abs(slope) <= 1e-6f * std::sqrt(area)) return std::nullopt;
    const Vector3 way = ray.origin + ray.direction * (glm::dot(normal, start - ray.origin) / slope) - start;
    // Solves way = x * right + y * up. The cross product with one axis removes that axis's part,
    // which works for skewed axes too.
    return Vector2(glm::dot(glm::cross(way, up), normal), glm::dot(glm::cross(right, way), normal)) / area;
}

}
