#pragma once
#include "engine/scene/Component.h"

/// On whoever can put on the glasses that show what others don't see.
class PlayerSense : public Engine::Component {
public:
    COMPONENT(PlayerSense)
    FIELD(bool, nowSense);  // they are on
};
