#pragma once
#include <vector>

namespace Vek {
class ActionList;
}

/// Warns of lists that can loop without anything on the way taking time or changing anything, or that wait for players to act
/// although they prevent that.
void TellOfCircles(const std::vector<Vek::ActionList*>& lists);
