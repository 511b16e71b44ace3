/*
 * Turns the player's dragging into an offset on each axis and applies it to the camera. Each
 * frame, _Update reads the input once, Move updates one axis at a time from a bundle of its
 * settings, and SetProjection applies the result. The limits hold for the dragged position in
 * place; perspectiveOffset is that position plus the authored offset. The limits are stored
 * relative to originalPosition, so that has to be recorded before they are calculated.
 */
#include "vekworks/camera/GameCamera2DDrag.h"

#include "engine/frame/Time.h"
#include "engine/picture/SpriteRenderer.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

void GameCamera2DDrag::onCreated() {
    isDragControlled = true;
    targetIsPlayer = false;
    SetOriginalPosition();
    isEngine2D = SceneSettings::IsEngine2D();
    _Camera::onCreated();
}

void GameCamera2DDrag::onEnabled() {
    _Camera::onEnabled();
    hear(EventManager::OnUpdatePlayableScreenArea, &GameCamera2DDrag::OnUpdatePlayableScreenArea);
}

Vector2 GameCamera2DDrag::GetInputVector() const {
    const PlayerInput* input = KickStarter::playerInput();
    if (!input || (KickStarter::mainCamera() && !IsActive())) return {0, 0};
    if (KickStarter::stateHandler().gameState() != GameState::Normal || input->GetDragState() != DragState::_Camera)
        return {0, 0};
    return input->GetDragVector() * Engine::Time::delta() * 50.0f;  // scaled to frames of 1/50 second
}

void GameCamera2DDrag::_Update() {
    if (const Engine::Camera* own = Camera(); own && limits.HasNewSize(*own)) UpdateBackgroundConstraint();
    inputMovement = GetInputVector();
    Move(0, {xLock, xSpeed, xAcceleration, xDeceleration, invertX, minX, maxX, xOffset});
    Move(1, {yLock, ySpeed, yAcceleration, yDeceleration, invertY, minY, maxY, yOffset});
    SetProjection();
}

void GameCamera2DDrag::Move(int which, const Axis& axis) {
    if (axis.lock == RotationLock::Locked) return;
    if (Engine::Time::delta() > 0) Glide(which, axis);  // otherwise it would go on during a pause
    // Runs during a pause too, so that changed limits still apply. A locked axis has returned
    // before this and keeps its last offset.
    if (axis.lock == RotationLock::Limited) place[which] = ConstrainAxis(place[which], {axis.lowest, axis.highest});
    perspectiveOffset[which] = place[which] + axis.offset;
}

void GameCamera2DDrag::Glide(int which, const Axis& axis) {
    const float input = inputMovement[which], delta = Engine::Time::delta();
    float& now = speed[which];  // 1000 and 100 below only define the scale of the authored speeds
    // Without input, a deceleration of 5 takes a tenth off the speed in a frame of 0.02 seconds.
    if (Engine::isNear(input, 0))
        now = Engine::lerp(now, 0, Engine::clamp01(axis.deceleration * delta));
    else
        now = Engine::lerp(now, input / 1000 * axis.speed,
                           Engine::clamp01(axis.acceleration * delta * std::abs(input)));

    float& position = place[which];
    // Unless inverted, the view moves against the drag, so that the scene appears to go along with
    // it.
    const float direction = axis.isInverted ? 1 : -1;
    if (axis.lock == RotationLock::Limited) {  // slows down near the limit
        constexpr float slowZone = 5;
        // With 2 units left of 5, the speed drops to 0.4 of itself. The result is stored, so it
        // shrinks again in the next frame; beyond the limit, it becomes 0.
        const float left = now * direction > 0 ? axis.highest - position : position - axis.lowest;
        if (now != 0 && left < slowZone) now *= std::max(left, 0.0f) / slowZone;
    }
    position += now * direction / 100;
}

void GameCamera2DDrag::SetProjection() {
    Engine::Camera* own = Camera();
    if (!own) return;
    if (own->orthographic || !Is2D())
        transform().setPosition(originalPosition + Vector3(perspectiveOffset, 0));
    else
        own->setProjection(AdvGame::SetVanishingPoint(*own, perspectiveOffset));
}

void GameCamera2DDrag::UpdateBackgroundConstraint() {
    const bool isHorizontal = xLock == RotationLock::Limited, isVertical = yLock == RotationLock::Limited;
    if (!Camera() ||
        !limits.Measure(*this, backgroundConstraint, isHorizontal, isVertical, autoScaleToFitBackgroundConstraint))
        return;
    // Move and SetProjection add the offset and the original position again, so both are taken off
    // here. A range from -10 to 10, with 2 and 1 to take off, gives -13 to 7.
    const auto take = [](Vector2 range, float from, float& lowest, float& highest) {
        lowest = range.x - from;
        highest = range.y - from;
    };
    if (isHorizontal) take(limits.Horizontal(), originalPosition.x + xOffset, minX, maxX);
    if (isVertical) take(limits.Vertical(), originalPosition.y + yOffset, minY, maxY);
}

}
