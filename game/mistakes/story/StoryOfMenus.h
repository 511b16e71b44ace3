#pragma once

class Story;
class StoryOfLists;

/// Notes what menus let players do: where something opens them, or at any time. Then also the lists in files that nothing
/// begins, for the game's own code may. All else that begins lists must have been read.
void ReadMenus(Story& story, StoryOfLists& files);
