// The contents and parameters of an action list.
#include <algorithm>

#include "engine/core/Split.h"
#include "engine/scene/SceneObject.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/ActionsManager.h"
#include "vekworks/managers/SettingsLayer.h"
#include "vekworks/managers/SettingsManager.h"

namespace Vek {

void ActionList::onCreated() {
    DownloadParameters();
}

void ActionList::DownloadParameters() {
    if (source != ActionListSource::AssetFile) return;
    actions.clear();
    if (!assetFile || assetFile->actions.empty()) return;
    actions = assetFile->actions;
    for (const auto& action : actions)
        if (action) action->isAssetFile = false;

    if (syncParamValues) {
        useParameters = assetFile->useParameters;
        return;
    }
    if (useParameters && assetFile->useParameters && parameters.size() == assetFile->parameters.size()) {
        for (ActionParameter& own : parameters)  // authors needn't repeat what the asset says of them
            if (const auto* described = Action::GetParameterWithID(&assetFile->parameters, own.ID))
                own.parameterType = described->parameterType;
        return;
    }
    const bool takesValues = !useParameters;
    useParameters = assetFile->useParameters;
    if (!useParameters) return;
    parameters.clear();
    for (const ActionParameter& parameter : assetFile->parameters) parameters.emplace_back(parameter, takesValues);
}

const std::vector<std::shared_ptr<Action>>& ActionList::GetActions() const {
    static const std::vector<std::shared_ptr<Action>> none;
    if (source == ActionListSource::InScene) return actions;
    return assetFile ? assetFile->actions : none;
}

void ActionList::Initialise() {
    actions.clear();
    if (const auto action = Action::CreateNew(ActionsManager::GetDefaultAction())) actions.push_back(action);
}

int ActionList::IndexOf(const Action* action) const {
    for (size_t i = 0; i < actions.size(); ++i)
        if (actions[i].get() == action) return int(i);
    return -1;
}

int ActionList::FirstEnabled(int i) const {
    while (i < int(actions.size()) && actions[size_t(i)] && !actions[size_t(i)]->isEnabled) ++i;
    return i;
}

void ActionList::PrintActionComment(Action& action) {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (settings.actionCommentLogging == ActionCommentLogging::Never) return;
    if (action.showComment || settings.actionCommentLogging == ActionCommentLogging::Always)
        action.PrintComment(this, AssetSource());
}

void ActionList::TurnOn() {
    placeOnLayer(object(), &SettingsManager::hotspotLayer);
}
void ActionList::TurnOff() {
    placeOnLayer(object(), &SettingsManager::deactivatedLayer);
}

// ---- Parameters

std::vector<ActionParameter>* ActionList::RunParameters() {
    if (!useParameters) return nullptr;
    const bool usesAssetParameters = source == ActionListSource::AssetFile && syncParamValues && assetFile;
    return usesAssetParameters ? assetFile->GetParameters() : &parameters;
}

ActionParameter* ActionList::GetParameter(int parameterID) {
    return Action::GetParameterWithID(RunParameters(), parameterID);
}

ActionParameter* ActionList::GetParameter(const std::string& parameterLabel) {
    if (std::vector<ActionParameter>* own = RunParameters())
        for (ActionParameter& parameter : *own)
            if (parameter.label == parameterLabel) return &parameter;
    return nullptr;
}

namespace {
constexpr std::string_view parameterSeparator = "{PARAM_SEP}";
}

std::string ActionList::GetParameterData() {
    const std::vector<ActionParameter>* own = RunParameters();
    return own ? DataOf(*own) : "";
}

std::string ActionList::DataOf(const std::vector<ActionParameter>& parameters) {
    return Engine::joined(parameters, parameterSeparator, &ActionParameter::GetSaveData);
}

void ActionList::SetParameterData(const std::string& dataString) {
    std::vector<ActionParameter>* own = RunParameters();
    if (!own || dataString.empty()) return;
    size_t start = 0;
    for (ActionParameter& parameter : *own) {
        const size_t end = std::min(dataString.find(parameterSeparator, start), dataString.size());
        parameter.LoadData(dataString.substr(start, end - start));
        if (end == dataString.size()) return;
        start = end + parameterSeparator.size();
    }
}

}
