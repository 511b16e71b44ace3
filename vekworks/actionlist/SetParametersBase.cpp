/*
 * Carries parameter values from prepared sets, or from another parameter list, into the parameters
 * of a list or an asset. The public overloads find the target parameters and pass them to the
 * private one, which picks the set for the run and matches values by ID. BulkAssignParameterValues
 * matches by index instead. Both end in `assign`, which copies according to the target's type.
 */
#include "vekworks/actionlist/SetParametersBase.h"

#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/VekDebug.h"

namespace Vek {

// Rebuilds both vectors in the order of the targets and keeps old values by ID. With targets 3 and
// 5, local values for 5 and 3 and links 7 and -1, the result is values for 3 and 5 with links -1
// and 7. Values whose ID no target has are dropped, and a new target gets the link -1.
void SetParametersBase::SyncLists(const std::vector<ActionParameter>& targetParameters,
                                  std::vector<ActionParameter>& localParameters, std::vector<int>& links) {
    std::vector<ActionParameter> newParameters;
    std::vector<int> newLinks;
    for (const ActionParameter& target : targetParameters) {
        newParameters.emplace_back(target, true);
        newLinks.push_back(-1);
        for (size_t i = 0; i < localParameters.size(); ++i) {
            if (localParameters[i].ID != target.ID) continue;
            newParameters.back().CopyValues(localParameters[i]);
            // There may be fewer links than values; the link then stays -1.
            if (i < links.size()) newLinks.back() = links[i];
            break;
        }
    }
    localParameters.swap(newParameters);
    links.swap(newLinks);
}

namespace {

void assignObject(ActionParameter& target, const ActionParameter& from, bool sendingToAsset) {
    Engine::SceneObject* object = from.sceneObject;
    const ConstantID* constantID = object ? object->get<ConstantID>() : nullptr;
    // The object's own ID takes precedence over the number stored with the value, which is used
    // only if the object is null or has no ID.
    if (constantID && constantID->constantID) return target.SetValue(object, constantID->constantID);
    // This only warns: the object is still assigned below.
    if (object && sendingToAsset)
        VekDebug::LogWarning("'" + object->name() + "' requires a ConstantID script component!", object);
    target.SetValue(object, from.intValue);
}

void assign(ActionParameter& target, const ActionParameter& from, bool sendingToAsset) {
    // The target's type decides which field of the source is read; the source's own type isn't
    // checked. Types without a case, such as InventoryItem, keep their value in intValue.
    switch (target.parameterType) {
        case ParameterType::String:
            target.SetValue(from.stringValue);
            break;
        case ParameterType::Float:
            target.SetValue(from.floatValue);
            break;
        case ParameterType::Vector3:
            target.SetValue(from.vector3Value);
            break;
        case ParameterType::EngineObject:
            target.SetValue(from.objectValue.get());
            break;
        case ParameterType::ComponentVariable:
            target.SetValue(from.variables.get(), from.intValue);
            break;
        case ParameterType::SceneObject:
            assignObject(target, from, sendingToAsset);
            break;
        default:
            target.SetValue(from.intValue);
    }
}

// Null is refused silently, a wrong type with a warning.
bool isOfType(const ActionParameter* parameter, ParameterType type, const char* name) {
    if (!parameter) return false;
    if (parameter->parameterType == type) return true;
    VekDebug::LogWarning("Cannot set the value of parameter " + std::to_string(parameter->ID) + " ('" +
                         parameter->label + "') as it is not of the type '" + name + "'.");
    return false;
}

}

bool SetParametersBase::AssignObject(ActionParameter* parameter, Engine::SceneObject* object) {
    if (!isOfType(parameter, ParameterType::SceneObject, "Game Object")) return false;
    parameter->SetValue(object);
    return true;
}

bool SetParametersBase::AssignItem(ActionParameter* parameter, int itemID) {
    if (!isOfType(parameter, ParameterType::InventoryItem, "Inventory Item")) return false;
    parameter->SetValue(itemID);
    return true;
}

void SetParametersBase::BulkAssignParameterValues(std::vector<ActionParameter>& targetParameters,
                                                  const std::vector<ActionParameter>& fromParameters,
                                                  bool sendingToAsset) {
    // Stops at the shorter list: with three targets and two values, the third target keeps what it
    // had.
    for (size_t i = 0; i < std::min(targetParameters.size(), fromParameters.size()); ++i)
        assign(targetParameters[i], fromParameters[i], sendingToAsset);
}

// ---- Prepared values

const SetParametersBase::GUIData* SetParametersBase::GetFromParameters(int index) const {
    // Run 0 uses the initial set, run 1 the first successive one. With two successive sets, run 3
    // has none and gets null.
    if (index <= 0) return &initialGUIData;
    return size_t(index) <= successiveGUIData.size() ? &successiveGUIData[size_t(index) - 1] : nullptr;
}

void SetParametersBase::AssignParameterValues(ActionList& list, int runIndex) const {
    AssignParameterValues(list.RunParameters(), runIndex,
                          list.source == ActionListSource::AssetFile && list.syncParamValues);
}

void SetParametersBase::AssignParameterValues(ActionListAsset& asset, int runIndex) const {
    AssignParameterValues(asset.GetParameters(), runIndex, true);
}

void SetParametersBase::AssignParameterValues(std::vector<ActionParameter>* parameters, int runIndex,
                                              bool sendingToAsset) const {
    const GUIData* values = GetFromParameters(runIndex);
    // Without a set for this run, the parameters keep their present values.
    if (!values || !parameters) return;
    for (size_t i = 0; i < std::min(values->fromParameters.size(), values->parameterIDs.size()); ++i)
        for (ActionParameter& target : *parameters)
            if (target.ID == values->parameterIDs[i]) assign(target, values->fromParameters[i], sendingToAsset);
}

}
