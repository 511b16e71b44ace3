#pragma once
#include <string>

struct OpenScene;
namespace Vek {
class Action;
}

/// Finds lines that nobody says, and faces that nobody has.
void TellMistakesOfSpeech(const Vek::Action& action, const std::string& place);
/// Finds people whose lines are said by others.
void TellOfCopiedSpeakers(const OpenScene& scene);
