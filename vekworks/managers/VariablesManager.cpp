#include "vekworks/managers/VariablesManager.h"

namespace Vek {

GVar* VariablesManager::GetVariable(int id) {
    for (GVar& variable : vars)
        if (variable.id == id) return &variable;
    return nullptr;
}

PopUpLabelData* VariablesManager::GetPopUpLabelData(int id) {
    if (id <= 0) return nullptr;
    for (PopUpLabelData& labels : popUpLabelData)
        if (labels.id == id) return &labels;
    return nullptr;
}

}
