/*
 * Turns global variables into text for the settings file and back again. Restore takes the id, the
 * type and any option labels from the authored variable, parses the text accordingly and sets the
 * global variable with that id. Numbers, options and vectors are set only if their text can be
 * parsed, so a damaged entry leaves the present value alone.
 */
#include "game/settings/StoredVariable.h"

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/text/Utf.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Vek;

std::string StoredVariable::ValueOf(GVar& variable) {
    return variable.type == VariableType::PopUp ? Engine::textOfNumber(variable.IntegerValue())
                                                : variable.GetValue(0);
}

namespace {

/// The file stores the option's index; older files have its label.
std::optional<int> popUpIndex(const GVar& variable, const std::string& value) {
    // A number is tried first, so a label that consists of digits is taken as an index.
    if (const auto index = Engine::numberOfText<int>(value)) return index;
    GVar labels = variable;
    for (int i = 0; i < labels.GetNumPopUpValues(); ++i)
        if (labels.GetPopUpForIndex(i, 0) == value) return i;
    return std::nullopt;
}

// Reads "(1.5,0,-2)", with or without the parentheses. Two parts, or one that is no number, reject
// the whole vector rather than setting half of it.
std::optional<Engine::Vector3> vectorOf(std::string_view text) {
    const auto first = text.find_first_not_of("()");
    // Without this, text that is empty or only parentheses would make substr throw.
    if (first == text.npos) return std::nullopt;
    // In "(1,2,3)" first is 1 and the last is 5, so the length is 5 - 1 + 1 = 5.
    const auto parts = Engine::split(text.substr(first, text.find_last_not_of("()") - first + 1), ',');
    if (parts.size() != 3) return std::nullopt;
    Engine::Vector3 result;
    for (int i = 0; i < 3; ++i) {
        const auto number = Engine::numberOfText<float>(parts[size_t(i)]);
        if (!number) return std::nullopt;
        result[i] = *number;
    }
    return result;
}

}

void StoredVariable::Restore(const GVar& authored, const std::string& value) {
    const int id = authored.id;
    switch (authored.type) {
        case VariableType::Boolean:
            // "1" and "true" in any case give true; any other text gives false.
            GlobalVariables::SetBooleanValue(id, value == "1" || Engine::Utf::lowerCase(value) == "true", true);
            break;
        case VariableType::Integer:
            if (const auto number = Engine::numberOfText<int>(value))
                GlobalVariables::SetIntegerValue(id, *number, true);
            break;
        case VariableType::PopUp:
            if (const auto index = popUpIndex(authored, value)) GlobalVariables::SetPopupValue(id, *index, true);
            break;
        case VariableType::Float:
            if (const auto number = Engine::numberOfText<float>(value))
                GlobalVariables::SetFloatValue(id, *number, true);
            break;
        case VariableType::Vector3:
            if (const auto vector = vectorOf(value)) GlobalVariables::SetVector3Value(id, *vector, true);
            break;
        case VariableType::String:
        case VariableType::SceneObject:
        case VariableType::AssetObject:
            GlobalVariables::SetStringValue(id, value, true);
            break;
    }
}
