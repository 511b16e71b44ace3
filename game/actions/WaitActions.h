#pragma once
#include "vekworks/actionlist/Action.h"
#include "vekworks/variables/GVar.h"

namespace Vek {

class ActionPauseCustom final : public Action {
public:
    ACTION(ActionPauseCustom, Engine, "WaitCustom", "Waits for the number of seconds in a variable.")
    VARIABLE(location, variableID, parameterID, variables, variablesConstantID, runtimeVariable);
    FIELD(int, variableNumber);  // has no effect
    FIELD(float, timeToPause);   // used without that variable; below 0 for one frame

    float Run() override;
};

}

/// When it is skipped, the variable stays as it is.
class ActionWaitForLocalVar final : public Vek::Action {
public:
    ACTION(ActionWaitForLocalVar, Custom, "Wait for Local Bool variable",
           "Waits until a variable of the scene is true.")
    FIELD(int, variableID);

    float Run() override;
};
