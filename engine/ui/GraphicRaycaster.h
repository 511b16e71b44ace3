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

    /// Adds the graphics under the event's position, topmost first.
    virtual void raycast(PointerEvent& event, std::vector<Hit>& hits);

protected:
    Canvas* canvas() const { return get<Canvas>(); }
};

}
