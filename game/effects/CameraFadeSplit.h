#pragma once
#include "engine/scene/Component.h"

/// Slides its own panel back into place when a timeline calls it.
class CameraFadeSplit : public Engine::Component {
public:
    COMPONENT(CameraFadeSplit)
    FIELD(float, animationDuration, 1);
    void ShrinkAndDeactivateCamera();
};
