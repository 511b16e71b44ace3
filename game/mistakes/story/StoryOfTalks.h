#pragma once
#include "game/mistakes/story/StoryOfLists.h"

/// Notes what players can answer when they are asked, and what follows that.
void ReadTalk(const Vek::Conversation& talk, StoryOfLists& lists);
