#pragma once
#include <string>
#include <unordered_set>
#include <utility>
#include <vector>

#include "engine/core/Ref.h"

namespace Vek {

class Button;
class Hotspot;
class InvInstance;

/// What the player has learnt from hotspots. It tells which of them have something new.
class HotspotMemory {
public:
    /// A text variable that remembers which lines have been said; -1 for none.
    explicit HotspotMemory(const int& saidVariableID) : saidVariableID(saidVariableID) {}

    void Hear(int lineID);
    void Know(Hotspot& hotspot);  // looked at or talked to
    void LookAt(Hotspot& hotspot);
    void Show(Hotspot& person, const InvInstance& item);
    void WalkOn();  // the player is steered elsewhere, so what was looked at counts again
    void Clear();   // another scene

    bool IsKnown(const Hotspot& hotspot) const;
    /// The player has just come from there.
    bool IsEntrance(const Hotspot& hotspot) const;
    /// Nothing new can be learnt from it, as far as one can tell.
    bool IsSpent(const Hotspot& hotspot) const;
    /// Which look was the last one at it, or at something that does the same. 0 for none.
    int LastLook(const Hotspot& hotspot) const;
    int Looks() const { return int(lookedAt.size()); }  // since the player was steered elsewhere
    /// What is in hand is for people first, until they have answered to it.
    bool WantsToSee(const Hotspot& person) const;

private:
    bool WasSaid(int lineID) const;

    const int& saidVariableID;
    /// That variable, split once: it grows through the whole game, and is asked for many lines in each frame.
    mutable struct {
        std::string text;
        std::unordered_set<int> lines;
    } said;
    std::vector<Engine::Ref<Hotspot>> known, lookedAt;        // the latest last
    std::vector<std::pair<Engine::Ref<Hotspot>, int>> shown;  // to whom, and which item
    bool hasWalked = false;                                   // steered since the scene was opened
};

/// Somebody who follows the player.
bool isCompanion(const Hotspot& hotspot);
/// Whether there is nothing to use. `button` can be null.
bool isLook(const Button* button);

}
