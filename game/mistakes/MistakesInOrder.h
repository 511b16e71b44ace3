#pragma once
#include "game/mistakes/Runs.h"

// Mistakes that show only when the actions of a scene's lists are seen together.

/// Warns of what they leave behind: locked menus; in a room also open faces, a dark screen and views that nobody gets out of,
/// and answers, checks and pauses that can't be meant so.
void TellMistakesOfOrder(const std::vector<Vek::ActionList*>& lists, bool isRoom);
/// Whether there is a way through the list on which the game isn't saved.
bool CanEndUnsaved(const List& first);
