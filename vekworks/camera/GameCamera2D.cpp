/*
 * Follows a target by shifting either the camera or its projection. MoveCamera turns the target's
 * position into a desired offset, eases perspectiveOffset towards it and lets SetProjection apply
 * it. An orthographic camera is placed relative to originalPosition; a perspective one stays in
 * place and has its vanishing point moved. That is why originalPosition has to be recorded before
 * the first shift. MoveCameraInstant does the same without smoothing, unless a CameraRig on the
 * same object takes over.
 */
#include "vekworks/camera/GameCamera2D.h"

#include "engine/picture/SpriteRenderer.h"
#include "vekworks/camera/CameraRig.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

// ---- Setup

void GameCamera2D::onCreated() {
    if (Target()) SetOriginalPosition();  // otherwise later: the first scene's player doesn't exist yet
    CursorInfluenceCamera::onCreated();
}

void GameCamera2D::onEnabled() {
    hear(EventManager::OnTeleport, &GameCamera2D::OnTeleport);
    hear(EventManager::OnUpdatePlayableScreenArea, &GameCamera2D::OnUpdatePlayableScreenArea);
    CursorInfluenceCamera::onEnabled();
}

void GameCamera2D::onStart() {
    ResetTarget();
    if (Target()) MoveCameraInstant();
}

void GameCamera2D::SetOriginalPosition() {
    // Keeps the first recording, so that a camera which has already been shifted doesn't become
    // its own starting point. A teleport records again on purpose.
    if (!haveSetOriginalPosition) ForceRecordOriginalPosition();
}

void GameCamera2D::ForceRecordOriginalPosition() {
    const Engine::Camera* own = Camera();
    // At the origin, offsets are the same as world positions.
    if (!haveSetOriginalPosition && backgroundConstraint && own && own->orthographic &&
        (limitHorizontal || limitVertical) && Target()) {
        const Vector3 place = transform().position();
        // Keeps just the coordinate along the viewing direction: the height if seen from above,
        // otherwise the depth.
        transform().setPosition(SceneSettings::IsTopDown() ? Vector3(0, place.y, 0) : Vector3(0, 0, place.z));
    }
    originalPosition = transform().position();
    haveSetOriginalPosition = true;
}

void GameCamera2D::OnTeleport(Engine::SceneObject* teleported) {
    if (teleported == &object()) ForceRecordOriginalPosition();
}

// ---- Movement

void GameCamera2D::_Update() {
    // The limits depend on the size of the view, so they are measured again before the camera
    // moves.
    if (const Engine::Camera* own = Camera(); own && limits.HasNewSize(*own)) UpdateBackgroundConstraint();
    MoveCamera();
}

void GameCamera2D::MoveCamera() {
    if (!Target() || (lockHorizontal && lockVertical)) {
        if (const Engine::Camera* own = Camera(); own && !own->orthographic) {
            perspectiveOffset = afterOffset;
            SetProjection();
        }
        return;
    }
    SetDesired();
    const auto follow = [&](float& offset, float desired, LerpUtils::FloatLerp& lerp) {
        // Without a positive dampSpeed, the camera follows immediately.
        offset = dampSpeed > 0 ? lerp.Update(offset, desired, dampSpeed) : desired;
    };
    if (!lockHorizontal) follow(perspectiveOffset.x, desiredOffset.x, xLerp);
    if (!lockVertical) follow(perspectiveOffset.y, desiredOffset.y, yLerp);
    SetProjection();
}

void GameCamera2D::SetDesired() {
    // The target may move by `freedom` around the current offset before the camera reacts. With an
    // offset of 0 and a freedom of 1, a wanted 3 gives 2, so the target stays 1 ahead; a wanted
    // 0.5 leaves the desired offset as it was.
    const Vector2 wanted = GetOffsetForPosition(Target()->position());
    for (int axis : {0, 1}) {
        if (wanted[axis] < perspectiveOffset[axis] - freedom[axis])
            desiredOffset[axis] = wanted[axis] + freedom[axis];
        else if (wanted[axis] > perspectiveOffset[axis] + freedom[axis])
            desiredOffset[axis] = wanted[axis] - freedom[axis];
        desiredOffset[axis] += afterOffset[axis];  // on purpose also within `freedom`, where it adds up
        if (Engine::isNear(directionInfluence[axis], 0)) continue;
        Vector3 along = transform().right();
        // The second axis is up on the screen if seen from above, otherwise the depth. A target
        // facing along the axis adds the whole influence, one facing the other way subtracts it,
        // and one facing across it changes nothing.
        if (axis == 1) along = SceneSettings::IsTopDown() ? transform().up() : transform().forward();
        desiredOffset[axis] += directionInfluence[axis] * glm::dot(TargetForward(), along);
    }
    // Comes last, so that neither the freedom nor the influences can push the offset past a limit.
    if (limitHorizontal) desiredOffset.x = ConstrainAxis(desiredOffset.x, constrainHorizontal);
    if (limitVertical) desiredOffset.y = ConstrainAxis(desiredOffset.y, constrainVertical);
}

Vector2 GameCamera2D::GetOffsetForPosition(Vector3 position) const {
    const Engine::Camera* own = Camera();
    if (!own) return {0, 0};
    const Vector3 way = position - transform().position();
    // Converts what is seen to an offset on the near plane. The formula is on purpose not 1 / nearPlane: it only
    // matches that at the usual 0.3.
    const float perspective = 93 - 299 * own->nearPlane;
    if (SceneSettings::IsTopDown()) {
        // Uses the world position, not the way from the camera, so the camera's own movement
        // doesn't change the result.
        if (own->orthographic) return {position.x, position.z};
        // The camera looks down, so way.y is negative for a target below it; the minus sign turns
        // it into a positive distance.
        return Vector2(way.x, way.z) / -(perspective * way.y);
    }
    if (own->orthographic) {
        // The 3x3 part of the matrix leaves out the camera's position and keeps its rotation.
        const Vector3 turned = glm::mat3(transform().localToWorld()) * Vector3(position.x, position.y, -position.z);
        return {turned.x, turned.y};
    }
    return Vector2(glm::dot(transform().right(), way), glm::dot(transform().up(), way)) /
           (perspective * glm::dot(transform().forward(), way));
}

Vector2 GameCamera2D::GetSnapOffset() const {
    if (!doSnapping || unitSnap <= 0) return perspectiveOffset;
    // Rounds to whole steps: with a unitSnap of 0.25, 0.6 becomes 0.5. perspectiveOffset itself
    // stays unrounded, so slow movement still adds up from frame to frame.
    return Vector2(std::nearbyint(perspectiveOffset.x / unitSnap), std::nearbyint(perspectiveOffset.y / unitSnap)) *
           unitSnap;
}

void GameCamera2D::SetProjection() {
    Engine::Camera* own = Camera();
    if (!Target() || !own) return;
    // Must come before the position is set, or the shifted place would be recorded. Because the
    // offset is added to this fixed position, repeated calls don't accumulate.
    SetOriginalPosition();
    const Vector2 offset = GetSnapOffset();
    if (own->orthographic)
        transform().setPosition(originalPosition + transform().right() * offset.x + transform().up() * offset.y);
    else
        own->setProjection(AdvGame::SetVanishingPoint(*own, offset));
}

void GameCamera2D::MoveCameraInstant() {
    if (auto* rig = get<CameraRig>()) return rig->Snap();
    SetOriginalPosition();
    if (!lockHorizontal || !lockVertical) {
        const Engine::Camera* own = Camera();
        if (Target()) {
            SetDesired();
            // With its target as the current value, a smoother ends its motion.
            if (!lockHorizontal) perspectiveOffset.x = xLerp.Update(desiredOffset.x, desiredOffset.x, dampSpeed);
            if (!lockVertical) perspectiveOffset.y = yLerp.Update(desiredOffset.y, desiredOffset.y, dampSpeed);
        } else if (own && own->orthographic && (limitHorizontal || limitVertical)) {
            // SetProjection does nothing without a target, so the limits are applied to the
            // starting position here.
            Vector3 position = originalPosition;
            if (limitHorizontal && !lockHorizontal) position.x = ConstrainAxis(position.x, constrainHorizontal);
            if (limitVertical && !lockVertical) position.y = ConstrainAxis(position.y, constrainVertical);
            transform().setPosition(position);
        }
    }
    SetProjection();
}

void GameCamera2D::SnapToOffset() {
    // Discards the offset reached by following, so the view jumps.
    perspectiveOffset = afterOffset;
    SetProjection();
}

// ---- Limits

void GameCamera2D::UpdateBackgroundConstraint() {
    const bool moves = !lockHorizontal || !lockVertical;
    // If nothing could be measured, the previous limits stay in force.
    if (!Camera() || !limits.Measure(*this, backgroundConstraint, moves && limitHorizontal, moves && limitVertical,
                                     autoScaleToFitBackgroundConstraint))
        return;
    if (limitHorizontal) constrainHorizontal = limits.Horizontal();
    if (limitVertical) constrainVertical = limits.Vertical();
    // Jumps into the new limits instead of gliding there.
    MoveCameraInstant();
}

// ---- Rotation

void GameCamera2D::SetCorrectRotation() {
    const bool isTopDown = SceneSettings::IsTopDown();
    if (Engine::Camera* own = Camera(); own && SceneSettings::IsEngine2D()) own->orthographic = true;
    // 90 degrees around the x axis makes the camera look straight down.
    transform().setEuler({isTopDown ? 90 : 0, 0, 0});
}

bool GameCamera2D::IsCorrectRotation() const {
    const bool isTopDown = SceneSettings::IsTopDown();
    // Other kinds of camera may be turned freely.
    if (!isTopDown && SceneSettings::CameraPerspective() != CameraPerspective::TwoD) return true;
    const Engine::Quaternion correct = Engine::rotationOf({isTopDown ? 90 : 0, 0, 0});
    // A quaternion and its negative are the same rotation, hence the absolute value. The threshold
    // allows a difference of about 0.16 degrees.
    return std::abs(glm::dot(transform().rotation(), correct)) > 0.999999f;
}

}
