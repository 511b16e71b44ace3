#pragma once
#include <limits>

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

/// For who moves the focus that way; what lies aside by 60 degrees or more is never reached.
inline float DistanceTowards(Engine::Vector2 direction, const Engine::Component& from,
                             const Engine::Component& to) {
    const Engine::Vector3 way = to.transform().position() - from.transform().position();
    const float length = glm::length(way);
    return length >= 1e-5f && glm::dot(Engine::Vector2(way), direction) / length > 0.5f
               ? glm::length(Engine::Vector2(way))
               : std::numeric_limits<float>::max();
}
