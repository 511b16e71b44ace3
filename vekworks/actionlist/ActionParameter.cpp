/*
 * Holds one typed value that a list receives and turns it into a label for players, a plain text,
 * or save data and back. The type decides which fields count, so reading, saving and loading
 * switch on it. The setters first empty the value fields and then fill those they were given,
 * which keeps remains of an earlier value from showing up later. GetSaveData and LoadData must
 * agree on the format for each type, so a change to one needs its counterpart in the other.
 */
#include "vekworks/actionlist/ActionParameter.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/AssetLoader.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/savetext/VectorText.h"
#include "vekworks/variables/GlobalVariables.h"
#include "vekworks/variables/LocalVariables.h"
#include "vekworks/variables/Variables.h"

namespace Vek {

using Engine::numberOfText;
using Engine::textOfNumber;

ActionParameter::ActionParameter(int ID) : label("Parameter " + textOfNumber(ID + 1)), ID(ID) {}

ActionParameter::ActionParameter(const std::vector<int>& idArray) {
    ID = newID(idArray);
    // Needs the ID set just above: if that is 2, the label becomes "Parameter 3".
    label = "Parameter " + textOfNumber(ID + 1);
}

// With the flag off, the copy has the other's ID, texts and type but default values, so intValue
// is -1 whatever the other one holds.
ActionParameter::ActionParameter(const ActionParameter& other, bool alsoCopyValues)
    : label(other.label), description(other.description), ID(other.ID), parameterType(other.parameterType) {
    // These belong to the type, not to the value.
    popUpID = other.popUpID;
    sceneObjectParameterReferences = other.sceneObjectParameterReferences;
    if (alsoCopyValues) CopyValues(other);
}

// Copies from a newly made parameter: intValue goes back to -1 and the references to null. Label,
// description, ID and type stay, since CopyValues doesn't touch them.
void ActionParameter::Reset() {
    CopyValues(ActionParameter());
}

// A new value field must be added here too, or Reset and the copying constructor will miss it.
void ActionParameter::CopyValues(const ActionParameter& other) {
    intValue = other.intValue;
    constantID = other.constantID;
    popUpID = other.popUpID;
    floatValue = other.floatValue;
    stringValue = other.stringValue;
    sceneObject = other.sceneObject;
    objectValue = other.objectValue;
    vector3Value = other.vector3Value;
    sceneObjectParameterReferences = other.sceneObjectParameterReferences;
    variables = other.variables;
}

// Scene objects count as well because intValue holds their constant ID, and so do pop-ups, whose
// value is the index of a label.
bool ActionParameter::IsIntegerBased() const {
    switch (parameterType) {
        case ParameterType::String:
        case ParameterType::Float:
        case ParameterType::EngineObject:
        case ParameterType::Vector3:
            return false;
        default:
            return true;
    }
}

// ---- Setting

void ActionParameter::Clear() {
    // The same as the field's default. popUpID and sceneObjectParameterReferences are left alone
    // here because they describe the type, and SetValue below still needs the latter.
    intValue = -1;
    floatValue = 0;
    stringValue.clear();
    sceneObject = nullptr;
    objectValue = nullptr;
    vector3Value = {0, 0, 0};
    variables = nullptr;
}

void ActionParameter::SetValue(int value) {
    Clear();
    intValue = value;
    // If no object has this constant ID, sceneObject stays null but intValue keeps the ID, so it
    // can still be saved. References to templates aren't looked up.
    if (parameterType == ParameterType::SceneObject &&
        sceneObjectParameterReferences == SceneObjectParameterReferences::ReferenceSceneInstance)
        if (const ConstantID* found = ConstantID::GetComponent(value)) sceneObject = &found->object();
}
void ActionParameter::SetValue(float value) {
    Clear();
    floatValue = value;
}
void ActionParameter::SetValue(const std::string& value) {
    std::string converted = AdvGame::ConvertTokens(value);  // must come first: the text may be this parameter's own
    Clear();
    stringValue = std::move(converted);
}
void ActionParameter::SetValue(Engine::Vector3 value) {
    Clear();
    vector3Value = value;
}
void ActionParameter::SetValue(Engine::SceneObject* object) {
    Clear();
    sceneObject = object;
}
void ActionParameter::SetValue(Engine::SceneObject* object, int constantID) {
    SetValue(object);
    // Must come after the call above, which sets intValue to -1 while clearing.
    intValue = constantID;
}
void ActionParameter::SetValue(Engine::Asset* object) {
    Clear();
    objectValue = object;
}
void ActionParameter::SetValue(Variables* component, int variableID) {
    Clear();
    variables = component;
    intValue = variableID;
}

// ---- Reading

GVar* ActionParameter::GetVariable() const {
    // The ID alone doesn't identify a component variable: without its component the result is
    // null, and callers have to expect that.
    switch (parameterType) {
        case ParameterType::GlobalVariable:
            return GlobalVariables::GetVariable(intValue, true);
        case ParameterType::LocalVariable:
            return LocalVariables::GetVariable(intValue);
        case ParameterType::ComponentVariable:
            return variables ? variables->GetVariable(intValue) : nullptr;
        default:
            return nullptr;
    }
}

// Prefers a translated name and falls back to GetValueAsString if the item, document, label set or
// variable isn't found. A parameter without its scene object gives an empty text instead.
std::string ActionParameter::GetLabel() const {
    switch (parameterType) {
        case ParameterType::SceneObject:
            if (!sceneObject) return "";
            // The order matters for an object that has both components: the hotspot's name wins
            // over the character's.
            if (Hotspot* hotspot = sceneObject->get<Hotspot>()) return hotspot->GetName(Options::GetLanguage());
            if (Char* character = sceneObject->get<Char>()) return character->GetName(Options::GetLanguage());
            return sceneObject->name();
        case ParameterType::InventoryItem:
            if (const InvItem* item = InventoryManager::FindItem(intValue))
                return item->GetLabel(Options::GetLanguage());
            break;
        case ParameterType::Document:
            if (Document* document = InventoryManager::FindDocument(intValue))
                return document->GetTitleText(Options::GetLanguage());
            break;
        case ParameterType::PopUp:
            if (KickStarter::variablesManager().GetPopUpLabelData(popUpID)) {
                GVar choice;  // which knows the labels' translations
                choice.type = VariableType::PopUp;
                choice.popUpID = popUpID;
                return choice.GetPopUpForIndex(intValue, Options::GetLanguage());
            }
            break;
        default:
            // Types that aren't variables get null here, so numbers and texts end up at the last
            // line.
            if (const GVar* variable = GetVariable()) return variable->label;
    }
    return GetValueAsString();
}

namespace {

constexpr char beforeBearer = ',';  // in saves, "3,12" is variable 3 of the object with constant ID 12

std::string constantIDOf(Engine::SceneObject* object) {
    if (!object) return "";
    const ConstantID* constantID = object->get<ConstantID>();
    // A constant ID of 0 counts as none, so such an object gets the warning and an empty text.
    if (constantID && constantID->constantID) return textOfNumber(constantID->constantID);
    VekDebug::LogWarning(
        "Could not save parameter data for '" + object->name() + "' as it has no Constant ID number.", object);
    return "";
}

}

std::string ActionParameter::GetValueAsString() const {
    switch (parameterType) {
        case ParameterType::SceneObject:
            if (!sceneObject && intValue > 0) return textOfNumber(intValue);  // it may be in another scene
            return constantIDOf(sceneObject);
        case ParameterType::PopUp: {
            if (PopUpLabelData* labels = KickStarter::variablesManager().GetPopUpLabelData(popUpID))
                return labels->GetValue(intValue);
            VekDebug::LogWarning("Could not get parameter text for PopUp parameter " + label +
                                 " as no PopUp preset with ID = " + textOfNumber(popUpID) + " was found");
            return textOfNumber(intValue);
        }
        case ParameterType::String:
            return stringValue;
        case ParameterType::Float:
            return textOfNumber(floatValue);
        case ParameterType::EngineObject:
            return objectValue ? objectValue->name() : "";
        case ParameterType::Vector3:
            return textOfVector(vector3Value);
        default:
            return textOfNumber(intValue);
    }
}

// ---- Saving

std::string ActionParameter::GetSaveData() const {
    // Saves the index, which LoadData reads back as a number. GetValueAsString would give the
    // label's text.
    if (parameterType == ParameterType::PopUp) return textOfNumber(intValue);
    if (parameterType == ParameterType::EngineObject)
        return AdvGame::PrepareStringForSaving(AssetLoader::GetSaveName(objectValue));
    // Without a component, the last line saves the bare number. If the component's object has no
    // constant ID, nothing follows the comma and LoadData finds no bearer.
    if (parameterType == ParameterType::ComponentVariable && variables)
        return textOfNumber(intValue) + beforeBearer + constantIDOf(&variables->object());
    return AdvGame::PrepareStringForSaving(GetValueAsString());
}

// Changes just the fields that belong to the type. Text that can't be read as a number gives 0 for
// number types, while a scene object keeps its former intValue but loses its object.
void ActionParameter::LoadData(const std::string& dataString) {
    switch (parameterType) {
        case ParameterType::SceneObject:
            sceneObject = nullptr;
            if (const auto id = numberOfText<int>(dataString)) {
                // Kept even if the lookup below fails, so that the next save writes the same ID
                // again.
                intValue = *id;
                if (const ConstantID* found = ConstantID::GetComponent(*id)) sceneObject = &found->object();
            }
            break;
        case ParameterType::String:
            stringValue = AdvGame::PrepareStringForLoading(dataString);
            break;
        case ParameterType::Float:
            floatValue = numberOfText<float>(dataString).value_or(0);
            break;
        case ParameterType::EngineObject:
            objectValue = AssetLoader::FindSaved<Engine::Asset>(AdvGame::PrepareStringForLoading(dataString));
            break;
        case ParameterType::Vector3:
            // Empty text keeps the present vector; text that can't be read as one gives zeros.
            if (!dataString.empty()) vector3Value = vectorOfText(dataString).value_or(Engine::Vector3(0));
            break;
        case ParameterType::ComponentVariable: {
            const auto parts = Engine::split(dataString, beforeBearer);
            intValue = parts.empty() ? 0 : numberOfText<int>(parts[0]).value_or(0);
            // "3,12" gives variable 3 and bearer 12, while "3" alone has no bearer and skips the
            // lookup.
            const auto bearer = parts.size() > 1 ? numberOfText<int>(parts[1]) : std::nullopt;
            // The present component stays if no other is found, so such a save changes just the
            // variable's ID.
            if (Variables* found = bearer ? ConstantID::GetComponent<Variables>(*bearer) : nullptr)
                variables = found;
            break;
        }
        default:
            intValue = numberOfText<int>(dataString).value_or(0);
    }
}

}
