/*
 * Runs timed input challenges, one at a time. The Start methods store the targets of their type
 * and then call Setup, which rejects unusable values, resets the shared counters and starts the
 * clock. UpdateQTE has to run each frame: it checks the deadline first, then hands over to the
 * handler for the current type, which ends the challenge through Win or Lose. qteState keeps the
 * result afterwards. lastPressTime is shared by two types: it holds the start of a hold, or the
 * latest counted press or cooldown step when mashing.
 */
#include "vekworks/input/PlayerQTE.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/input/Pads.h"
#include "engine/motion/Animator.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/Menu.h"

namespace Vek {

using Engine::Vector2;

namespace {

/// On a touch screen, an empty name means touching anywhere.
std::string buttonOrTouch(const std::string& inputName) {
    const bool isTouch = KickStarter::settingsManager().inputMethod == InputMethod::TouchScreen;
    // With other input methods an empty name stays empty, and Setup then refuses it.
    return inputName.empty() && isTouch ? PlayerQTE::touchScreenTap : inputName;
}

bool isAnyButtonPressed() {
    const auto isPressed = [](const Engine::Switch& button) { return button.isPressed(); };
    return Engine::Input::isAnyKeyPressed() ||
           std::ranges::any_of(Engine::Pads::all(),
                               [&](const Engine::Pad& pad) { return std::ranges::any_of(pad.buttons, isPressed); });
}

}

// ---- Starting

void PlayerQTE::StartSinglePressQTE(const std::string& name, float duration, Engine::Animator* newAnimator,
                                    bool newWrongKeyFails) {
    Setup(QTEType::SingleKeypress, buttonOrTouch(name), duration, newAnimator, newWrongKeyFails);
}

void PlayerQTE::StartHoldKeyQTE(const std::string& name, float duration, float newHoldDuration,
                                Engine::Animator* newAnimator, bool newWrongKeyFails) {
    // A hold longer than the whole event could never be completed: 3 seconds don't fit into 2.
    if (newHoldDuration > duration) return KillQTE();
    holdDuration = newHoldDuration;
    Setup(QTEType::HoldKey, buttonOrTouch(name), duration, newAnimator, newWrongKeyFails);
}

void PlayerQTE::StartButtonMashQTE(const std::string& name, float duration, int newTargetPresses,
                                   bool newDoCooldown, float newCooldownTime, Engine::Animator* newAnimator,
                                   bool newWrongKeyFails) {
    // Targets are stored before Setup, which announces the event, so listeners already find the
    // new values.
    targetPresses = newTargetPresses;
    doCooldown = newDoCooldown;
    cooldownTime = newCooldownTime;
    Setup(QTEType::ButtonMash, buttonOrTouch(name), duration, newAnimator, newWrongKeyFails);
}

void PlayerQTE::StartSingleAxisQTE(const std::string& name, float duration, float newAxisThreshold,
                                   Engine::Animator* newAnimator, bool newWrongKeyFails) {
    // The sign chooses the direction to push in; see UpdateAxis.
    axisThreshold = newAxisThreshold;
    Setup(QTEType::SingleAxis, name, duration, newAnimator, newWrongKeyFails);
}

void PlayerQTE::StartThumbstickRotationQTE(const std::string& horizontalInputName,
                                           const std::string& newVerticalInputName, float duration,
                                           float newTargetRotations, bool newRotationIsClockwise,
                                           Engine::Animator* newAnimator, bool wrongDirectionFails) {
    // Only these values are checked here; Setup checks the horizontal name and the duration.
    if (newVerticalInputName.empty() || newTargetRotations <= 0) return KillQTE();
    verticalInputName = newVerticalInputName;
    targetRotations = newTargetRotations;
    rotationIsClockwise = newRotationIsClockwise;
    currentRotations = maxRotation = 0;
    lastFrameRotationInput = {0, 0};
    // Compared with a squared length, so the stick must be pushed to about 0.45 of its range.
    axisThreshold = 0.2f;  // of the stick's squared length
    Setup(QTEType::ThumbstickRotation, horizontalInputName, duration, newAnimator, wrongDirectionFails);
}

/// An invalid event clears the result of the previous one.
void PlayerQTE::Setup(QTEType type, const std::string& name, float duration, Engine::Animator* newAnimator,
                      bool newWrongKeyFails) {
    if (name.empty() || duration <= 0) return KillQTE();
    qteType = type;
    inputName = name;
    animator = newAnimator;
    wrongKeyFails = newWrongKeyFails;
    progress = 0;
    numPresses = 0;
    canMash = true;
    qteState = QTEState::Running;
    startTime = Engine::Time::now();
    endTime = startTime + duration;
    lastPressTime = 0;
    // Comes last, so that listeners see an event that is fully set up and running.
    EventManager::Call_OnQTEBegin(type, name, duration);
}

// ---- Ending

void PlayerQTE::Win() {
    if (animator) animator->play("Win");
    qteState = QTEState::Win;
    endTime = 0;
    // Raised after the state is final. If a listener starts the next event from here, nothing
    // below overwrites it; Lose keeps the same order.
    EventManager::Call_OnQTEEnd(qteType, true);
}

void PlayerQTE::Lose() {
    qteState = QTEState::Lose;
    endTime = 0;
    if (animator) animator->play("Lose");
    EventManager::Call_OnQTEEnd(qteType, false);
}

// Counts as a win, but plays no animation and raises no event.
void PlayerQTE::SkipQTE() {
    endTime = 0;
    qteState = QTEState::Win;
}

void PlayerQTE::KillQTE() {
    endTime = 0;
    qteState = QTEState::None;
}

void PlayerQTE::onDisabled() {
    if (QTEIsActive() && menu) menu->TurnOff(false);
}

// ---- Progress

float PlayerQTE::GetProgress() {
    // A target of zero or less counts as complete, which also avoids dividing by zero.
    const auto part = [](float done, float whole) { return whole > 0 ? Engine::clamp01(done / whole) : 1; };
    if (qteState == QTEState::Win) {
        progress = 1;
    } else if (qteState == QTEState::Lose) {
        progress = 0;
    } else if (QTEIsActive()) {
        // A hold begun at 10.0 with a duration of 2 gives 0.25 at 10.5. Single presses and axes
        // have no partial progress and keep the 0 from Setup until they are won.
        if (qteType == QTEType::HoldKey)
            progress = lastPressTime > 0 ? part(float(Engine::Time::now() - lastPressTime), holdDuration) : 0;
        else if (qteType == QTEType::ButtonMash)
            progress = part(float(numPresses), float(targetPresses));
        else if (qteType == QTEType::ThumbstickRotation)
            progress = part(currentRotations, targetRotations);
    }
    return progress;
}

float PlayerQTE::GetRemainingTimeFactor() const {
    if (!QTEIsActive()) return 1;
    // From 10 to 14 seconds, a time of 11 gives 0.75. Setup accepts only positive durations, so
    // the divisor isn't zero while the event runs.
    return Engine::clamp01(1 - float((Engine::Time::now() - startTime) / (endTime - startTime)));
}

// ---- The frame

void PlayerQTE::UpdateQTE() {
    PlayerInput* input = KickStarter::playerInput();
    if (!QTEIsActive() || !input) return;
    // Checked before the input, so a press in the first frame after the deadline comes too late.
    if (Engine::Time::now() > endTime) return Lose();
    switch (qteType) {
        case QTEType::SingleKeypress:
            return UpdateSinglePress(*input);
        case QTEType::HoldKey:
            return UpdateHold(*input);
        case QTEType::ButtonMash:
            return UpdateMash(*input);
        case QTEType::SingleAxis:
            return UpdateAxis(*input);
        case QTEType::ThumbstickRotation:
            return UpdateRotation(*input);
    }
}

void PlayerQTE::UpdateSinglePress(PlayerInput& input) {
    if (IsForTouch() ? input.InputTouchCount() > 0 : input.InputGetButtonDown(inputName)) return Win();
    // Requiring the normal mouse state keeps a mouse click from counting as a wrong key.
    if (wrongKeyFails && isAnyButtonPressed() && input.GetMouseState(false) == MouseState::Normal) Lose();
}

void PlayerQTE::UpdateHold(PlayerInput& input) {
    const double now = Engine::Time::now();
    const bool isHeld = IsForTouch() ? input.InputTouchCount() > 0 : input.InputGetButton(inputName);
    if (!isHeld) {
        if (wrongKeyFails && input.InputAnyKey()) return Lose();
        // Letting go loses the whole hold; 0 marks that none is under way, and the next held frame
        // starts again.
        lastPressTime = 0;
    } else if (lastPressTime == 0) {
        lastPressTime = now;
    } else if (now > lastPressTime + holdDuration) {
        return Win();
    }
    if (animator) animator->play("Held", -1, GetProgress());
}

void PlayerQTE::UpdateMash(PlayerInput& input) {
    const double now = Engine::Time::now();
    // With a mouse, the right button replaces the second finger.
    const bool isPressed = IsForTouch() ? input.InputTouchCount() > 1 || input.InputGetMouseButton(1)
                                        : input.InputGetButtonDown(inputName);
    if (isPressed) {
        // Counts a press once, however long it lasts: the flag is cleared here and set again only
        // by a frame without the press. This matters for touch, where the fingers are reported for
        // as long as they stay down.
        if (!std::exchange(canMash, false)) return;
        ++numPresses;
        lastPressTime = now;
        if (animator) animator->play("Hit", -1, 0);
    } else {
        canMash = true;
        // With a cooldownTime of 0.5 and a last press at 10.0, one press is taken away just after
        // 10.5. Moving lastPressTime to now delays the next loss by another half second.
        if (doCooldown && lastPressTime > 0 && now > lastPressTime + cooldownTime) {
            numPresses = std::max(numPresses - 1, 0);
            lastPressTime = now;
        }
        if (wrongKeyFails && isAnyButtonPressed()) return Lose();
    }
    if (numPresses >= targetPresses) Win();
}

void PlayerQTE::UpdateAxis(PlayerInput& input) {
    // Mirrors a negative threshold so that one comparison serves both directions. For -0.5, an
    // input of -0.8 becomes 0.8 and wins, while 0.8 becomes -0.8 and loses if wrong input fails.
    const float side = axisThreshold < 0 ? -1 : 1;
    const float push = input.InputGetAxis(inputName) * side;
    if (push > axisThreshold * side)
        Win();
    else if (wrongKeyFails && push < -axisThreshold * side)
        Lose();
}

void PlayerQTE::UpdateRotation(PlayerInput& input) {
    const Vector2 stick{input.InputGetAxis(inputName), input.InputGetAxis(verticalInputName)};
    // A stick near the centre discards every turn so far, so the rotation must be done in one go.
    // At (0.4, 0.1) the squared length is 0.17, which resets it; (0.4, 0.3) gives 0.25 and counts.
    if (glm::dot(stick, stick) <= axisThreshold) {
        currentRotations = maxRotation = 0;
        lastFrameRotationInput = {0, 0};
        return;
    }
    // Zero means no earlier direction, so the first frame away from the centre is only recorded.
    if (lastFrameRotationInput != Vector2(0)) {
        const float turn = AdvGame::SignedAngle(lastFrameRotationInput, stick) / 360;
        // Turns in the wanted direction add up as positive parts of a circle: 45 degrees add
        // 0.125.
        currentRotations += rotationIsClockwise ? -turn : turn;
        maxRotation = std::max(maxRotation, currentRotations);
    }
    lastFrameRotationInput = stick;
    // The furthest point reached decides, and turning back is measured from it. After a full turn,
    // falling to 0.84 loses, since that is below 0.85; so does starting more than 0.15 of a turn
    // the wrong way.
    if (maxRotation > targetRotations)
        Win();
    else if (constexpr float tolerance = 0.15f; wrongKeyFails && currentRotations < maxRotation - tolerance)
        Lose();
}

}
