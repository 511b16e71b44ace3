#pragma once
#include "engine/ui/Graphic.h"

namespace Engine {

/// Hides its children outside its rectangle, or where its own graphic is transparent. The graphic itself needn't be
/// visible.
class Mask : public Component {
public:
    COMPONENT(Mask)
    using NeedsTransform = RectTransform;

    FIELD(bool, byShape, false);
    FIELD(float, fade, 0);  // length over which they vanish at the rectangle's upper and lower edge
};

}
