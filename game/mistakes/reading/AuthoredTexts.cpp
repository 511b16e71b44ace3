/*
 * Reads and writes the small notations in authored texts: fields that are notes, variable tokens,
 * and rounded positions.
 */
#include "game/mistakes/reading/AuthoredTexts.h"

#include <cmath>

#include "engine/core/Numbers.h"

bool IsNote(std::string_view field) {
    return field == "commentText" || field == "comment" || field == "description";
}

std::vector<int> VariablesIn(std::string_view text) {
    constexpr std::string_view opening = "[var:";
    std::vector<int> all;
    // Goes on behind each opening, even if no number followed. Without a closing bracket, the
    // whole rest is tried as the number.
    for (size_t at = text.find(opening); at != text.npos; at = text.find(opening, at)) {
        at += opening.size();
        if (const auto id = Engine::numberOfText<int>(text.substr(at, text.find(']', at) - at))) all.push_back(*id);
    }
    return all;
}

std::string TextOfUnits(float units) {
    // Rounds to hundredths: 1.237 becomes 123.7, then 124, then 1.24.
    return Engine::textOfNumber(std::round(units * 100) / 100);
}
