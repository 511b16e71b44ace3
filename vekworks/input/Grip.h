#pragma once
#include <vector>

#include "vekworks/moveable/HeldObjectData.h"

namespace Vek {

/// Grabs draggable objects: each press of the pointer can grab one, which is dragged until it is released.
class Grip {
public:
    /// The object that would be grabbed there.
    static DragBase* ThingAt(Engine::Vector2 pointer);

    /// Call it once a frame. If the pointer moves on quickly after a press, the object under the press is still
    /// grabbed.
    void Follow(Engine::Vector2 pointer, bool isPressed);
    void Open() { canTake = true; }  // the pointer isn't pressed, so the next press can grab something
    bool CanTake() const { return canTake && ThingAt(place); }
    /// Grabs the object under the press, and returns whether there was one. If something is held already, lets go of
    /// that instead.
    bool Take();

    // Called when an object is grabbed or dropped, by anyone.
    void Add(DragBase* thing);
    void Remove(const DragBase* thing);

    const std::vector<HeldObjectData>& Held() const { return held; }
    const HeldObjectData* Held(const DragBase* thing) const;
    bool HoldsPickUp() const;
    bool HoldsDraggable() const;  // anything else
    /// Factor for the player's speed, which depends on the first held object.
    float SpeedFactor() const;

    /// Called in every physics step, with the pointer's speed in pixels per second.
    void Drag(Engine::Vector2 pointerSpeed, Engine::Vector2 pointer);
    /// Releases held objects that can't be held any longer, or all if `force` is set.
    void Release(bool force);
    void LetGo();  // drops everything without asking

private:
    Engine::Vector2 place{0, 0};
    bool canTake = false;
    std::vector<HeldObjectData> held;
    Engine::Vector3 lastCameraPosition{0};
};

}
