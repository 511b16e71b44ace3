#pragma once
#include <memory>
#include <string>
#include <vector>

namespace Vek {
class Action;
class ActionList;
}

// Mistakes that show only when the actions of a list are seen together. `place` is that of the list.

/// An action that can follow another one directly.
struct NextAction {
    int index;
    int ending = -1;  // the one that leads there; -1 if any may
};
std::vector<NextAction> ActionsAfter(const std::vector<std::shared_ptr<Vek::Action>>& actions, int i);

/// Warns of actions that no ending leads to.
void TellOfUnreachedActions(const std::vector<std::shared_ptr<Vek::Action>>& actions, const std::string& place);
/// Whether there is a way through it on which the game isn't saved.
bool CanEndUnsaved(const Vek::ActionList& first);
/// Warns of what a room's list leaves behind: open faces, a dark screen, changes that are soon forgotten.
void TellOfTraces(const Vek::ActionList& list, const std::string& place);
/// Warns of menus that are still locked when the player leaves the scene of these lists.
void TellOfLockedMenus(const std::vector<Vek::ActionList*>& lists);
