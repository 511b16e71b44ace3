#include "vekworks/managers/VariablesManager.h"

#include "engine/core/Reader.h"
#include "vekworks/core/Ids.h"

namespace Vek {

void VariablesManager::read(Engine::Reader& reader, const Engine::Json& from) {
    Asset::read(reader, from);
    for (size_t i = 0; i < vars.size(); ++i)
        if (const GVar* first = GetVariable(vars[i].id); first != &vars[i]) {
            const Engine::Reader::Place here(reader, "vars [" + std::to_string(i) + "]");
            reader.warn("its id " + std::to_string(vars[i].id) + " is also that of \"" + first->label +
                        "\", which is found in its place");
        }
}

GVar* VariablesManager::GetVariable(int id) {
    return firstWith(vars, id, &GVar::id);
}

PopUpLabelData* VariablesManager::GetPopUpLabelData(int id) {
    if (id <= 0) return nullptr;
    return firstWith(popUpLabelData, id, &PopUpLabelData::ID);
}

}
