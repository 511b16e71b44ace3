#pragma once
#include "engine/scene/Component.h"

class NoiseCamera : public Engine::Component {
public:
    COMPONENT(NoiseCamera)
};
