/*
 * Takes snapshots of camera views and blends two of them. Both constructors copy the lens through
 * takeLens; the one for a scene camera also works its rotation offset into the position, the
 * vanishing point or the rotation, depending on the kind of view. CreateMix returns a new snapshot
 * and changes neither of its sources.
 */
#include "vekworks/camera/GameCameraData.h"

#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/core/AdvGame.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

namespace {

// Without a camera, the lens fields keep their defaults.
void takeLens(GameCameraData& data, const Engine::Camera* camera) {
    if (!camera) return;
    data.isOrthographic = camera->orthographic;
    data.fieldOfView = camera->fieldOfView;
    data.orthographicSize = camera->orthographicSize;
    data.usePhysicalProperties = camera->physicalLens;
    data.sensorSize = camera->sensorSize;
    data.lensShift = camera->lensShift;
}

}

GameCameraData::GameCameraData(const MainCamera& mainCamera)
    : position(mainCamera.transform().position()),
      rotation(mainCamera.transform().rotation()),
      focalDistance(mainCamera.GetFocalDistance()) {
    takeLens(*this, mainCamera.Camera());
}

GameCameraData::GameCameraData(_Camera& camera)
    : position(camera.CameraTransform().position()),
      rotation(camera.CameraTransform().rotation()),
      focalDistance(camera.focalDistance),
      is2D(camera.Is2D()) {
    const Engine::Camera* lens = camera.Camera();
    if (!lens && KickStarter::mainCamera())
        lens = KickStarter::mainCamera()->Camera();  // otherwise nothing would be visible
    takeLens(*this, lens);
    if (is2D) perspectiveOffset = camera.GetPerspectiveOffset();
    // Has to come after the lens and the perspective offset: the first decides where this offset
    // goes, and the second may be added to.
    const Vector2 offset = camera.CreateRotationOffset();
    if (isOrthographic) {
        position += camera.transform().right() * offset.x + camera.transform().up() * offset.y;
    } else if (is2D) {
        perspectiveOffset += offset;
    } else {
        constexpr float degrees = 5;  // for an offset of 1
        // Multiplied on the right, so it turns around the camera's own axes. An offset of (1, 0.5)
        // gives 5 degrees sideways and 2.5 upwards.
        rotation = rotation * Engine::rotationOf({-degrees * offset.y, degrees * offset.x, 0});
    }
}

GameCameraData GameCameraData::CreateMix(const GameCameraData& otherData, float otherDataWeight,
                                         bool slerpRotation) const {
    if (otherDataWeight <= 0) return *this;
    if (otherDataWeight >= 1) return otherData;
    const float w = otherDataWeight;
    // Starts as a copy, so is2D, isOrthographic and usePhysicalProperties switch over as soon as
    // the weight is above 0. Numbers are blended: a field of view going from 60 to 40 is 55 at a
    // weight of 0.25.
    GameCameraData mix = otherData;
    mix.perspectiveOffset =
        otherData.is2D ? Engine::lerp(perspectiveOffset, otherData.perspectiveOffset, w) : Vector2(0);
    mix.position = Engine::lerp(position, otherData.position, w);
    mix.fieldOfView = Engine::lerp(fieldOfView, otherData.fieldOfView, w);
    mix.orthographicSize = Engine::lerp(orthographicSize, otherData.orthographicSize, w);
    mix.focalDistance = Engine::lerp(focalDistance, otherData.focalDistance, w);
    mix.sensorSize = Engine::lerp(sensorSize, otherData.sensorSize, w);
    mix.lensShift = Engine::lerp(lensShift, otherData.lensShift, w);
    // Despite its name, the flag means linear interpolation.
    mix.rotation = slerpRotation ? AdvGame::Lerp(rotation, otherData.rotation, w)
                                 : glm::slerp(rotation, otherData.rotation, w);
    return mix;
}

}
