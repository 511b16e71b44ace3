#pragma once
#include "engine/ui/EventSystem.h"

/// What keys and pads act on; none where nothing is selected.
inline Engine::SceneObject* FocusedObject() {
    const Engine::EventSystem* events = Engine::EventSystem::current();
    return events ? events->selected() : nullptr;
}

/// None takes the focus from whoever has it.
inline void SetFocus(Engine::SceneObject* object) {
    if (Engine::EventSystem* events = Engine::EventSystem::current()) events->select(object);
}
