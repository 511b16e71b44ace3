#pragma once
#include <string>
#include <vector>

namespace Vek {

/// Tables as text: a line for each row, commas between the cells, quotes around one that holds a comma or a quote.
class CSVReader {
public:
    /// By column, then row. There is one more of both than the text has; missing cells are empty. Nothing for no
    /// lines.
    static std::vector<std::vector<std::string>> SplitCsvGrid(const std::string& csvText);
    static std::string CreateCSVGrid(const std::vector<std::vector<std::string>>& rows);
};

}
