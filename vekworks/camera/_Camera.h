#pragma once
#include "engine/picture/Camera.h"
#include "vekworks/core/Registered.h"

namespace Vek {

class Char;

/// Describes a view for the main camera. Its own Camera component only draws the second half of a split screen.
class _Camera : public Registered<_Camera> {
public:
    COMPONENT(_Camera)

    FIELD(bool, targetIsPlayer, true);
    FIELD(Engine::Ref<Engine::Transform>, target);  // used if targetIsPlayer is false
    FIELD(bool, isDragControlled);
    FIELD(float, focalDistance, 10);
    HIDDEN_FIELD(bool, is2D);

    Engine::Transform* Target() const;
    /// The direction that the target faces; zero without a target.
    Engine::Vector3 TargetForward() const;
    Engine::Camera* Camera() const;
    Engine::Transform& CameraTransform() const;
    bool isFor2D() const { return is2D_; }  // as authored; Is2D() is what the camera really does
    void setIsFor2D(bool value) { is2D_ = value; }
    bool IsActive() const;  // the main camera is showing its view

    // Directions along the ground.
    Engine::Vector3 ForwardVector() const;
    Engine::Vector3 RightVector() const { return transform().right(); }
    Engine::Vector3 PositionRelativeToCamera(Engine::Vector3 position) const {
        return ForwardVector() * position.x + RightVector() * position.z;
    }

    /// Clamps to a range whose ends can be in either order. For an angle, the nearest full turn is used.
    static float ConstrainAxis(float desired, Engine::Vector2 range, bool isAngle = false);

    void SetSplitScreen();
    void RemoveSplitScreen();

    // ---- For subclasses

    /// The offset added by the pointer.
    virtual Engine::Vector2 CreateRotationOffset() { return {0, 0}; }
    virtual void SwitchTarget(Engine::Transform* newTarget);
    virtual bool Is2D() const { return is2D_; }
    virtual void _Update() {}
    virtual void ResetTarget();
    /// Jumps to where its own movement would take it.
    virtual void MoveCameraInstant() {}
    virtual Engine::Vector2 GetPerspectiveOffset() const { return {0, 0}; }
    virtual Engine::Camera::Sorting TransparencySortMode() const;
    /// Starts the clip of an animated camera, when a list switches to it.
    virtual void PlayClip() {}
    virtual bool IsPlaying() const { return false; }
    virtual bool IsLooping() const { return false; }

    void onCreated() override;

protected:
    Engine::Ref<Char> targetChar;
    Engine::Vector2 inputMovement{0, 0};

private:
    mutable Engine::Ref<Engine::Camera> camera;
    mutable bool hasComplained = false;
};

}
