#pragma once
#include <string>
#include <vector>

namespace Vek {
class Action;
class ActionParameter;
}

/// Finds what is wrong with what is handed over to a list, in the field of that name.
void TellMistakesOfValues(const std::vector<Vek::ActionParameter>& values, const std::string& field,
                          const std::string& place);
/// Finds what is wrong with one action, whatever its list does. `listLength` is the number of actions there.
void TellMistakesOfAction(const Vek::Action& action, int listLength, const std::string& place);
