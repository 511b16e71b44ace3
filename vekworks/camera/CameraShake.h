#pragma once
#include <optional>

#include "engine/core/Curve.h"
#include "engine/scene/Transform.h"

namespace Vek {

ENUMERATION(CameraShakeEffect, Translate, Rotate, TranslateAndRotate)

/// Shakes a camera randomly, with decreasing strength. An intensity of 1 moves it by up to half a unit and turns it
/// by up to 0.2 degrees. It moves the camera itself, so call Undo before anything else places the camera.
class CameraShake {
public:
    void Start(float newIntensity, float newDuration, CameraShakeEffect newEffect, const Engine::Curve& newCurve);
    /// Applies one frame of shaking with this intensity. Returns the intensity for the next frame, 0 at the end.
    float Update(Engine::Transform& camera, float intensity);
    /// Restores the transform from before the last shake, unless something else has changed it since.
    void Undo(Engine::Transform& camera);

    float Duration() const { return duration; }
    CameraShakeEffect Effect() const { return effect; }

private:
    template <class T>
    struct Moved {
        T from, to;
    };
    std::optional<Moved<Engine::Vector3>> position;
    std::optional<Moved<Engine::Quaternion>> rotation;

    float startTime = 0, duration = 0, startIntensity = 0;
    CameraShakeEffect effect = CameraShakeEffect::Translate;
    Engine::Curve curve;
};

}
