#pragma once
#include "vekworks/actionlist/Action.h"
#include "vekworks/variables/GVar.h"

// Actions that copy variables or choose an ending by a variable.
namespace Vek {

class ActionVarCopy final : public Action {
public:
    ACTION(
        ActionVarCopy, Variable, "Copy",
        "Copies the value of one Variable to another. This can be between Global and Local Variables, but only of "
        "those with the same type, such as Integer or Float.")
    VARIABLE(oldLocation, oldVariableID, oldParameterID, oldVariables, oldVariablesConstantID, oldRuntimeVariable);
    VARIABLE(newLocation, newVariableID, newParameterID, newVariables, newVariablesConstantID, newRuntimeVariable);
    FACTORY(CreateNew, oldLocation, oldVariables, oldVariableID, newLocation, newVariables, newVariableID)

    float Run() override;
};

class ActionVarPopup final : public Action {
public:
    ACTION(ActionVarPopup, Variable, "Pop Up switch",
           "Uses the value of a Pop Up Variable to determine which Action is run next. An option for each possible "
           "value the Variable can take will be displayed, allowing for different subsequent Actions to run.")
    VARIABLE(location, variableID, parameterID, variables, variablesConstantID, runtimeVariable);
    FIELD(int, numSockets, 2);

    static std::shared_ptr<ActionVarPopup> CreateNew_Global(int variableID);
    static std::shared_ptr<ActionVarPopup> CreateNew_Local(int variableID);
    static std::shared_ptr<ActionVarPopup> CreateNew_Component(Variables* variables, int variableID);

    int NumSockets() const override { return numSockets; }
    int GetNextOutputIndex() override;
    bool OnlyReads() const override { return true; }
};

class ActionVarSequence final : public Action {
public:
    ACTION(
        ActionVarSequence, Variable, "Run sequence",
        "Uses the value of an integer Variable to determine which Action is run next. The value is incremented by "
        "one each time (and reset to zero when a limit is reached), allowing for different subsequent Actions to "
        "play each time the Action is run.")
    VARIABLE(location, variableID, parameterID, variables, variablesConstantID, runtimeVariable);
    FIELD(bool, doLoop);  // starts again after the last ending; otherwise the last one repeats
    FIELD(int, numSockets, 2);
    FIELD(bool, saveToVariable);  // stores the position in the variable, counted from 1
    FIELD(int, ownVarValue);      // otherwise the position is here, counted from 0
    FACTORY(CreateNew, numSockets, doLoop)

    int NumSockets() const override { return numSockets; }
    int GetNextOutputIndex() override;
    void ResetAssetValues() override { ownVarValue = 0; }
};

class ActionVarPreset final : public Action {
public:
    ACTION(ActionVarPreset, Variable, "Assign preset",
           "Bulk-assigns the values of all Global or Local values to a predefined preset within the Variables "
           "Manager.")
    FIELD(VariableLocation, location, VariableLocation::Global);
    FIELD(int, presetID);
    FIELD(int, parameterID, -1);
    FIELD(bool, ignoreOptionLinked);  // not used: linked global variables always keep their values

    static std::shared_ptr<ActionVarPreset> CreateNew_Global(int presetID);
    static std::shared_ptr<ActionVarPreset> CreateNew_Local(int presetID);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
};

}
