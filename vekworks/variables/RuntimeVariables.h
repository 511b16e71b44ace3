#pragma once
#include "engine/scene/Component.h"

namespace Vek {

/// The game's global variables as they are now.
class RuntimeVariables : public Engine::Component {
public:
    COMPONENT(RuntimeVariables)

    void TransferFromManager() {}
    void OnInitPersistentEngine() {}
};

}
