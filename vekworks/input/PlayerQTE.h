#pragma once
#include "engine/scene/Component.h"

namespace Vek {

/// Asks the player for a quick reaction.
class PlayerQTE : public Engine::Component {
public:
    COMPONENT(PlayerQTE)

    void UpdateQTE() {}
};

}
