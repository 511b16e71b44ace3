#pragma once
#include "engine/picture/Painter.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

/// A component that is seen. The pipeline asks each enabled one whether a camera sees it, sorts those by layer,
/// order and distance, and lets them paint.
class Renderer : public Component {
public:
    FIELD(std::string, sortingLayer, "Default");
    FIELD(int, sortingOrder, 0);

    /// By default every camera that shows its object's layer. A canvas says yes to its own camera alone.
    virtual bool isSeenBy(const Camera& camera) const;
    /// True for what lies over the whole screen, after every camera: it paints in pixels.
    virtual bool isOverlay() const { return false; }
    virtual void draw(Painter& painter) = 0;
};

}
