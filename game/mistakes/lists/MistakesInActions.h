#pragma once
#include <string>

namespace Vek {
class Action;
}

/// Finds what is wrong with one action, whatever its list does.
void TellMistakesOfAction(const Vek::Action& action, const std::string& place);
