#pragma once
#include "engine/core/Field.h"
#include "vekworks/character/CharEnumerations.h"
#include "vekworks/core/LerpUtils.h"

namespace Engine {
class Transform;
}

namespace Vek {

class MovedBones;

/// A figure's head, which turns little by little towards its target, as far as a neck goes.
class HeadTurn {
public:
    FIELD(float, headTurnSpeed, 4);
    FIELD(bool, ikHeadTurning);         // its bones turn themselves, on top of what its animator shows
    FIELD(float, headIKTurnFactor, 1);  // how far each comes towards what it looks at
    FIELD(float, bodyIKTurnFactor);
    FIELD(float, eyesIKTurnFactor, 1);  // of an object "Eyes" below the neck, where the head stays behind
    FIELD(Engine::Ref<Engine::Transform>, upperBodyBone);
    FIELD(Engine::Ref<Engine::Transform>, neckBone);

    static constexpr Engine::Vector2 farthestHeadAngles{1.2f, 0.8f};  // radians: to a side, up or down

    HeadFacing headFacing = HeadFacing::None;

    Engine::Transform* GetHeadTurnTarget() const { return target; }
    bool IsMovingHead() const;

protected:
    /// Whether that is another one than before.
    bool SetHeadTarget(Engine::Transform* newTarget, Engine::Vector3 offset);
    /// It comes before the other one, until there is none. Whether that is another one than before.
    bool SetTimelineHeadTarget(Engine::Transform* newTarget, Engine::Vector3 offset, float weight);
    Engine::Vector3 HeadTargetOffset() const { return targetOffset; }

    /// Once a frame: where the figure stands, and the way its body looks.
    void UpdateHead(Engine::Vector3 place, Engine::Vector3 forward);
    void SnapHead(Engine::Vector3 place, Engine::Vector3 forward);
    Engine::Vector2 HeadAngles() const { return angles; }  // radians: to the side, up
    /// On top of what an animator shows: the body comes a part of the way, the head goes on from there, then the eyes.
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
