#pragma once
#include <string>

/// Tells an author what can be seen to go wrong in the scene that is open, before anybody plays it: numbers that stand
/// twice or nowhere, locks that nobody can open, texts that are too long for their boxes. Each is told once, with its
/// place.
void TellMistakes();

/// The step `mistakes` of plays: opens all rooms, one after the other, and tells those of the whole case, in all its
/// languages.
void addMistakesStep();

namespace Mistake {

void Tell(const std::string& place, const std::string& mistake);
/// In the words of who would miss it in play, so that nobody hears of it twice: "There is no item 22".
void TellMissing(const std::string& missing, const std::string& place);

}
