#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

/// The value of a label in an enumeration's declaration, such as "Normal, Cutscene = 4, Paused".
std::optional<int> valueOfLabel(std::string_view declaration, std::string_view label);
/// The reverse; "" for a value without a label.
std::string_view labelOfValue(std::string_view declaration, int value);
template <class Enumeration>
std::string labelOf(Enumeration value) {
    return std::string(labelOfValue(labelsOf(value), int(value)));
}

}
