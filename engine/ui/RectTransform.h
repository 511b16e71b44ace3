#pragma once
#include <array>
#include <optional>

#include "engine/scene/Transform.h"

namespace Engine {

class Camera;

/// A ray into the world from a point on a camera's target; without a camera, from a point on the screen.
struct ScreenRay {
    ScreenRay(Vector2 point, const Camera* camera);
    Vector3 origin, direction;
};

/// The place of a user interface rectangle. Its anchors attach it to its parent rectangle:
///
///     // 200 by 60, in the middle
///     {"class": "RectTransform", "sizeDelta": [200, 60]}
///     // as large as the parent
///     {"class": "RectTransform", "anchorMin": [0, 0], "anchorMax": [1, 1]}
///     // a bar along the top, 80 high, with a margin of 10 on the left and right
///     {"class": "RectTransform", "anchorMin": [0, 1], "anchorMax": [1, 1], "pivot": [0.5, 1], "sizeDelta": [-20, 80]}
///
/// Changes need no notification: dependent rectangles are up to date at the next read.
class RectTransform : public Transform {
public:
    COMPONENT(RectTransform)

    // As fractions of the parent rectangle, from its bottom left corner.
    Vector2 anchorMin() const { return anchorMin_; }
    Vector2 anchorMax() const { return anchorMax_; }
    void setAnchorMin(Vector2 anchor) { change(anchorMin_, anchor); }
    void setAnchorMax(Vector2 anchor) { change(anchorMax_, anchor); }
    void setAnchors(Vector2 both) { setAnchors(both, both); }
    void setAnchors(Vector2 lowerLeft, Vector2 upperRight);

    /// The point, as a fraction of its size, that defines its position and about which it rotates and scales.
    Vector2 pivot() const { return pivot_; }
    void setPivot(Vector2 pivot) { change(pivot_, pivot); }

    /// From the anchors to the pivot. If the anchors are apart, it counts from the point between them that matches
    /// the pivot.
    Vector2 anchoredPosition() const { return anchoredPosition_; }
    void setAnchoredPosition(Vector2 position) { change(anchoredPosition_, position); }

    /// Its size minus the distance between the anchors; if these coincide, simply its size.
    Vector2 sizeDelta() const { return sizeDelta_; }
    void setSizeDelta(Vector2 delta) { change(sizeDelta_, delta); }

    /// In its own space, with the pivot at (0, 0).
    Rect rect() const;
    Vector2 size() const { return {rect().width, rect().height}; }
    void setSize(Vector2 size);  // whatever the anchors are
    void setWidth(float width) { setSize({width, size().y}); }
    void setHeight(float height) { setSize({size().x, height}); }

    /// Sets its position and size along one axis, 0 for x, measured from the left or top edge of the parent.
    void lay(int axis, float start, float size);

    /// Clockwise from the bottom left.
    std::array<Vector3, 4> worldCorners() const;

    /// Converts a screen point to its own space, even outside the rectangle or on a canvas that is switched off.
    /// Nullopt if the camera sees the rectangle edge-on.
    std::optional<Vector2> localPoint(Vector2 screenPoint, const Camera* camera) const;
    std::optional<Vector2> meet(const ScreenRay& ray) const;

    /// The parent rectangle; null for the topmost.
    const RectTransform* parent() const;

    Vector3 localPosition() const override;
    void setLocalPosition(Vector3 position) override;

protected:
    void settle() const override;

private:
    void change(Vector2& value, Vector2 to);

    HIDDEN_FIELD(Vector2, anchorMin, 0.5f, 0.5f);
    HIDDEN_FIELD(Vector2, anchorMax, 0.5f, 0.5f);
    HIDDEN_FIELD(Vector2, pivot, 0.5f, 0.5f);
    HIDDEN_FIELD(Vector2, anchoredPosition, 0, 0);
    HIDDEN_FIELD(Vector2, sizeDelta, 100, 100);
    mutable Rect rect_;
};

/// For something on a canvas: an object or one of its components.
template <class Placed>
RectTransform& rectOf(const Placed& placed) {
    return static_cast<RectTransform&>(placed.transform());
}

}
