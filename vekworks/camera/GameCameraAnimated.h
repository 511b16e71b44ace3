#pragma once
#include "vekworks/camera/CursorInfluenceCamera.h"

namespace Engine {
class AnimationClip;
class Animator;
}

namespace Vek {

class Paths;

ENUMERATION(AnimatedCameraType, PlayWhenActive, SyncWithTargetMovement)

/// Moved by an animation clip, which plays by itself or follows its target's progress along a path. Needs an
/// animator on the same object.
class GameCameraAnimated : public CursorInfluenceCamera {
public:
    COMPONENT(GameCameraAnimated)

    FIELD(Engine::Ref<Engine::AnimationClip>, clip);
    FIELD(bool, loopClip);
    FIELD(bool, playOnStart);
    FIELD(AnimatedCameraType, animatedCameraType, AnimatedCameraType::PlayWhenActive);
    FIELD(Engine::Ref<Paths>, pathToFollow);

    void PlayClip() override;
    void MoveCamera();
    bool IsPlaying() const override;
    bool IsLooping() const override { return loopClip; }
    Engine::Animator* Animation() const;
    /// How far along the path its target is, from 0 to 1.
    float GetProgress() const;
    /// The point closest to the target, as seen from above, or from the front in a 2D scene.
    Engine::Vector3 GetNearestPointOnSegment(Engine::Vector3 p1, Engine::Vector3 p2) const;

    void _Update() override { MoveCamera(); }
    void MoveCameraInstant() override { MoveCamera(); }
    void onStart() override;
};

}
