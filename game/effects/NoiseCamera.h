#pragma once
#include "engine/scene/Component.h"

/// Does nothing, but scenes have it.
class NoiseCamera : public Engine::Component {
public:
    COMPONENT(NoiseCamera)
};
