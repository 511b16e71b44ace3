#pragma once

class Story;
class StoryOfLists;

/// Notes what players have when a game begins, and what menus, items and recipes let them do. All scenes must have been
/// read.
void ReadCase(Story& story, StoryOfLists& files);
