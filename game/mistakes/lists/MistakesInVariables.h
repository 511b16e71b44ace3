#pragma once
#include <string>

struct OpenScene;
namespace Vek {
class Action;
}

/// Finds values that don't count, and variables that aren't for this.
void TellMistakesOfVariables(const Vek::Action& action, const std::string& place);
/// Finds checks in the lists of a room whose answer the list itself has settled.
void TellOfNeedlessChecks(const OpenScene& scene);
