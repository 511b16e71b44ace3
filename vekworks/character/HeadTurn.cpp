#include "vekworks/character/HeadTurn.h"

#include <numbers>

#include "vekworks/character/Char.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

namespace {

/// To the side, from the way the body looks, and up; no neck turns any further.
Vector2 anglesTo(const Char& figure, Vector3 place) {
    const Vector3 from = figure.neckBone ? figure.neckBone->position() : figure.transform().position();
    const Vector3 way = place - from, forward = figure.TransformForward();
    if (glm::length(way) < 1e-5f) return {0, 0};
    const bool is2D = SceneSettings::IsEngine2D();
    const float across = std::remainder(std::atan2(way.x, is2D ? way.y : way.z) - std::atan2(forward.x, forward.z),
                                        2 * std::numbers::pi_v<float>);
    const float up = is2D ? 0 : std::atan2(way.y, glm::length(Vector2(way.x, way.z)));
    return glm::clamp(Vector2(across, up), -Char::farthestHeadAngles, Char::farthestHeadAngles);
}

}

bool HeadTurn::SetTarget(Engine::Transform* newTarget, Vector3 offset) {
    const Vector3 moved = offset - targetOffset;
    const bool isNew = target != newTarget || glm::dot(moved, moved) >= 1e-10f;
    target = newTarget;
    targetOffset = offset;
    return isNew;
}

bool HeadTurn::SetTimelineTarget(Engine::Transform* newTarget, Vector3 offset, float weight) {
    const bool isNew = timelineTarget != newTarget;
    timelineTarget = newTarget;
    timelineTargetOffset = offset;
    timelineWeight = weight;
    return isNew;
}

Vector2 HeadTurn::WantedAngles(const Char& figure) const {
    if (timelineTarget) return anglesTo(figure, timelineTarget->toWorld(timelineTargetOffset)) * timelineWeight;
    if (figure.headFacing != HeadFacing::None && target) return anglesTo(figure, target->position() + targetOffset);
    return {0, 0};
}

void HeadTurn::Update(const Char& figure) {
    wantedAngles = WantedAngles(figure);
    angles = anglesLerp.Update(angles, wantedAngles, figure.headTurnSpeed);
}

void HeadTurn::Snap(const Char& figure) {
    Update(figure);
    angles = wantedAngles;
    anglesLerp.Reset();
}

bool HeadTurn::IsMoving() const {
    const Vector2 left = glm::abs(angles - wantedAngles);
    return std::max(left.x, left.y) >= 0.01f;
}

void HeadTurn::TurnBones(const Char& figure, MovedBones& bones) const {
    const Engine::Quaternion body = figure.TransformRotation();
    float turned = 0;
    const auto turn = [&](Engine::TurnedBone& turnedBone, Engine::Transform* bone, float factor) {
        turnedBone.begin(bone);
        const float part = std::max(factor - turned, 0.0f);
        if (!bone || part <= 0 || angles == Vector2(0)) return;
        const Vector2 way = glm::degrees(angles) * part;
        const Engine::Quaternion turning = body * Engine::rotationOf({-way.y, way.x, 0}) * glm::inverse(body);
        bone->setRotation(turning * bone->rotation());
        turnedBone.end();
        turned += part;
    };
    Engine::SceneObject* eyes = figure.neckBone ? figure.neckBone->object().find("Eyes") : nullptr;
    turn(bones.upperBody, figure.upperBodyBone, figure.bodyIKTurnFactor);
    turn(bones.neck, figure.neckBone, figure.headIKTurnFactor);
    turn(bones.eyes, eyes ? &eyes->transform() : nullptr, figure.eyesIKTurnFactor);
}

}
