#include "vekworks/managers/VariablesManager.h"

#include "vekworks/core/Ids.h"

namespace Vek {

GVar* VariablesManager::GetVariable(int id) {
    return firstWith(vars, id, &GVar::id);
}

PopUpLabelData* VariablesManager::GetPopUpLabelData(int id) {
    if (id <= 0) return nullptr;
    return firstWith(popUpLabelData, id, &PopUpLabelData::ID);
}

}
