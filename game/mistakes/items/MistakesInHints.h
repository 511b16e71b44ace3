#pragma once
#include <functional>
#include <set>
#include <string>

#include "game/mistakes/reading/Components.h"
#include "vekworks/inventory/InvItem.h"

struct OpenScene;

/// Checks the hint that an item shows at the edge of the screen.
void TellMistakesOfHint(Vek::InvItem& item, const std::string& place);
/// Checks what a scene says about solving them.
void TellMistakesOfConclusions(const OpenScene& scene);

/// The hints that players can solve in a scene of these components.
std::set<int> HintsSolvedIn(const Components& components);
/// Warns of hints that players can be given, and none of these scenes solves.
void TellOfUnsolvedHints(const std::set<int>& solved, const std::function<bool(int item)>& isGiven);
