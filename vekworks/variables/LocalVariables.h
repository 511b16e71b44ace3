#pragma once
#include "engine/scene/Component.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/VarPreset.h"

namespace Vek {

/// The variables of one scene.
class LocalVariables : public Engine::Component {
public:
    COMPONENT(LocalVariables)

    FIELD(std::vector<GVar>, localVars);
    FIELD(std::vector<VarPreset>, varPresets);

    void OnInitGameEngine() {}
};

}
