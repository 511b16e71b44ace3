#pragma once
#include "engine/scene/Component.h"

/// Slides its own panel home, whatever timelines call that.
class CameraFadeSplit : public Engine::Component {
public:
    COMPONENT(CameraFadeSplit)
    FIELD(float, animationDuration, 1);
    void ShrinkAndDeactivateCamera();
};
