/*
 * Turns CSV text into a grid and rows back into text. For reading, endOfRow finds where each row
 * stops, with closingMark stepping over cells in quotation marks, then splitLine cuts the row into
 * cells and removes the marks, and the cells are stored column first. For writing, quoted adds
 * marks just where a cell needs them and doubles the ones inside.
 */
#include "vekworks/core/CSVReader.h"

#include <algorithm>

#include "engine/core/Split.h"

namespace Vek {

namespace {

std::string quoted(std::string cell) {
    if (cell.find_first_of(",\"\r\n") == cell.npos) return cell;
    Engine::replaceAll(cell, "\"", "\"\"");
    return '"' + cell + '"';
}

/// The mark that closes the cell which this one opens. If the next one doesn't stand at the end of a cell, both belong to
/// the text, and this returns the place of the first.
size_t closingMark(const std::string& text, size_t opening) {
    // In "a""b",c with the opening at 0, the mark at 2 is followed by another, so the search goes
    // on at 4 and returns 5, which stands before a comma. Without such a mark the opening is
    // returned, and a line break then ends the row as usual.
    for (size_t i = text.find('"', opening + 1); i != text.npos; i = text.find('"', i + 2)) {
        const char next = i + 1 < text.size() ? text[i + 1] : '\n';
        if (next == ',' || next == '\r' || next == '\n') return i;
        if (next != '"') break;
    }
    return opening;
}

/// A cell in quotation marks can have several lines.
size_t endOfRow(const std::string& text, size_t start) {
    bool isCellNew = true;
    for (size_t i = start; i < text.size(); ++i) {
        if (text[i] == '\r' || text[i] == '\n') return i;
        const bool isNext = text[i] == ',';
        if (isCellNew && text[i] == '"') i = closingMark(text, i);
        isCellNew = isNext;
    }
    return text.size();
}

std::vector<std::string> splitLine(const std::string& line) {
    std::vector<std::string> cells(1);
    bool quoted = false;
    for (const char c : line) {
        // A doubled mark switches this twice, so it doesn't change whether a comma separates
        // cells.
        if (c == '"') quoted = !quoted;
        if (c == ',' && !quoted)
            cells.emplace_back();
        else
            cells.back() += c;
    }
    for (std::string& cell : cells) {
        // The outer marks must go before the doubled ones are halved: """" becomes "" and then a
        // single mark. The other way round, nothing would be left.
        if (cell.size() >= 2 && cell.front() == '"' && cell.back() == '"') cell = cell.substr(1, cell.size() - 2);
        Engine::replaceAll(cell, "\"\"", "\"");
    }
    return cells;
}

}

std::vector<std::vector<std::string>> CSVReader::SplitCsvGrid(const std::string& csvText) {
    std::vector<std::vector<std::string>> rows;
    for (size_t start = 0; start < csvText.size();) {
        const size_t end = endOfRow(csvText, start);
        // Blank rows are dropped, which also covers the empty stretch between \r and \n.
        if (end > start) rows.push_back(splitLine(csvText.substr(start, end - start)));
        start = end + 1;
    }
    if (rows.empty()) return {};

    std::vector<std::vector<std::string>> grid(rows[0].size() + 1, std::vector<std::string>(rows.size() + 1));
    // Cells beyond the width of the first row are left out.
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
