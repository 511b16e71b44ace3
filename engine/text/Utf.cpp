/*
 * Measures, cuts, searches and converts UTF-8 text in UTF-16 units, and finds character and line
 * boundaries with ICU. The functions on UTF-8 step through it with next(), which turns invalid
 * bytes into U+FFFD, so they agree on every position. The boundary functions take UTF-16 and share
 * iterator(), whose cached objects are pointed at a new text by each call.
 */
#include "engine/text/Utf.h"

#include <unicode/ubrk.h>
#include <unicode/uchar.h>
#include <unicode/ustring.h>
#include <unicode/utf16.h>
#include <unicode/utf8.h>

#include <algorithm>
#include <map>
#include <memory>

#include "engine/core/Log.h"

namespace Engine::Utf {

namespace {

struct Closer {
    void operator()(UBreakIterator* iterator) const { ubrk_close(iterator); }
};
using Iterator = std::unique_ptr<UBreakIterator, Closer>;

/// Opening one loads rules and dictionaries, so they are cached.
UBreakIterator* iterator(UBreakIteratorType type, const std::string& language, std::u16string_view text) {
    // An iterator holds a text and a place in it, so each thread needs its own.
    thread_local std::map<std::pair<UBreakIteratorType, std::string>, Iterator> kept;
    UErrorCode error = U_ZERO_ERROR;
    // If opening fails, the null entry stays, and later calls return null without trying to open
    // it again.
    auto [place, isNew] = kept.try_emplace({type, language});
    if (isNew) place->second.reset(ubrk_open(type, language.c_str(), nullptr, 0, &error));
    // ICU doesn't copy the text, so it must outlive the caller's loop. Another call with the same
    // type and language would move this iterator to its own text.
    if (place->second) ubrk_setText(place->second.get(), text.data(), static_cast<int32_t>(text.size()), &error);
    if (U_FAILURE(error) || !place->second) {
        Log::warning(std::string("No text boundaries for language \"") + language + "\": " + u_errorName(error));
        return nullptr;
    }
    return place->second.get();
}

/// The status of a break doesn't tell: between words from a dictionary, as in Thai, it is that of the next hard one.
bool endsLine(char16_t unit) {
    const int kind = u_getIntPropertyValue(unit, UCHAR_LINE_BREAK);
    return kind == U_LB_LINE_FEED || kind == U_LB_CARRIAGE_RETURN || kind == U_LB_NEXT_LINE ||
           kind == U_LB_MANDATORY_BREAK;
}

bool isHangul(char16_t unit) {
    // Complete syllables only; single jamo lie outside this range.
    return unit >= 0xAC00 && unit <= 0xD7A3;
}

/// The byte offset of a position. If it lies inside a surrogate pair, `half` is set and the offset is that of the
/// pair.
size_t offsetOf(std::string_view text, int position, bool& half) {
    size_t offset = 0;
    half = false;
    while (position > 0 && offset < text.size()) {
        const size_t before = offset;
        // Position 1 in a text that begins with an emoji goes to -1 here, so it is half of the
        // pair at offset 0. A position past the end yields the size of the text.
        position -= next(text, offset) > 0xFFFF ? 2 : 1;
        if (position < 0) {
            half = true;
            return before;
        }
    }
    return offset;
}

}

char32_t next(std::string_view text, size_t& offset) {
    const auto* bytes = reinterpret_cast<const uint8_t*>(text.data());
    UChar32 character;
    // Reads at least one byte without checking for the end, so `offset` must be less than the
    // size.
    U8_NEXT_OR_FFFD(bytes, offset, text.size(), character);
    return static_cast<char32_t>(character);
}

void append(std::string& text, char32_t character) {
    // The unsafe macro below checks nothing; after this the character is valid and takes at most
    // the 4 bytes reserved.
    if (character > 0x10FFFF || U_IS_SURROGATE(character)) character = replacement;
    char bytes[4];
    int count = 0;
    U8_APPEND_UNSAFE(bytes, count, character);
    text.append(bytes, count);
}

void append(std::u16string& text, char32_t character) {
    if (character > 0xFFFF) {
        text += static_cast<char16_t>(U16_LEAD(character));
        text += static_cast<char16_t>(U16_TRAIL(character));
    } else {
        text += static_cast<char16_t>(character);
    }
}

int length(std::string_view text) {
    int units = 0;
    for (size_t offset = 0; offset < text.size();) {
        // ASCII is one byte and one unit, so it needs no decoding.
        if (static_cast<unsigned char>(text[offset]) < 0x80) {
            ++offset;
            ++units;
        } else {
            units += next(text, offset) > 0xFFFF ? 2 : 1;
        }
    }
    return units;
}

std::string part(std::string_view text, int start, int count) {
    if (start < 0) {
        // Units before the text use up the count: start -2 with count 5 leaves 3 from the
        // beginning.
        if (count >= 0) count = std::max(0, count + start);
        start = 0;
    }
    if (count == 0) return {};
    bool half;
    size_t begin = offsetOf(text, start, half);
    std::string result;
    // The second half of the pair counts as one unit. For an emoji between "a" and "b", start 2
    // and count 2 give U+FFFD and "b".
    if (half) {
        append(result, replacement);
        next(text, begin);
        if (count > 0 && --count == 0) return result;
    }
    text.remove_prefix(begin);
    if (count < 0) return result.append(text);
    const size_t end = offsetOf(text, count, half);
    result.append(text.substr(0, end));
    if (half) append(result, replacement);
    return result;
}

int find(std::string_view text, std::string_view what, int from) {
    bool half;
    size_t begin = offsetOf(text, from, half);
    // No match can begin inside a character, so the search starts after the pair.
    if (half) next(text, begin);
    const size_t found = text.find(what, begin);
    return found == text.npos ? -1 : length(text.substr(0, found));
}

std::string lowerCase(std::string_view text) {
    const std::u16string from = toUtf16(text);
    std::u16string to(3 * from.size(), 0);  // one letter can become up to three
    UErrorCode error = U_ZERO_ERROR;
    // The empty locale is ICU's root, so the result doesn't depend on the player's language. The
    // call returns the real length, to which the buffer shrinks.
    to.resize(size_t(u_strToLower(to.data(), int(to.size()), from.data(), int(from.size()), "", &error)));
    return toUtf8(to);
}

std::u16string toUtf16(std::string_view text) {
    std::u16string result;
    // Enough for any text, since no byte yields more than one unit.
    result.reserve(text.size());
    for (size_t offset = 0; offset < text.size();) append(result, next(text, offset));
    return result;
}

std::string toUtf8(std::u16string_view text) {
    std::string result;
    result.reserve(text.size());
    for (size_t offset = 0; offset < text.size();) {
        UChar32 character;
        U16_NEXT(text.data(), offset, text.size(), character);
        // An unpaired surrogate arrives here unchanged, and append() replaces it.
        append(result, static_cast<char32_t>(character));
    }
    return result;
}

void findClusters(std::u16string_view text, std::vector<int>& starts) {
    starts.clear();
    UBreakIterator* clusters = text.empty() ? nullptr : iterator(UBRK_CHARACTER, "", text);
    if (clusters) {
        for (int at = ubrk_first(clusters); at != UBRK_DONE; at = ubrk_next(clusters)) starts.push_back(at);
    } else {
        // Without an iterator each unit counts as a character. Empty text gives a single 0, so
        // `starts` is never empty.
        for (int at = 0; at <= static_cast<int>(text.size()); ++at) starts.push_back(at);
    }
}

void removeLast(std::string& text) {
    const std::u16string units = toUtf16(text);
    std::vector<int> starts;
    findClusters(units, starts);
    // The entry before the end is where the last character begins: a letter with a combining
    // accent has the starts 0 and 2, and is removed whole.
    if (starts.size() > 1) text = toUtf8(std::u16string_view(units).substr(0, starts[starts.size() - 2]));
}

void findLineBreaks(std::u16string_view text, const std::string& language, std::vector<LineBreak>& breaks) {
    breaks.clear();
    const bool isJapanese = language.starts_with("ja"), isKorean = language.starts_with("ko");
    // Strict rules don't let a line begin with small kana.
    UBreakIterator* lines =
        text.empty() ? nullptr : iterator(UBRK_LINE, isJapanese ? "ja@lb=strict" : language, text);
    // The different locale also makes this a separate cached iterator; sharing one with `lines`
    // would disturb the loop below.
    UBreakIterator* phrases = lines && isJapanese ? iterator(UBRK_LINE, "ja@lb=strict;lw=phrase", text) : nullptr;
    if (lines) {
        // Moves to 0, which is not recorded as a break, so `at - 1` is a valid index below.
        ubrk_first(lines);
        for (int at = ubrk_next(lines); at != UBRK_DONE; at = ubrk_next(lines)) {
            // ICU allows a break between any two Hangul syllables. Dropping these keeps Korean
            // words whole, so their lines end at spaces or punctuation.
            const bool isInWord =
                isKorean && at < static_cast<int>(text.size()) && isHangul(text[at - 1]) && isHangul(text[at]);
            const bool isInPhrase = phrases && !ubrk_isBoundary(phrases, at);
            if (!isInWord) breaks.push_back({at, endsLine(text[at - 1]), isInPhrase});
        }
    } else {
        // Empty text or a missing iterator still gives one break at the end, as callers expect.
        breaks.push_back({static_cast<int>(text.size()), false});
    }
}

}
