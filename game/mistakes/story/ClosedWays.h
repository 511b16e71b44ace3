#pragma once
#include "game/mistakes/story/MistakesInDoors.h"

/// Warns of what players need and can get only behind it, or not at all. Once that is told it counts as mended, so that nothing
/// behind it is told, too.
void TellOfClosedWays(Story& story, const Doors& doors, Story::Changes& mended);
