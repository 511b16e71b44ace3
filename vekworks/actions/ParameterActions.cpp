/*
 * Sets one parameter of a list: the action's own list, another one in the scene or a list asset.
 * AssignValues looks up the target and the parameter to copy from, and for an entered value it
 * also prepares a complete replacement, because Run isn't given the own list's parameters. Run
 * then writes through the pointer kept from that lookup, so the target has to stay in place
 * between the two calls. In each way of setting a value except copying a parameter, the target's
 * type decides which field is filled.
 */
#include "vekworks/actions/ParameterActions.h"

#include "engine/core/Labels.h"
#include "engine/core/Random.h"
#include "engine/motion/Animator.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/variables/GlobalVariables.h"
#include "vekworks/variables/Variables.h"

namespace Vek {

using Type = ParameterType;

// Shared by the setting and the checking action. With areOwn, the source and list fields are
// ignored. The result is null if no asset is set or the scene list can't be found.
template <class Self, class Base>
ActionParameters* ParameterAction<Self, Base>::FindParameters(bool areOwn, ActionParameters* ownParameters) {
    if (areOwn) return ownParameters;
    if (actionListSource == ActionListSource::AssetFile)
        return actionListAsset ? actionListAsset->GetParameters() : nullptr;
    // The list that was found replaces the reference in actionList. The call needs the Action:: in
    // front, because unqualified names aren't looked up in a base class that depends on a template
    // parameter.
    actionList = Action::AssignFile<ActionList>(actionListConstantID, actionList);
    return actionList ? actionList->RunParameters() : nullptr;
}

// The body of FindParameters is visible only in this file, so both versions are instantiated here;
// the check in ParameterChecks.cpp links to the second one. Another action that derives from
// ParameterAction and calls it needs its own line.
template class ParameterAction<ActionParamSet, Action>;
template class ParameterAction<ActionParamCheck, ActionCheck>;

void ActionParamSet::Enter(Engine::SceneObject* value) {
    sceneObjectValue = value;
}
void ActionParamSet::Enter(Engine::Asset* value) {
    engineObjectValue = value;
}
// A ComponentVariable parameter takes two values, the component and the variable's id, and the id
// shares intValue with plain numbers.
void ActionParamSet::Enter(Variables* component, int variableID) {
    variables = component;
    intValue = variableID;
}

void ActionParamSet::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    ActionParameters* target = FindParameters(changeOwn, parameters);
    _parameter = GetParameterWithID(target, parameterID);
    // Looked up in the list that is changed, which needn't be the one that contains this action.
    // The own list supplies values through ownParamID instead.
    _parameterToCopy = GetParameterWithID(target, parameterToCopyID);

    if (_parameter && setParamMethod == SetParamMethod::EnteredHere) entered = Entered(parameters);
}

/// With the value of this list's own parameter, if that has a fitting type.
ActionParameter ActionParamSet::Entered(ActionParameters* parameters) {
    // Starting from a copy keeps everything that the switch doesn't set, so that Run can replace
    // the whole parameter.
    ActionParameter value = *_parameter;
    const ActionParameter* own = GetParameterWithID(parameters, ownParamID);
    // Matters where own is read directly below: a parameter of another type is dropped there, and
    // the entered value counts. The Assign calls get ownParamID itself.
    if (own && own->parameterType != value.parameterType) own = nullptr;
    // The type of the target picks the field, not the kind of value given to CreateNew. If 2.5 is
    // entered for an Integer parameter, it sits unread in floatValue, and intValue is stored.
    switch (value.parameterType) {
        case Type::SceneObject:
            // Has to come first, since both the lookup and the stored number below use
            // sceneObjectConstantID.
            NoteConstantID();
            value.sceneObject =
                AssignFile<Engine::SceneObject>(parameters, ownParamID, sceneObjectConstantID, sceneObjectValue);
            value.intValue = own ? own->intValue : sceneObjectConstantID;
            break;
        case Type::InventoryItem:
            value.intValue = AssignInvItemID(parameters, ownParamID, intValue);
            break;
        case Type::Document:
            value.intValue = AssignDocumentID(parameters, ownParamID, intValue);
            break;
        case Type::GlobalVariable:
        case Type::LocalVariable:
            value.intValue = AssignVariableID(parameters, ownParamID, intValue);
            break;
        case Type::Integer:
        case Type::PopUp:
            value.intValue = AssignInteger(parameters, ownParamID, intValue);
            break;
        case Type::Boolean:
            // Only 1 counts as true; an intValue of 2 is entered as false.
            value.intValue = int(AssignBoolean(parameters, ownParamID, BoolValue(intValue == 1)));
            break;
        case Type::String:
            value.stringValue = AssignString(parameters, ownParamID, stringValue);
            break;
        case Type::Float:
            value.floatValue = AssignFloat(parameters, ownParamID, floatValue);
            break;
        case Type::Vector3:
            value.vector3Value = AssignVector3(parameters, ownParamID, vector3Value);
            break;
        case Type::EngineObject:
            value.objectValue = own ? own->objectValue : engineObjectValue;
            break;
        case Type::ComponentVariable:
            value.variables = own ? own->variables.get() : AssignFile<Variables>(sceneObjectConstantID, variables);
            value.intValue = own ? own->intValue : intValue;
            break;
    }
    return value;
}

/// For an asset, whose parameters can name an object only by its number.
void ActionParamSet::NoteConstantID() {
    // True in two cases: the action changes its own list and that is an asset, or it is in a scene
    // and changes an asset.
    const bool isForAsset =
        changeOwn ? isAssetFile : actionListSource == ActionListSource::AssetFile && !isAssetFile;
    // A number that is already set is kept, even if the object has a different one.
    if (!isForAsset || !sceneObjectValue || sceneObjectConstantID) return;
    if (const ConstantID* constantID = sceneObjectValue->get<ConstantID>())
        sceneObjectConstantID = constantID->constantID;
    else
        VekDebug::LogWarning("'" + sceneObjectValue->name() +
                                 "' must have a Constant ID component in order to be passed as a parameter to "
                                 "an asset file.",
                             sceneObjectValue);
}

float ActionParamSet::Run() {
    if (!_parameter) {
        LogWarning("Cannot set parameter value since it cannot be found!");
        return 0;
    }
    switch (setParamMethod) {
        // AssignValues fills entered whenever it finds the parameter and this method is chosen, so
        // the null check above covers this too. Changes made to the parameter since then are
        // overwritten.
        case SetParamMethod::EnteredHere:
            *_parameter = *entered;
            break;
        case SetParamMethod::CopiedFromGlobalVariable:
            CopyVariable();
            break;
        case SetParamMethod::Random:
            SetRandom();
            break;
        case SetParamMethod::CopiedFromParameter: {
            if (!_parameterToCopy) {
                LogWarning("Cannot copy parameter value since it cannot be found!");
                break;
            }
            // The labels belong to the target unless the source brings its own. A target with
            // label set 4 keeps 4 when it copies an Integer parameter, but takes over 7 from a
            // PopUp parameter with set 7.
            const int ownLabels = _parameter->popUpID;
            _parameter->CopyValues(*_parameterToCopy);
            if (_parameterToCopy->parameterType != Type::PopUp) _parameter->popUpID = ownLabels;
            break;
        }
        case SetParamMethod::CopiedFromAnimator:
            CopyFromAnimator();
            break;
    }
    return 0;
}

void ActionParamSet::CopyVariable() {
    GVar* variable = GlobalVariables::GetVariable(globalVariableID, true);
    // An unknown variable leaves the parameter as it was.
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
            // Takes the wording in the language that is set at this moment.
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
        // These parameters hold a reference to a variable, not a value, so nothing is copied.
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
        // A name that no item has leaves the old id in place, without a warning here.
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
            // The maximum can be drawn too: 1 and 6 give 1 to 6.
            _parameter->intValue = Engine::Random::within(intValue, intValueMax);
            break;
        case Type::Boolean:
            // The upper bound has to be exclusive here, so that only 0 or 1 is drawn.
            _parameter->intValue = Engine::Random::range(0, 2);
            break;
        case Type::PopUp: {
            // The value is an index into the labels, so three labels give 0, 1 or 2. Without label
            // data the parameter keeps its value.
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
            // Stored as 1 or 0, as for other Boolean parameters.
            _parameter->intValue = runtimeAnimator->boolOf(animatorParameterName);
            break;
        default:
            LogWarning("Parameters of type '" + Engine::labelOf(_parameter->parameterType) +
                       "' cannot be set from an Animator.");
    }
}

}
