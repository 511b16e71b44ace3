#include "vekworks/core/CSVReader.h"

#include <algorithm>

#include "engine/core/Split.h"

namespace Vek {

namespace {

std::string quoted(std::string cell) {
    if (cell.find_first_of(",\"") == cell.npos) return cell;
    Engine::replaceAll(cell, "\"", "\"\"");
    return '"' + cell + '"';
}

std::vector<std::string> splitLine(const std::string& line) {
    std::vector<std::string> cells(1);
    bool quoted = false;
    for (const char c : line) {
        if (c == '"') quoted = !quoted;
        if (c == ',' && !quoted)
            cells.emplace_back();
        else
            cells.back() += c;
    }
    for (std::string& cell : cells) {
        if (cell.size() >= 2 && cell.front() == '"' && cell.back() == '"') cell = cell.substr(1, cell.size() - 2);
        Engine::replaceAll(cell, "\"\"", "\"");
    }
    return cells;
}

}

std::vector<std::vector<std::string>> CSVReader::SplitCsvGrid(const std::string& csvText) {
    std::vector<std::vector<std::string>> rows;
    for (size_t start = 0; start < csvText.size();) {
        const size_t end = std::min(csvText.find_first_of("\r\n", start), csvText.size());
        if (end > start) rows.push_back(splitLine(csvText.substr(start, end - start)));
        start = end + 1;
    }
    if (rows.empty()) return {};

    std::vector<std::vector<std::string>> grid(rows[0].size() + 1, std::vector<std::string>(rows.size() + 1));
    for (size_t row = 0; row < rows.size(); ++row)
        for (size_t column = 0; column < std::min(rows[row].size(), rows[0].size()); ++column)
            grid[column][row] = std::move(rows[row][column]);
    return grid;
}

std::string CSVReader::CreateCSVGrid(const std::vector<std::vector<std::string>>& rows) {
    std::string text;
    for (const auto& row : rows) text += Engine::joined(row, ",", quoted) + "\n";
    return text;
}

}
