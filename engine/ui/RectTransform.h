#pragma once
#include <array>
#include <optional>

#include "engine/scene/Transform.h"

namespace Engine {

class Camera;

/// The way into the world from a point of a camera's target; without a camera, from a point of the screen.
struct ScreenRay {
    ScreenRay(Vector2 point, const Camera* camera);
    Vector3 origin, direction;
};

/// Where a rectangle of the user interface is. It hangs from the rectangle above it by its anchors:
///
///     // 200 by 60, in the middle
///     {"class": "RectTransform", "sizeDelta": [200, 60]}
///     // as large as the one above
///     {"class": "RectTransform", "anchorMin": [0, 0], "anchorMax": [1, 1]}
///     // a bar along the upper edge, 80 high, with 10 free on the left and on the right
///     {"class": "RectTransform", "anchorMin": [0, 1], "anchorMax": [1, 1], "pivot": [0.5, 1], "sizeDelta": [-20, 80]}
///
/// Nothing has to be told that a rectangle has changed: all that hangs from it is right at the next reading.
class RectTransform : public Transform {
public:
    COMPONENT(RectTransform)

    // In fractions of the rectangle above, from its lower left corner.
    Vector2 anchorMin() const { return anchorMin_; }
    Vector2 anchorMax() const { return anchorMax_; }
    void setAnchorMin(Vector2 anchor) { change(anchorMin_, anchor); }
    void setAnchorMax(Vector2 anchor) { change(anchorMax_, anchor); }
    void setAnchors(Vector2 both) { setAnchors(both, both); }
    void setAnchors(Vector2 lowerLeft, Vector2 upperRight);

    /// The point of it, in fractions of its size, that its position means and about which it turns and scales.
    Vector2 pivot() const { return pivot_; }
    void setPivot(Vector2 pivot) { change(pivot_, pivot); }

    /// From the anchors to the pivot. Between anchors that lie apart, the pivot's own fraction of the way counts.
    Vector2 anchoredPosition() const { return anchoredPosition_; }
    void setAnchoredPosition(Vector2 position) { change(anchoredPosition_, position); }

    /// How much larger it is than the room between its anchors: its size where those lie together.
    Vector2 sizeDelta() const { return sizeDelta_; }
    void setSizeDelta(Vector2 delta) { change(sizeDelta_, delta); }

    /// In its own space, so the pivot is at (0, 0).
    Rect rect() const;
    Vector2 size() const { return {rect().width, rect().height}; }
    void setSize(Vector2 size);  // whatever the anchors are
    void setWidth(float width) { setSize({width, size().y}); }
    void setHeight(float height) { setSize({size().x, height}); }

    /// Fixes it along one axis, 0 for x: so far from the left, or the upper, edge of the rectangle above.
    void lay(int axis, float start, float size);

    /// From the lower left over the upper left.
    std::array<Vector3, 4> worldCorners() const;

    /// Where a point of the screen lies in its own space, also outside of it, and on canvases that are switched
    /// off. None when the camera looks along it.
    std::optional<Vector2> localPoint(Vector2 screenPoint, const Camera* camera) const;
    std::optional<Vector2> meet(const ScreenRay& ray) const;

    /// The rectangle above; none for the topmost.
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

}
