#include "game/player/SetTargetPlayerCamera2d.h"

#include "game/player/RoomLimits.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"

using Vek::KickStarter;

void SetTargetPlayerCamera2d::onStart() {
    Vek::EventManager::OnAfterChangeScene.add(this, &SetTargetPlayerCamera2d::OnAfterChangeScene);
}

void SetTargetPlayerCamera2d::OnAfterChangeScene(Vek::LoadingGame /*loadingGame*/) {
    const std::optional<float> half = RoomLimits::HalfWidth();
    if (!half || !rig()) return;
    rig()->leftBoundary = -*half;
    rig()->rightBoundary = *half;
}

void SetTargetPlayerCamera2d::SetTarget() {
    if (rig()) rig()->ClearTargets();
    AddTargetPlayer();
}

void SetTargetPlayerCamera2d::AddTargetPlayer() {
    const Vek::Player* player = KickStarter::player();
    const Engine::SceneObject* target = player ? player->object().find("CameraTarget") : nullptr;
    if (target && rig()) rig()->AddTarget(&target->transform());
}

// ---- Zoom

void SetTargetPlayerCamera2d::SetTargetHeight() {
    UpTargetHeight();
    height.complete();
}

void SetTargetPlayerCamera2d::UpTargetHeight() {
    if (!rig()) return;
    old_target_height = height.isAlive() ? nextHeight : rig()->contentFitter.targetHeight;
    ChangeHeight(old_target_height / 2);
}

void SetTargetPlayerCamera2d::RestoreTargetHeight() {
    if (rig() && old_target_height > 0) ChangeHeight(old_target_height);
}

void SetTargetPlayerCamera2d::ChangeHeight(float to) {
    height.kill();
    nextHeight = to;
    Vek::CameraRig* moved = rig();
    height = Engine::tween(
                 moved, [moved] { return moved->contentFitter.targetHeight; },
                 [moved](float value) { moved->contentFitter.targetHeight = value; }, to, 1)
                 .ease(Engine::Ease::OutSine);
}

// ---- Limits

void SetTargetPlayerCamera2d::SetBound300() {
    if (!rig()) return;
    boundary.kill();
    if (!std::exchange(holdsBoundary, true)) old_bound = {rig()->leftBoundary, rig()->rightBoundary};
    rig()->leftBoundary = -200;  // on purpose not 300
}

void SetTargetPlayerCamera2d::RestoreBound() {
    if (!rig() || !holdsBoundary) return;
    rig()->rightBoundary = old_bound.y;
    boundary = Engine::tween<&Vek::CameraRig::leftBoundary>(*rig(), old_bound.x, 1)
                   .ease(Engine::Ease::OutSine)
                   .onEnd([this] { holdsBoundary = false; });
}
