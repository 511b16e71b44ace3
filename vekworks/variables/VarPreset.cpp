/*
 * Matches a preset's entries to a list of variables by id. A value is copied from its variable
 * only when its entry is created, so later updates add or drop entries without refreshing those
 * that stay.
 */
#include "vekworks/variables/VarPreset.h"

#include <algorithm>

#include "vekworks/core/Ids.h"
#include "vekworks/variables/GVar.h"

namespace Vek {

PresetValue::PresetValue(const GVar& variable) {
    id = variable.id;
    val = variable.val;
    floatVal = variable.floatVal;
    textVal = variable.textVal;
    vector3Val = variable.vector3Val;
    sceneObjectVal = variable.sceneObjectVal;
    objectVal = variable.objectVal;
}

VarPreset::VarPreset(const std::vector<GVar>& variables, const std::vector<int>& idArray) {
    ID = newID(idArray);
    UpdateCollection(variables);
}

void VarPreset::UpdateCollection(const std::vector<GVar>& variables) {
    for (const GVar& variable : variables) UpdateCollection(variable);
    // With entries for ids 1 and 2 and variables 2 and 3, the loop appends 3 and this drops 1. An
    // empty list clears the preset.
    std::erase_if(presetValues, [&](const PresetValue& value) {
        return std::ranges::none_of(variables, [&](const GVar& variable) { return variable.id == value.id; });
    });
}

void VarPreset::UpdateCollection(const GVar& variable) {
    GetPresetValue(variable);
}

PresetValue& VarPreset::GetPresetValue(const GVar& variable) {
    if (PresetValue* noted = GetPresetValue(variable.id)) return *noted;
    // Appending may reallocate the vector, which invalidates references and pointers returned
    // earlier.
    return presetValues.emplace_back(variable);
}

PresetValue* VarPreset::GetPresetValue(int variableID) {
    return firstWith(presetValues, variableID, &PresetValue::id);
}

}
