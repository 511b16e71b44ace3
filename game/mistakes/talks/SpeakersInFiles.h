#pragma once
#include <map>
#include <set>
#include <string>

#include "game/mistakes/reading/Components.h"
#include "game/mistakes/reading/Lists.h"

/// Finds lines of lists in files whose speaker, who is named by a number, is nobody in the whole case.
class SpeakersInFiles {
public:
    /// Notes who is in the open scene or can be added to it, and whom the lists name.
    void Read(const Components& components, const ListFiles& files);
    /// All scenes must have been read.
    void Tell();

private:
    std::set<int> people;
    std::map<std::string, int> named;  // by the place of the line
};
