#include "vekworks/actionlist/SetParametersBase.h"

#include "vekworks/core/ConstantID.h"
#include "vekworks/core/VekDebug.h"

namespace Vek {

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
    if (constantID && constantID->constantID) return target.SetValue(object, constantID->constantID);
    if (object && sendingToAsset)
        VekDebug::LogWarning("'" + object->name() + "' requires a ConstantID script component!", object);
    target.SetValue(object, from.intValue);
}

}

void SetParametersBase::BulkAssignParameterValues(std::vector<ActionParameter>& targetParameters,
                                                  const std::vector<ActionParameter>& fromParameters,
                                                  bool sendingToAsset) {
    for (size_t i = 0; i < std::min(targetParameters.size(), fromParameters.size()); ++i) {
        ActionParameter& target = targetParameters[i];
        const ActionParameter& from = fromParameters[i];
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
}

}
