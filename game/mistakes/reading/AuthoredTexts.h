#pragma once
#include <string>
#include <string_view>
#include <vector>

constexpr int firstLineOfAuthors = 50001;  // lower line ids belong to the screens

/// Whether only the log shows the text in this field, which players don't read.
bool IsNote(std::string_view field);
/// Those whose values a text shows, as in "It rings [var:201] times."
std::vector<int> VariablesIn(std::string_view text);
/// A part of a "position" as authors write it, to the pixel.
std::string TextOfUnits(float units);
