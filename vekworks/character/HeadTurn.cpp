/*
 * Turns a character's head towards a target by spreading the angles over upper body, neck and
 * eyes. The setters store a target, UpdateHead works out the wanted angles and moves the current
 * ones towards them, and TurnHeadBones applies those to the bones. A timeline target takes
 * precedence over the ordinary one, and with neither the wanted angles are zero, so the head
 * returns to the front.
 */
#include "vekworks/character/HeadTurn.h"

#include <numbers>

#include "vekworks/character/MovedBones.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

bool HeadTurn::SetHeadTarget(Engine::Transform* newTarget, Vector3 offset) {
    const Vector3 moved = offset - targetOffset;
    // The squared length is compared, so offsets less than 1e-5 apart count as the same.
    const bool isNew = target != newTarget || glm::dot(moved, moved) >= 1e-10f;
    target = newTarget;
    targetOffset = offset;
    return isNew;
}

bool HeadTurn::SetTimelineHeadTarget(Engine::Transform* newTarget, Vector3 offset, float weight) {
    // Only another target counts as new; offset and weight can change without being reported.
    const bool isNew = timelineTarget != newTarget;
    timelineTarget = newTarget;
    timelineTargetOffset = offset;
    timelineWeight = weight;
    return isNew;
}

/// The angles sideways (relative to the body) and up, limited to what a neck can do.
Vector2 HeadTurn::WantedAngles(Vector3 place, Vector3 forward) const {
    const bool isLooking = headFacing != HeadFacing::None && target;
    if (!timelineTarget && !isLooking) return {0, 0};
    const Vector3 there =
        timelineTarget ? timelineTarget->toWorld(timelineTargetOffset) : target->position() + targetOffset;
    const Vector3 way = there - (neckBone ? neckBone->position() : place);
    if (glm::length(way) < 1e-5f) return {0, 0};
    const bool is2D = SceneSettings::IsEngine2D();
    // The remainder picks the shorter way round: 170 degrees minus -170 gives 340, which becomes
    // -20.
    const float across = std::remainder(std::atan2(way.x, is2D ? way.y : way.z) - std::atan2(forward.x, forward.z),
                                        2 * std::numbers::pi_v<float>);
    const float up = is2D ? 0 : std::atan2(way.y, glm::length(Vector2(way.x, way.z)));
    return glm::clamp(Vector2(across, up), -farthestHeadAngles, farthestHeadAngles) *
           (timelineTarget ? timelineWeight : 1);
}

void HeadTurn::UpdateHead(Vector3 place, Vector3 forward) {
    wantedAngles = WantedAngles(place, forward);
    angles = anglesLerp.Update(angles, wantedAngles, headTurnSpeed);
}

void HeadTurn::SnapHead(Vector3 place, Vector3 forward) {
    UpdateHead(place, forward);
    angles = wantedAngles;
    anglesLerp.Reset();
}

bool HeadTurn::IsMovingHead() const {
    const Vector2 left = glm::abs(angles - wantedAngles);
    return headTurnSpeed != 0 && std::max(left.x, left.y) >= 0.01f;
}

void HeadTurn::TurnHeadBones(Engine::Quaternion body, MovedBones& bones) const {
    float turned = 0;
    const auto turn = [&](Engine::TurnedBone& turnedBone, Engine::Transform* bone, float factor) {
        turnedBone.begin(bone);
        // The factors are totals up to that bone: with 0.2, 0.7 and 1, the parts are 0.2, 0.5 and
        // 0.3. A missing bone adds nothing to the total, so the next one takes over its part.
        const float part = std::max(factor - turned, 0.0f);
        if (!bone || part <= 0 || angles == Vector2(0)) return;
        const Vector2 way = glm::degrees(angles) * part;
        // Between body and its inverse, the rotation is about the axes of the body, not those of
        // the world.
        const Engine::Quaternion turning = body * Engine::rotationOf({-way.y, way.x, 0}) * glm::inverse(body);
        bone->setRotation(turning * bone->rotation());
        turnedBone.end();
        turned += part;
    };
    Engine::SceneObject* eyes = neckBone ? neckBone->object().find("Eyes") : nullptr;
    turn(bones.upperBody, upperBodyBone, bodyIKTurnFactor);
    turn(bones.neck, neckBone, headIKTurnFactor);
    turn(bones.eyes, eyes ? &eyes->transform() : nullptr, eyesIKTurnFactor);
}

}
