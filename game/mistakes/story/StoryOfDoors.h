#pragma once
#include "game/mistakes/story/StoryOfLists.h"

/// Notes which scenes an action of the list leads to, who waits there, and whether the game is over.
void ReadDoor(StoryOfLists& lists, const List& list, int i, Story::Moment at);
/// Notes who is played first, and where the others wait. All scenes must have been read.
void ReadPlayers(Story& story);
