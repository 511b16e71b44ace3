#include "vekworks/menu/canvas/OptionalMouseInputModule.h"

#include <utility>

#include "engine/input/Input.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/MenuManager.h"
#include "vekworks/managers/SettingsManager.h"

namespace Vek {

bool OptionalMouseInputModule::CanDirectlyControlMenus() {
    const MenuManager& menus = KickStarter::menuManager();
    const StateHandler& states = KickStarter::stateHandler();
    const PlayerInput* input = KickStarter::playerInput();
    if (KickStarter::settingsManager().inputMethod == InputMethod::TouchScreen) return false;
    const GameState state = states.gameState();
    return (state == GameState::Paused && menus.keyboardControlWhenPaused) ||
           (state == GameState::DialogOptions && menus.keyboardControlWhenDialogOptions) ||
           (states.IsInGameplay() && input && input->CanKeyboardControlMenusDuringGameplay());
}

bool OptionalMouseInputModule::IsPressedByButtons() const {
    return allowMouseInput && KickStarter::settingsManager().inputMethod == InputMethod::KeyboardOrController;
}

void OptionalMouseInputModule::process() {
    const SettingsManager& settings = KickStarter::settingsManager();
    const bool isTouchScreen = settings.inputMethod == InputMethod::TouchScreen;
    allowMouseInput = isTouchScreen || !CanDirectlyControlMenus();
    if (isTouchScreen) ShowSelection();
    tellSelected();
    if (events().sendsNavigation && !tellMove()) tellSubmit();
    if (!allowMouseInput) return;
    if (settings.inputMethod != InputMethod::MouseAndKeyboard) SelectHit();
    tellPointers();
}

/// A mouse lights up what it points at. What keys would press doesn't stay lit beside that.
void OptionalMouseInputModule::ShowSelection() {
    const PlayerInput* input = KickStarter::playerInput();
    const bool hovers = input && input->IsHovering();
    if (std::exchange(isHovering, hovers) != hovers) events().showsSelection = !hovers;
}

void OptionalMouseInputModule::SelectHit() {
    if (!KickStarter::menuManager().autoSelectValidRaycasts || CanDirectlyControlMenus()) return;
    const std::vector<Engine::Hit> hits = events().hits(mouse().position);
    if (hits.empty()) return;
    if (Engine::SceneObject* control = Engine::takerOf<Engine::SelectionTarget>(hits.front().object))
        events().select(control);
}

Engine::InputModule::Mouse OptionalMouseInputModule::mouse() const {
    const SettingsManager& settings = KickStarter::settingsManager();
    const PlayerInput* input = KickStarter::playerInput();
    Mouse mouse = InputModule::mouse();
    if (settings.inputMethod == InputMethod::MouseAndKeyboard || !input) return mouse;
    mouse.position = input->mousePosition;
    if (settings.inputMethod == InputMethod::TouchScreen) {  // the mouse button simulates the touch
        const PlayerCursor* cursor = KickStarter::playerCursor();
        // While keys are used, the hidden pointer lights up nothing. Its wheel still turns what lies there.
        const bool isHidden = cursor && cursor->forceOffCursor && mouse.wheel == Engine::Vector2(0);
        if (isHidden) mouse.position = {-1, -1};
        return mouse;
    }
    const std::string buttons[] = {"InteractionA", "InteractionB"};
    for (int button = 0; button < 2; ++button) {
        mouse.pressed[button] = input->InputGetButtonDown(buttons[button]);
        mouse.released[button] = input->InputGetButtonUp(buttons[button]);
    }
    return mouse;
}

}
