#pragma once
#include "engine/picture/Renderer.h"

namespace Engine {

/// Brightens what has been drawn before it: most at its centre, not at all at its edge. Scaling the object makes it
/// an ellipse.
class Light : public Renderer {
public:
    COMPONENT(Light)
    FIELD(Colour, colour);    // its alpha is the strength
    FIELD(float, range, 3);   // the radius, in the object's own units
    FIELD(bool, isOn, true);  // if not, it gives no light, although the component stays enabled

    /// From 0 to 1; ignores depth.
    float strengthAt(Vector3 worldPoint) const;

    void draw(Painter& painter) override;
    Bounds bounds() const override;
};

}
