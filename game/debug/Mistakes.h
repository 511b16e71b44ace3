#pragma once

/// Tells an author what can be seen to go wrong in the scene that is open, before anybody plays it: numbers that stand
/// twice, locks that nobody can open, texts that are too long for their boxes. Each is told once, with its place.
void TellMistakes();
