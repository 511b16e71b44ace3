#include "vekworks/actions/ParameterActions.h"

#include "engine/core/Random.h"
#include "engine/core/Reader.h"
#include "engine/motion/Animator.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/variables/GlobalVariables.h"
#include "vekworks/variables/LocalVariables.h"
#include "vekworks/variables/Variables.h"

namespace Vek {

using Type = ParameterType;

template <class Self, class Base>
ActionParameters* ParameterAction<Self, Base>::FindParameters(bool areOwn, ActionParameters* ownParameters) {
    if (areOwn) return ownParameters;
    if (actionListSource == ActionListSource::AssetFile)
        return actionListAsset ? actionListAsset->GetParameters() : nullptr;
    actionList = Action::AssignFile<ActionList>(actionListConstantID, actionList);
    return actionList ? actionList->RunParameters() : nullptr;
}

// ---- Setting

void ActionParamSet::Enter(Engine::SceneObject* value) {
    sceneObjectValue = value;
}
void ActionParamSet::Enter(Engine::Asset* value) {
    engineObjectValue = value;
}
void ActionParamSet::Enter(Variables* component, int variableID) {
    variables = component;
    intValue = variableID;
}

void ActionParamSet::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    ActionParameters* target = FindParameters(changeOwn, parameters);
    _parameter = GetParameterWithID(target, parameterID);
    _parameterToCopy = GetParameterWithID(target, parameterToCopyID);

    const bool isForAsset =
        changeOwn ? isAssetFile : actionListSource == ActionListSource::AssetFile && !isAssetFile;
    if (_parameter && _parameter->parameterType == Type::SceneObject && isForAsset && sceneObjectValue &&
        !sceneObjectConstantID) {
        if (const ConstantID* constantID = sceneObjectValue->get<ConstantID>())
            sceneObjectConstantID = constantID->constantID;
        else
            VekDebug::LogWarning("'" + sceneObjectValue->name() +
                                     "' must have a Constant ID component in order to be passed as a parameter to "
                                     "an asset file.",
                                 sceneObjectValue);
    }
    runtimeSceneObjectValue = AssignFile<Engine::SceneObject>(sceneObjectConstantID, sceneObjectValue);
    runtimeConstantID = sceneObjectConstantID;
    if (_parameter && setParamMethod == SetParamMethod::EnteredHere) AssignEntered(parameters);
}

void ActionParamSet::AssignEntered(ActionParameters* parameters) {
    const Type type = _parameter->parameterType;
    const ActionParameter* own = GetParameterWithID(parameters, ownParamID);
    if (own && own->parameterType != type) own = nullptr;
    switch (type) {
        case Type::SceneObject:
            runtimeSceneObjectValue =
                AssignFile<Engine::SceneObject>(parameters, ownParamID, sceneObjectConstantID, sceneObjectValue);
            if (own) runtimeConstantID = own->intValue;
            break;
        case Type::InventoryItem:
            intValue = AssignInvItemID(parameters, ownParamID, intValue);
            break;
        case Type::Document:
            intValue = AssignDocumentID(parameters, ownParamID, intValue);
            break;
        case Type::GlobalVariable:
        case Type::LocalVariable:
            intValue = AssignVariableID(parameters, ownParamID, intValue);
            break;
        case Type::Integer:
        case Type::PopUp:
            intValue = AssignInteger(parameters, ownParamID, intValue);
            break;
        case Type::Boolean:
            intValue = int(AssignBoolean(parameters, ownParamID, BoolValue(intValue == 1)));
            break;
        case Type::String:
            stringValue = AssignString(parameters, ownParamID, stringValue);
            break;
        case Type::Float:
            floatValue = AssignFloat(parameters, ownParamID, floatValue);
            break;
        case Type::Vector3:
            vector3Value = AssignVector3(parameters, ownParamID, vector3Value);
            break;
        case Type::EngineObject:
            if (own) engineObjectValue = own->objectValue;
            break;
        case Type::ComponentVariable:
            runtimeVariables = own ? own->variables.get() : AssignFile<Variables>(sceneObjectConstantID, variables);
            if (own) intValue = own->intValue;
            break;
    }
}

float ActionParamSet::Run() {
    if (!_parameter) {
        LogWarning("Cannot set parameter value since it cannot be found!");
        return 0;
    }
    switch (setParamMethod) {
        case SetParamMethod::EnteredHere:
            SetEntered();
            break;
        case SetParamMethod::CopiedFromGlobalVariable:
            CopyVariable();
            break;
        case SetParamMethod::Random:
            SetRandom();
            break;
        case SetParamMethod::CopiedFromParameter:
            if (_parameterToCopy)
                _parameter->CopyValues(*_parameterToCopy);
            else
                LogWarning("Cannot copy parameter value since it cannot be found!");
            break;
        case SetParamMethod::CopiedFromAnimator:
            CopyFromAnimator();
            break;
    }
    return 0;
}

void ActionParamSet::SetEntered() {
    switch (_parameter->parameterType) {
        case Type::SceneObject:
            _parameter->sceneObject = runtimeSceneObjectValue;
            _parameter->intValue = runtimeConstantID;
            break;
        case Type::String:
            _parameter->stringValue = stringValue;
            break;
        case Type::Float:
            _parameter->floatValue = floatValue;
            break;
        case Type::EngineObject:
            _parameter->objectValue = engineObjectValue;
            break;
        case Type::Vector3:
            _parameter->vector3Value = vector3Value;
            break;
        case Type::ComponentVariable:
            _parameter->SetValue(runtimeVariables.get(), intValue);
            break;
        default:
            _parameter->intValue = intValue;
    }
}

void ActionParamSet::CopyVariable() {
    GVar* variable = GlobalVariables::GetVariable(globalVariableID, true);
    if (!variable) return;
    switch (_parameter->parameterType) {
        case Type::SceneObject:
            _parameter->SetValue(variable->SceneObjectValue());
            break;
        case Type::InventoryItem:
        case Type::Document:
            CopyID(*variable);
            break;
        case Type::String:
            _parameter->stringValue =
                GlobalVariables::GetStringValue(globalVariableID, true, Options::GetLanguage());
            break;
        case Type::Float:
            _parameter->floatValue = variable->FloatValue();
            break;
        case Type::Integer:
        case Type::Boolean:
        case Type::PopUp:
            _parameter->intValue = variable->IntegerValue();
            break;
        case Type::EngineObject:
            _parameter->objectValue = variable->AssetObjectValue();
            break;
        case Type::Vector3:
            _parameter->vector3Value = variable->Vector3Value();
            break;
        case Type::GlobalVariable:
        case Type::LocalVariable:
        case Type::ComponentVariable:
            break;
    }
}

/// Items can also be given by their names.
void ActionParamSet::CopyID(GVar& variable) {
    const bool isItem = _parameter->parameterType == Type::InventoryItem;
    if (variable.type == VariableType::Integer) {
        _parameter->intValue = variable.IntegerValue();
    } else if (isItem && variable.type == VariableType::String) {
        if (const InvItem* item = InventoryManager::FindItem(variable.TextValue())) _parameter->intValue = item->id;
    } else {
        LogWarning(isItem ? "Only variables of type Integer or String can update an Inventory item parameter"
                          : "Only variables of type Integer can update a Document parameter");
    }
}

void ActionParamSet::SetRandom() {
    switch (_parameter->parameterType) {
        case Type::Float:
            _parameter->floatValue = Engine::Random::range(floatValue, floatValueMax);
            break;
        case Type::Integer:
            _parameter->intValue = Engine::Random::range(intValue, intValueMax + 1);
            break;
        case Type::Boolean:
            _parameter->intValue = Engine::Random::range(0, 2);
            break;
        case Type::PopUp: {
            const PopUpLabelData* labels = KickStarter::variablesManager().GetPopUpLabelData(_parameter->popUpID);
            if (labels) _parameter->intValue = Engine::Random::range(0, labels->Length());
            break;
        }
        default:
            LogWarning("Parameters of type '" + Engine::labelOf(_parameter->parameterType) +
                       "' cannot be set randomly.");
    }
}

void ActionParamSet::CopyFromAnimator() {
    if (!runtimeAnimator)
        return LogWarning("Cannot set the value of parameter " + _parameter->label +
                          ", because no Animator was found.");
    if (animatorParameterName.empty())
        return LogWarning("Cannot set a parameter value from Animator because no Animator parameter was named.");
    switch (_parameter->parameterType) {
        case Type::Float:
            _parameter->floatValue = runtimeAnimator->floatOf(animatorParameterName);
            break;
        case Type::Integer:
        case Type::PopUp:
            _parameter->intValue = runtimeAnimator->intOf(animatorParameterName);
            break;
        case Type::Boolean:
            _parameter->intValue = runtimeAnimator->boolOf(animatorParameterName);
            break;
        default:
            LogWarning("Parameters of type '" + Engine::labelOf(_parameter->parameterType) +
                       "' cannot be set from an Animator.");
    }
}

// ---- Checking

void ActionParamCheck::Enter(Engine::SceneObject* value) {
    compareObject = value;
}
void ActionParamCheck::Enter(Engine::Asset* value) {
    compareEngineObject = value;
}
void ActionParamCheck::Enter(Variables* component, int variableID) {
    compareVariables = component;
    compareVariableID = variableID;
}

void ActionParamCheck::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    ActionParameters* list = FindParameters(checkOwn, parameters);
    _parameter = GetParameterWithID(list, parameterID);
    _compareParameter = GetParameterWithID(list, compareParameterID);
    if (_parameter == _compareParameter) _compareParameter = nullptr;
    runtimeCompareVariables = nullptr;
    runtimeCompareObject = AssignFile<Engine::SceneObject>(compareObjectConstantID, compareObject);
}

int ActionParamCheck::GetNextOutputIndex() {
    if (!_parameter) return -1;
    const InvItem* item = nullptr;
    const GVar* variable = nullptr;
    const Document* document = nullptr;
    switch (_parameter->parameterType) {
        case Type::InventoryItem:
            item = InventoryManager::FindItem(compareVariableID);
            break;
        case Type::Document:
            document = InventoryManager::FindDocument(compareVariableID);
            break;
        case Type::GlobalVariable:
            variable = GlobalVariables::GetVariable(compareVariableID, true);
            break;
        case Type::LocalVariable:
            if (!isAssetFile) variable = LocalVariables::GetVariable(compareVariableID, localVariables());
            break;
        case Type::ComponentVariable:
            runtimeCompareVariables = AssignFile<Variables>(compareObjectConstantID, compareVariables);
            if (runtimeCompareVariables) variable = runtimeCompareVariables->GetVariable(compareVariableID);
            break;
        default:
            return CheckCondition(nullptr, nullptr, nullptr) ? 0 : 1;
    }
    if (compareVariableID == -1) return -1;
    return CheckCondition(item, variable, document) ? 0 : 1;
}

const ActionParameter* ActionParamCheck::Comparison(ParameterType type) const {
    return _compareParameter && _compareParameter->parameterType == type ? _compareParameter : nullptr;
}

bool ActionParamCheck::CheckCondition(const InvItem* compareItem, const GVar* compareVariable,
                                      const Document* compareDocument) {
    if (!_parameter) {
        LogWarning("Cannot check state of variable since it cannot be found!");
        return false;
    }
    const int value = _parameter->intValue;
    const ActionParameter* other = Comparison(_parameter->parameterType);
    switch (_parameter->parameterType) {
        case Type::GlobalVariable:
        case Type::LocalVariable:
            return other ? value == other->intValue : compareVariable && value == compareVariable->id;
        case Type::InventoryItem:
            return other ? value == other->intValue : compareItem && value == compareItem->id;
        case Type::Document:
            return other ? value == other->intValue : compareDocument && value == compareDocument->ID;
        case Type::ComponentVariable:
            if (other) return value == other->intValue && _parameter->variables == other->variables;
            return compareVariable && value == compareVariable->id &&
                   _parameter->variables == runtimeCompareVariables;
        case Type::Integer:
        case Type::PopUp:
            return holds(value, intCondition, other ? other->intValue : intValue);
        case Type::Boolean:
            return holds(value, boolCondition, other ? other->intValue : int(boolValue));
        case Type::Float:
            return holds(_parameter->floatValue, intCondition, other ? other->floatValue : floatValue);
        case Type::String:
            return holds(_parameter->stringValue, boolCondition,
                         other ? other->stringValue : ConvertTokens(stringValue));
        case Type::Vector3: {
            const ActionParameter* length = Comparison(Type::Float);
            return holds(_parameter->vector3Value, vectorCondition, other ? other->vector3Value : vector3Value,
                         length ? length->floatValue : floatValue);
        }
        case Type::EngineObject:
            return _parameter->objectValue == (other ? other->objectValue : compareEngineObject);
        case Type::SceneObject:
            return CheckObject();
    }
    return false;
}

bool ActionParamCheck::CheckObject() {
    if (sceneObjectCompareType == SceneObjectCompareType::ConstantID) {
        const ActionParameter* number = Comparison(Type::Integer);
        return _parameter->intValue == (number ? number->intValue : intValue);
    }
    const ActionParameter* other = Comparison(Type::SceneObject);
    const int constantID = other ? other->intValue : compareObjectConstantID;
    return _parameter->sceneObject == (other ? other->sceneObject : runtimeCompareObject) ||
           (constantID != 0 && constantID != -1 && constantID == _parameter->intValue);
}

template class ParameterAction<ActionParamSet, Action>;
template class ParameterAction<ActionParamCheck, ActionCheck>;

}
