#pragma once
#include "engine/ui/RectTransform.h"

namespace Engine {

/// Fades its object with the children, disables their controls, or lets pointers through. Nested groups combine.
class CanvasGroup : public Component {
public:
    COMPONENT(CanvasGroup)
    using NeedsTransform = RectTransform;

    FIELD(float, alpha, 1);
    FIELD(bool, fadesAlone);           // ignores the alpha of parent groups
    FIELD(bool, passesView);           // also shows beside its camera's viewport, unless something masks it
    FIELD(bool, interactable, true);   // off: controls look and act as if switched off
    FIELD(bool, blocksPointer, true);  // off: pointers reach what lies behind
};

/// What all groups around something say together.
struct Grouping {
    float alpha = 1;
    bool passesView = false, interactable = true, blocksPointer = true;

    static Grouping of(const SceneObject* object);  // with its own group; none for null
    Grouping with(const CanvasGroup& inner) const;
};

}
