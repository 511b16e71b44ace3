#pragma once
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>

// Content is put together from parts that can each be read by themselves: whole values, and fields without the braces
// around them, as in R"("name": "Lamp", "active": false)".

/// Joins values or fields with commas. Empty ones are left out.
inline std::string listed(std::initializer_list<std::string_view> parts) {
    std::string all;
    for (const std::string_view part : parts) {
        if (part.empty()) continue;
        if (!all.empty()) all += ", ";
        all += part;
    }
    return all;
}

/// Puts the parts in the places of $1, $2 and so on. An empty one takes a comma beside it along.
template <class... Parts>
std::string filled(std::string_view form, const Parts&... parts) {
    const auto textOf = [](const auto& part) {
        if constexpr (std::is_arithmetic_v<std::remove_cvref_t<decltype(part)>>)
            return std::to_string(part);
        else
            return std::string(part);
    };
    const std::string texts[] = {textOf(parts)...};
    std::string all;
    for (size_t at; (at = form.find('$')) != form.npos; form.remove_prefix(2)) {
        all += form.substr(0, at);
        form.remove_prefix(at);
        const std::string& text = texts[form.at(1) - '1'];
        all += text;
        if (!text.empty()) continue;
        if (const size_t last = all.find_last_not_of(" \n"); last != all.npos && all[last] == ',')
            all.erase(last);
        else if (form.substr(2).starts_with(','))
            form.remove_prefix(1);
    }
    return all += form;
}
