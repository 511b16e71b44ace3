#pragma once
#include <optional>
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

/// Leads the 2D camera on its object, whose own axes are locked, after one figure or several, and keeps its view
/// between two edges:
///
///     {"class": "CameraRig", "targets": [{"isPlayer": true}], "leftBoundary": -14.4, "rightBoundary": 14.4}
///
/// Once a frame it moves its object, before the main camera takes the view over.
class CameraRig : public Engine::Component {
public:
    COMPONENT(CameraRig)
    static constexpr int order = -950;  // after a scene's start, before the state handler

    struct Target {
        FIELD(bool, isPlayer);  // whoever that is at the moment
        FIELD(Engine::Ref<Engine::Transform>, transform);
        FIELD(Engine::Vector2, influence, 1, 1);  // beside the others, along each axis; 0 to leave that axis alone
    };
    /// How large the view is. With an aspect ratio it counts as that wide, however wide the screen is.
    struct ContentFitter {
        FIELD(float, targetHeight, 10.8f);
        FIELD(float, targetAspectRatio, 0);  // 0 for that of the playable area
    };
    struct ShakePreset {
        FIELD(Engine::Vector2, strength, 0.15f, 0.1f);
        FIELD(float, duration, 0.5f);  // seconds
    };

    FIELD(std::vector<Target>, targets);
    FIELD(float, horizontalFollowSmoothness, 0.25f);  // seconds it lags behind; 0 to stay with its targets
    FIELD(float, verticalFollowSmoothness, 0.25f);
    FIELD(bool, useBoundaries, true);
    FIELD(float, leftBoundary, -9.6f);  // of what may be seen
    FIELD(float, rightBoundary, 9.6f);
    FIELD(ContentFitter, contentFitter);
    FIELD(std::vector<ShakePreset>, shakePresets);

    void AddTarget(Engine::Transform* target, Engine::Vector2 influence = {1, 1});
    void ClearTargets() { targets.clear(); }
    /// Of the view, in scene units.
    Engine::Vector2 ScreenSize() const;
    /// A boundary holds the camera back.
    bool IsHorizontallyBounded() const { return isBounded; }
    /// Follows its targets for so many seconds.
    void Step(float time);
    /// To where it would come in the end.
    void Snap();
    void Shake(int preset = 0);

    void onCreated() override;
    void onEnabled() override;
    void onAfterFrame() override;

private:
    void OnAfterChangeScene(LoadingGame loadingGame);
    Engine::Vector2 Goal() const;
    void UpdateShake(float time);

    Engine::Vector3 position{0};  // without its shaking
    Engine::Vector2 velocity{0};
    bool isBounded = false;
    bool snapsNext = true;
    std::optional<ShakePreset> shake;
    float shakeTime = 0;
    Engine::Vector2 shakeOffset{0};
};

}
