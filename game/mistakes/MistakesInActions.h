#pragma once
#include <string>

namespace Vek {
class Action;
}

/// Finds what is wrong with one action, whatever its list does. `listLength` is the number of actions there.
void TellMistakesOfAction(const Vek::Action& action, int listLength, const std::string& place);
