/*
 * Declares the actions that delay, split, join or randomly direct a list. They steer it through
 * what Run returns, through the index from GetNextOutputIndex, or by having all endings run.
 */
#pragma once
#include <algorithm>

#include "vekworks/actionlist/Action.h"
#include "vekworks/variables/GVar.h"

// Actions that control how a list continues.
namespace Vek {

class ActionPause final : public Action {
public:
    ACTION(ActionPause, Engine, "Wait", "Waits a set time before continuing.")
    INPUT(float, timeToPause, parameterID);  // seconds; below 0 waits for one frame
    FACTORY(CreateNew, timeToPause)

    float Run() override;
};

// Has no Run of its own: its effect comes from RunAllOutputs, which makes the list follow all
// endings and not just one.
class ActionParallel final : public Action {
public:
    ACTION(ActionParallel, ActionList, "Run in parallel",
           "Runs any subsequent Actions (whether in the same list or in a new one) simultaneously. This is useful "
           "when making complex cutscenes that require timing to be exact.")
    FIELD(int, numSockets, 1);
    FACTORY(CreateNew, endings)

    int NumSockets() const override { return std::max(numSockets, int(endings.size())); }
    bool RunAllOutputs() const override { return true; }
};

// Keeps a count per run of the list, so Reset has to come before the first Run.
class ActionWaitMultiple final : public Action {
public:
    ACTION(
        ActionWaitMultiple, ActionList, "Wait for preceding",
        "This Action will only trigger its 'After running' command once all Actions that can run it have been run.")

    float Run() override;
    // Gives -1 while lines are still to come, then 0 once.
    int GetNextOutputIndex() override;
    void Reset(ActionList* list) override;

private:
    int triggersToWait = 0;  // lines that haven't arrived yet
};

class ActionRandomCheck final : public Action {
public:
    ACTION(ActionRandomCheck, Variable, "Check random number",
           "Picks a number at random between zero and a specified integer – the value of which determine which "
           "subsequent Action is run next.")
    FIELD(int, numSockets, 2);
    FIELD(bool, disallowSuccessive);
    // If the variable is missing or not an Integer, a warning is logged and the pick is kept only
    // in ownVarValue.
    FIELD(bool, saveToVariable, true);  // with disallowSuccessive: saves the last pick with the game
    VARIABLE(location, variableID, parameterID, variables, variablesConstantID, runtimeVariable);
    FACTORY(CreateNew, numSockets, disallowSuccessive)

    int NumSockets() const override { return numSockets; }
    int GetNextOutputIndex() override;

private:
    // Starts at -1, which no pick equals, so the first pick is unrestricted.
    int ownVarValue = -1;  // the last pick
};

}
