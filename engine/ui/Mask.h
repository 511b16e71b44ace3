#pragma once
#include "engine/ui/Graphic.h"

namespace Engine {

/// Shows what lies below its object only inside its rectangle, or where its own graphic is opaque. The graphic
/// itself can be clear.
class Mask : public Component {
public:
    COMPONENT(Mask)
    using NeedsTransform = RectTransform;

    FIELD(bool, byShape, false);
};

}
