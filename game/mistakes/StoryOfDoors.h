#pragma once
#include "game/mistakes/Lists.h"
#include "game/mistakes/Story.h"

/// Notes which scenes an action of the list leads to, who waits there, and whether the game is over. `here` is the scene in
/// which it runs, or `anywhere`. `canEnd`: whoever leaves the game there has come to its end.
void ReadDoor(Story& story, const List& list, int i, Story::Moment at, Story::Moment here, bool canEnd);
/// Notes who is played first, and where the others wait. All scenes must have been read.
void ReadPlayers(Story& story);
