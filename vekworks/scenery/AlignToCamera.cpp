/*
 * Turns an object to suit a camera and can hold it at a set distance. Align rotates it first, then
 * KeepDistance moves it along the line from the camera and may rescale it.
 */
#include "vekworks/scenery/AlignToCamera.h"

#include "vekworks/camera/_Camera.h"

namespace Vek {

using Engine::Vector3;

void AlignToCamera::Align() {
    if (!cameraToAlignTo || !lockScale) scaleFactor = {0, 0};
    if (!cameraToAlignTo) return;
    const Engine::Transform& camera = cameraToAlignTo->transform();
    if (alignType == AlignType::CopyFullRotation) {
        transform().setRotation(camera.rotation());
    } else {
        const Vector3 own = transform().euler();
        transform().setEuler({own.x, camera.euler().y, own.z});
    }
    if (lockDistance) KeepDistance(camera);
}

void AlignToCamera::KeepDistance(const Engine::Transform& camera) {
    const Vector3 way = transform().position() - camera.position();
    const float distance = glm::length(way);
    if (distanceToCamera <= 0) {
        // Zero adopts the current distance, and a negative value becomes zero. Neither moves the
        // object in this call.
        distanceToCamera = distanceToCamera < 0 ? 0 : distance;
        return;
    }
    // An object exactly at the camera has no direction of its own, so it is put straight ahead.
    if (!Engine::isNear(distance, distanceToCamera))
        transform().setPosition(camera.position() +
                                (distance > 0 ? way / distance : camera.forward()) * distanceToCamera);
    if (!lockScale) return;
    CalculateScale();
    if (scaleFactor != Engine::Vector2(0))
        transform().setLocalScale({distanceToCamera * scaleFactor.x, distanceToCamera * scaleFactor.y, 0});
}

void AlignToCamera::CalculateScale() {
    // Worked out once: scale 2 at distance 4 gives 0.5, so distance 10 later gives scale 5.
    if (scaleFactor == Engine::Vector2(0) && distanceToCamera != 0)
        scaleFactor = Engine::Vector2(transform().localScale()) / distanceToCamera;
}

}
