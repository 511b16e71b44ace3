#pragma once
#include "engine/motion/Tween.h"
#include "vekworks/camera/CameraRig.h"

/// Moves of the view for lists and timelines. Lies beside the CameraRig.
class SetTargetPlayerCamera2d : public Engine::Component {
public:
    COMPONENT(SetTargetPlayerCamera2d)

    void SetTarget();  // follows the player alone
    void AddTargetPlayer();
    void SetTargetHeight();  // twice as near, at once
    void UpTargetHeight();   // the same within a second
    void RestoreTargetHeight();
    void SetBound300();  // shows what lies beyond the left edge
    void RestoreBound();
    /// Nobody else sets the edges meanwhile.
    bool HoldsBoundary() const { return holdsBoundary; }

    void onStart() override;

private:
    void OnAfterChangeScene(Vek::LoadingGame loadingGame);
    Vek::CameraRig* rig() const { return get<Vek::CameraRig>(); }
    void ChangeHeight(float to);

    float old_target_height = 0, old_bound = 0;
    bool holdsBoundary = false;
    Engine::Tween height, boundary;
};
