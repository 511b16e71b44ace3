#pragma once
#include <string>

#include "vekworks/inventory/InvItem.h"

struct DocResearchItemMemoFlag;

/// Checks the hint that an item shows at the edge of the screen.
void TellMistakesOfHint(Vek::InvItem& item, const std::string& place);
/// Checks what a scene says about solving one.
void TellMistakesOfConclusion(const DocResearchItemMemoFlag& conclusion, const std::string& place);
