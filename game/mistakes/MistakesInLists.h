#pragma once
#include <set>

#include "game/mistakes/Lists.h"

class OwnTexts;
struct TextBoxes;

/// Checks the actions of a list, as it is written: their inputs, endings and texts, and whether a way leads to each.
/// `jumpedTo` are those at which other lists begin.
void TellMistakesOfList(const List& list, const std::set<const Vek::Action*>& jumpedTo, const TextBoxes& boxes,
                        OwnTexts& texts);
