/*
 * Keeps the direction a character should face and works out the rotation that leads there.
 * LookAlong stores a flattened direction, HasToTurn compares it with the present forward vector,
 * and TurnOn makes one step about the vertical axis and leaves the result in newRotation.
 * EndTurning clears the progress of the angle before another turn.
 */
#include "vekworks/character/Turning.h"

#include <numbers>

#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Quaternion;
using Engine::unitOf;
using Engine::Vector3;

namespace {

constexpr float pi = std::numbers::pi_v<float>;

float angleOf(Vector3 direction) {
    // With x first, 0 points along positive z and a quarter turn along positive x.
    return std::atan2(direction.x, direction.z);
}

Quaternion rotationTo(float angle) {
    return Engine::rotationOf({0, glm::degrees(angle), 0});
}

}

Vector3 Turning::AsLook(Vector3 direction) {
    const Vector3 look{direction.x, 0, SceneSettings::IsEngine2D() ? 0 : direction.z};
    // A tiny vector becomes exactly 0, which is what HasToTurn tests for.
    return glm::length(look) < 1e-5f ? Vector3(0) : look;
}

bool Turning::LookAlong(Vector3 direction) {
    const Vector3 before = std::exchange(lookDirection, AsLook(direction));
    const Vector3 change = unitOf(lookDirection) - unitOf(before);
    // Compares unit vectors, so a new length alone is no change.
    return glm::dot(change, change) >= 1e-10f;
}

bool Turning::HasToTurn(Vector3 forward, float degrees) const {
    if (lookDirection == Vector3(0)) return false;
    const float cosine = glm::dot(unitOf(lookDirection), forward);
    // Rounding can push the cosine just past 1, where acos would give no number.
    return std::acos(std::clamp(cosine, -1.0f, 1.0f)) > glm::radians(degrees);
}

Quaternion Turning::LookRotation() const {
    return rotationTo(angleOf(lookDirection));
}

void Turning::TurnOn(Quaternion present, float speed, bool isLinear, bool isLongWay) {
    const float target = angleOf(lookDirection), angle = angleOf(present * Vector3(0, 0, 1));
    float way = target - angle;
    if (std::abs(way) < 1e-4f) {
        // The angle has arrived, but turnFloat still needs calls to fade to 0.
        turnFloat = turnFloatLerp.Update(turnFloat, 0, turnSpeed);
        newRotation = present;
        return;
    }
    // Takes the shorter way: from 170 to -170 degrees the difference is -340, which becomes 20.
    if (way <= -pi) way += 2 * pi;
    if (way > pi) way -= 2 * pi;
    // From 60 to -60 degrees, the way of -120 becomes 240.
    if (isLongWay && std::abs(way) > pi / 2 && target * angle < 0) way += angle >= 0 ? 2 * pi : -2 * pi;
    // From two radians on, the aim is the full turnSpeed; below that it shrinks with the way left.
    turnFloat = turnFloatLerp.Update(turnFloat, std::clamp(way / 2, -1.0f, 1.0f) * turnSpeed, turnSpeed);
    // The angle wraps around at half a turn. This keeps the old goal, because a new one would slow the turn down.
    const float wanted = angle + way;
    if (std::abs(std::remainder(wanted - goal, 2 * pi)) >= 1e-4f) goal = wanted;
    newRotation = rotationTo((isLinear ? linearAngleLerp : angleLerp).Update(angle, goal, speed));
}

void Turning::EndTurning() {
    angleLerp.Reset();
    linearAngleLerp.Reset();
}

}
