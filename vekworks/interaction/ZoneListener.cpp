/*
 * Tracks which colliders are in a zone and forwards each touch to the matching handler. The list
 * is updated first, so a handler already sees the change.
 */
#include "vekworks/interaction/ZoneListener.h"

#include <algorithm>

namespace Vek {

void ZoneListener::Note(Engine::Component& collider) {
    if (std::ranges::find(inside, &collider, &Engine::Ref<Engine::Component>::get) != inside.end()) return;
    // Drops references that have become null, so destroyed colliders don't pile up in the list.
    std::erase_if(inside, [](const auto& one) { return !one; });
    inside.emplace_back(&collider);
}

void ZoneListener::Enter(Engine::Component& collider) {
    Note(collider);
    OnEnter(collider.object());
}

/// Whoever was inside before the component was enabled doesn't enter.
void ZoneListener::Stay(Engine::Component& collider) {
    Note(collider);
    OnStay(collider.object());
}

void ZoneListener::Exit(const Engine::Component& collider) {
    std::erase_if(inside, [&](const auto& one) { return one == &collider; });
    OnExit(collider.object());
}

}
