#pragma once
#include "game/mistakes/story/Story.h"

/// Warns of what shuts players out for good, and of items that count although the game ends without them. `mended` is what
/// has been told already.
void TellOfLostPlayers(Story& story, const Story::Changes& mended);
