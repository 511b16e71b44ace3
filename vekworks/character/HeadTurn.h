#pragma once
#include "engine/core/Field.h"
#include "vekworks/character/CharEnumerations.h"
#include "vekworks/core/LerpUtils.h"

namespace Engine {
class Transform;
}

namespace Vek {

class MovedBones;

/// Turns a character's head gradually towards its target, as far as the neck allows.
class HeadTurn {
public:
    FIELD(float, headTurnSpeed, 4);
    FIELD(bool, ikHeadTurning);         // turns bones on top of the animation
    FIELD(float, headIKTurnFactor, 1);  // the share of the turn that body and head make together
    FIELD(float, bodyIKTurnFactor);     // the body's own share; it turns first
    FIELD(float, eyesIKTurnFactor, 1);  // needs an object "Eyes" below the neck
    FIELD(Engine::Ref<Engine::Transform>, upperBodyBone);
    FIELD(Engine::Ref<Engine::Transform>, neckBone);

    static constexpr Engine::Vector2 farthestHeadAngles{1.2f, 0.8f};  // radians: sideways, up or down

    HeadFacing headFacing = HeadFacing::None;
    const void* headTurnTrack = nullptr;  // the last timeline track that had a clip; only for comparison

    Engine::Transform* GetHeadTurnTarget() const { return target; }
    bool IsMovingHead() const;

protected:
    /// Returns whether the target has changed.
    bool SetHeadTarget(Engine::Transform* newTarget, Engine::Vector3 offset);
    /// Overrides the other target until it is set to null. Here the offset turns with the target. Returns whether the
    /// target has changed.
    bool SetTimelineHeadTarget(Engine::Transform* newTarget, Engine::Vector3 offset, float weight);
    Engine::Vector3 HeadTargetOffset() const { return targetOffset; }

    /// Called once a frame with the character's position and the direction its body faces.
    void UpdateHead(Engine::Vector3 place, Engine::Vector3 forward);
    void SnapHead(Engine::Vector3 place, Engine::Vector3 forward);
    Engine::Vector2 HeadAngles() const { return angles; }  // radians: sideways, up
    /// Turns the bones on top of the animation: the body turns part of the way, then the head, then the eyes.
    void TurnHeadBones(Engine::Quaternion body, MovedBones& bones) const;

private:
    Engine::Vector2 WantedAngles(Engine::Vector3 place, Engine::Vector3 forward) const;

    Engine::Ref<Engine::Transform> target, timelineTarget;
    Engine::Vector3 targetOffset{0}, timelineTargetOffset{0};
    float timelineWeight = 0;
    Engine::Vector2 wantedAngles{0}, angles{0};
    LerpUtils::Vector2Lerp anglesLerp;
};

}
