#pragma once
#include "engine/scene/Component.h"
#include "vekworks/variables/GVar.h"

namespace Vek {

/// The variables of one object.
class Variables : public Engine::Component {
public:
    COMPONENT(Variables)

    FIELD(std::vector<GVar>, vars);
};

}
