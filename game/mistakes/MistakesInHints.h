#pragma once
#include <string>

#include "vekworks/inventory/InvItem.h"

class DocResearchItems;

/// Checks the hint that an item shows at the edge of the screen.
void TellMistakesOfHint(Vek::InvItem& item, const std::string& place);
/// Checks what a scene says about solving them.
void TellMistakesOfConclusions(const DocResearchItems& rules, const std::string& place);
