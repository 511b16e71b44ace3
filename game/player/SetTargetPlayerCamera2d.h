#pragma once
#include "engine/motion/Tween.h"
#include "vekworks/camera/CameraRig.h"

/// Camera movements for lists and timelines. It must be on the same object as the CameraRig.
class SetTargetPlayerCamera2d : public Engine::Component {
public:
    COMPONENT(SetTargetPlayerCamera2d)

    void SetTarget();  // follows only the player
    void AddTargetPlayer();
    void SetTargetHeight();  // zooms in to twice the size at once
    void UpTargetHeight();   // the same within a second
    void RestoreTargetHeight();
    void SetBound300();  // reveals the area beyond the left edge
    void RestoreBound();
    /// While true, other code must not change the limits.
    bool HoldsBoundary() const { return holdsBoundary; }

    void onStart() override;

private:
    void OnAfterChangeScene(Vek::LoadingGame loadingGame);
    Vek::CameraRig* rig() const { return get<Vek::CameraRig>(); }
    void ChangeHeight(float to);

    float old_target_height = 0;  // before the last zoom
    float nextHeight = 0;         // while it changes
    Engine::Vector2 old_bound{0};
    bool holdsBoundary = false;
    Engine::Tween height, boundary;
};
