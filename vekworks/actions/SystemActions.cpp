#include "vekworks/actions/SystemActions.h"

#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

float ActionSystemLock::Run() {
    SettingsManager* settings = KickStarter::settingsManager();
    StateHandler* states = KickStarter::stateHandler();
    PlayerInput* input = KickStarter::playerInput();
    if (changeMovementMethod && settings) {
        if (input) input->InitialiseCursorLock(newMovementMethod);
        settings->movementMethod = newMovementMethod;
    }
    const auto apply = [](LockType lock, auto* owner, auto operation, bool isInverted = false) {
        if (owner && lock != LockType::NoChange) (owner->*operation)((lock == LockType::Enabled) != isInverted);
    };
    apply(cursorLock, states, &StateHandler::SetCursorSystem);
    apply(inputLock, states, &StateHandler::SetInputSystem);
    apply(interactionLock, states, &StateHandler::SetInteractionSystem);
    apply(draggableLock, states, &StateHandler::SetDraggableSystem);
    apply(menuLock, states, &StateHandler::SetMenuSystem);
    apply(movementLock, states, &StateHandler::SetMovementSystem);
    apply(cameraLock, states, &StateHandler::SetCameraSystem);
    apply(triggerLock, states, &StateHandler::SetTriggerSystem);
    apply(playerLock, states, &StateHandler::SetPlayerSystem);
    apply(saveLock, KickStarter::playerMenus(), &PlayerMenus::SetManualSaveLock, true);
    if (settings && settings->inputMethod != InputMethod::TouchScreen)
        apply(keyboardGameplayMenusLock, input, &PlayerInput::setCanKeyboardControlMenusDuringGameplay);
    return 0;
}

namespace {

void run(const std::vector<Engine::Call>& calls) {
    for (const Engine::Call& call : std::vector(calls)) call.run();  // one may end the list they lie in
}

}

float ActionEvent::Run() {
    run(engineEvent);
    return 0;
}

void ActionEvent::Skip() {
    run(ignoreWhenSkipping ? skipEvent : engineEvent);
}

float ActionExternalStateMachine::Run() {
    if (isPlayer && !runtimeLinkedObject) LogWarning("Cannot use Player's FSM since no Player was found!");
    return 0;
}

}
