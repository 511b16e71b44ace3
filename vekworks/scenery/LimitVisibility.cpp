#include "vekworks/scenery/LimitVisibility.h"

#include "engine/video/VideoPlayer.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"

namespace Vek {

void LimitVisibility::onEnabled() {
    if (limitToCamera && !IsLimitedTo(limitToCamera)) limitToCameras.push_back(limitToCamera);
    limitToCamera = nullptr;
    hear(EventManager::OnSwitchCamera, &LimitVisibility::OnSwitchCamera);
    FollowPresentCamera();
}

bool LimitVisibility::IsLimitedTo(const _Camera* camera) const {
    return std::ranges::find(limitToCameras, camera) != limitToCameras.end();
}

void LimitVisibility::OnSwitchCamera(_Camera* fromCamera, _Camera* toCamera, float transitionTime) {
    if (isLockedOff) return;
    if (!IsLimitedTo(toCamera) && fromCamera && IsLimitedTo(fromCamera) && transitionTime > 0)
        startRoutine(SetVisibilityLater(negateEffect, transitionTime), "later");
    else
        SetVisibility(IsLimitedTo(toCamera) != negateEffect);
}

Engine::Routine LimitVisibility::SetVisibilityLater(bool state, float delay) {
    co_await Engine::seconds(delay);
    SetVisibility(state);
}

void LimitVisibility::FollowPresentCamera() {
    const MainCamera* camera = KickStarter::mainCamera();
    if (camera && camera->attachedCamera && !isLockedOff)
        SetVisibility(IsLimitedTo(camera->attachedCamera) != negateEffect);
}

void LimitVisibility::setIsLockedOff(bool value) {
    if (isLockedOff == value) return;
    isLockedOff = value;
    if (value)
        SetVisibility(false);
    else
        FollowPresentCamera();
}

void LimitVisibility::SetVisibility(bool state) {
    isVisible = state;
    if (auto* renderer = get<Engine::Renderer>()) renderer->setEnabled(state);
    if (affectChildren)
        for (auto* renderer : object().getAllBelow<Engine::Renderer>(true)) renderer->setEnabled(state);
    if (auto* player = get<Engine::VideoPlayer>()) player->alpha = state ? 1 : 0;
    stopRoutines("later");
}

}
