#pragma once
#include <vector>

#include "vekworks/moveable/HeldObjectData.h"

namespace Vek {

/// The player's hand in the scene: at each press of the pointer it can take one thing, which it drags along until it
/// lets go of it.
class Grip {
public:
    /// That would be taken there.
    static DragBase* ThingAt(Engine::Vector2 pointer);

    /// Once a frame; a quick hand that is pressed takes what it was over then.
    void Follow(Engine::Vector2 pointer, bool isPressed);
    void Open() { canTake = true; }
    bool CanTake() const { return canTake && ThingAt(place); }
    bool Take();

    // Things that are grabbed and dropped, by whomever.
    void Add(DragBase* thing);
    void Remove(const DragBase* thing);

    const std::vector<HeldObjectData>& Held() const { return held; }
    const HeldObjectData* Held(const DragBase* thing) const;
    bool HoldsPickUp() const;
    bool HoldsDraggable() const;  // anything but those
    /// Of the player, by what it holds first.
    float SpeedFactor() const;

    /// Once a physics step, with the pointer's pixels a second.
    void Drag(Engine::Vector2 pointerSpeed, Engine::Vector2 pointer);
    /// Of what no longer follows, or of all.
    void Release(bool force);
    void LetGo();

private:
    Engine::Vector2 place{0, 0};
    bool canTake = false;
    std::vector<HeldObjectData> held;
    Engine::Vector3 lastCameraPosition{0};
};

}
