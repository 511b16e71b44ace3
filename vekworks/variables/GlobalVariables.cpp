/*
 * Gives access to the global variables by id or name, while the variables themselves live in the
 * list held by RuntimeVariables. The value getters go through `known`, which can update the
 * variable from its link and logs a warning if the id is missing. The setters go through `change`,
 * which applies the new value and can then pass it on to the link. A missing id therefore gives a
 * default value on reading, and is ignored without a warning on writing.
 */
#include "vekworks/variables/GlobalVariables.h"

#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/variables/RuntimeVariables.h"

namespace Vek {

std::vector<GVar>& GlobalVariables::GetAllVars() {
    return KickStarter::runtimeVariables().globalVars;
}

namespace {

// Null passes straight through, so the lookups can hand over their result unchecked. The download
// comes before the return, so the caller reads the value of the link's source.
GVar* synchronised(GVar* variable, bool synchronise) {
    if (variable && synchronise) variable->Download();
    return variable;
}

GVar* known(int id, bool synchronise) {
    GVar* variable = GlobalVariables::GetVariable(id, synchronise);
    if (!variable) VekDebug::LogWarning("Variable with ID=" + std::to_string(id) + " not found!");
    return variable;
}

template <class Set>
void change(int id, bool synchronise, Set set) {
    // Looked up without synchronising, since a downloaded value would be replaced at once.
    GVar* variable = GlobalVariables::GetVariable(id);
    if (!variable) return;
    set(*variable);
    // Has to follow `set`, or the link would receive the old value.
    if (synchronise) variable->Upload();
}

}

GVar* GlobalVariables::GetVariable(int variableID, bool synchronise) {
    return synchronised(KickStarter::runtimeVariables().GetVariable(variableID), synchronise);
}
GVar* GlobalVariables::GetVariable(const std::string& variableName, bool synchronise) {
    return synchronised(VariableIndex::Find(GetAllVars(), variableName), synchronise);
}

int GlobalVariables::GetIntegerValue(int variableID, bool synchronise) {
    return GVar::ValueOf(known(variableID, synchronise), &GVar::IntegerValue);
}
bool GlobalVariables::GetBooleanValue(int variableID, bool synchronise) {
    return GVar::ValueOf(known(variableID, synchronise), &GVar::BooleanValue);
}
float GlobalVariables::GetFloatValue(int variableID, bool synchronise) {
    return GVar::ValueOf(known(variableID, synchronise), &GVar::FloatValue);
}
Engine::Vector3 GlobalVariables::GetVector3Value(int variableID, bool synchronise) {
    return GVar::ValueOf(known(variableID, synchronise), &GVar::Vector3Value);
}
std::string GlobalVariables::GetStringValue(int variableID, bool synchronise, int languageNumber) {
    GVar* variable = known(variableID, synchronise);
    return variable ? variable->GetValue(languageNumber) : "";
}
std::string GlobalVariables::GetPopupValue(int variableID, bool synchronise, int languageNumber) {
    GVar* variable = known(variableID, synchronise);
    // The value of a pop-up is the index of its chosen label, so `val` selects the text here.
    return variable ? variable->GetPopUpForIndex(variable->val, languageNumber) : "";
}

void GlobalVariables::SetIntegerValue(int variableID, int newValue, bool synchronise) {
    change(variableID, synchronise, [&](GVar& variable) { variable.setIntegerValue(newValue); });
}
void GlobalVariables::SetBooleanValue(int variableID, bool newValue, bool synchronise) {
    change(variableID, synchronise, [&](GVar& variable) { variable.setBooleanValue(newValue); });
}
void GlobalVariables::SetFloatValue(int variableID, float newValue, bool synchronise) {
    change(variableID, synchronise, [&](GVar& variable) { variable.setFloatValue(newValue); });
}
void GlobalVariables::SetVector3Value(int variableID, Engine::Vector3 newValue, bool synchronise) {
    change(variableID, synchronise, [&](GVar& variable) { variable.setVector3Value(newValue); });
}
void GlobalVariables::SetStringValue(int variableID, const std::string& newValue, bool synchronise) {
    change(variableID, synchronise, [&](GVar& variable) { variable.setTextValue(newValue); });
}

// Loops by index, because event listeners may add variables. Later listeners of the same event then get a variable
// that has moved, so they should look it up again.
void GlobalVariables::UploadAll() {
    std::vector<GVar>& all = GetAllVars();
    // The size is read again on each pass, so variables added by a listener are uploaded as well.
    // `all` refers to the list itself and stays valid when its elements move, unlike a pointer to
    // one of them.
    for (size_t i = 0; i < all.size(); ++i) all[i].Upload();
}
void GlobalVariables::DownloadAll() {
    std::vector<GVar>& all = GetAllVars();
    for (size_t i = 0; i < all.size(); ++i) all[i].Download();
}
void GlobalVariables::BackupAll() {
    for (GVar& variable : GetAllVars()) variable.BackupValue();
}

}
