// The action that checks parameters (ParameterActions.h).
#include "engine/core/Reader.h"
#include "engine/scene/SceneObject.h"
#include "vekworks/actions/ParameterActions.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/variables/GlobalVariables.h"
#include "vekworks/variables/LocalVariables.h"
#include "vekworks/variables/Variables.h"

namespace Vek {

using Type = ParameterType;

void ActionParamCheck::Enter(Engine::SceneObject* value) {
    compareObject = value;
}
void ActionParamCheck::Enter(Engine::Asset* value) {
    compareEngineObject = value;
}
// The id shares its field with those of items and documents; the parameter's type decides how it
// is looked up.
void ActionParamCheck::Enter(Variables* component, int variableID) {
    compareVariables = component;
    compareVariableID = variableID;
}

void ActionParamCheck::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    ActionParameters* list = FindParameters(checkOwn, parameters);
    _parameter = GetParameterWithID(list, parameterID);
    _compareParameter = GetParameterWithID(list, compareParameterID);
    // With the same id in both places, the parameter would be compared with itself. Dropping the
    // second one makes the entered value count instead.
    if (_parameter == _compareParameter) _compareParameter = nullptr;
    // Resolved again in GetNextOutputIndex, and only for a ComponentVariable parameter.
    runtimeCompareVariables = nullptr;
    runtimeCompareObject = AssignFile<Engine::SceneObject>(compareObjectConstantID, compareObject);
}

// Gives 0 if the condition holds, 1 if it doesn't and -1 if there is no parameter to check. Types
// that refer to something by id have it looked up first; the others go straight to CheckCondition,
// which reads the entered fields itself.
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
            // In a list asset the variable stays null, and then only a compare parameter can make
            // the check succeed.
            if (!isAssetFile) variable = LocalVariables::GetVariable(compareVariableID, localVariables());
            break;
        case Type::ComponentVariable:
            // Kept in a member because CheckCondition compares the component as well as the
            // variable's id.
            runtimeCompareVariables = AssignFile<Variables>(compareObjectConstantID, compareVariables);
            if (runtimeCompareVariables) variable = runtimeCompareVariables->GetVariable(compareVariableID);
            break;
        default:
            return CheckCondition(nullptr, nullptr, nullptr) ? 0 : 1;
    }
    if (compareVariableID == -1) return -1;
    return CheckCondition(item, variable, document) ? 0 : 1;
}

// Gives the compare parameter only if its type is exactly the one asked for; otherwise the caller
// falls back on the entered value. A PopUp parameter is therefore not compared with an Integer
// one, although both keep their value in intValue.
const ActionParameter* ActionParamCheck::Comparison(ParameterType type) const {
    return _compareParameter && _compareParameter->parameterType == type ? _compareParameter : nullptr;
}

bool ActionParamCheck::CheckCondition(const InvItem* compareItem, const GVar* compareVariable,
                                      const Document* compareDocument) {
    // GetNextOutputIndex has already returned in this case, so the warning is for direct calls.
    if (!_parameter) {
        LogWarning("Cannot check state of variable since it cannot be found!");
        return false;
    }
    const int value = _parameter->intValue;
    const ActionParameter* other = Comparison(_parameter->parameterType);
    switch (_parameter->parameterType) {
        case Type::GlobalVariable:
        case Type::LocalVariable:
            // A compare parameter wins over the entered id. Without one, an id that led to no
            // variable makes the check false. Items and documents follow the same pattern.
            return other ? value == other->intValue : compareVariable && value == compareVariable->id;
        case Type::InventoryItem:
            return other ? value == other->intValue : compareItem && value == compareItem->id;
        case Type::Document:
            return other ? value == other->intValue : compareDocument && value == compareDocument->ID;
        case Type::ComponentVariable:
            // Ids are only compared together with their component: variable 3 of one component
            // isn't variable 3 of another.
            if (other) return value == other->intValue && _parameter->variables == other->variables;
            return compareVariable && value == compareVariable->id &&
                   _parameter->variables == runtimeCompareVariables;
        case Type::Integer:
        case Type::PopUp:
            return holds(value, intCondition, other ? other->intValue : intValue);
        case Type::Boolean:
            return holds(value, boolCondition, other ? other->intValue : int(boolValue));
        case Type::Float:
            // Floats share intCondition with the whole numbers.
            return holds(_parameter->floatValue, intCondition, other ? other->floatValue : floatValue);
        case Type::String:
            return holds(Wording(_parameter->stringValue), boolCondition,
                         other ? Wording(other->stringValue) : Wording(*this, stringValue));
        // The compare parameter can be a Vector3, which replaces the entered vector, or a Float,
        // which replaces only the length. It can't be both, so the other half comes from the
        // entered fields. For an entered (3, 4, 0), Enter has already set that length to 5.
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
    // Here the parameter's number itself is checked, against an Integer parameter or intValue, and
    // the object plays no part.
    if (sceneObjectCompareType == SceneObjectCompareType::ConstantID) {
        const ActionParameter* number = Comparison(Type::Integer);
        return _parameter->intValue == (number ? number->intValue : intValue);
    }
    const ActionParameter* other = Comparison(Type::SceneObject);
    const int constantID = other ? other->intValue : compareObjectConstantID;
    // The same object is enough, and so is the same number, which helps if one side has only the
    // number. 0 and -1 are left out, or two different objects that both carry 0 would match.
    return _parameter->sceneObject == (other ? other->sceneObject : runtimeCompareObject) ||
           (constantID != 0 && constantID != -1 && constantID == _parameter->intValue);
}

}
