/*
 * Changes an object's position, rotation and scale over time. Move stores a start, an end and a
 * duration for each kind of change, and onFrame applies the value in between until the time is up.
 * A changeTime of 0 marks a kind as idle, and stopping, saving and IsMoving rely on that. Rotation
 * has two records, Euler angles and a quaternion, and at most one of them is active.
 */
#include "vekworks/moveable/Moveable.h"

#include <limits>

#include "engine/bodies/RigidBody.h"
#include "engine/frame/Time.h"
#include "engine/shapes/Body.h"
#include "vekworks/character/Char.h"
#include "vekworks/character/Rotation.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/save/remember/RememberData.h"
#include "vekworks/scenery/Marker.h"

namespace Vek {

using Engine::Quaternion;
using Engine::Vector3;

namespace {

/// Interpolates along an arc around the origin.
Vector3 slerp(Vector3 from, Vector3 to, float t) {
    const float fromLength = glm::length(from), toLength = glm::length(to);
    const float lengths = fromLength * toLength;
    // Rounding can push the cosine slightly past 1, where acos would give NaN, hence the clamp.
    const float angle = lengths > 0 ? std::acos(std::clamp(glm::dot(from, to) / lengths, -1.0f, 1.0f)) : 0;
    const float sine = std::sin(angle);
    // Parallel, opposite and zero vectors give a sine near 0, which can't be divided by, so these
    // go in a straight line.
    if (sine < 1e-3f) return AdvGame::Lerp(from, to, t);
    const Vector3 direction =
        (from / fromLength * std::sin((1 - t) * angle) + to / toLength * std::sin(t * angle)) / sine;
    // Length is interpolated apart from direction: halfway from (2, 0, 0) to (0, 4, 0) the result
    // points at 45 degrees and is 3 long.
    return direction * AdvGame::Lerp(fromLength, toLength, t);
}
Quaternion slerp(Quaternion from, Quaternion to, float t) {
    return glm::slerp(from, to, t);
}

bool areEqual(Vector3 a, Vector3 b) {
    // This is a squared distance, so the limit stands for 0.00001 units.
    return glm::dot(a - b, a - b) < 1e-10f;
}
bool areEqual(Quaternion a, Quaternion b) {
    // The dot product is the cosine of half the angle between them, so this allows a difference of
    // about 0.16 degrees.
    return glm::dot(a, b) > 0.999999f;
}

}

template <class T>
bool Moveable::Change<T>::IsOver() const {
    return Engine::Time::now() >= startTime + changeTime;
}

template <class T>
T Moveable::Change<T>::now() const {
    // Returning the end itself lands exactly on the target and keeps the time fraction below 1 in
    // the code that follows.
    if (IsOver()) return end;
    const float weight =
        AdvGame::Interpolate(float((Engine::Time::now() - startTime) / changeTime), method, timeCurve);
    return method == MoveMethod::Curved ? slerp(start, end, weight) : AdvGame::Lerp(start, end, weight);
}

void Moveable::onEnabled() {
    hear(EventManager::OnManuallyTurnVekOff, &Moveable::StopMoving);
}

// ---- Starting

void Moveable::Halt() {
    // A body that isn't kinematic would otherwise keep its old velocity and work against the
    // transform that is set here.
    if (auto* body = get<Engine::Body>(); body && !body->kinematic) body->velocity = {0, 0};
    if (auto* body = get<Engine::RigidBody>(); body && !body->kinematic)
        body->velocity = body->angularVelocity = {0, 0, 0};
}

void Moveable::Move(Vector3 vector, MoveMethod moveMethod, bool inWorldSpace, float transitionTime,
                    TransformType transformType, bool doEulerRotation, const Engine::Curve& timeCurve,
                    bool clearExisting) {
    Halt();
    if (clearExisting) StopMoving();
    const Engine::Transform& place = transform();
    const double now = Engine::Time::now();
    if (transitionTime <= 0) return MoveAtOnce(vector, transformType, inWorldSpace);
    switch (transformType) {
        case TransformType::Translate: {
            const Vector3 start = inWorldSpace ? place.position() : place.localPosition();
            // Leaving the switch leads to MoveAtOnce, which also ends a change of this kind that
            // is still running when clearExisting is false.
            if (areEqual(start, vector)) break;
            position = {transitionTime, now, moveMethod, timeCurve, inWorldSpace, start, vector};
            return;
        }
        case TransformType::Rotate: {
            const Quaternion start = rotationOf(object(), inWorldSpace);
            const Vector3 startEuler = Engine::eulerOf(start);
            const Quaternion end = Engine::rotationOf(vector);
            // Euler angles are compared as numbers, so going from 0 to 360 degrees is still a full
            // turn. As quaternions the two would be the same rotation and nothing would be
            // animated.
            if (doEulerRotation ? areEqual(startEuler, vector) : areEqual(start, end)) break;
            // Both are cleared because onFrame applies both, and a leftover quaternion change
            // would override the Euler one.
            euler.changeTime = rotation.changeTime = 0;
            if (doEulerRotation)
                euler = {transitionTime, now, moveMethod, timeCurve, inWorldSpace, startEuler, vector};
            else
                rotation = {transitionTime, now, moveMethod, timeCurve, inWorldSpace, start, end};
            return;
        }
        case TransformType::Scale:
            if (inWorldSpace)
                VekDebug::LogWarning(
                    "Cannot change the world-space scale value of " + object().name() + " over time.", this);
            if (areEqual(place.localScale(), vector)) break;
            scale = {transitionTime, now, moveMethod, timeCurve, false, place.localScale(), vector};
            return;
        case TransformType::CopyMarker:
            return;
    }
    // Scale is passed as local here, to match the animated case. Only a transition time of 0 takes
    // a scale in world space.
    MoveAtOnce(vector, transformType, inWorldSpace && transformType != TransformType::Scale);
}

void Moveable::MoveAtOnce(Vector3 vector, TransformType transformType, bool inWorldSpace) {
    switch (transformType) {
        case TransformType::Translate:
            // Without this, a running change would overwrite the new position in the next frame.
            position.changeTime = 0;
            return setPosition(vector, inWorldSpace);
        case TransformType::Rotate:
            euler.changeTime = rotation.changeTime = 0;
            return setRotation(Engine::rotationOf(vector), inWorldSpace);
        case TransformType::Scale:
            scale.changeTime = 0;
            return setScale(vector, inWorldSpace);
        case TransformType::CopyMarker:
            return;
    }
}

void Moveable::Move(const Marker& marker, MoveMethod moveMethod, bool inWorldSpace, float transitionTime,
                    const Engine::Curve& timeCurve) {
    Halt();
    StopMoving();
    const Engine::Transform &from = transform(), &to = marker.transform();
    const Vector3 startPosition = inWorldSpace ? from.position() : from.localPosition();
    const Vector3 endPosition = inWorldSpace ? to.position() : to.localPosition();
    const Quaternion startRotation = rotationOf(object(), inWorldSpace);
    // A character takes its rotation from the marker's RotationFor even when the move is in local
    // space.
    const Quaternion endRotation = inWorldSpace || get<Char>() ? marker.RotationFor(object()) : to.localRotation();
    const bool isThere = areEqual(startPosition, endPosition) && areEqual(startRotation, endRotation) &&
                         areEqual(from.localScale(), to.localScale());
    if (transitionTime <= 0 || isThere) {
        setScale(inWorldSpace ? to.scale() : to.localScale(), inWorldSpace);
        setPosition(endPosition, inWorldSpace);
        return setRotation(endRotation, inWorldSpace);
    }
    const double now = Engine::Time::now();
    position = {transitionTime, now, moveMethod, timeCurve, inWorldSpace, startPosition, endPosition};
    rotation = {transitionTime, now, moveMethod, timeCurve, inWorldSpace, startRotation, endRotation};
    scale = {transitionTime, now, moveMethod, timeCurve, false, from.localScale(), to.localScale()};
}

// ---- Moving

void Moveable::onFrame() {
    const auto step = [](auto& change, const auto& apply) {
        if (change.changeTime <= 0) return;
        // The value is applied before the change is cleared, so the frame in which the time runs
        // out still sets the exact end.
        apply(change.now(), change.inWorldSpace);
        if (change.IsOver()) change.changeTime = 0;
    };
    step(position, [this](Vector3 to, bool inWorldSpace) { setPosition(to, inWorldSpace); });
    step(euler, [this](Vector3 to, bool inWorldSpace) { setRotation(Engine::rotationOf(to), inWorldSpace); });
    step(rotation, [this](Quaternion to, bool inWorldSpace) { setRotation(to, inWorldSpace); });
    step(scale, [this](Vector3 to, bool inWorldSpace) { setScale(to, inWorldSpace); });
}

bool Moveable::IsMoving(TransformType transformType) const {
    switch (transformType) {
        case TransformType::Translate:
        // A move to a marker starts position, rotation and scale together with the same duration,
        // so the position can stand for all three.
        case TransformType::CopyMarker:
            return position.changeTime > 0;
        case TransformType::Rotate:
            return euler.changeTime > 0 || rotation.changeTime > 0;
        case TransformType::Scale:
            return scale.changeTime > 0;
    }
    return false;
}

void Moveable::StopMoving() {
    position.changeTime = euler.changeTime = rotation.changeTime = scale.changeTime = 0;
}

void Moveable::EndMovement() {
    constexpr double longAgo = -std::numeric_limits<double>::infinity();
    // A start infinitely long ago makes IsOver true for any duration, so onFrame applies each end
    // value once and clears the change. Idle kinds are skipped, as their changeTime is 0.
    position.startTime = euler.startTime = rotation.startTime = scale.startTime = longAgo;
    onFrame();
}

void Moveable::setPosition(Vector3 to, bool inWorldSpace) {
    if (inWorldSpace)
        transform().setPosition(to);
    else
        transform().setLocalPosition(to);
}
void Moveable::setRotation(Quaternion to, bool inWorldSpace) {
    Vek::setRotation(object(), to, inWorldSpace);
}
void Moveable::setScale(Vector3 to, bool inWorldSpace) {
    if (const Engine::SceneObject* parent = inWorldSpace ? object().parent() : nullptr) {
        const Vector3 above = parent->transform().scale();
        // A world scale of 6 below a parent scaled by 2 becomes a local scale of 3. An axis on
        // which the parent's scale is 0 is left as it is, to avoid dividing by 0.
        for (int axis = 0; axis < 3; ++axis)
            if (above[axis] != 0) to[axis] /= above[axis];
    }
    transform().setLocalScale(to);
}

// ---- Saving

MoveableData& Moveable::SaveData(MoveableData& saveData) const {
    const Engine::SceneObject* parent = object().parent();
    if (position.changeTime > 0) {
        // A local end position is converted through the parent, so the record holds it in world
        // space.
        const bool isLocal = parent && !position.inWorldSpace;
        const Vector3 end = isLocal ? parent->transform().toWorld(position.end) : position.end;
        saveData.LocX = end.x;
        saveData.LocY = end.y;
        saveData.LocZ = end.z;
    }
    // Tells LoadData how to read the rotation: unless a quaternion change is running, the fields
    // hold Euler angles and LoadData leaves the rotation alone.
    saveData.doEulerRotation = rotation.changeTime <= 0;
    if (euler.changeTime > 0) {
        const bool isLocal = parent && !euler.inWorldSpace;
        const Vector3 end =
            isLocal ? Engine::eulerOf(parent->transform().rotation() * Engine::rotationOf(euler.end)) : euler.end;
        saveData.RotX = end.x;
        saveData.RotY = end.y;
        saveData.RotZ = end.z;
    } else if (rotation.changeTime > 0) {
        saveData.RotW = rotation.end.w;
        saveData.RotX = rotation.end.x;
        saveData.RotY = rotation.end.y;
        saveData.RotZ = rotation.end.z;
    }
    if (scale.changeTime > 0) {
        saveData.ScaleX = scale.end.x;
        saveData.ScaleY = scale.end.y;
        saveData.ScaleZ = scale.end.z;
    }
    // Needed for the quaternion only, which is stored unconverted in the space of its move.
    saveData.inWorldSpace = rotation.inWorldSpace;
    return saveData;
}

void Moveable::LoadData(const MoveableData& saveData) {
    if (!saveData.doEulerRotation)
        setRotation(Quaternion(saveData.RotW, saveData.RotX, saveData.RotY, saveData.RotZ), saveData.inWorldSpace);
    // A change that was still running would overwrite the loaded state in the next frame.
    StopMoving();
    Halt();
}

}
