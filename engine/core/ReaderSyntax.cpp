// Parses the text of a file. Missing and surplus commas are repaired, and other mistakes are explained.
#include <algorithm>
#include <cctype>
#include <nlohmann/json.hpp>

#include "engine/core/Reader.h"

namespace Engine {

namespace {

/// A syntax error: the word at which the parser gave up.
struct ParseError {
    size_t begin = 0, end = 0;
    std::string why;

    ParseError(const std::string& text, const Json::parse_error& error)
        : end(std::min(error.byte, text.size())), why(error.what()) {
        begin = end ? end - 1 : 0;
        if (begin && text[begin] == '"') {
            do begin = text.rfind('"', begin - 1);
            while (begin && begin != text.npos && text[begin - 1] == '\\');
            if (begin == text.npos) begin = 0;
        } else {
            while (begin && std::isalnum((unsigned char)text[begin]) &&
                   std::isalnum((unsigned char)text[begin - 1]))
                --begin;
        }
        if (const size_t reason = why.find(" - "); reason != why.npos) why.erase(0, reason + 3);
    }
    /// True after a text that ended too early, as in "a "small" word".
    bool followsText(const std::string& text) const {
        const size_t before = begin ? text.find_last_not_of(' ', begin - 1) : text.npos;
        return before != text.npos && text[before] == '"' && begin < text.size() &&
               std::isalpha((unsigned char)text[begin]);
    }
    /// In an author's words, for what happens most.
    std::string explained(const std::string& text) const {
        const size_t line = begin ? text.rfind('\n', begin - 1) + 1 : 0;
        const std::string_view before = std::string_view(text).substr(line, begin - line);
        for (const std::string quote : {"“", "”", "„", "‘", "’", "'"})
            if (text.compare(begin, quote.size(), quote) == 0 || before.find(quote + ":") != before.npos ||
                before.find(quote + ", \"") != before.npos)
                return "a quotation mark is written \" and not " + quote;
        if (followsText(text)) return "a quotation mark within a text is written \\\", or one is missing before it";
        if (why.find("control character U+000A") != why.npos)
            return "a text ends in its line; a new line in it is written \\n";
        return why;
    }
    std::string line(const std::string& text) const {
        return "line " + std::to_string(1 + std::count(text.begin(), text.begin() + begin, '\n')) + ": ";
    }
};

std::optional<ParseError> findParseError(const std::string& text, Json& read) {
    try {
        read = Json::parse(text, nullptr, true, true);
        return {};
    } catch (const Json::parse_error& error) {
        return ParseError(text, error);
    }
}

/// Calls `tell` with each key that occurs twice in its object, and the line of the second.
template <class Tell>
void findRepeatedKeys(std::string_view text, Tell tell) {
    std::vector<std::string_view> keys;  // of all open objects, the innermost last
    std::vector<size_t> begins;          // where the keys of each object begin
    std::string_view word;               // the last quoted text
    int line = 1;
    for (size_t at = 0; at < text.size(); ++at) {
        const char letter = text[at];
        if (letter == '"') {
            const size_t begin = ++at;
            while (at < text.size() && text[at] != '"') at += text[at] == '\\' ? 2 : 1;
            word = text.substr(begin, at - begin);
        } else if (letter == '/') {
            const bool isBlock = text.substr(at, 2) == "/*";
            const size_t end = std::min(text.find(isBlock ? "*/" : "\n", at), text.size());
            line += int(std::count(text.begin() + at, text.begin() + end, '\n'));
            at = isBlock ? end + 1 : end - 1;
        } else if (letter == '\n') {
            ++line;
        } else if (letter == '{') {
            begins.push_back(keys.size());
        } else if (letter == '}' && !begins.empty()) {
            keys.resize(begins.back());
            begins.pop_back();
        } else if (letter == ':' && !begins.empty()) {
            if (std::find(keys.begin() + begins.back(), keys.end(), word) != keys.end()) tell(word, line);
            keys.push_back(word);
        }
    }
}

}

Json Reader::parse(std::string text) const {
    constexpr int mostRepairs = 50;
    Json read;
    std::optional<ParseError> error = findParseError(text, read);
    for (int repairs = 0; error; ++repairs) {
        const std::string word = text.substr(error->begin, error->end - error->begin);
        const bool closes = word == "}" || word == "]";
        std::string repaired = text;
        if (const size_t comma = text.rfind(',', error->begin); closes && comma != text.npos)
            repaired[comma] = ' ';
        else
            repaired.insert(error->begin, 1, ',');
        const std::optional<ParseError> next = findParseError(repaired, read);
        if (repairs == mostRepairs || (next && next->end <= error->end + 1))
            throw std::runtime_error(error->line(text) + error->explained(text));
        warn(error->line(text) + (closes ? "there is a comma too many before " : "a comma is missing before ") +
             word);
        text = std::move(repaired);
        error = next;
    }
    findRepeatedKeys(text, [this](std::string_view key, int line) {
        warn("line " + std::to_string(line) + ": its object has \"" + std::string(key) +
             "\" twice, and the last one counts");
    });
    return read;
}

}
