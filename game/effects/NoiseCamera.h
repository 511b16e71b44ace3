#pragma once
#include "engine/scene/Component.h"

/// Does nothing. It exists because scenes refer to it.
class NoiseCamera : public Engine::Component {
public:
    COMPONENT(NoiseCamera)
};
