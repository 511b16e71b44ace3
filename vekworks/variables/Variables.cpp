/*
 * Prepares an object's variables at start and looks them up by id or name. Each lookup that finds
 * a variable downloads it before returning, so callers get the linked value rather than the one
 * last held.
 */
#include "vekworks/variables/Variables.h"

#include "vekworks/save/remember/RememberObjects.h"

namespace Vek {

void Variables::onStart() {
    for (GVar& variable : vars) {
        variable.CreateRuntimeTranslations();
        variable.BackupValue();
    }
    const auto* remember = get<RememberVariables>();
    // After a load, links are synchronised in neither direction here, though translations and
    // backups were already made above.
    if (remember && remember->LoadedData()) return;
    for (GVar& variable : vars) {
        if (variable.updateLinkOnStart)
            variable.Download(VariableLocation::Component, this);
        else
            variable.Upload(VariableLocation::Component, this);
    }
}

GVar* Variables::Downloaded(GVar* variable) {
    if (variable) variable->Download(VariableLocation::Component, this);
    return variable;
}

GVar* Variables::GetVariable(int id) {
    return Downloaded(index.Find(vars, id));
}
GVar* Variables::GetVariable(const std::string& name) {
    return Downloaded(VariableIndex::Find(vars, name));
}

GVar* Variables::GetVariable(int id, VariableType type) {
    GVar* variable = GetVariable(id);
    // A variable of another type gives null, but it has been downloaded by then.
    return variable && variable->type == type ? variable : nullptr;
}
GVar* Variables::GetVariable(const std::string& name, VariableType type) {
    GVar* variable = GetVariable(name);
    return variable && variable->type == type ? variable : nullptr;
}

}
