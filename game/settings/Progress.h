#pragma once
#include <string>

/// What the player has reached in all games together. It is kept in the settings file.
namespace Progress {

constexpr const char* chapters = "ChaptersOver";  // how many are over
/// The variables that tell of it; more is better.
constexpr const char* labels[] = {chapters, "IsClear", "IsFirstClear"};

// Further entries of that file
constexpr const char* libraryKey = "LibraryData";
constexpr const char* resetKey = "Reset";  // when the player last gave all of it up, in ticks

/// Takes the text of a settings file and adds what an older one, of another device, has more of. Nothing is added if it was
/// all given up since.
std::string Join(const std::string& text, const std::string& older);

}
