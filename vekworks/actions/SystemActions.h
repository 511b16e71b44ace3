/*
 * Describes actions that lock systems, end the game, check the platform, call events and represent
 * external tools. Their fields hold the settings, the factories fill these in from code, and Run
 * or CheckCondition reads them when the action's turn comes. ActionEndGame is the one that offers
 * the list no way on. ActionEvent also defines what happens when it is skipped or brought back,
 * because its calls can have visible effects that must then be restored.
 */
#pragma once
#include "engine/scene/Call.h"
#include "vekworks/actionlist/ActionCheck.h"
#include "vekworks/managers/SettingsManager.h"

// Actions on the framework, the platform and external systems.
namespace Vek {

// NoChange differs from Disabled: it leaves a system as it is, on or off.
ENUMERATION(LockType, Enabled, Disabled, NoChange)
ENUMERATION(Vek_EndGameType, QuitGame, LoadAutosave, ResetScene, RestartGame)

/// On purpose, its text says what it always said. The movement method is saved, too.
class ActionSystemLock final : public Action {
public:
    ACTION(ActionSystemLock, Engine, "Manage systems",
           "Enables and disables individual systems within Vek Works, such as Interactions. Can also be used to "
           "change the 'Movement method', as set in the Settings Manager, but note that this change will not be "
           "recorded in save games.")
    FIELD(bool, changeMovementMethod);  // to newMovementMethod
    FIELD(MovementMethod, newMovementMethod, MovementMethod::PointAndClick);
    // Every lock starts as NoChange, so an action with just one of them set touches no other
    // system.
    FIELD(LockType, cursorLock, LockType::NoChange);
    FIELD(LockType, inputLock, LockType::NoChange);
    FIELD(LockType, interactionLock, LockType::NoChange);
    FIELD(LockType, draggableLock, LockType::NoChange);
    FIELD(LockType, menuLock, LockType::NoChange);
    FIELD(LockType, movementLock, LockType::NoChange);
    FIELD(LockType, cameraLock, LockType::NoChange);
    FIELD(LockType, triggerLock, LockType::NoChange);
    FIELD(LockType, playerLock, LockType::NoChange);
    // Enabled means that saving is possible, although the menus' own setter takes the opposite
    // value; Run inverts it.
    FIELD(LockType, saveLock, LockType::NoChange);
    FIELD(LockType, keyboardGameplayMenusLock, LockType::NoChange);  // not on touch screens

    // The order differs from that of the fields: draggableLock comes last, after
    // keyboardGameplayMenusLock. All arguments have the same type, so the compiler won't notice
    // two that are swapped.
    FACTORY(CreateNew, cursorLock, inputLock, interactionLock, menuLock, movementLock, cameraLock, triggerLock,
            playerLock, saveLock, keyboardGameplayMenusLock, draggableLock)
    /// The same, but also changes the movement method; the locks follow it.
    template <class... Locks>
    static std::shared_ptr<ActionSystemLock> CreateNew(MovementMethod newMovementMethod, Locks... locks) {
        // The first of the locks is a LockType and not a MovementMethod, so this call reaches the
        // factory above instead of this template again.
        auto made = CreateNew(locks...);
        made->changeMovementMethod = true;
        made->newMovementMethod = newMovementMethod;
        return made;
    }

    float Run() override;
};

class ActionEndGame final : public Action {
public:
    ACTION(ActionEndGame, Engine, "End game",
           "Ends the current game, either by loading an autosave, restarting or quitting the game executable.")
    FIELD(Vek_EndGameType, endGameType, Vek_EndGameType::QuitGame);
    // ---- For RestartGame
    FIELD(ChooseSceneBy, chooseSceneBy, ChooseSceneBy::Number);
    // Counts only while chooseSceneBy is Number; sceneName counts only while it is Name.
    FIELD(int, sceneNumber);  // 0 for the scene with the logo, whatever its number is
    // Its tokens are converted before the scene is looked up.
    FIELD(std::string, sceneName);
    FIELD(bool, resetMenus);
    FIELD(bool, killActionLists);

    static std::shared_ptr<ActionEndGame> CreateNew_QuitGame();
    static std::shared_ptr<ActionEndGame> CreateNew_LoadAutosave();
    static std::shared_ptr<ActionEndGame> CreateNew_ResetScene();
    static std::shared_ptr<ActionEndGame> CreateNew_RestartGame(int newSceneBuildIndex, bool resetMenus = true);

    // Whatever follows in the list isn't reached from here: there are no sockets, and so no valid
    // index, hence the -1 below.
    int NumSockets() const override { return 0; }
    int GetNextOutputIndex() override { return -1; }
    float Run() override;

private:
    // Turns the chosen scene into the kind of reference that the game uses, a name or an index,
    // and restarts there.
    void Restart();
};

class ActionPlatformCheck final : public ActionCheck {
public:
    INNER_ENUMERATION(PlatformType, Desktop, TouchScreen, WebGL, Windows, Mac, Linux, iOS, Android, NintendoSwitch)

    ACTION(ActionPlatformCheck, Engine, "Check platform", "Queries either the plaform the game is running on.")
    FIELD(PlatformType, platformType, PlatformType::Desktop);
    FACTORY(CreateNew, platformType)

    /// The game always counts as a phone game, whatever it runs on.
    bool CheckCondition() override {
        // Only the value that was asked for is compared. TouchScreen and Android give true; the
        // default, Desktop, gives false, and so does iOS.
        return platformType == PlatformType::TouchScreen || platformType == PlatformType::Android;
    }
};

class ActionEvent final : public Action {
public:
    ACTION(ActionEvent, Object, "Call event", "Calls functions of objects by name.")
    FIELD(std::vector<Engine::Call>, engineEvent);
    // Read only by Skip, and only if ignoreWhenSkipping is set. Otherwise skipping makes the same
    // calls as Run.
    FIELD(std::vector<Engine::Call>, skipEvent);
    FIELD(bool, ignoreWhenSkipping);  // skipEvent is called instead

    float Run() override;
    void Skip() override;
    // Repeats only those calls of engineEvent that can be seen, and ends the animations they
    // start.
    void BringBack() override;
    // True as soon as one call in engineEvent can be seen; an empty list gives false. skipEvent
    // isn't considered.
    bool ChangesScene() const override;
};

// These two control external tools that this build doesn't include. They exist so that lists containing them load.

class ActionExternalSequencer final : public Action {
public:
    // It has no Run of its own, so Action decides what happens when its turn comes.
    ACTION(ActionExternalSequencer, ThirdParty, "External sequencer",
           "Runs a cutscene of an external sequencer, if one is included.")
    FIELD(bool, disableCamera);
    FIELD(int, constantID);
    FIELD(int, parameterID, -1);
};

class ActionExternalStateMachine final : public Action {
public:
    ACTION(ActionExternalStateMachine, ThirdParty, "External state machine",
           "Calls an event of an external state machine, if one is included.")
    FIELD(int, playerParameterID, -1);
    OBJECT(Engine::SceneObject, linkedObject, constantID, parameterID, runtimeLinkedObject);
    // With isPlayer set, Run expects the Player in runtimeLinkedObject and logs a warning if it is
    // null.
    OR_PLAYER(runtimeLinkedObject, isPlayer, playerID, playerParameterID);
    INPUT(std::string, fsmName, fsmNameParameterID);
    INPUT(std::string, eventName, eventNameParameterID);

    float Run() override;
};

}
