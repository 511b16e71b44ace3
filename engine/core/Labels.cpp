#include "engine/core/Labels.h"

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"

namespace Engine {

namespace {

/// Searches an enumeration's declaration until `isSought` accepts an entry.
template <class IsSought>
std::optional<std::pair<std::string_view, int>> findLabel(std::string_view declaration, IsSought isSought) {
    for (int value = 0; !declaration.empty(); ++value) {
        const size_t comma = declaration.find(',');
        std::string_view entry = trimmed(declaration.substr(0, comma));
        if (const size_t equals = entry.find('='); equals != entry.npos) {
            value = numberOfText<int>(entry.substr(equals + 1)).value_or(value);
            entry = trimmed(entry.substr(0, equals));
        }
        if (isSought(entry, value)) return std::pair(entry, value);
        declaration = comma == declaration.npos ? std::string_view() : declaration.substr(comma + 1);
    }
    return std::nullopt;
}

}

std::optional<int> valueOfLabel(std::string_view declaration, std::string_view label) {
    const auto found = findLabel(declaration, [&](std::string_view entry, int) { return entry == label; });
    return found ? std::optional(found->second) : std::nullopt;
}

std::string_view labelOfValue(std::string_view declaration, int value) {
    const auto found = findLabel(declaration, [&](std::string_view, int entry) { return entry == value; });
    return found ? found->first : std::string_view();
}

}
