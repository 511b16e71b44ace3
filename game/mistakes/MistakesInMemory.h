#pragma once
#include <vector>

#include "game/mistakes/Course.h"

namespace Vek {
class ConstantID;
class Hotspot;
}

/// Whether players can't touch it at first.
bool BeginsOff(const Vek::Hotspot& hotspot);
/// Whether it is still off when the player comes back.
bool StaysOff(const Vek::Hotspot& hotspot);

/// Warns of what the lists of a room change and nothing remembers, so that it is as before when the player comes back.
void TellOfForgotten(const std::vector<Vek::ActionList*>& lists);
/// A component that remembers does so by its number.
void TellOfMissingNumber(const Vek::ConstantID& memory);
