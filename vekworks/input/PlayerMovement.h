#pragma once
#include "engine/scene/Component.h"

namespace Vek {

/// Moves the player's figure as the input says.
class PlayerMovement : public Engine::Component {
public:
    COMPONENT(PlayerMovement)

    void UpdatePlayerMovement() {}
};

}
