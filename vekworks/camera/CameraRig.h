#pragma once
#include <optional>
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

/// Moves a 2D camera on the same object so that it follows one or more targets, and keeps the view between two
/// boundaries. Lock the camera's own axes when using it:
///
///     {"class": "CameraRig", "targets": [{"isPlayer": true}], "leftBoundary": -14.4, "rightBoundary": 14.4}
///
/// It moves the object once a frame, before the main camera copies the view.
class CameraRig : public Engine::Component {
public:
    COMPONENT(CameraRig)
    static constexpr int order = -950;  // after scenes have started, before the state handler

    struct Target {
        FIELD(bool, isPlayer);  // whoever is the current player
        FIELD(Engine::Ref<Engine::Transform>, transform);
        FIELD(Engine::Vector2, influence, 1, 1);  // weight on each axis; 0 ignores the target there
    };
    /// The size of the view. If an aspect ratio is set, it determines the width, whatever the shape of the screen.
    struct ContentFitter {
        FIELD(float, targetHeight, 10.8f);
        FIELD(float, targetAspectRatio, 0);  // 0 uses that of the playable area
    };
    struct ShakePreset {
        FIELD(Engine::Vector2, strength, 0.15f, 0.1f);
        FIELD(float, duration, 0.5f);  // seconds
    };

    FIELD(std::vector<Target>, targets);
    FIELD(float, horizontalFollowSmoothness, 0.25f);  // seconds of lag; 0 follows immediately
    FIELD(float, verticalFollowSmoothness, 0.25f);
    FIELD(bool, useBoundaries, true);
    FIELD(float, leftBoundary, -9.6f);  // edges of the visible area
    FIELD(float, rightBoundary, 9.6f);
    FIELD(ContentFitter, contentFitter);
    FIELD(std::vector<ShakePreset>, shakePresets);

    void AddTarget(Engine::Transform* target, Engine::Vector2 influence = {1, 1});
    void ClearTargets() { targets.clear(); }
    /// The size of the view in scene units.
    Engine::Vector2 ScreenSize() const;
    /// True if a boundary is holding the camera back.
    bool IsHorizontallyBounded() const { return isBounded; }
    /// Moves the camera as if this many seconds had passed.
    void Step(float time);
    /// Moves the camera straight to where following would take it.
    void Snap();
    void Shake(int preset = 0);

    void onCreated() override;
    void onEnabled() override;
    void onAfterFrame() override;

private:
    void OnAfterChangeScene(LoadingGame loadingGame);
    Engine::Vector2 Goal() const;
    void UpdateShake(float time);

    Engine::Vector3 position{0};  // without the shake offset
    Engine::Vector2 velocity{0};
    bool isBounded = false;
    bool snapsNext = true;
    std::optional<ShakePreset> shake;
    float shakeTime = 0;
    Engine::Vector2 shakeOffset{0};
};

}
