#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Engine {

/// The pieces between separators, empty ones included; an empty text gives one empty piece. They point into `text`.
inline std::vector<std::string_view> split(std::string_view text, char separator) {
    std::vector<std::string_view> pieces;
    for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
        pieces.push_back(text.substr(0, end));
    pieces.push_back(text);
    return pieces;
}

/// Removes the blanks at both ends.
inline std::string_view trimmed(std::string_view text) {
    constexpr const char* blanks = " \t\r\n\v\f";
    const auto first = text.find_first_not_of(blanks);
    if (first == text.npos) return {};
    return text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

/// Joins all items as texts, with the separator between them.
template <class List, class TextOf = std::identity>
std::string joined(const List& list, std::string_view separator, TextOf textOf = {}) {
    std::string text;
    bool isFirst = true;
    for (const auto& one : list) {
        if (!std::exchange(isFirst, false)) text += separator;
        text += std::invoke(textOf, one);
    }
    return text;
}

/// Inserted text is not searched again.
inline void replaceAll(std::string& text, std::string_view what, std::string_view with) {
    for (size_t at = 0; (at = text.find(what, at)) != text.npos; at += with.size())
        text.replace(at, what.size(), with);
}

}
