#pragma once
#include "vekworks/camera/_Camera.h"

namespace Vek {

/// Sees with a player's eyes.
class FirstPersonCamera : public _Camera {
public:
    COMPONENT(FirstPersonCamera)

    FIELD(Engine::Vector2, sensitivity, 15, 15);

    virtual void _UpdateFPCamera() {}
    virtual void IncreasePitch(float /*increase*/) {}
    virtual void SetPitch(float /*angle*/, bool /*isInstant*/) {}  // degrees, down from the horizon
    virtual bool IsTilting() const { return false; }
    virtual float GetTilt() const { return 0; }
};

}
