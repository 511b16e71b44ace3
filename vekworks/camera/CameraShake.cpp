/*
 * Moves and turns a camera by random amounts and can take the last change back. Start stores the
 * timing, strength and curve; Update then applies one frame and returns the intensity that the
 * caller passes to the next Update. Update records where the camera was before and after, so Undo
 * must run before the next one, or the offsets add up.
 */
#include "vekworks/camera/CameraShake.h"

#include "engine/core/Random.h"
#include "engine/frame/Time.h"
#include "vekworks/core/AdvGame.h"

namespace Vek {

using Engine::Vector3;

namespace {

Vector3 randomInSphere() {
    // Draws from a cube until the point lies in the sphere, so that directions towards the corners
    // aren't favoured.
    for (;;) {
        const Vector3 point(Engine::Random::range(-1.0f, 1.0f), Engine::Random::range(-1.0f, 1.0f),
                            Engine::Random::range(-1.0f, 1.0f));
        if (glm::dot(point, point) <= 1) return point;
    }
}

}

void CameraShake::Start(float newIntensity, float newDuration, CameraShakeEffect newEffect,
                        const Engine::Curve& newCurve) {
    startTime = float(Engine::Time::now());
    duration = newDuration;
    startIntensity = newIntensity;
    effect = newEffect;
    curve = newCurve;
}

float CameraShake::Update(Engine::Transform& camera, float intensity) {
    if (effect != CameraShakeEffect::Rotate) {
        const Vector3 from = camera.localPosition();
        camera.setPosition(camera.position() + randomInSphere() * intensity * 0.5f);
        position = {from, camera.localPosition()};
    }
    if (effect != CameraShakeEffect::Translate) {
        const auto angle = [&] { return Engine::Random::range(-intensity, intensity) * 0.2f; };
        const Engine::Quaternion from = camera.localRotation();
        const Vector3 turn(angle(), angle(), angle());
        camera.setLocalEuler(camera.localEuler() + turn);
        rotation = {from, camera.localRotation()};
    }

    const float done = duration > 0 ? AdvGame::Interpolate(startTime, duration, MoveMethod::Linear) : 1;
    if (done >= 1) return 0;
    // Without a curve, the strength falls linearly: a start of 0.8 gives 0.6 when a quarter is
    // done.
    const float left = startIntensity * (curve.isEmpty() ? 1 - Engine::clamp01(done) : curve.at(done));
    return std::max(left, 0.001f);  // 0 would end it early
}

void CameraShake::Undo(Engine::Transform& camera) {
    // An exact match means that nothing has moved the camera since; otherwise the newer position
    // stays.
    if (position && camera.localPosition() == position->to) camera.setLocalPosition(position->from);
    if (rotation && camera.localRotation() == rotation->to) camera.setLocalRotation(rotation->from);
    position.reset();
    rotation.reset();
}

}
