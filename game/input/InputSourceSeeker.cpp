#include "game/input/InputSourceSeeker.h"

#include <cmath>

#include "engine/input/Input.h"
#include "engine/input/InputMaps.h"
#include "engine/scene/SceneObject.h"
#include "game/input/AndroidSystemController.h"
#include "game/input/GameReset.h"
#include "game/input/VekInputBridge.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/SettingsManager.h"

using namespace Engine;

namespace {

InputMaps* firstPlayer() {
    return InputMaps::ofPlayer(0);
}

/// Null on a phone, where the back key would count as a keyboard.
InputController* keyboard() {
    const InputMaps* maps = firstPlayer();
    InputController* keys = maps ? maps->controller(ControllerKind::Keyboard) : nullptr;
    return keys && keys->isEnabled ? keys : nullptr;
}

}

InputSourceType InputSourceSeeker::CurrentInputSource() {
    return instance ? instance->currentInputSource : InputSourceType::MouseOrTap;
}
InputSourceType InputSourceSeeker::PreviousInputSource() {
    return instance ? instance->previousInputSource : InputSourceType::MouseOrTap;
}

void InputSourceSeeker::onCreated() {
    if (!instance) instance = this;
}

void InputSourceSeeker::onFrame() {
    if (!Vek::KickStarter::playerCursor()) return;
    if (IsPointerUsed()) {
        if (currentInputSource != InputSourceType::MouseOrTap) Change(InputSourceType::MouseOrTap, nullptr);
    } else if (const InputController* keys = keyboard(); keys && keys->isAnyPressed()) {
        if (currentInputSource != InputSourceType::Keybord) Change(InputSourceType::Keybord, nullptr);
    } else if (VekInputBridge::GetAnyButtonDown() || VekInputBridge::GetAnyNegativeButtonDown()) {
        InputController* active = firstPlayer() ? firstPlayer()->lastActiveController() : nullptr;
        const bool isPad = active && active->kind == ControllerKind::Pad;  // the mouse wheel has actions too
        if (isPad && active != activeController) Change(TypeOf(*active), active);
    }
}

bool InputSourceSeeker::IsPointerUsed() const {
    const Vector2 way = Input::mouseMovement();
    if (Input::isMousePressed(0) || Input::isMouseReleased(0) || std::abs(way.x) > 0.1f || std::abs(way.y) > 0.1f)
        return true;
    const auto* system = get<Qarn::Inputs::AndroidSystemController>();
    return !keyboard() && system && system->Controller() && system->Controller()->isAnyHeld();
}

void InputSourceSeeker::Change(InputSourceType to, InputController* pad) {
    const bool isPointer = to == InputSourceType::MouseOrTap;
    activeController = pad;
    previousInputSource = currentInputSource;
    currentInputSource = to;
    changedIn = Engine::Time::frame();
    const bool isSteered =
        Vek::KickStarter::settingsManager().inputMethod == Vek::InputMethod::KeyboardOrController;
    const bool hasCursor = isPointer || isSteered;  // if so, keys and pads move the pointer
    Vek::KickStarter::playerCursor()->forceOffCursor = !hasCursor;
    Vek::KickStarter::cursorManager().cursorDisplay =
        hasCursor ? Vek::CursorDisplay::Always : Vek::CursorDisplay::Never;
    auto* interaction = Vek::KickStarter::playerInteraction();
    if (interaction && !hasCursor) interaction->DeselectHotspot(false);  // a hidden pointer points at nothing
    OnInputSourceChanged.raise(to, previousInputSource);
}

InputSourceType InputSourceSeeker::TypeOf(const InputController& pad) const {
    const auto* reset = get<GameReset>();
    const bool isForced = reset && reset->isDebug && reset->isControllerSwitch;
    if (isForced || pad.model == switchModel) return InputSourceType::NintndoSwitchController;
    if (pad.model == XInputGUID) return InputSourceType::XInput;
    if (pad.model == DuslSenseGUID) return InputSourceType::SonyPS5Controller;
    if (pad.model == DualShock4GUID) return InputSourceType::SonyPS4Controller;
    return InputSourceType::UnknownController;
}
