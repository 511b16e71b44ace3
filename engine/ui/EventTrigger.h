#pragma once
#include "engine/frame/Event.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiEvents.h"

namespace Engine {

/// Lets other code listen to pointer and selection events of its object.
class EventTrigger : public Component, public PressTarget, public HoverTarget, public SelectionTarget {
public:
    COMPONENT(EventTrigger)

    /// Returns the object's trigger and adds one if necessary.
    static EventTrigger& of(SceneObject& object) {
        auto* trigger = object.get<EventTrigger>();
        return trigger ? *trigger : object.add<EventTrigger>();
    }

    Event<PointerEvent&> onDown;
    Event<PointerEvent&> onUp;
    Event<PointerEvent&> onEnter;
    Event<PointerEvent&> onExit;
    Event<> onSelect;
    Event<> onDeselect;

    void onPointerDown(PointerEvent& event) override { onDown.raise(event); }
    void onPointerUp(PointerEvent& event) override { onUp.raise(event); }
    void onPointerEnter(PointerEvent& event) override { onEnter.raise(event); }
    void onPointerExit(PointerEvent& event) override { onExit.raise(event); }
    void onSelected() override { onSelect.raise(); }
    void onDeselected() override { onDeselect.raise(); }
};

}
