/*
 * Turns a screen point into a ray from the main camera and hands it to Bodies, which looks for
 * hits up to a length on the chosen layers.
 */
#include "vekworks/screen/ScreenRay.h"

#include "engine/picture/Camera.h"
#include "vekworks/core/KickStarter.h"

namespace Vek::ScreenRay {

namespace Bodies = Engine::Bodies;

Bodies::Hit nearest(Engine::Vector2 screenPosition, float length, uint32_t layers, Bodies::Triggers triggers) {
    const Engine::Camera* camera = KickStarter::CameraMain();
    // Without a camera there is no ray to cast, so the caller gets a default Hit.
    if (!camera) return {};
    const Engine::Camera::Ray ray = camera->screenRay(screenPosition);
    return Bodies::ray(ray.origin, ray.direction, length, layers, triggers);
}

std::vector<Bodies::Hit> all(Engine::Vector2 screenPosition, float length, uint32_t layers,
                             Bodies::Triggers triggers) {
    const Engine::Camera* camera = KickStarter::CameraMain();
    if (!camera) return {};
    const Engine::Camera::Ray ray = camera->screenRay(screenPosition);
    return Bodies::allOnRay(ray.origin, ray.direction, length, layers, triggers);
}

}
