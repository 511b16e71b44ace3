#pragma once
#include "engine/picture/Material.h"
#include "engine/picture/Painter.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/RectTransform.h"

namespace Engine {

/// What a canvas shows, in the order of the hierarchy. An object has one at most.
class Graphic : public Component, public UsesMaterial {
public:
    COMPONENT(Graphic)
    using NeedsTransform = RectTransform;

    FIELD(Colour, colour);
    FIELD(bool, catchesPointer, true);  // no pointer reaches what lies behind it

    Colour shade;  // what the control that it belongs to adds to its colour

    RectTransform& rectTransform() const;
    Rect rect() const { return rectTransform().rect(); }

    /// Before each picture, once everything has its size: time for what others may hear of, and react to.
    virtual void prepare() {}
    /// Paints in the space of its rectangle, which `place` takes to the canvas's own. The tint is that of the
    /// groups and controls around it; its own colour comes on top.
    virtual void draw(Painter& painter, const Matrix& place, Colour tint) = 0;
    /// Its outline, to mask others with; none stands for its rectangle.
    virtual const Shape* shape() { return nullptr; }

    /// What it would like to have in a layout; below 0 when it has no wish. The height may depend on its width.
    virtual float preferredWidth() const { return -1; }
    virtual float preferredHeight() const { return -1; }
};

}
