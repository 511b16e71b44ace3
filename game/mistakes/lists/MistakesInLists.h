#pragma once
#include <set>

#include "game/mistakes/reading/Lists.h"

struct OpenScene;

/// Checks how a list goes on, as it is written: its endings, what it hands to others, and whether a way leads to each action.
/// `jumpedTo` are those at which other lists begin.
void TellMistakesOfList(const List& list, const std::set<const Vek::Action*>& jumpedTo);
/// Finds lists of the scene that don't hand over what the file needs that they run.
void TellOfMissingValues(const OpenScene& scene);
