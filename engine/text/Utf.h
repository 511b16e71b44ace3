#pragma once
#include <string>
#include <string_view>
#include <vector>

/// Text is UTF-8; its lengths and positions count UTF-16 units. Invalid bytes read as U+FFFD everywhere.
namespace Engine::Utf {

constexpr char32_t replacement = 0xFFFD;

int length(std::string_view text);
/// The part from `start`, at most `count` units of it (-1: all). What lies outside the text is left out, and half
/// of a pair becomes U+FFFD, so the length stays as asked.
std::string part(std::string_view text, int start, int count = -1);
/// The position of the first `what` at or after `from`, or -1.
int find(std::string_view text, std::string_view what, int from = 0);

/// The character at a byte offset, which moves behind it.
char32_t next(std::string_view text, size_t& offset);
void append(std::string& text, char32_t character);
void append(std::u16string& text, char32_t character);

std::string lowerCase(std::string_view text);
std::u16string toUtf16(std::string_view text);
std::string toUtf8(std::u16string_view text);

/// Where each character as a reader sees it begins (a letter with its marks, an emoji family), and the end last.
void findClusters(std::u16string_view text, std::vector<int>& starts);

struct LineBreak {
    int position;    // the next line may begin here
    bool mandatory;  // it has to
};
/// By the rules of each script, in order; the end of the text is the last one. The language ("ja", "th" …) decides
/// details only and may be empty.
void findLineBreaks(std::u16string_view text, const std::string& language, std::vector<LineBreak>& breaks);

}
