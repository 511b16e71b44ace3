#pragma once
#include <string>

/// Warns authors of mistakes in the open scene that can be found without playing it: missing or duplicate ids,
/// locks that nobody can open, texts too long for their boxes. Each is reported once, with its place.
void TellMistakes();

/// Adds the play step `mistakes`. It opens all scenes one after the other and reports the mistakes of the whole
/// case, in all languages.
void AddMistakesStep();

namespace Mistake {

void Tell(const std::string& place, const std::string& mistake);
/// Uses the same words as the warning that appears during play, "There is no item 22", so that nobody gets both.
void TellMissing(const std::string& missing, const std::string& place);

}
