#pragma once
#include <string>

namespace Vek {
class Action;
}

/// Finds numbers of scenes and achievements that their tables don't have.
void TellMistakesInTables(const Vek::Action& action, const std::string& place);
