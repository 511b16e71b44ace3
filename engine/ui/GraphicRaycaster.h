#pragma once
#include <vector>

#include "engine/ui/Canvas.h"
#include "engine/ui/UiEvents.h"

namespace Engine {

/// Lets pointers hit the graphics of its object's canvas. Games can derive their own.
class GraphicRaycaster : public Component {
public:
    COMPONENT(GraphicRaycaster)
    using NeedsTransform = RectTransform;
    FIELD(bool, isBlockedByShapes, false);  // by touchable shapes in front of a canvas that a camera shows
    FIELD(int, blockingLayers, -1);         // one bit per layer

    /// Adds the graphics under the event's position, topmost first.
    virtual void raycast(PointerEvent& event, std::vector<Hit>& hits);

protected:
    Canvas* canvas() const { return get<Canvas>(); }

private:
    bool isBlocked(const ScreenRay& ray, const RectTransform& rect) const;
};

}
