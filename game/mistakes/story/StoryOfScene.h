#pragma once
#include "game/mistakes/reading/Components.h"

class Story;
class StoryOfLists;

/// Notes what can happen in the open scene, which consists of these components. `files` reads the lists that are files.
void ReadScene(Story& story, StoryOfLists& files, const Components& components);
