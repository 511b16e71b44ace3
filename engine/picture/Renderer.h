#pragma once
#include "engine/picture/Material.h"
#include "engine/picture/Painter.h"
#include "engine/picture/Sorting.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

/// A box along the axes of the world.
struct Bounds {
    Vector3 lowest{0}, highest{0};
    Vector3 centre() const { return (lowest + highest) * 0.5f; }
    Vector3 size() const { return highest - lowest; }
};
/// The box around a flat rectangle of some space.
Bounds boundsOf(Rect area, const Matrix& toWorld);

/// A component that is seen. The pipeline asks each enabled one whether a camera sees it, sorts those by layer,
/// order and distance, and lets them paint. Among equals the one that was made first lies behind.
class Renderer : public Component, public UsesMaterial {
public:
    COMPONENT(Renderer)
    FIELD(SortingLayer, sortingLayer);
    FIELD(int, sortingOrder, 0);
    bool passedOver = false;  // by cameras for the moment, though it is enabled

    /// By default every camera that shows its object's layer. A canvas says yes to its own camera alone.
    virtual bool isSeenBy(const Camera& camera) const;
    /// True for what lies over the whole screen, after every camera: it paints in pixels.
    virtual bool isOverlay() const { return false; }
    /// Solid things are drawn first, and hide each other by distance alone.
    virtual bool isSolid() const { return false; }
    virtual void draw(Painter& painter) = 0;
    virtual Bounds bounds() const;  // its object's place alone, unless a class knows more

    // A class that has these callbacks of its own calls these too.
    void onEnabled() override;
    void onDisabled() override;
    static const std::vector<Renderer*>& all();  // in no order

private:
    size_t place = 0;  // among all
};

}
