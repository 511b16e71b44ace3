/*
 * Turns the variables of an object into the text of a record and back. SaveData calls Download on
 * each variable before the list is written, and LoadData calls Upload on each after the list is
 * filled.
 */
#include "vekworks/save/RememberVariables.h"

#include "engine/core/ClassOf.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/variables/Variables.h"

namespace Vek {

std::string RememberVariables::SaveData() {
    VariablesData data;
    data.objectID = constantID;
    data.savePrevented = savePrevented;
    if (auto* variables = get<Variables>()) {
        for (GVar& variable : variables->vars) variable.Download(VariableLocation::Component, variables);
        data.variablesData = SaveSystem::CreateVariablesData(variables->vars, false, VariableLocation::Component);
    }
    return Serializer::SaveScriptData(data);
}

void RememberVariables::LoadData(const std::string& stringData) {
    const auto data = Serializer::LoadScriptData<VariablesData>(stringData);
    // Tells whether the text could be read, not whether values were applied: it is also true if
    // the record has savePrevented set or the object has no Variables.
    loadedData = data.has_value();
    if (!data) return;
    savePrevented = data->savePrevented;
    auto* variables = get<Variables>();
    if (savePrevented || !variables) return;
    SaveSystem::UnloadVariablesData(data->variablesData, variables->vars, false, VariableLocation::Component);
    for (GVar& variable : variables->vars) {
        variable.Upload(VariableLocation::Component, variables);
        variable.BackupValue();
    }
}

}
