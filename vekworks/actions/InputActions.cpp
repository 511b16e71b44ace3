/*
 * Tests the player's input, switches active inputs on and off, and runs timed challenges. The
 * check and the active input action do their work in one go, whereas a challenge spans many calls:
 * the first Run shows the menu and starts PlayerQTE, later ones poll its state, and the menu is
 * turned off at the end. The result isn't stored in the action. CheckCondition reads it from
 * PlayerQTE afterwards, so whatever ends or prevents a challenge must leave a fitting state there.
 */
#include "vekworks/actions/InputActions.h"

#include "engine/core/Numbers.h"
#include "engine/motion/Animator.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/input/PlayerQTE.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

// ---- ActionInputCheck

std::shared_ptr<ActionInputCheck> ActionInputCheck::CreateNew_Button(const std::string& buttonName) {
    auto made = std::make_shared<ActionInputCheck>();
    made->inputName = buttonName;
    return made;
}

std::shared_ptr<ActionInputCheck> ActionInputCheck::CreateNew_Axis(const std::string& axisName, float axisValue,
                                                                   IntCondition condition) {
    // The button factory is used only to store the name. The check type it leaves at its default
    // is replaced on the next line.
    auto made = CreateNew_Button(axisName);
    made->checkType = InputCheckType::Axis;
    made->axisValue = axisValue;
    made->axisCondition = condition;
    return made;
}

// No input name is set, because the tap and click checks in CheckCondition don't read one.
std::shared_ptr<ActionInputCheck> ActionInputCheck::CreateNew_TapOrClick(bool requireDoubleClick) {
    auto made = std::make_shared<ActionInputCheck>();
    made->checkType = requireDoubleClick ? InputCheckType::DoubleTapOrClick : InputCheckType::SingleTapOrClick;
    return made;
}

bool ActionInputCheck::CheckCondition() {
    PlayerInput* input = KickStarter::playerInput();
    // Without a PlayerInput the check fails whatever its type, so the list follows the path for a
    // false condition.
    if (!input) return false;
    switch (checkType) {
        case InputCheckType::Button:
            return input->InputGetButton(inputName);
        case InputCheckType::Axis:
            // An axis without a name fails at once. Otherwise a condition such as LessThan 0.5
            // could hold merely because nothing was being measured. With a name, MoreThan and an
            // axisValue of 0.5, a reading of 0.7 passes and one of 0.3 doesn't.
            return !inputName.empty() && holds(input->InputGetAxis(inputName), axisCondition, axisValue);
        case InputCheckType::SingleTapOrClick:
            return input->ClickedRecently(false);
        case InputCheckType::DoubleTapOrClick:
            return input->ClickedRecently(true);
    }
    return false;
}

// ---- ActionInputActive

std::shared_ptr<ActionInputActive> ActionInputActive::CreateNew(int activeInputID, ChangeType changeType) {
    auto made = std::make_shared<ActionInputActive>();
    made->activeInputID = activeInputID;
    // Enable gives true and any other ChangeType gives false.
    made->newState = changeType == ChangeType::Enable;
    return made;
}

float ActionInputActive::Run() {
    SettingsManager& settings = KickStarter::settingsManager();
    // An empty list gets its own warning, since it suggests a missing Settings Manager rather than
    // a wrong ID.
    if (settings.activeInputs.empty()) {
        LogWarning("No Active Inputs found! Is the Settings Manager assigned properly?");
        return 0;
    }
    // The search ends at the first matching ID, so a later input with the same ID would stay as it
    // is. Only when nothing matches does control reach the warning below.
    for (ActiveInput& input : settings.activeInputs) {
        if (input.ID != activeInputID) continue;
        input.setIsEnabled(newState);
        return 0;
    }
    LogWarning("Couldn't find the Active Input with ID=" + Engine::textOfNumber(activeInputID));
    return 0;
}

// ---- ActionQTE

namespace {

// Fills in the fields that the four factories share. Each then adds what is special to its type,
// and fields not passed keep their defaults, such as an axisThreshold of 0.2.
std::shared_ptr<ActionQTE> make(QTEType type, const std::string& inputName, float duration, bool wrongKeyFails,
                                const std::string& menuToDisplay, bool animateUI) {
    auto made = std::make_shared<ActionQTE>();
    made->qteType = type;
    made->inputName = inputName;
    made->duration = duration;
    made->wrongKeyFails = wrongKeyFails;
    made->menuName = menuToDisplay;
    made->animateUI = animateUI;
    return made;
}

}

std::shared_ptr<ActionQTE> ActionQTE::CreateNew_SingleKeypress(const std::string& inputName, float duration,
                                                               bool wrongKeyFails, const std::string& menuToDisplay,
                                                               bool animateUI) {
    return make(QTEType::SingleKeypress, inputName, duration, wrongKeyFails, menuToDisplay, animateUI);
}

std::shared_ptr<ActionQTE> ActionQTE::CreateNew_SingleAxis(const std::string& inputName, float duration,
                                                           float axisThreshold, bool wrongDirectionFails,
                                                           const std::string& menuToDisplay, bool animateUI) {
    // wrongDirectionFails is stored in wrongKeyFails, which serves both keys and axes.
    auto made = make(QTEType::SingleAxis, inputName, duration, wrongDirectionFails, menuToDisplay, animateUI);
    made->axisThreshold = axisThreshold;
    return made;
}

std::shared_ptr<ActionQTE> ActionQTE::CreateNew_HoldKey(const std::string& inputName, float duration,
                                                        float requiredDuration, bool wrongKeyFails,
                                                        const std::string& menuToDisplay, bool animateUI) {
    auto made = make(QTEType::HoldKey, inputName, duration, wrongKeyFails, menuToDisplay, animateUI);
    made->holdDuration = requiredDuration;
    return made;
}

std::shared_ptr<ActionQTE> ActionQTE::CreateNew_ButtonMash(const std::string& inputName, float duration,
                                                           int requiredPresses, float cooldownTime,
                                                           bool wrongKeyFails, const std::string& menuToDisplay,
                                                           bool animateUI) {
    auto made = make(QTEType::ButtonMash, inputName, duration, wrongKeyFails, menuToDisplay, animateUI);
    made->targetPresses = requiredPresses;
    // The cooldown is switched on by its length: 0.5 turns it on, while 0 and the default of -1
    // turn it off.
    made->doCooldown = cooldownTime > 0;
    made->cooldownTime = cooldownTime;
    return made;
}

// A challenge needs a time limit above 0 and something to react to. On a touch screen the input
// name may be missing, except for SingleAxis. So a HoldKey challenge of 3 seconds without a name
// can be played by touch but not with another input method, and one of 0 seconds can't be played
// at all.
bool ActionQTE::CanBePlayed() const {
    const bool isTouch = KickStarter::settingsManager().inputMethod == InputMethod::TouchScreen;
    return duration > 0 && (!inputName.empty() || (isTouch && qteType != QTEType::SingleAxis));
}

// The first call starts the challenge and asks to be called again. Later calls find isRunning set
// and wait until PlayerQTE leaves the Running state, whether by a win or otherwise, then turn the
// menu off and finish. Without a PlayerQTE the action finishes at once, and CheckCondition then
// gives false.
float ActionQTE::Run() {
    PlayerQTE* quickTime = KickStarter::playerQTE();
    if (!quickTime) return Done();
    const Engine::Ref<Menu> menu = GetMenu();
    if (isRunning) {
        if (quickTime->GetState() == QTEState::Running) return Again();
        if (menu) menu->TurnOff(true);
        return Done();
    }
    if (!CanBePlayed()) {
        quickTime->KillQTE();  // clears the previous result, so that it isn't used for this one
        return 0;
    }
    // The menu is turned on before its canvas is searched for an animator and before the timing
    // starts.
    if (menu) menu->TurnOn(true);
    // Assigned even when null, so that the menu of an earlier challenge isn't kept for this one.
    quickTime->menu = menu;
    // The animator is optional: it stays null without a menu, without animateUI, without a canvas,
    // or when the canvas has none. The challenge still runs, only without that animation.
    Engine::Canvas* canvas = menu && animateUI ? menu->runtimeCanvas : nullptr;
    Start(*quickTime, canvas ? canvas->get<Engine::Animator>() : nullptr);
    return Again();
}

// Passes each type just the fields it uses. A new QTEType needs a case here, or it falls through
// to KillQTE below.
void ActionQTE::Start(PlayerQTE& quickTime, Engine::Animator* animator) const {
    switch (qteType) {
        case QTEType::SingleKeypress:
            return quickTime.StartSinglePressQTE(inputName, duration, animator, wrongKeyFails);
        case QTEType::HoldKey:
            return quickTime.StartHoldKeyQTE(inputName, duration, holdDuration, animator, wrongKeyFails);
        case QTEType::ButtonMash:
            return quickTime.StartButtonMashQTE(inputName, duration, targetPresses, doCooldown, cooldownTime,
                                                animator, wrongKeyFails);
        case QTEType::SingleAxis:
            return quickTime.StartSingleAxisQTE(inputName, duration, axisThreshold, animator, wrongKeyFails);
        case QTEType::ThumbstickRotation:
            return quickTime.StartThumbstickRotationQTE(inputName, verticalInputName, duration, targetRotations,
                                                        rotationIsClockwise, animator, wrongKeyFails);
    }
    // Reached only for a value that none of the cases handle. Ending any challenge here keeps Run
    // from waiting for one that was never started.
    quickTime.KillQTE();
}

// Skipping doesn't depend on isRunning, so the challenge is settled through PlayerQTE even if Run
// was never called. The menu is turned off here because Run won't get to do it.
void ActionQTE::Skip() {
    if (PlayerQTE* quickTime = KickStarter::playerQTE()) quickTime->SkipQTE();
    if (Menu* menu = GetMenu()) menu->TurnOff(true);
}

/// Called when the list is stopped from outside.
void ActionQTE::Reset(ActionList* list) {
    // Read before the base class resets the action, since the flag can't be relied on afterwards.
    // Only an action that was running may kill the challenge, as PlayerQTE is shared and may be
    // busy with another action's.
    const bool wasRunning = isRunning;
    ActionCheck::Reset(list);
    PlayerQTE* quickTime = wasRunning ? KickStarter::playerQTE() : nullptr;
    if (!quickTime) return;
    quickTime->KillQTE();
    if (Menu* menu = GetMenu()) menu->TurnOff(true);
}

// Anything but a win counts as false, including a missing PlayerQTE and a challenge that was
// refused and killed in Run.
bool ActionQTE::CheckCondition() {
    const PlayerQTE* quickTime = KickStarter::playerQTE();
    return quickTime && quickTime->GetState() == QTEState::Win;
}

// Looks the menu up by name on each call. An empty name means that no menu was wanted, so callers
// must expect null.
Menu* ActionQTE::GetMenu() const {
    return menuName.empty() ? nullptr : PlayerMenus::GetMenuWithName(menuName);
}

}
