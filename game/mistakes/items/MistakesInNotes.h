#pragma once
#include <set>
#include <string>

#include "vekworks/inventory/InvItem.h"

/// Finds notes that the notebook can't show, and people without a photo there.
class MistakesInNotes {
public:
    MistakesInNotes();
    void Read(Vek::InvItem& item, const std::string& place) const;

private:
    const std::set<int> photos;          // on its boards, by their numbers
    const std::set<std::string> people;  // in its diagram
};
