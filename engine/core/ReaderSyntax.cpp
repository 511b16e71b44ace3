// Parses the text of a file. Missing and surplus commas are repaired, and other mistakes are explained.
#include <algorithm>
#include <cctype>
#include <nlohmann/json.hpp>
#include <unordered_set>

#include "engine/core/Reader.h"
#include "engine/core/SmallLetters.h"
#include "engine/core/Split.h"

namespace Engine {

namespace {

/// A bracket, a comma, a quoted text or any other word, as authors see them.
struct Token {
    size_t begin = 0, end = 0;
};

/// Skips blanks and comments. At the end of the text, the token is empty.
Token findToken(std::string_view text, size_t from) {
    constexpr std::string_view signs = "{}[]:,;=", blanks = " \t\r\n";
    size_t begin = text.find_first_not_of(blanks, from);
    while (begin != text.npos && (text.substr(begin, 2) == "//" || text.substr(begin, 2) == "/*")) {
        const bool isBlock = text[begin + 1] == '*';
        const size_t end = isBlock ? text.find("*/", begin + 2) : text.find_first_of("\r\n", begin + 2);
        begin = end == text.npos ? end : text.find_first_not_of(blanks, end + (isBlock ? 2 : 0));
    }
    if (begin == text.npos) return {text.size(), text.size()};
    size_t end = begin + 1;
    if (text[begin] == '"') {
        while (end < text.size() && text[end] != '"' && text[end] != '\n') end += text[end] == '\\' ? 2 : 1;
        ++end;  // a text that isn't closed ends with its line
    } else if (signs.find(text[begin]) == signs.npos) {
        end = text.find_first_of("{}[]:,;=\"/ \t\r\n", begin + 1);
    }
    return {begin, std::min(end, text.size())};
}

std::string lineOf(std::string_view text, size_t place) {
    return "line " + std::to_string(1 + std::count(text.begin(), text.begin() + long(place), '\n'));
}

/// How far in the place is if its line begins there; nothing if something stands before it.
std::optional<size_t> indentOf(std::string_view text, size_t place) {
    const size_t line = text.rfind('\n', place) + 1;  // 0 in the first line
    return text.find_first_not_of(" \t", line) == place ? std::optional(place - line) : std::nullopt;
}

/// A syntax error: the word at which the parser gave up, and what stands before it.
class ParseError {
public:
    ParseError(const std::string& text, const Json::parse_error& error)
        : text(text), reach(error.byte), why(error.what()) {
        if (const size_t reason = why.find(" - "); reason != why.npos) why.erase(0, reason + 3);
        for (at = findToken(text, 0); at.end < reach && at.begin < text.size(); at = findToken(text, at.end)) {
            const char sign = text[at.begin];
            if (sign == '{' && forgotten.empty()) forgotten = forgottenBefore(at.begin);
            if (sign == '{' || sign == '[')
                open.push_back(at.begin);
            else if ((sign == '}' || sign == ']') && !open.empty())
                open.pop_back();
            before = at;
        }
    }
    /// How far the text could be read.
    size_t end() const { return reach; }
    size_t begin() const { return at.begin; }
    std::string word() const { return wordOf(at); }
    bool isAfterComma() const { return wordOf(before) == ","; }
    size_t commaBefore() const { return before.begin; }
    std::string line() const { return lineOf(text, at.begin) + ": "; }

    /// In an author's words, with its line.
    std::string told() const {
        const bool isUnclosed = word().empty() && !open.empty();
        return isUnclosed && !forgotten.empty() ? forgotten : line() + explained();
    }

private:
    std::string explained() const {
        const std::string found = word(), last = wordOf(before);
        if (const std::string quote = wrongQuote(); !quote.empty())
            return "a quotation mark is written \" and not " + quote;
        if (why.find("UTF-8") != why.npos || text.find('\0') != text.npos)
            return "the file must be saved in the encoding UTF-8";
        if (why.find("U+0009") != why.npos) return "a tab within a text is written \\t";
        if (found.empty())
            return open.empty() ? "there is nothing in it"
                                : closing(0) + " is missing, for " + innermost() + " is never closed";
        if (found[0] == '"' && (found.size() == 1 || found.back() != '"'))
            return "a quotation mark is missing after " + std::string(trimmed(found)) +
                   "; a new line within a text is written \\n";
        if (found.find('\\') != found.npos)
            return "a \\ in a text is written \\\\, and the folders of an address are separated by /";
        if (last.ends_with('"') && std::isalpha((unsigned char)found[0]))
            return "a quotation mark is missing in or after " + last + "; one within a text is written \\\"";
        if (found == ";") return "a comma is expected and not ;";
        if (why.ends_with("expected ':'")) return "a : is expected after " + last;
        return std::string_view("{}[]:,=").find(found[0]) == std::string_view::npos ? explainedWord(found)
                                                                                    : explainedSign(found, last);
    }

    std::string wordOf(const Token& token) const { return text.substr(token.begin, token.end - token.begin); }
    std::string innermost() const {
        return std::string("the ") + text[open.back()] + " of " + lineOf(text, open.back());
    }

    /// What would close the open brackets from this one on.
    std::string closing(size_t first) const {
        std::string brackets;
        for (size_t i = open.size(); i > first; --i) brackets += text[open[i - 1]] == '{' ? '}' : ']';
        return brackets;
    }

    /// Without a pair such as "]}", what follows belongs to the wrong list, which is noticed only at the end of the file. But
    /// it still stands as far left as the entry that should have ended before it. Empty if there is none.
    std::string forgottenBefore(size_t entry) const {
        const std::optional<size_t> indent = indentOf(text, entry);
        if (!indent || open.empty() || indentOf(text, findToken(text, open.back() + 1).begin) == indent) return "";
        const auto isUnended = [&](size_t i) {
            return text[open[i]] == '{' && text[open[i - 1]] == '[' && indentOf(text, open[i]) >= indent;
        };
        size_t first = 1;
        while (first < open.size() && !isUnended(first)) ++first;
        if (first >= open.size()) return "";
        return lineOf(text, entry) + ": " + closing(first) + " is missing before this {, to close the { of " +
               lineOf(text, open[first]);
    }

    /// Word processors replace quotation marks by others.
    std::string wrongQuote() const {
        const size_t line = at.begin ? text.rfind('\n', at.begin - 1) + 1 : 0;
        const std::string_view passed = std::string_view(text).substr(line, at.begin - line);
        for (const std::string quote : {"“", "”", "„", "‘", "’", "'"})
            if (text.compare(at.begin, quote.size(), quote) == 0 || passed.find(quote + ":") != passed.npos ||
                passed.find(quote + ", \"") != passed.npos)
                return quote;
        return "";
    }
    std::string explainedSign(const std::string& found, const std::string& last) const {
        if (open.empty()) return "nothing is open that this " + found + " could belong to";
        const bool isKey = found == ":" && text[open.back()] == '[';
        const bool isInner = (found == "{" || found == "[") && text[open.back()] == '{' && last != ":";
        if (isKey) return innermost() + " must be closed before " + last + ", or a { is missing there";
        if (isInner) return innermost() + " must be closed before this " + found + surplusBefore();
        if ((found == "}" || found == "]") && last != ":")
            return innermost() + " must be closed before this " + found + ", or the " + found + " is one too many";
        return "something is missing between " + last + " and " + found;
    }
    /// A list that has ended too early leaves what follows in the object around it.
    std::string surplusBefore() const {
        const size_t end = text.find_last_not_of(", \t\r\n", at.begin - 1);
        return text[end] == ']' ? ", or the ] of " + lineOf(text, end) + " is one too many" : "";
    }
    std::string explainedWord(const std::string& found) const {
        const std::string small = inSmallLetters(found);
        const bool isYes = small == "true" || small == "yes";
        if (isYes || small == "false" || small == "no")
            return found + " is written " + (isYes ? "true" : "false") + ", or \"" + found + "\" if it is a text";
        if (found.starts_with("```")) return "``` only marks where an example begins and ends";
        if (found[0] == '#') return "a comment begins with // and not with #";
        for (const std::string dash : {"–", "—", "−"})  // of word processors
            if (found.starts_with(dash) && std::isdigit((unsigned char)found[dash.size()]))
                return "a minus is written - and not " + dash;
        if (std::isdigit((unsigned char)found[0]) ||
            std::string_view("+-.").find(found[0]) != std::string_view::npos)
            return found + " is no number such as 12 or -0.5";
        return found + " needs quotation marks: \"" + found + "\"";
    }

    std::string text;
    Token at, before;
    std::vector<size_t> open;  // where the brackets begin that are still open
    std::string forgotten;     // what may be missing if the text ends too early
    size_t reach;
    std::string why;
};

std::optional<ParseError> findParseError(const std::string& text, Json& read) {
    try {
        read = Json::parse(text, nullptr, true, true);
        return {};
    } catch (const Json::parse_error& error) {
        return ParseError(text, error);
    } catch (const Json::out_of_range& error) {
        const std::vector<std::string_view> words = split(error.what(), '\'');  // the number is quoted
        const std::string number(words.size() > 1 ? words[1] : "");
        throw std::runtime_error(lineOf(text, text.find(number)) + ": " + number + " is too large");
    }
}

/// Calls `tell` with each key that occurs twice in its object, and the place of the second. Comments may repeat.
template <class Tell>
void findRepeatedKeys(std::string_view text, Tell tell) {
    std::vector<std::unordered_set<std::string_view>> keys;  // of each open object, the innermost last
    std::string_view word;                                   // the last quoted text
    for (Token at = findToken(text, 0); at.begin < text.size(); at = findToken(text, at.end)) {
        const char sign = text[at.begin];
        if (sign == '"') {
            word = text.substr(at.begin, at.end - at.begin);
        } else if (sign == '{') {
            keys.emplace_back();
        } else if (sign == '}') {
            keys.pop_back();
        } else if (sign == ':') {
            if (!keys.back().insert(word).second && !word.starts_with("\"//")) tell(word, at.begin);
        }
    }
}

}

Json Reader::parse(std::string text) const {
    constexpr int mostRepairs = 50;
    Json read;
    std::optional<ParseError> error = findParseError(text, read);
    for (int repairs = 0; error; ++repairs) {
        const bool isSurplus = error->isAfterComma() && (error->word() == "}" || error->word() == "]");
        std::string repaired = text;
        if (isSurplus)
            repaired[error->commaBefore()] = ' ';
        else
            repaired.insert(error->begin(), 1, ',');
        const std::optional<ParseError> next = findParseError(repaired, read);
        if (repairs == mostRepairs || (next && next->end() <= error->end() + 1))
            throw std::runtime_error(error->told());
        warn(error->line() + (isSurplus ? "there is a comma too many before " : "a comma is missing before ") +
             error->word());
        text = std::move(repaired);
        error = next;
    }
    findRepeatedKeys(text, [&](std::string_view key, size_t place) {
        warn(lineOf(text, place) + ": its object has " + std::string(key) + " twice, and the last one counts");
    });
    return read;
}

}
