#pragma once
#include <optional>

#include "engine/motion/Curve.h"
#include "engine/scene/Transform.h"

namespace Vek {

ENUMERATION(CameraShakeEffect, Translate, Rotate, TranslateAndRotate)

/// Shakes a camera for a while, at random and less and less. It moves the camera itself, so that has to find back where
/// nothing else places it.
class CameraShake {
public:
    void Start(float newIntensity, float newDuration, CameraShakeEffect newEffect, const Engine::Curve& newCurve);
    /// As strongly as said now. Gives the intensity of the next frame, 0 at the end.
    float Update(Engine::Transform& camera, float intensity);
    /// Back to where the last frame's shake found the camera, unless something else has placed it since.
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
