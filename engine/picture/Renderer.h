#pragma once
#include "engine/picture/Material.h"
#include "engine/picture/Painter.h"
#include "engine/picture/Sorting.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

/// A bounding box, aligned with the axes of the world.
struct Bounds {
    Vector3 lowest{0}, highest{0};
    Vector3 centre() const { return (lowest + highest) * 0.5f; }
    Vector3 size() const { return highest - lowest; }
};
/// The bounding box of a flat rectangle.
Bounds boundsOf(Rect area, const Matrix& toWorld);

/// A component that is drawn. The pipeline asks every enabled one whether a camera sees it, sorts the visible ones
/// by layer, order and distance, and calls draw(). If all are equal, the newer one is in front.
class Renderer : public Component, public UsesMaterial {
public:
    COMPONENT(Renderer)
    FIELD(SortingLayer, sortingLayer);
    FIELD(int, sortingOrder, 0);
    bool passedOver = false;  // cameras skip it for now although it is enabled

    /// By default, seen by every camera that shows its object's layer. A canvas is seen only by its own camera.
    virtual bool isSeenBy(const Camera& camera) const;
    /// True if it covers the whole screen, on top of all cameras. It then paints in pixels.
    virtual bool isOverlay() const { return false; }
    /// Solid things are drawn first, and only the depth buffer decides which is in front.
    virtual bool isSolid() const { return false; }
    virtual void draw(Painter& painter) = 0;
    virtual Bounds bounds() const;  // by default just the object's position

    // A subclass that overrides these must call them.
    void onEnabled() override;
    void onDisabled() override;
    static const std::vector<Renderer*>& all();  // unordered

private:
    size_t place = 0;  // index in all()
};

}
