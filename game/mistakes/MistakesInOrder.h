#pragma once
#include <string>
#include <vector>

#include "game/mistakes/Lists.h"

// Mistakes that show only when the actions of lists are seen together.

/// Warns of actions that no ending leads to, nor another list. `place` is that of their list.
void TellOfUnreachedActions(const Actions& actions, const std::set<const Vek::Action*>& jumpedTo,
                            const std::string& place);
/// Whether there is a way through it on which the game isn't saved.
bool CanEndUnsaved(const List& first);
/// Warns of what a room's list leaves behind: changes that are soon forgotten, and if no other list runs it, open faces
/// or a dark screen.
void TellOfTraces(const Vek::ActionList& list, bool isAlone);
/// Warns of views that the lists of a room stay at, so that nobody can go on. None of them runs another one.
void TellOfViews(const std::set<List>& lists);
/// Warns of menus that are still locked when the player leaves the scene of these lists.
void TellOfLockedMenus(const std::vector<Vek::ActionList*>& lists);
