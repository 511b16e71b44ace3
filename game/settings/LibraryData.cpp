/*
 * Converts the library's three id lists to one line of text and back, and merges two libraries. A
 * table pairs each key with a pointer to its list, so that writing, reading and merging go through
 * the same lists in the same order.
 */
#include "game/settings/LibraryData.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "game/data/ItemProperty.h"

namespace {

// A new list needs an entry here, or it would be neither saved nor merged.
constexpr struct {
    std::string_view key;
    std::vector<int> LibraryData::*ids;
} lists[] = {{"urbanLegend", &LibraryData::urbanLegendIds},
             {"database", &LibraryData::databaseIds},
             {"read", &LibraryData::readIds}};

// -1 marks what isn't a number, so "5,x,7" gives 5 and 7. An id of -1 would be dropped as well.
std::vector<int> numbersIn(std::string_view text) {
    std::vector<int> numbers;
    for (const std::string_view one : Engine::split(text, ','))
        if (const int number = Engine::numberOfText<int>(one).value_or(-1); number != -1) numbers.push_back(number);
    return numbers;
}

}

std::vector<int>* LibraryData::ListOf(int kind) {
    if (kind == DocumentKind::Rumour) return &urbanLegendIds;
    return kind == DocumentKind::DatabaseEntry ? &databaseIds : nullptr;
}

// The order of this library's own ids stays: 5,7 joined with 7,9 gives 5,7,9.
void LibraryData::Add(const LibraryData& other) {
    for (const auto& [key, ids] : lists)
        for (const int id : other.*ids)
            if (std::ranges::find(this->*ids, id) == (this->*ids).end()) (this->*ids).push_back(id);
}

std::string LibraryData::text() const {
    std::string result;
    for (const auto& [key, ids] : lists) {
        std::string numbers;
        for (const int id : this->*ids) numbers += (numbers.empty() ? "" : ",") + Engine::textOfNumber(id);
        result += (result.empty() ? "" : ";") + std::string(key) + "=" + numbers;
    }
    return result;
}

LibraryData LibraryData::Parse(std::string_view text) {
    LibraryData result;
    for (const std::string_view part : Engine::split(text, ';')) {
        const auto sides = Engine::split(part, '=');
        // An empty list is written as "database=" and skipped here, which leaves it empty in the
        // result.
        if (sides.size() != 2 || Engine::trimmed(sides[1]).empty()) continue;
        for (const auto& [key, ids] : lists)
            if (Engine::trimmed(sides[0]) == key) result.*ids = numbersIn(sides[1]);
    }
    return result;
}
