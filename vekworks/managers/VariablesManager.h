#pragma once
#include <vector>

#include "engine/files/Assets.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/PopUpLabelData.h"
#include "vekworks/variables/VarPreset.h"

namespace Vek {

/// The game's global variables as they are when it begins.
class VariablesManager : public Engine::Asset {
public:
    OBJECT_CLASS(VariablesManager)

    FIELD(std::vector<GVar>, vars);
    FIELD(std::vector<VarPreset>, varPresets);
    FIELD(bool, updateRuntime, true);
    FIELD(std::vector<PopUpLabelData>, popUpLabelData);

    GVar* GetVariable(int id);
    /// None for a number of 0 or less, which stands for a variable's own labels.
    PopUpLabelData* GetPopUpLabelData(int id);
};

}
