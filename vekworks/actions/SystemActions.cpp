/*
 * Carries out the actions that switch framework systems on and off, end or restart the game and
 * call functions of other objects. The managers are fetched from KickStarter when an action runs,
 * so nothing is cached here between runs. Restarting is the one ending that reads the scene
 * fields; the other endings go straight to the loop, the save system or the scene changer. For
 * events, isToBeSeen decides both whether a list changes the scene and which calls BringBack
 * repeats.
 */
#include "vekworks/actions/SystemActions.h"

#include <algorithm>

#include "engine/loop/Loop.h"
#include "engine/motion/Animator.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneChanger.h"

namespace Vek {

float ActionSystemLock::Run() {
    SettingsManager& settings = KickStarter::settingsManager();
    StateHandler& states = KickStarter::stateHandler();
    PlayerInput* input = KickStarter::playerInput();
    // The input gets the new method as an argument while the settings still hold the old one.
    // Without a player input, the setting changes all the same.
    if (changeMovementMethod) {
        if (input) input->InitialiseCursorLock(newMovementMethod);
        settings.movementMethod = newMovementMethod;
    }
    // NoChange makes no call, so that system keeps its state. Otherwise Enabled passes true and
    // Disabled false, and isInverted turns this round.
    const auto apply = [](LockType lock, auto& owner, auto operation, bool isInverted = false) {
        if (lock != LockType::NoChange) (owner.*operation)((lock == LockType::Enabled) != isInverted);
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
    // This setter takes a lock, not a permission, hence the inversion: Enabled gives true != true,
    // which is false, so saving is unlocked; Disabled gives true.
    apply(saveLock, KickStarter::playerMenus(), &PlayerMenus::SetManualSaveLock, true);
    if (input && settings.inputMethod != InputMethod::TouchScreen)
        apply(keyboardGameplayMenusLock, *input, &PlayerInput::setCanKeyboardControlMenusDuringGameplay);
    return 0;
}

// ---- Ending the game

namespace {

std::shared_ptr<ActionEndGame> makeEndGame(Vek_EndGameType endGameType) {
    auto made = std::make_shared<ActionEndGame>();
    made->endGameType = endGameType;
    return made;
}

}

std::shared_ptr<ActionEndGame> ActionEndGame::CreateNew_QuitGame() {
    return makeEndGame(Vek_EndGameType::QuitGame);
}
std::shared_ptr<ActionEndGame> ActionEndGame::CreateNew_LoadAutosave() {
    return makeEndGame(Vek_EndGameType::LoadAutosave);
}
std::shared_ptr<ActionEndGame> ActionEndGame::CreateNew_ResetScene() {
    return makeEndGame(Vek_EndGameType::ResetScene);
}
std::shared_ptr<ActionEndGame> ActionEndGame::CreateNew_RestartGame(int newSceneBuildIndex, bool resetMenus) {
    auto made = makeEndGame(Vek_EndGameType::RestartGame);
    // chooseSceneBy keeps its default, Number, so Restart() goes by this index and not by
    // sceneName.
    made->sceneNumber = newSceneBuildIndex;
    made->resetMenus = resetMenus;
    return made;
}

float ActionEndGame::Run() {
    switch (endGameType) {
        case Vek_EndGameType::QuitGame:
            Engine::Loop::close();
            break;
        case Vek_EndGameType::LoadAutosave:
            SaveSystem::LoadAutoSave();
            break;
        case Vek_EndGameType::ResetScene:
            KickStarter::sceneChanger().ResetCurrentScene();
            break;
        case Vek_EndGameType::RestartGame:
            Restart();
            break;
    }
    return 0;
}

void ActionEndGame::Restart() {
    const SceneChanger& scenes = KickStarter::sceneChanger();
    // With sceneNumber 0 under Number, isByName is true and name is "0_Logo"; with 3, isByName is
    // false and the number itself is used.
    const bool isFirst = chooseSceneBy == ChooseSceneBy::Number && sceneNumber == 0;  // see sceneNumber
    const bool isByName = isFirst || chooseSceneBy == ChooseSceneBy::Name;
    const std::string name = isFirst ? "0_Logo" : ConvertTokens(sceneName);
    // Scenes are referred to either by name or by index throughout the game, so a choice of the
    // other kind is converted first: number 3 goes through IndexToName here, but is passed on
    // unchanged below.
    if (SceneInfo::IsReferredToByName())
        KickStarter::RestartGame(resetMenus, isByName ? name : scenes.IndexToName(sceneNumber), killActionLists);
    else
        KickStarter::RestartGame(resetMenus, isByName ? scenes.NameToIndex(name) : sceneNumber, killActionLists);
}

// ---- External systems

namespace {

void run(const std::vector<Engine::Call>& calls) {
    for (const Engine::Call& call : std::vector(calls)) call.run();  // copied: a call can end the list
}

}

float ActionEvent::Run() {
    run(engineEvent);
    return 0;
}

void ActionEvent::Skip() {
    // Exactly one of the lists runs. If ignoreWhenSkipping is set and skipEvent is empty, skipping
    // calls nothing.
    run(ignoreWhenSkipping ? skipEvent : engineEvent);
}

namespace {

/// Other calls may start something.
bool isToBeSeen(const Engine::Call& call) {
    // The null test must come first, as the rest reads through object. "Play" counts only for an
    // object with an Animator.
    return call.object &&
           (call.operation == "SetActive" || (call.operation == "Play" && call.object->get<Engine::Animator>()));
}

}

bool ActionEvent::ChangesScene() const {
    return std::ranges::any_of(engineEvent, isToBeSeen);
}

/// What has moved stands where that ended.
void ActionEvent::BringBack() {
    // Copied for the same reason as in run().
    for (const Engine::Call& call : std::vector(engineEvent)) {
        if (!isToBeSeen(call)) continue;
        call.run();
        // The animation has to be started by the call before its first run can be ended.
        // isToBeSeen has already found the Animator that is fetched here.
        if (call.operation == "Play") call.object->get<Engine::Animator>()->endFirstRun(0);
    }
}

float ActionExternalStateMachine::Run() {
    // Sends no event; it only reports a Player that was asked for but not found.
    if (isPlayer && !runtimeLinkedObject) LogWarning("Cannot use Player's FSM since no Player was found!");
    return 0;
}

}
