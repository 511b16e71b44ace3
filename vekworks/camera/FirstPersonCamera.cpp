/*
 * Tilts the player's camera up and down, bobs it with the player's movement and zooms it with the
 * mouse wheel. SetPitch and IncreasePitch choose the tilt; _UpdateFPCamera moves towards it,
 * limits and applies it, and then bobs and zooms. The player above it in the scene supplies turn
 * speed, movement and ground contact.
 */
#include "vekworks/camera/FirstPersonCamera.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/frame/Time.h"
#include "engine/motion/Animator.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/input/PlayerInput.h"

namespace Vek {

using Engine::Vector3;

void FirstPersonCamera::onCreated() {
    _Camera::onCreated();
    OnInitialiseScene();
}

void FirstPersonCamera::onEnabled() {
    _Camera::onEnabled();
    hear(EventManager::OnInitialiseScene, &FirstPersonCamera::OnInitialiseScene);
}

void FirstPersonCamera::OnInitialiseScene() {
    // Runs on creation and again on the event until a player is found. After that, `height` stays
    // fixed, so a bobbing position is never taken as the resting one.
    if (player) return;
    height = transform().localPosition().y;
    player = object().getAbove<Player>();
    headBobAnimator = get<Engine::Animator>();
}

void FirstPersonCamera::_UpdateFPCamera() {
    const float speed = player ? player->turnSpeed : 7;
    // A negative turn speed means no smoothing.
    if (actualTilt != targetTilt)
        actualTilt = speed < 0 ? targetTilt : tiltLerp.Update(actualTilt, targetTilt, speed);
    ApplyTilt();
    if (headBob && player) {
        if (headBobMethod == FirstPersonHeadBobMethod::BuiltIn)
            BobBuiltIn();
        else if (headBobMethod == FirstPersonHeadBobMethod::CustomAnimation && headBobAnimator)
            TellAnimator();
    }
    if (allowMouseWheelZooming) Zoom();
}

// ---- Tilt

void FirstPersonCamera::ApplyTilt() {
    // If the limits are the wrong way round, minY wins; std::clamp requires an ordered range.
    actualTilt = std::clamp(actualTilt, minY, std::max(minY, maxY));
    transform().setLocalEuler({actualTilt, 0, 0});
}

void FirstPersonCamera::SetPitch(float angle, bool isInstant) {
    targetTilt = angle;
    if (isInstant) actualTilt = angle;
}

void FirstPersonCamera::IncreasePitch(float increase) {
    // Starts from the actual tilt, so it ends a smooth turn in progress. At a sensitivity of 15,
    // an increase of 0.1 adds 1.5 degrees.
    SetPitch(actualTilt + sensitivity.y * increase, true);
}

// ---- Head bob

float FirstPersonCamera::GetHeadBobSpeed() const {
    return player && player->IsGrounded() ? std::abs(player->GetMoveSpeed()) : 0;
}

void FirstPersonCamera::BobBuiltIn() {
    const float round = 2 * std::numbers::pi_v<float>;
    // The swing grows with speed up to 1: at 0.5 and an amount of 0.2, it is 0.1. Off the ground
    // it is 0, although the timer goes on.
    const float deltaHeight = std::sin(bobTimer) * std::min(1.0f, GetHeadBobSpeed()) * bobbingAmount;
    bobTimer += builtInSpeedFactor * std::abs(player->GetMoveSpeed()) * Engine::Time::delta() * 5;
    if (bobTimer > round) bobTimer -= round;
    const Vector3 place = transform().localPosition();
    transform().setLocalPosition({place.x, height + deltaHeight, place.z});
}

void FirstPersonCamera::TellAnimator() {
    // In the air the animator is told that the player stands still. Walking backwards gives a
    // negative forward speed.
    const Vector3 motion = player->IsGrounded() ? player->GetMoveDirection() * player->GetMoveSpeed() : Vector3(0);
    if (!headBobSpeedParameter.empty())
        headBobAnimator->setFloat(headBobSpeedParameter, glm::dot(player->TransformForward(), motion));
    if (!headBobSpeedSideParameter.empty())
        headBobAnimator->setFloat(headBobSpeedSideParameter, glm::dot(player->TransformRight(), motion));
}

void FirstPersonCamera::Zoom() {
    const PlayerInput* input = KickStarter::playerInput();
    if (KickStarter::stateHandler().gameState() != GameState::Normal || !input || !Camera()) return;
    const float wheel = input->InputGetAxis("Mouse ScrollWheel");
    float& fieldOfView = Camera()->fieldOfView;
    constexpr float step = 3;  // degrees
    // One step per frame, however far the wheel turned, and the last step is cut short: 14 goes to
    // 13, not 11.
    if (wheel > 0 && fieldOfView > minimumZoom) fieldOfView = std::max(fieldOfView - step, minimumZoom);
    if (wheel < 0 && fieldOfView < maximumZoom) fieldOfView = std::min(fieldOfView + step, maximumZoom);
}

}
