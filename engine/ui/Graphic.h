#pragma once
#include "engine/picture/Material.h"
#include "engine/picture/Painter.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/RectTransform.h"

namespace Engine {

/// Something that a canvas draws, in the order of the hierarchy. An object can have only one.
class Graphic : public Component, public UsesMaterial {
public:
    COMPONENT(Graphic)
    using NeedsTransform = RectTransform;

    FIELD(Colour, colour);
    FIELD(bool, catchesPointer, true);  // blocks the pointer from reaching what lies behind it

    Colour shade;  // multiplied with the colour, by the control that it belongs to

    RectTransform& rectTransform() const;
    Rect rect() const { return rectTransform().rect(); }

    /// Called before each frame is drawn, once all sizes are known. The place for things that others may react to.
    virtual void prepare() {}
    /// Paints in the space of its rectangle; `place` transforms from there to the canvas. `tint` comes from the
    /// groups and controls around it, and is multiplied with its own colour.
    virtual void draw(Painter& painter, const Matrix& place, Colour tint) = 0;
    /// Its outline, for masking others; null for the whole rectangle.
    virtual const Shape* shape() { return nullptr; }
    /// Whether a point of its own space lies on it, for the pointer.
    virtual bool covers(Vector2 point) const { return rect().contains(point); }
    /// One that catches the pointer may still let it through at some places of the screen.
    virtual bool catchesAt(Vector2 /*place*/) const { return true; }

    /// Its preferred size in a layout; below 0 for none. The height may depend on the width.
    virtual float preferredWidth() const { return -1; }
    virtual float preferredHeight() const { return -1; }
};

}
