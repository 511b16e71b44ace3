#pragma once
#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Split.h"

/// Numbers in stored text always use "." as the decimal point, whatever the device's region.
namespace Engine {

/// The shortest decimal text, never with an exponent, that reads back as the same number.
template <class T>
std::string textOfNumber(T number) {
    using Limits = std::numeric_limits<T>;
    char buffer[4 + 2 * Limits::digits10 + Limits::max_exponent10 + 8];  // small numbers have the longest text
    if constexpr (std::is_floating_point_v<T>)
        return {buffer, std::to_chars(buffer, std::end(buffer), number, std::chars_format::fixed).ptr};
    else
        return {buffer, std::to_chars(buffer, std::end(buffer), number).ptr};
}

/// nullopt unless the whole text, apart from surrounding blanks, is one finite number.
template <class T>
std::optional<T> numberOfText(std::string_view text) {
    text = trimmed(text);
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    T number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc{} || end != text.data() + text.size()) return std::nullopt;
    if constexpr (std::is_floating_point_v<T>)
        if (!std::isfinite(number)) return std::nullopt;
    return number;
}

/// For a text that holds a single number. Older files may have the decimal comma of the device's region.
template <class T>
std::optional<T> loneNumberOfText(std::string_view text) {
    const auto comma = text.find(',');
    if (comma == text.npos) return numberOfText<T>(text);
    std::string pointed(text);
    pointed[comma] = '.';
    return numberOfText<T>(pointed);
}

/// Rounds towards zero. Clamps what is too large; NaN becomes 0.
inline int wholePartOf(double number) {
    if (std::isnan(number)) return 0;
    return int(std::clamp<double>(number, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

}
