#pragma once
#include <vector>

#include "engine/files/Assets.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/PopUpLabelData.h"
#include "vekworks/variables/VarPreset.h"

namespace Vek {

/// The global variables with their initial values.
class VariablesManager : public Engine::Asset {
public:
    OBJECT_CLASS(VariablesManager)

    FIELD(std::vector<GVar>, vars);
    FIELD(std::vector<VarPreset>, varPresets);
    FIELD(bool, updateRuntime, true);  // for authoring tools
    FIELD(std::vector<PopUpLabelData>, popUpLabelData);

    void read(Engine::Reader& reader, const Engine::Json& from) override;
    GVar* GetVariable(int id);
    /// Null for an id of 0 or less, which means the variable has its own labels.
    PopUpLabelData* GetPopUpLabelData(int id);
};

}
