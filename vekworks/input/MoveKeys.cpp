/*
 * Works out each frame which way the player pushes and whether the character should run. The raw
 * push comes from the axes or from a drag, loses the directions the player is locked out of, and
 * then passes through Next, which limits, holds or smooths it. After a camera cut, a snap can hold
 * the old direction until the input is released or turns too far.
 */
#include "vekworks/input/MoveKeys.h"

#include <cmath>
#include <numbers>

#include "vekworks/character/Player.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/input/InputDevices.h"
#include "vekworks/input/PointerDrag.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector2;

namespace {

Vector2 pushOf(const InputDevices& devices, const PointerDrag& drag, const SettingsManager& settings) {
    const bool isCustom = (settings.movementMethod == MovementMethod::FirstPerson &&
                           settings.firstPersonTouchScreen == FirstPersonTouchScreen::CustomInput) ||
                          (settings.movementMethod == MovementMethod::Direct &&
                           settings.directTouchScreen == DirectTouchScreen::CustomInput);
    const bool isTouch = settings.inputMethod == InputMethod::TouchScreen;
    // On a touch screen the axes count only with custom input; otherwise they count unless the
    // movement method is dragging.
    if (isTouch ? isCustom : settings.movementMethod != MovementMethod::Drag)
        return {devices.InputGetAxisRaw("Horizontal"), devices.InputGetAxisRaw("Vertical")};
    // The drag's y axis runs the other way, so (0.6, 0.8) becomes (0.6, -0.8).
    return drag.State() == DragState::None ? Vector2(0) : Vector2(drag.Way().x, -drag.Way().y);
}

bool isRunWanted(const InputDevices& devices, const PointerDrag& drag, const SettingsManager& settings,
                 Player* player) {
    bool runs = false;
    const PlayerMoveLock lock = player ? player->runningLocked : PlayerMoveLock::Free;
    // While running is locked, neither keys nor drag are read, so ToggleRun can't flip the setting
    // meanwhile.
    if (lock != PlayerMoveLock::Free) {
        runs = lock != PlayerMoveLock::AlwaysWalk;
    } else if (settings.inputMethod == InputMethod::TouchScreen ||
               settings.movementMethod == MovementMethod::Drag) {
        // A drag runs once it is longer than the threshold, which is converted to pixels first.
        runs = drag.Start() != Vector2(0) && drag.Length() > PointerDrag::pixels(settings.dragRunThreshold);
    } else {
        runs = devices.InputGetAxis("Run") > 0.1f || devices.InputGetButton("Run");
        if (player && devices.InputGetButtonDown("ToggleRun")) player->toggleRun = !player->toggleRun;
    }
    // The toggle inverts the result: when it is on, holding Run makes a free player walk.
    return runs != (player && player->toggleRun);
}

/// Snaps to the nearest of four or eight directions, but keeps the strength of the input.
Vector2 limited(Vector2 way, LimitDirectMovement limit) {
    // A tie goes to the vertical, so (0.5, 0.5) becomes (0, 0.5).
    if (limit == LimitDirectMovement::FourDirections)
        return std::abs(way.x) > std::abs(way.y) ? Vector2(way.x, 0) : Vector2(0, way.y);
    if (limit != LimitDirectMovement::EightDirections || way == Vector2(0)) return way;
    const float longest = std::max(std::abs(way.x), std::abs(way.y));
    // The angle is rounded to a multiple of 45 degrees. For (0.8, 0.6) it is about 37 degrees, so
    // eighth is 1 and the result is (0.8, 0.8); (0.9, 0.3) gives 0 and (0.9, 0).
    const int eighth = int(std::round(std::atan2(way.y, way.x) / (std::numbers::pi_v<float> / 4)));
    // The cosine of a right angle isn't exactly zero in floating point. Without the 0.1 limit,
    // copysign would turn that remainder into a full push sideways.
    const auto side = [&](float part) { return std::abs(part) < 0.1f ? 0.0f : std::copysign(longest, part); };
    const float angle = float(eighth) * std::numbers::pi_v<float> / 4;
    return {side(std::cos(angle)), side(std::sin(angle))};
}

}

void MoveKeys::Update(const InputDevices& devices, const PointerDrag& drag, float responsiveness) {
    const SettingsManager& settings = KickStarter::settingsManager();
    Vector2 pushed = pushOf(devices, drag, settings);
    Player* player = KickStarter::player();
    if (player) {
        // Locks apply before smoothing, so a direction that becomes locked fades out instead of
        // stopping dead when smoothing is on.
        if (pushed.y > 0 ? player->upMovementLocked : player->downMovementLocked) pushed.y = 0;
        if (pushed.x > 0 ? player->rightMovementLocked : player->leftMovementLocked) pushed.x = 0;
    }
    isRunning = isRunWanted(devices, drag, settings, player);
    way = Next(pushed, responsiveness);
}

Vector2 MoveKeys::Next(Vector2 pushed, float responsiveness) {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (settings.movementMethod == MovementMethod::Direct && settings.inputMethod != InputMethod::TouchScreen &&
        settings.directMovementType == DirectMovementType::RelativeToCamera)
        pushed = limited(pushed, settings.limitDirectMovement);
    if (cameraLockSnap) {
        const bool isPushed = glm::length(pushed) >= 0.1f;
        const bool isSame = std::abs(AdvGame::SignedAngle(pushed, way)) <= settings.cameraLockSnapAngleThreshold;
        // Holding the stored direction also skips the smoothing step.
        if (isPushed && isSame) return way;
        // The snap ends for good when the push falls below 0.1 or leaves the angle. That frame's
        // input is returned unsmoothed, so the new direction applies at once.
        cameraLockSnap = false;
        return pushed;
    }
    return responsiveness > 0 ? lerp.Update(way, pushed, responsiveness) : pushed;
}

void MoveKeys::BeginCameraLockSnap() {
    const SettingsManager& settings = KickStarter::settingsManager();
    const Player* player = KickStarter::player();
    if (!player || SceneSettings::IsEngine2D() || !KickStarter::stateHandler().IsInGameplay()) return;
    // A threshold of 0 turns the feature off. This only ever sets the flag; Next clears it.
    if (settings.movementMethod == MovementMethod::Direct &&
        settings.directMovementType == DirectMovementType::RelativeToCamera &&
        settings.cameraLockSnapAngleThreshold > 0 && !player->IsTurning(90) &&
        !(player->activePath && player->IsLockedToPath()))
        cameraLockSnap = true;
}

}
