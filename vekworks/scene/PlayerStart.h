#pragma once
#include "engine/scene/Component.h"

namespace Vek {

/// A place where a player can enter the scene.
class PlayerStart : public Engine::Component {
public:
    COMPONENT(PlayerStart)
};

}
