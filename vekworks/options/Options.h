#pragma once
#include "engine/scene/Component.h"

namespace Vek {

/// What the player chose in the options, for each profile.
class Options : public Engine::Component {
public:
    COMPONENT(Options)

    void OnInitPersistentEngine() {}
    static int GetLanguage() { return 0; }
};

}
