#pragma once
#include <string>
#include <string_view>
#include <vector>

/// The entries in the library, as item ids: rumours and database entries, newest first, and those that were read,
/// in the order of reading.
struct LibraryData {
    std::vector<int> urbanLegendIds, databaseIds, readIds;

    /// The entries of that kind (see DocumentKind). Null if it doesn't belong there.
    std::vector<int>* ListOf(int kind);
    /// Appends what only the other one has.
    void Add(const LibraryData& other);
    /// "urbanLegend=5,7;database=;read=7"
    std::string text() const;
    /// Ignores anything invalid.
    static LibraryData Parse(std::string_view text);
};
