#pragma once
#include <string>
#include <string_view>
#include <vector>

/// Text is UTF-8, but lengths and positions count UTF-16 units. Invalid bytes are read as U+FFFD.
namespace Engine::Utf {

constexpr char32_t replacement = 0xFFFD;

int length(std::string_view text);
/// The part from `start` with at most `count` units (-1: all). The range is clamped to the text. Half of a
/// surrogate pair becomes U+FFFD, so the length is as requested.
std::string part(std::string_view text, int start, int count = -1);
/// The position of the first `what` at or after `from`; -1 if there is none.
int find(std::string_view text, std::string_view what, int from = 0);

/// Reads the character at a byte offset and advances the offset.
char32_t next(std::string_view text, size_t& offset);
void append(std::string& text, char32_t character);
void append(std::u16string& text, char32_t character);

std::string lowerCase(std::string_view text);
std::u16string toUtf16(std::string_view text);
std::string toUtf8(std::u16string_view text);

/// Where each visible character begins (a letter with its marks, an emoji family); the last entry is the end.
void findClusters(std::u16string_view text, std::vector<int>& starts);
void removeLast(std::string& text);  // its last visible character, if it has one

struct LineBreak {
    int position;           // the next line may begin here
    bool mandatory;         // the next line must begin here
    bool inPhrase = false;  // it should begin here only if what belongs together is too long for a line
};
/// Finds line breaks by the rules of each script, in order; the last one is the end of the text. The language
/// ("ja", "th" …) affects only details and may be empty.
void findLineBreaks(std::u16string_view text, const std::string& language, std::vector<LineBreak>& breaks);

}
