#include "game/actions/FollowCameraActions.h"

#include "engine/scene/Scenes.h"
#include "game/common/SceneObjectUtil.h"
#include "vekworks/camera/CameraRig.h"

namespace Vek {

float FollowCameraAction::Run() {
    if (isRunning) return Done();
    const Engine::SceneObject* camera = Engine::Scenes::findObject("_Cameras/_GameCameras/NavCam 1");
    if (CameraRig* rig = camera ? camera->get<CameraRig>() : nullptr) Change(*rig);
    return Again();
}

void ActionFollowCameraAddTarget::Change(CameraRig& rig) {
    if (!runtimeCharToCamera) return;
    if (Engine::SceneObject* target =
            SceneObjectUtil::FindChildRe("CameraTarget", runtimeCharToCamera->transform(), false))
        rig.AddTarget(&target->transform());
}

void ActionFollowCameraClearTarget::Change(CameraRig& rig) {
    rig.ClearTargets();
}

void ActionFollowCameraSetSmoothness::Change(CameraRig& rig) {
    rig.horizontalFollowSmoothness = smoothness;
}

void ActionFollowCameraShake::Change(CameraRig& rig) {
    rig.Shake();
}

}
