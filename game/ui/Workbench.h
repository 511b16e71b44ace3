#pragma once
#include "game/ui/ThingSlots.h"

/// What the workbench on a menu would make, and how its parts look: what would be used up is pale, and a free place invites
/// what is in hand.
class Workbench {
public:
    void Open();                             // what it offers now isn't new
    int Offered() const { return offered; }  // an item; -1 for none
    /// Call it in each frame. True if it offers something new. Its parts may still be on their way there, for `delay` seconds.
    bool Update(const ThingSlots& slots, float delay);

private:
    int offered = -1;
    double takeOff = 0;  // in real time, when the things that are used leave it
};
