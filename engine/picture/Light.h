#pragma once
#include "engine/picture/Renderer.h"

namespace Engine {

/// Brightens what is drawn before it, most at its object's place and not at all at its edge. Stretching the object
/// makes it an ellipse.
class Light : public Renderer {
public:
    COMPONENT(Light)
    FIELD(Colour, colour);    // its opacity says how strong it is
    FIELD(float, range, 3);   // from its middle to its edge, in the object's own units
    FIELD(bool, isOn, true);  // apart from whether its object is to be seen

    /// From 0 to 1; depth does not count.
    float strengthAt(Vector3 worldPoint) const;

    void draw(Painter& painter) override;
    Bounds bounds() const override;
};

}
