/*
 * Finds, reads and changes the variables of a scene, and applies presets to them. The static
 * functions fall back on the current scene's component when no owner is given. If there is none,
 * or the id is unknown, lookups return null, getters return a default value and setters do
 * nothing, all without a warning.
 */
#include "vekworks/variables/LocalVariables.h"

#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"

namespace Vek {

void LocalVariables::OnInitGameEngine() {
    for (GVar& variable : localVars) {
        variable.CreateRuntimeTranslations();
        // Gives a skipped increase a number to start from even before BackupAllValues is first
        // called.
        variable.BackupValue();
    }
}

void LocalVariables::BackupAllValues() {
    for (GVar& variable : localVars) variable.BackupValue();
}

GVar* LocalVariables::GetVariable(int variableID, LocalVariables* owner) {
    if (!owner) owner = KickStarter::localVariables();
    // The index and the list come from the same owner, so an id is never looked up in one scene
    // with the index of another.
    return owner ? owner->index.Find(owner->localVars, variableID) : nullptr;
}
GVar* LocalVariables::GetVariable(const std::string& variableName, LocalVariables* owner) {
    if (!owner) owner = KickStarter::localVariables();
    return owner ? VariableIndex::Find(owner->localVars, variableName) : nullptr;
}
// Returns null when the current scene has no such component, so callers must check before looping.
std::vector<GVar>* LocalVariables::GetAllVars() {
    LocalVariables* present = KickStarter::localVariables();
    return present ? &present->localVars : nullptr;
}

int LocalVariables::GetIntegerValue(int variableID) {
    return GVar::ValueOf(GetVariable(variableID), &GVar::IntegerValue);
}
bool LocalVariables::GetBooleanValue(int variableID) {
    return GVar::ValueOf(GetVariable(variableID), &GVar::BooleanValue);
}
float LocalVariables::GetFloatValue(int variableID) {
    return GVar::ValueOf(GetVariable(variableID), &GVar::FloatValue);
}
Engine::Vector3 LocalVariables::GetVector3Value(int variableID) {
    return GVar::ValueOf(GetVariable(variableID), &GVar::Vector3Value);
}
std::string LocalVariables::GetStringValue(int variableID, int languageNumber) {
    GVar* variable = GetVariable(variableID);
    return variable ? variable->GetValue(languageNumber) : "";
}
std::string LocalVariables::GetPopupValue(int variableID, int languageNumber) {
    GVar* variable = GetVariable(variableID);
    return variable ? variable->GetPopUpForIndex(variable->val, languageNumber) : "";
}

void LocalVariables::SetIntegerValue(int variableID, int newValue) {
    if (GVar* variable = GetVariable(variableID)) variable->setIntegerValue(newValue);
}
void LocalVariables::SetBooleanValue(int variableID, bool newValue) {
    if (GVar* variable = GetVariable(variableID)) variable->setBooleanValue(newValue);
}
void LocalVariables::SetFloatValue(int variableID, float newValue) {
    if (GVar* variable = GetVariable(variableID)) variable->setFloatValue(newValue);
}
void LocalVariables::SetVector3Value(int variableID, Engine::Vector3 newValue) {
    if (GVar* variable = GetVariable(variableID)) variable->setVector3Value(newValue);
}
void LocalVariables::SetStringValue(int variableID, const std::string& newValue) {
    if (GVar* variable = GetVariable(variableID)) variable->setTextValue(newValue);
}

void LocalVariables::AssignFromPreset(const VarPreset& varPreset) {
    // Passing `this` matters: without it, the values would go to the current scene even if this
    // component belongs to another one. Ids that aren't found are skipped, and variables that the
    // preset doesn't mention keep their values.
    for (const PresetValue& value : varPreset.presetValues)
        if (GVar* variable = GetVariable(value.id, this)) variable->AssignPreset(value);
}
void LocalVariables::AssignFromPreset(int varPresetID) {
    // An unknown preset id changes nothing.
    if (const VarPreset* preset = GetPreset(varPresetID)) AssignFromPreset(*preset);
}
VarPreset* LocalVariables::GetPreset(int varPresetID) {
    return firstWith(varPresets, varPresetID, &VarPreset::ID);
}

}
