/*
 * Converts bytes to Base64 text and back, using tables that are built at compile time. Encoding
 * turns three bytes into two 12-bit lookups; decoding combines four lookups into three bytes and
 * collects errors in a spare bit, which is checked once at the end. Both treat the last, possibly
 * incomplete group separately.
 */
#include "vekworks/savetext/Base64.h"

#include <array>
#include <cstdint>
#include <cstring>

namespace Vek::Base64 {

namespace {

constexpr char alphabet[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

/// Two characters for each 12-bit value, so that three bytes only take two lookups.
constexpr auto pairs = [] {
    std::array<std::array<char, 2>, 4096> made{};
    for (int i = 0; i < 4096; ++i) made[i] = {alphabet[i >> 6], alphabet[i & 63]};
    return made;
}();

// Decoded groups fill the lower 24 bits, so this bit can mark a bad character without clashing
// with data.
constexpr uint32_t none = 1u << 31;

/// The value of each character in each of the four positions, as little-endian bytes.
constexpr auto places = [] {
    std::array<std::array<uint32_t, 256>, 4> made{};
    for (auto& place : made) place.fill(none);
    for (uint32_t i = 0; i < 64; ++i) {
        const auto letter = static_cast<unsigned char>(alphabet[i]);
        for (int place = 0; place < 4; ++place) {
            // Shifts the six bits to their place in the group (18, 12, 6 or 0). The next line
            // swaps the first and third byte, so that copying from memory gives them in order.
            const uint32_t bits = i << (18 - 6 * place);
            made[place][letter] = bits >> 16 | (bits & 0xff00) | (bits & 0xff) << 16;
        }
    }
    return made;
}();

uint32_t threeBytes(const unsigned char* letters) {
    return places[0][letters[0]] | places[1][letters[1]] | places[2][letters[2]] | places[3][letters[3]];
}

}

std::string encode(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4, '=');
    const auto* from = reinterpret_cast<const unsigned char*>(bytes.data());
    char* to = text.data();
    size_t left = bytes.size();
    for (; left >= 3; left -= 3, from += 3, to += 4) {
        // For "Man", the first index is 0x4D6, or 1238: 19 and 22, which are "T" and "W". The
        // second pair gives "Fu".
        std::memcpy(to, pairs[from[0] << 4 | from[1] >> 4].data(), 2);
        std::memcpy(to + 2, pairs[(from[1] & 15) << 8 | from[2]].data(), 2);
    }
    if (left) {
        // One leftover byte gives two characters and two leftover bytes give three. The rest stays
        // "=" from the initial fill.
        const unsigned second = left == 2 ? from[1] : 0;
        std::memcpy(to, pairs[from[0] << 4 | second >> 4].data(), 2);
        if (left == 2) to[2] = alphabet[(second & 15) << 2];
    }
    return text;
}

std::optional<std::string> decode(std::string_view text) {
    if (text.size() % 4) return std::nullopt;
    if (text.empty()) return std::string();
    const size_t padding = size_t(text.ends_with('=')) + text.ends_with("==");
    std::string bytes(text.size() / 4 * 3, '\0');
    const auto* from = reinterpret_cast<const unsigned char*>(text.data());
    // Padding is only allowed in the last group. Anywhere before it, "=" isn't in the table and
    // makes the text invalid.
    const auto* last = from + text.size() - 4;
    char* to = bytes.data();
    uint32_t wrong = 0;
    for (; from < last; from += 4, to += 3) {
        const uint32_t three = threeBytes(from);
        wrong |= three;
        std::memcpy(to, &three, 3);
    }
    unsigned char letters[4];
    std::memcpy(letters, last, 4);
    // "A" stands for 0 and adds no bits. "TQ==" is read as "TQAA", which gives "M" and two zero
    // bytes that the resize cuts off.
    for (size_t i = 0; i < padding; ++i) letters[3 - i] = 'A';
    const uint32_t three = threeBytes(letters);
    if ((wrong | three) & none) return std::nullopt;
    std::memcpy(to, &three, 3);
    bytes.resize(bytes.size() - padding);
    return bytes;
}

}
