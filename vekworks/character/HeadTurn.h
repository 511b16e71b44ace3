#pragma once
#include "engine/scene/Component.h"
#include "vekworks/core/LerpUtils.h"

namespace Vek {

class Char;
class MovedBones;

/// Where a figure's head turns: little by little towards its target, as far as a neck goes.
class HeadTurn {
public:
    /// Whether that is another one than before.
    bool SetTarget(Engine::Transform* target, Engine::Vector3 offset);
    Engine::Transform* Target() const { return target; }
    Engine::Vector3 TargetOffset() const { return targetOffset; }
    /// It comes before the other one, until there is none. Whether that is another one than before.
    bool SetTimelineTarget(Engine::Transform* target, Engine::Vector3 offset, float weight);

    void Update(const Char& figure);
    void Snap(const Char& figure);
    bool IsMoving() const;
    /// On top of what an animator shows: the body comes a part of the way, the head goes on from there, then the eyes.
    void TurnBones(const Char& figure, MovedBones& bones) const;
    Engine::Vector2 Angles() const { return angles; }  // radians: to the side, up

private:
    Engine::Vector2 WantedAngles(const Char& figure) const;

    Engine::Ref<Engine::Transform> target, timelineTarget;
    Engine::Vector3 targetOffset{0}, timelineTargetOffset{0};
    float timelineWeight = 0;
    Engine::Vector2 wantedAngles{0}, angles{0};
    LerpUtils::Vector2Lerp anglesLerp;
};

}
