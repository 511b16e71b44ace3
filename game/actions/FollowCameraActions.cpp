#include "game/actions/FollowCameraActions.h"

#include <algorithm>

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
    const Engine::SceneObject* found =
        SceneObjectUtil::FindChildRe("CameraTarget", runtimeCharToCamera->transform(), false);
    Engine::Transform* target = found ? &found->transform() : nullptr;
    const auto isTarget = [&](const CameraRig::Target& one) { return one.transform == target; };
    if (target && std::ranges::none_of(rig.targets, isTarget)) rig.AddTarget(target);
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
