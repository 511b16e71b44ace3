/*
 * Answers each query from a listener on its signal, if it has one, and otherwise from the engine's
 * input. Simulated input can fill in for button presses and axes when the real device gives
 * nothing. The queries are const, yet reading a button can use up a simulated press, so it matters
 * who asks first.
 */
#include "vekworks/input/InputDevices.h"

#include "engine/frame/Time.h"
#include "engine/input/InputMaps.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/screen/VekScreen.h"

namespace Vek {

using Engine::InputMaps;
using Engine::Touch;
using Engine::Vector2;

// A delegate, if there is one, replaces the device.

// ---- Buttons and axes
bool InputDevices::InputGetButtonDown(std::string_view axis, bool showError) const {
    if (axis.empty()) return false;
    // The test is whether an answer exists, not whether it is true. A listener that answers false
    // therefore suppresses a real press.
    if (const auto given = InputGetButtonDownDelegate.raise(axis)) return *given;
    return ReadButtonDown(axis, showError);
}

bool InputDevices::ReadButtonDown(std::string_view axis, bool showError) const {
    const InputMaps& buttons = InputMaps::buttons();
    // An undefined name is only reported. The read goes on, so a simulated button works without an
    // entry in the map.
    if (showError && !buttons.has(axis))
        VekDebug::LogWarning("Cannot find Input button '" + std::string(axis) +
                             "' - please define it in content/input/buttons.json.");
    // The simulated press is asked for only if the real button isn't pressed, so a real press
    // leaves it for a later call.
    return buttons.isPressed(axis) || simulated.TakeButton(axis);
}

bool InputDevices::InputGetButtonUp(std::string_view axis) const {
    if (axis.empty()) return false;
    if (const auto given = InputGetButtonUpDelegate.raise(axis)) return *given;
    // Simulated input isn't consulted here, so a simulated press is not followed by a release.
    return InputMaps::buttons().isReleased(axis);
}

bool InputDevices::InputGetButton(std::string_view axis) const {
    if (axis.empty()) return false;
    if (const auto given = InputGetButtonDelegate.raise(axis)) return *given;
    return InputMaps::buttons().isHeld(axis) || simulated.TakeButton(axis);
}

float InputDevices::InputGetAxis(std::string_view axis) const {
    if (axis.empty()) return 0;
    if (const auto given = InputGetAxisDelegate.raise(axis)) return *given;
    const float value = InputMaps::buttons().axis(axis);
    // A real value wins over a simulated one: 0.3 from the device stays 0.3, while 0 gives way to
    // a simulated 0.5.
    return Engine::isNear(value, 0) ? simulated.Axis(axis) : value;
}

float InputDevices::InputGetAxisRaw(std::string_view axis) const {
    if (axis.empty()) return 0;
    if (const auto given = InputGetAxisDelegate.raise(axis)) return *given;
    const float value = InputMaps::buttons().rawAxis(axis);
    return Engine::isNear(value, 0) ? simulated.Axis(axis) : value;
}

bool InputDevices::InputAnyKey() const {
    return simulated.IsOn() || Engine::Input::isAnyHeld();
}

// ---- Mouse

namespace {

bool hasMouseButtons() {
    const SettingsManager& settings = KickStarter::settingsManager();
    // The mouse can also count under another input method, if defaultMouseClicks is set. Listeners
    // are asked before this check, so they work either way.
    return settings.inputMethod == InputMethod::MouseAndKeyboard || settings.defaultMouseClicks;
}

}

bool InputDevices::InputGetMouseButtonDown(int button) const {
    if (const auto given = InputGetMouseButtonDownDelegate.raise(button)) return *given;
    return hasMouseButtons() && Engine::Input::isMousePressed(button);
}

bool InputDevices::InputGetMouseButton(int button) const {
    if (const auto given = InputGetMouseButtonDelegate.raise(button)) return *given;
    return hasMouseButtons() && Engine::Input::isMouseHeld(button);
}

Vector2 InputDevices::InputMousePosition(bool isLocked) const {
    if (const auto given = InputMousePositionDelegate.raise(isLocked)) return *given;
    return isLocked ? LockedCursorPosition() : Engine::Input::mousePosition();
}

Vector2 InputDevices::LockedCursorPosition() const {
    // Without an override this is the middle of the screen, so 1920 by 1080 gives (960, 540).
    return lockedCursorPositionOverride.value_or(VekScreen::size() / 2.0f);
}

Vector2 InputDevices::InputGetFreeAim(bool isLocked, float scaleFactor) const {
    if (const auto given = InputGetFreeAimDelegate.raise(isLocked)) return *given;
    if (!isLocked) return {0, 0};
    // Reading through InputGetAxis lets axis listeners and simulated axes turn the view too. Axes
    // of 0.5 and -0.2 with a factor of 2 give (1, -0.4). A free-aim listener's answer is returned
    // above without the factor.
    return Vector2(InputGetAxis("CursorHorizontal"), InputGetAxis("CursorVertical")) * scaleFactor;
}

// ---- Touches

int InputDevices::InputTouchCount() const {
    if (const auto given = InputTouchCountDelegate.raise()) return *given;
    return int(Engine::Input::touches().size());
}

namespace {

const Touch* touchAt(int index) {
    const std::vector<Touch>& touches = Engine::Input::touches();
    // Null for a negative index or one past the end. The pointer leads into the touch list, so use
    // it at once and don't keep it.
    return index >= 0 && index < int(touches.size()) ? &touches[size_t(index)] : nullptr;
}

}

Touch::Phase InputDevices::InputTouchPhase(int index) const {
    if (const auto given = InputGetTouchPhaseDelegate.raise(index)) return *given;
    const Touch* touch = touchAt(index);
    return touch ? touch->phase : Touch::Phase::Cancelled;
}

Vector2 InputDevices::InputTouchPosition(int index) const {
    if (const auto given = InputTouchPositionDelegate.raise(index)) return *given;
    // The count may come from a listener. If that reports fewer touches than the device has, the
    // surplus ones read as zero.
    const Touch* touch = InputTouchCount() > index ? touchAt(index) : nullptr;
    return touch ? touch->position : Vector2(0);
}

Vector2 InputDevices::InputTouchDeltaPosition(int index) const {
    if (const auto given = InputTouchDeltaPositionDelegate.raise(index)) return *given;
    const Touch* touch = InputTouchCount() > index ? touchAt(index) : nullptr;
    if (!touch) return {0, 0};
    if (Present::state() == GameState::Paused) return touch->movement * 1.7f;  // on purpose, as no time passes then
    // With a delta of 0.01 and a duration of 0.02, a movement of 10 becomes 5.
    return touch->movement * (Engine::Time::delta() / touch->duration);
}

}
