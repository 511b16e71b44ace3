#pragma once
#include <vector>

#include "engine/ui/Canvas.h"
#include "engine/ui/UiEvents.h"

namespace Engine {

/// Lets pointers reach the graphics of the canvas on its object. A game can put one of its own in its place.
class GraphicRaycaster : public Component {
public:
    COMPONENT(GraphicRaycaster)
    using NeedsTransform = RectTransform;
    FIELD(bool, isBlockedByShapes, false);  // touchable shapes in front of a canvas that a camera sees
    FIELD(int, blockingLayers, -1);         // a bit a layer

    /// Adds the graphics under the event's position, topmost first.
    virtual void raycast(PointerEvent& event, std::vector<Hit>& hits);

protected:
    Canvas* canvas() const { return get<Canvas>(); }

private:
    bool isBlocked(const ScreenRay& ray, const RectTransform& rect) const;
};

}
