#pragma once
#include "engine/picture/Renderer.h"
#include "engine/text/RichText.h"

namespace Engine {

/// Text in the scene, without a canvas. Sizes are in scene units, and it is centred on its object.
class SceneLabel : public Renderer, public RichText {
public:
    COMPONENT(SceneLabel)
    SceneLabel() {
        size = 0.36f;
        smallestSize = 0.1f;
        largestSize = 0.72f;
        alignment = TextAlignment::Centre;
        verticalAlignment = VerticalAlignment::Middle;
    }
    FIELD(Colour, colour);
    FIELD(Rect, box, -5, -5, 10, 10);  // relative to its object's position

    void draw(Painter& painter) override {
        paint(painter, transform().localToWorld(), colour, {}, materialInUse());
    }
    Bounds bounds() const override { return boundsOf(box, transform().localToWorld()); }

protected:
    Rect textBox() const override { return box; }
};

}
