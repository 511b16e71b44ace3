#pragma once
#include <string_view>
#include <vector>

namespace Engine {

/// The pieces between separators, empty ones too; an empty text is one empty piece. They live as long as the text.
inline std::vector<std::string_view> split(std::string_view text, char separator) {
    std::vector<std::string_view> pieces;
    for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
        pieces.push_back(text.substr(0, end));
    pieces.push_back(text);
    return pieces;
}

}
