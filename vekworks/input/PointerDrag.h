#pragma once
#include "engine/core/Math.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

/// What the pointer is dragging, and how far. The start and the distance are measured from the screen's upper left.
class PointerDrag {
public:
    /// The settings store thresholds for drags in tens of pixels.
    static float pixels(float threshold) { return 10 * threshold; }

    DragState State() const { return state; }
    void SetState(DragState newState);
    Engine::Vector2 Start() const { return start; }
    void SetStart(Engine::Vector2 pointer) { start = pointer; }

    /// Call it once a frame. `newPlace` is the pointer's position before it was limited to the playable area. A
    /// locked pointer doesn't move, so its speed comes from `freeAim`.
    void Update(Engine::Vector2 pointer, Engine::Vector2 newPlace, Engine::Vector2 freeAim);
    Engine::Vector2 Place() const { return place; }
    Engine::Vector2 Way() const { return way; }
    float Length() const { return length; }
    void ForgetLength() { length = 0; }  // until the next frame
    /// Of the pointer while dragging, in pixels per second, y upwards.
    Engine::Vector2 Speed() const { return speed; }
    void Rest() { speed = {0, 0}; }

private:
    DragState state = DragState::None;
    bool isNew = false;
    Engine::Vector2 start{0, 0}, place{0, 0}, way{0, 0}, speed{0, 0};
    float length = 0;
};

}
