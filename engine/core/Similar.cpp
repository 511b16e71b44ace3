/*
 * Compares a wrong name with existing ones by counting changed letters. add() keeps the best so
 * far and lowers `distance` with it, so a later name must be strictly closer and the first of
 * equals wins.
 */
#include "engine/core/Similar.h"

#include <algorithm>
#include <cctype>
#include <numeric>
#include <utility>
#include <vector>

#include "engine/core/SmallLetters.h"

namespace Engine {

namespace {

/// How many letters must be changed, added or left out, big and small ones alike.
size_t changesBetween(std::string_view a, std::string_view b) {
    std::vector<size_t> row(b.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (size_t i = 0; i < a.size(); ++i) {
        // One row of the edit distance table is enough if the entry diagonally above is saved
        // before it is overwritten.
        size_t corner = std::exchange(row[0], i + 1);
        for (size_t j = 0; j < b.size(); ++j) {
            const size_t replaced = corner + (smallLetter(a[i]) != smallLetter(b[j]));
            corner = row[j + 1];
            row[j + 1] = std::min({replaced, corner + 1, row[j] + 1});
        }
    }
    return row.back();
}

}

// The allowed changes grow with the length: 0 up to 3 letters, 1 up to 7, then 2.
Similar::Similar(std::string_view name) : sought(name), distance(std::min<size_t>(2, name.size() / 4)) {
    const size_t dot = sought.rfind('.');  // addresses have no extension, and a class has a capital letter there
    if (dot != sought.npos && dot + 1 < sought.size() && std::islower(static_cast<unsigned char>(sought[dot + 1])))
        sought.erase(dot);
}

void Similar::add(std::string_view existing) {
    if (sought.empty() || (!best.empty() && distance == 0)) return;
    const bool isPart = existing.ends_with("/" + sought) || existing.starts_with(sought + "/") ||
                        existing.starts_with(sought + "_");  // an author left the rest away
    const size_t longer = std::max(existing.size(), sought.size()),
                 shorter = std::min(existing.size(), sought.size());
    if (!isPart && longer - shorter > distance) return;
    // A part takes the largest distance allowed, so it counts only while nothing else is found,
    // and a strictly closer name can replace it.
    const size_t changes = isPart ? distance : changesBetween(sought, existing);
    if (changes > distance || (changes == distance && !best.empty())) return;
    best = existing;
    distance = changes;
}

std::string Similar::suggestion() const {
    return best.empty() ? "" : "; perhaps \"" + best + "\" is meant";
}

}
