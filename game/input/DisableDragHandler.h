#pragma once
#include "engine/ui/EventSystem.h"

/// Keeps its object from being dragged.
class DisableDragHandler : public Engine::Component, public Engine::DragTarget {
public:
    COMPONENT(DisableDragHandler)
    void onDragStart(Engine::PointerEvent& event) override { event.dragged = nullptr; }
    void onDrag(Engine::PointerEvent& event) override { event.dragged = nullptr; }
};
