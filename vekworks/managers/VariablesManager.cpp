#include "vekworks/managers/VariablesManager.h"

#include "vekworks/core/Ids.h"
#include "vekworks/managers/SharedNumbers.h"

namespace Vek {

void VariablesManager::read(Engine::Reader& reader, const Engine::Json& from) {
    Asset::read(reader, from);
    tellOfSharedNumbers(reader, "vars", vars, &GVar::id, &GVar::label);
}

GVar* VariablesManager::GetVariable(int id) {
    return firstWith(vars, id, &GVar::id);
}

PopUpLabelData* VariablesManager::GetPopUpLabelData(int id) {
    if (id <= 0) return nullptr;
    return firstWith(popUpLabelData, id, &PopUpLabelData::ID);
}

}
