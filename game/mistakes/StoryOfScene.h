#pragma once
#include "game/mistakes/Components.h"

class Story;
class StoryOfLists;

/// With those of the templates that the scene's lists add to it.
Components WithAdded(Components components);
/// Notes what can happen in the open scene, which consists of these components. `files` reads the lists that are files.
void ReadScene(Story& story, StoryOfLists& files, const Components& components);
