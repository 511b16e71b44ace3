/*
 * Measures the drag's way and the pointer's speed from one frame to the next; SetState marks a new
 * drag, and the next Update then drops its first step.
 */
#include "vekworks/input/PointerDrag.h"

#include <utility>

#include "engine/frame/Time.h"

namespace Vek {

using Engine::Vector2;

void PointerDrag::SetState(DragState newState) {
    isNew |= state == DragState::None && newState != DragState::None;
    state = newState;
}

void PointerDrag::Update(Vector2 pointer, Vector2 newPlace, Vector2 freeAim) {
    way = state == DragState::None ? Vector2(0) : pointer - start;
    length = glm::length(way);
    Vector2 step = newPlace - std::exchange(place, newPlace);
    if (std::exchange(isNew, false)) step = {0, 0};  // ignores movement before the drag began
    constexpr float pixelsPerAim = 500;
    // With a frame time of 0.02 s, an aim of 0.02 is a step of 10 pixels and a speed of 500 pixels
    // per second.
    if (freeAim != Vector2(0)) step = freeAim * pixelsPerAim;
    const float frameTime = Engine::Time::delta();
    if (frameTime <= 0)
        Rest();  // nothing in the scene is dragged during a pause
    else if (state != DragState::None)
        speed = step / frameTime;
}

}
