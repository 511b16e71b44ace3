#pragma once
#include "engine/ui/RectTransform.h"

namespace Engine {

/// Fades, stops or lets pass everything on its object and below it. Groups inside groups add up.
class CanvasGroup : public Component {
public:
    COMPONENT(CanvasGroup)
    using NeedsTransform = RectTransform;

    FIELD(float, alpha, 1);
    FIELD(bool, fadesAlone);           // whatever the groups around it do
    FIELD(bool, interactable, true);   // off: controls look and act as switched off
    FIELD(bool, blocksPointer, true);  // off: pointers reach what lies behind
};

}
