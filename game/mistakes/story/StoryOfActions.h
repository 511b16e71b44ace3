#pragma once
#include "game/mistakes/story/StoryOfLists.h"

/// Notes all that an action of the list does in the story: what it asks, changes, runs and leads to. The moment has the action's
/// place as its name. Variables, items, quests and players are in StoryOfValues, ways to other scenes in StoryOfDoors.
void ReadAction(StoryOfLists& lists, const List& list, int i, Story::Moment at);
