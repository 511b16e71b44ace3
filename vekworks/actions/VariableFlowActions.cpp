#include "vekworks/actions/VariableFlowActions.h"

#include <algorithm>

#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/actionlist/RuntimeActionList.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/variables/LocalVariables.h"
#include "vekworks/variables/RuntimeVariables.h"
#include "vekworks/variables/Variables.h"

namespace Vek {

float ActionVarCopy::Run() {
    if (!oldRuntimeVariable || !newRuntimeVariable) return 0;
    newRuntimeVariable->CopyFromVariable(*oldRuntimeVariable, oldLocation);
    if (ActionListManager* manager = KickStarter::actionListManager()) manager->VariableChanged(parentList);
    newRuntimeVariable->Upload(newLocation, newRuntimeVariable.variables);
    return 0;
}

// ---- Pop-ups

namespace {

std::shared_ptr<ActionVarPopup> makePopup(VariableLocation location, int variableID, const GVar* definition) {
    auto made = std::make_shared<ActionVarPopup>();
    made->location = location;
    made->variableID = variableID;
    if (definition && definition->type == VariableType::PopUp) made->numSockets = definition->GetNumPopUpValues();
    return made;
}

}

std::shared_ptr<ActionVarPopup> ActionVarPopup::CreateNew_Global(int variableID) {
    return makePopup(VariableLocation::Global, variableID, KickStarter::variablesManager().GetVariable(variableID));
}
std::shared_ptr<ActionVarPopup> ActionVarPopup::CreateNew_Local(int variableID) {
    return makePopup(VariableLocation::Local, variableID, LocalVariables::GetVariable(variableID));
}
std::shared_ptr<ActionVarPopup> ActionVarPopup::CreateNew_Component(Variables* variables, int variableID) {
    auto made = makePopup(VariableLocation::Component, variableID,
                          variables ? variables->GetVariable(variableID) : nullptr);
    made->variables = variables;
    return made;
}

int ActionVarPopup::GetNextOutputIndex() {
    if (!runtimeVariable) {
        LogWarning("Variable: Pop Up switch Action is referencing a Variable that does not exist!");
    } else if (runtimeVariable->type != VariableType::PopUp) {
        LogWarning("Variable: Pop Up switch Action is referencing a Variable that is not a PopUp!");
        runtimeVariable = {};
    }
    if (numSockets <= 0) LogWarning("Could not compute Random check because no values were possible!");
    return numSockets > 0 && runtimeVariable ? runtimeVariable->IntegerValue() : -1;
}

// ---- Sequences

int ActionVarSequence::GetNextOutputIndex() {
    if (numSockets <= 0) {
        LogWarning("Could not compute Random check because no values were possible!");
        return -1;
    }
    if (!saveToVariable) {
        int& place = RuntimeActionList::StoredOf(*this, parentList).ownVarValue;
        const int output = place;
        if (++place >= numSockets) place = doLoop ? 0 : numSockets - 1;
        return output;
    }
    if (!runtimeVariable) return -1;
    if (runtimeVariable->type != VariableType::Integer) {
        LogWarning(
            "'Variable: Run sequence' Action is referencing a Variable that does not exist or is not an Integer!");
        return -1;
    }
    const int place = std::max(runtimeVariable->IntegerValue(), 1);  // from 1
    int next = place + 1;
    if (next > numSockets) next = doLoop ? 1 : numSockets;
    runtimeVariable->setIntegerValue(next);
    runtimeVariable->Upload(location, runtimeVariable.variables);
    return place - 1;
}

// ---- Presets

std::shared_ptr<ActionVarPreset> ActionVarPreset::CreateNew_Global(int presetID) {
    auto made = std::make_shared<ActionVarPreset>();
    made->presetID = presetID;
    return made;
}
std::shared_ptr<ActionVarPreset> ActionVarPreset::CreateNew_Local(int presetID) {
    auto made = CreateNew_Global(presetID);
    made->location = VariableLocation::Local;
    return made;
}

void ActionVarPreset::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    presetID = AssignVariableID(parameters, parameterID, presetID);
}

float ActionVarPreset::Run() {
    if (location == VariableLocation::Local && !isAssetFile) {
        if (LocalVariables* variables = localVariables()) variables->AssignFromPreset(presetID);
    } else {
        KickStarter::runtimeVariables().AssignFromPreset(presetID, true);
    }
    return 0;
}

}
