#pragma once
#include "engine/picture/Camera.h"
#include "vekworks/core/Registered.h"

namespace Vek {

class Char;

/// Describes a view that the main camera can take. Its own engine camera draws nothing but the second half of a
/// split screen.
class _Camera : public Registered<_Camera> {
public:
    COMPONENT(_Camera)

    FIELD(bool, targetIsPlayer, true);
    FIELD(Engine::Ref<Engine::Transform>, target);  // if it is not the player
    FIELD(bool, isDragControlled);
    FIELD(float, focalDistance, 10);
    HIDDEN_FIELD(bool, is2D);

    Engine::Transform* Target() const;
    /// Where it looks; zero without a target.
    Engine::Vector3 TargetForward() const;
    Engine::Camera* Camera() const;
    Engine::Transform& CameraTransform() const;
    bool isFor2D() const { return is2D_; }
    void setIsFor2D(bool value) { is2D_ = value; }
    bool IsActive() const;  // the main camera shows its view

    // Along the ground.
    Engine::Vector3 ForwardVector() const;
    Engine::Vector3 RightVector() const { return transform().right(); }
    Engine::Vector3 PositionRelativeToCamera(Engine::Vector3 position) const {
        return ForwardVector() * position.x + RightVector() * position.z;
    }

    /// Into a range that is given from either end. An angle counts by its nearer way round.
    static float ConstrainAxis(float desired, Engine::Vector2 range, bool isAngle = false);

    void SetSplitScreen();
    void RemoveSplitScreen();

    // ---- What kinds of cameras differ in

    /// What the pointer adds to the view.
    virtual Engine::Vector2 CreateRotationOffset() { return {0, 0}; }
    virtual void SwitchTarget(Engine::Transform* newTarget);
    virtual bool Is2D() const { return is2D_; }
    virtual void _Update() {}
    virtual void ResetTarget();
    /// To where its own motion would take it in the end.
    virtual void MoveCameraInstant() {}
    virtual Engine::Vector2 GetPerspectiveOffset() const { return {0, 0}; }
    virtual Engine::Camera::Sorting TransparencySortMode() const;
    /// What an animated one plays when a list turns to it.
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
