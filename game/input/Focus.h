#pragma once
#include <limits>

#include "engine/ui/EventSystem.h"

/// The object selected for keys and pads, or null.
inline Engine::SceneObject* FocusedObject() {
    const Engine::EventSystem* events = Engine::EventSystem::current();
    return events ? events->selected() : nullptr;
}

/// Null clears the focus.
inline void SetFocus(Engine::SceneObject* object) {
    if (Engine::EventSystem* events = Engine::EventSystem::current()) events->select(object);
}

/// For moving the focus in a direction, which has the length 1. Anything 60 degrees or more off that direction is
/// out of reach: its distance is the largest number there is.
inline float DistanceTowards(Engine::Vector2 direction, const Engine::Component& from,
                             const Engine::Component& to) {
    const Engine::Vector3 way = to.transform().position() - from.transform().position();
    const float length = glm::length(way);
    return length >= 1e-5f && glm::dot(Engine::Vector2(way), direction) / length > 0.5f
               ? glm::length(Engine::Vector2(way))
               : std::numeric_limits<float>::max();
}
