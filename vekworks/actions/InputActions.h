/*
 * Declares a check on buttons, axes and taps, a switch for active inputs, and a timed challenge
 * that is itself a check. For both checks the list first calls Run until it finishes and then
 * branches on CheckCondition. The challenge keeps its settings here but its progress in PlayerQTE,
 * which is why it also has to clean up in Skip and Reset.
 */
#pragma once
#include "vekworks/actionlist/ActionCheck.h"
#include "vekworks/actions/Conditions.h"
#include "vekworks/core/Enumerations.h"

namespace Engine {
class Animator;
}

// Actions on the player's input.
namespace Vek {

class Menu;
class PlayerQTE;

// checkType decides which other fields count: Button needs only inputName, Axis also needs
// axisCondition and axisValue, and the tap types use none of them.
class ActionInputCheck final : public ActionCheck {
public:
    INNER_ENUMERATION(InputCheckType, Button, Axis, SingleTapOrClick, DoubleTapOrClick)

    ACTION(ActionInputCheck, Input, "Check",
           "Queries whether the player is using a button or an axis, or is tapping.")
    INPUT(std::string, inputName, parameterID);
    FIELD(InputCheckType, checkType, InputCheckType::Button);
    FIELD(IntCondition, axisCondition, IntCondition::EqualTo);  // compares the axis with axisValue
    FIELD(float, axisValue);

    static std::shared_ptr<ActionInputCheck> CreateNew_Button(const std::string& buttonName);
    // The condition defaults to MoreThan here, whereas the field itself starts as EqualTo. An
    // exact match is rarely useful for an axis.
    static std::shared_ptr<ActionInputCheck> CreateNew_Axis(const std::string& axisName, float axisValue,
                                                            IntCondition condition = IntCondition::MoreThan);
    static std::shared_ptr<ActionInputCheck> CreateNew_TapOrClick(bool requireDoubleClick = false);

    // Spreads the check over two calls: the first asks to be called again and the second finishes.
    // The input is therefore read after a wait and not at the moment the action is reached.
    float Run() override { return isRunning ? Done() : Again(); }
    bool CheckCondition() override;
};

class ActionInputActive final : public Action {
public:
    ACTION(ActionInputActive, Input, "Toggle active", "Enables or disables an Active Input")
    FIELD(int, activeInputID);
    // True enables the input and false disables it.
    FIELD(bool, newState);

    // Translates changeType into newState, the only form in which the action keeps it.
    static std::shared_ptr<ActionInputActive> CreateNew(int activeInputID, ChangeType changeType);

    float Run() override;
};

// Starts a challenge, waits for its end and branches on whether it was won. ThumbstickRotation has
// no factory below, so code that wants it sets the fields directly.
class ActionQTE final : public ActionCheck {
public:
    ACTION(ActionQTE, Input, "QTE",
           "Challenges the player to press, hold or move something in time. What follows depends on the result.")
    FIELD(QTEType, qteType, QTEType::SingleKeypress);
    INPUT(std::string, menuName, menuNameParameterID);    // visible during the challenge
    FIELD(bool, animateUI);                               // the menu's animator shows the progress
    FIELD(bool, wrongKeyFails);                           // or, for an axis, the wrong direction
    INPUT(std::string, inputName, inputNameParameterID);  // can be empty on a touch screen
    FIELD(std::string, verticalInputName);                // the second axis, for ThumbstickRotation
    // Must be above 0, or the challenge isn't started and counts as not won.
    INPUT(float, duration, durationParameterID);          // seconds
    FIELD(float, holdDuration);                           // for HoldKey
    // ---- For ButtonMash
    INPUT(int, targetPresses, targetPressesParameterID);
    // CreateNew_ButtonMash derives this from cooldownTime, but code that sets the fields directly
    // must set both.
    FIELD(bool, doCooldown);  // a press is lost again after cooldownTime
    FIELD(float, cooldownTime);
    FIELD(float, axisThreshold, 0.2f);  // for SingleAxis; negative for the opposite direction
    // ---- For ThumbstickRotation
    FIELD(bool, rotationIsClockwise, true);
    FIELD(float, targetRotations, 1);

    static std::shared_ptr<ActionQTE> CreateNew_SingleKeypress(const std::string& inputName, float duration,
                                                               bool wrongKeyFails = false,
                                                               const std::string& menuToDisplay = "",
                                                               bool animateUI = false);
    static std::shared_ptr<ActionQTE> CreateNew_SingleAxis(const std::string& inputName, float duration,
                                                           float axisThreshold, bool wrongDirectionFails = false,
                                                           const std::string& menuToDisplay = "",
                                                           bool animateUI = false);
    // duration limits the whole challenge, while requiredDuration is how long the key must be held
    // within it. With 5 and 2, the player has 5 seconds in which to complete a hold of 2.
    static std::shared_ptr<ActionQTE> CreateNew_HoldKey(const std::string& inputName, float duration,
                                                        float requiredDuration, bool wrongKeyFails = false,
                                                        const std::string& menuToDisplay = "",
                                                        bool animateUI = false);
    // A cooldownTime of 0 or less, like the default, means that presses aren't lost again.
    static std::shared_ptr<ActionQTE> CreateNew_ButtonMash(const std::string& inputName, float duration,
                                                           int requiredPresses, float cooldownTime = -1,
                                                           bool wrongKeyFails = false,
                                                           const std::string& menuToDisplay = "",
                                                           bool animateUI = false);

    float Run() override;
    void Skip() override;
    // Unlike Skip, this kills the challenge instead of settling it, and only if this action was
    // running.
    void Reset(ActionList* list) override;
    bool CheckCondition() override;
    // Running this check starts a challenge and can show a menu, so it can't be treated as a mere
    // query.
    bool OnlyReads() const override { return false; }

private:
    bool CanBePlayed() const;
    // The animator may be null. The method is const because the challenge's progress lives in
    // quickTime.
    void Start(PlayerQTE& quickTime, Engine::Animator* animator) const;
    // Null when menuName is empty.
    Menu* GetMenu() const;
};

}
