#pragma once
#include <string>
#include <vector>

namespace Vek {

/// Reads and writes CSV: a line per row, commas between cells, quotes around cells that contain a comma, a quote or a line
/// break.
class CSVReader {
public:
    /// Indexed by column, then row. It has one more column and row than the text, on purpose; missing cells are empty.
    /// The first line sets the number of columns. Empty if the text has no lines.
    static std::vector<std::vector<std::string>> SplitCsvGrid(const std::string& csvText);
    static std::string CreateCSVGrid(const std::vector<std::vector<std::string>>& rows);
};

}
