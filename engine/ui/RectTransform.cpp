#include "engine/ui/RectTransform.h"

#include "engine/scene/SceneObject.h"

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

/// Without a rectangle above, it hangs from a point.
void RectTransform::settle() const {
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
    setSizeDelta(sizeDelta_ + size - this->size());
}

Vector3 RectTransform::localPosition() const {
    localToWorld();
    return position_;
}

void RectTransform::setLocalPosition(Vector3 position) {
    const Vector3 now = localPosition();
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

}
