#pragma once
#include "game/mistakes/story/Story.h"

/// Warns of variables and items that somebody asks for and nothing sets or gives, and of those that nobody asks for. `mended`
/// notes what is told, so that nothing behind it is told, too.
void TellOfMissingThings(const Story& story, Story::Changes& mended);
