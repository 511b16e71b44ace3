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

// ---- Buttons and axes

bool InputDevices::InputGetButtonDown(std::string_view axis, bool showError) const {
    if (axis.empty()) return false;
    if (!InputGetButtonDownDelegate.isEmpty()) return InputGetButtonDownDelegate.raise(axis).value_or(false);
    return ReadButtonDown(axis, showError);
}

bool InputDevices::ReadButtonDown(std::string_view axis, bool showError) const {
    const InputMaps& buttons = InputMaps::buttons();
    if (showError && !buttons.has(axis))
        VekDebug::LogWarning("Cannot find Input button '" + std::string(axis) +
                             "' - please define it in content/input/buttons.json.");
    return buttons.isPressed(axis) || simulated.TakeButton(axis);
}

bool InputDevices::InputGetButtonUp(std::string_view axis) const {
    if (axis.empty()) return false;
    if (!InputGetButtonUpDelegate.isEmpty()) return InputGetButtonUpDelegate.raise(axis).value_or(false);
    return InputMaps::buttons().isReleased(axis);
}

bool InputDevices::InputGetButton(std::string_view axis) const {
    if (axis.empty()) return false;
    if (!InputGetButtonDelegate.isEmpty()) return InputGetButtonDelegate.raise(axis).value_or(false);
    return InputMaps::buttons().isHeld(axis) || simulated.TakeButton(axis);
}

float InputDevices::InputGetAxis(std::string_view axis) const {
    if (axis.empty()) return 0;
    if (!InputGetAxisDelegate.isEmpty()) return InputGetAxisDelegate.raise(axis).value_or(0);
    const float value = InputMaps::buttons().axis(axis);
    return Engine::isNear(value, 0) ? simulated.Axis(axis) : value;
}

float InputDevices::InputGetAxisRaw(std::string_view axis) const {
    if (axis.empty()) return 0;
    if (!InputGetAxisDelegate.isEmpty()) return InputGetAxisDelegate.raise(axis).value_or(0);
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
    return settings.inputMethod == InputMethod::MouseAndKeyboard || settings.defaultMouseClicks;
}

}

bool InputDevices::InputGetMouseButtonDown(int button) const {
    if (!InputGetMouseButtonDownDelegate.isEmpty())
        return InputGetMouseButtonDownDelegate.raise(button).value_or(false);
    return hasMouseButtons() && Engine::Input::isMousePressed(button);
}

bool InputDevices::InputGetMouseButton(int button) const {
    if (!InputGetMouseButtonDelegate.isEmpty()) return InputGetMouseButtonDelegate.raise(button).value_or(false);
    return hasMouseButtons() && Engine::Input::isMouseHeld(button);
}

Vector2 InputDevices::InputMousePosition(bool isLocked) const {
    if (!InputMousePositionDelegate.isEmpty())
        return InputMousePositionDelegate.raise(isLocked).value_or(Vector2(0));
    return isLocked ? LockedCursorPosition() : Engine::Input::mousePosition();
}

Vector2 InputDevices::LockedCursorPosition() const {
    return lockedCursorPositionOverride.value_or(Vector2(VekScreen::width(), VekScreen::height()) / 2.0f);
}

Vector2 InputDevices::InputGetFreeAim(bool isLocked, float scaleFactor) const {
    if (!InputGetFreeAimDelegate.isEmpty()) return InputGetFreeAimDelegate.raise(isLocked).value_or(Vector2(0));
    if (!isLocked) return {0, 0};
    return Vector2(InputGetAxis("CursorHorizontal"), InputGetAxis("CursorVertical")) * scaleFactor;
}

// ---- Touches

int InputDevices::InputTouchCount() const {
    if (!InputTouchCountDelegate.isEmpty()) return InputTouchCountDelegate.raise().value_or(0);
    return int(Engine::Input::touches().size());
}

namespace {

const Touch* touchAt(int index) {
    const std::vector<Touch>& touches = Engine::Input::touches();
    return index >= 0 && index < int(touches.size()) ? &touches[size_t(index)] : nullptr;
}

}

Touch::Phase InputDevices::InputTouchPhase(int index) const {
    if (!InputGetTouchPhaseDelegate.isEmpty())
        return InputGetTouchPhaseDelegate.raise(index).value_or(Touch::Phase::Cancelled);
    const Touch* touch = touchAt(index);
    return touch ? touch->phase : Touch::Phase::Cancelled;
}

Vector2 InputDevices::InputTouchPosition(int index) const {
    if (!InputTouchPositionDelegate.isEmpty()) return InputTouchPositionDelegate.raise(index).value_or(Vector2(0));
    const Touch* touch = InputTouchCount() > index ? touchAt(index) : nullptr;
    return touch ? touch->position : Vector2(0);
}

Vector2 InputDevices::InputTouchDeltaPosition(int index) const {
    if (!InputTouchDeltaPositionDelegate.isEmpty())
        return InputTouchDeltaPositionDelegate.raise(index).value_or(Vector2(0));
    const Touch* touch = InputTouchCount() > index ? touchAt(index) : nullptr;
    if (!touch) return {0, 0};
    if (Present::state() == GameState::Paused) return touch->movement * 1.7f;
    return touch->movement * (Engine::Time::delta() / touch->duration);
}

}
