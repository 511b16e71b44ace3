#pragma once
#include <string>
#include <string_view>
#include <vector>

/// The entries on the library's pages: titles and the database, the newest first, and which of them were read, in
/// the order of reading. By the numbers of their items.
struct LibraryData {
    std::vector<int> urbanLegendIds, databaseIds, readIds;

    /// What the other one has more, behind its own.
    void Add(const LibraryData& other);
    /// "urbanLegend=5,7;database=;read=7"
    std::string text() const;
    /// What can't be understood is left out.
    static LibraryData Parse(std::string_view text);
};
