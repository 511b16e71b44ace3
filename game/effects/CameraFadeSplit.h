#pragma once
#include "engine/scene/Component.h"

class CameraFadeSplit : public Engine::Component {
public:
    COMPONENT(CameraFadeSplit)
    FIELD(float, animationDuration, 1);
    void ShrinkAndDeactivateCamera();
};
