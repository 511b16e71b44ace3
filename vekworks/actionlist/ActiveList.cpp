#include "vekworks/actionlist/ActiveList.h"

#include <imgui.h>

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/files/Assets.h"
#include "engine/scene/Scenes.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/actionlist/RuntimeActionList.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/AssetLoader.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/scene/SubScene.h"
#include "vekworks/speech/Conversation.h"

namespace Vek {

using Engine::numberOfText;
using Engine::textOfNumber;

namespace {

bool isPaused() {
    return KickStarter::stateHandler().IsPaused();
}

}

ActiveList::ActiveList() : gamePausedWhenStarted(isPaused()) {}

ActiveList::ActiveList(ActionList* actionList, bool inSkipQueue, int startIndex)
    : actionList(actionList),
      startIndex(startIndex),
      inSkipQueue(inSkipQueue),
      conversationOnEnd(actionList->conversation),
      gamePausedWhenStarted(isPaused()) {
    SetRunning(true);
    if (const auto* runtime = dynamic_cast<RuntimeActionList*>(actionList))
        actionListAsset = runtime->AssetSource();
}

bool ActiveList::CanUnfreezePauseMenus() const {
    return PausesGameplay() && gamePausedWhenStarted && actionListAsset && actionListAsset->unfreezePauseMenus;
}

bool ActiveList::Contains(const Action* action) const {
    return action && actionList && actionList->IndexOf(action) >= 0;
}

bool ActiveList::IsSkippable() const {
    return actionListAsset ? actionListAsset->IsSkippable() : actionList && actionList->IsSkippable();
}

bool ActiveList::HasConstantID() const {
    return actionListAsset || (actionList && Serializer::GetConstantID(&actionList->object(), false));
}

std::shared_ptr<ActiveList> recordOf(const ActionList* list, const ActiveLists& records) {
    const auto found = std::ranges::find_if(records, [&](const auto& record) { return record->IsFor(list); });
    return found == records.end() ? nullptr : *found;
}

namespace {

/// True if the list has only ended for the time of a conversation.
bool isSuspended(const ActiveList& record) {
    return std::ranges::any_of(Engine::Scenes::findAll<Conversation>(), [&](const Conversation* conversation) {
        const ActiveList* next = conversation->WhatFollows();
        return next && (next->IsFor(record.actionList) || next->IsFor(record.actionListAsset));
    });
}

}

bool ActiveList::Purge(ActiveLists& lists) {
    bool isSaveDue = false;
    std::erase_if(lists, [&](const auto& record) {
        if (record->IsNecessary()) return false;
        isSaveDue |= record->WantsAutosave() && !isSuspended(*record);
        return true;
    });
    return isSaveDue;
}

bool ActiveList::WantsAutosave() const {
    return actionListAsset ? actionListAsset->autosaveAfter : actionList && actionList->autosaveAfter;
}

// ---- Changes

void ActiveList::SetRunning(bool on) {
    isRunning = on;
    const bool pauses = on && actionList && actionList->actionListType == ActionListType::PauseGameplay;
    pausing += pauses - pausesGameplay;
    pausesGameplay = pauses;
}

void ActiveList::Reset(bool removeFromSkipQueue) {
    if (removeFromSkipQueue) inSkipQueue = false;
    SetRunning(false);
    if (!actionList) return;
    actionList->ResetList();
    if (auto* runtime = dynamic_cast<RuntimeActionList*>(actionList.get())) {
        UpdateParameterData();
        runtime->DestroySelf();
    }
}

void ActiveList::Skip() {
    if (IsRunning()) actionList->SkipRest();
}

void ActiveList::KeepParameters() {
    const std::vector<ActionParameter>* given = actionList ? actionList->RunParameters() : nullptr;
    if (given) keptParameters = *given;
}

void ActiveList::ShowGUI() const {
    if (IsRunning()) ImGui::SmallButton(actionList->object().name().c_str());
}

void ActiveList::DrawStatus(const char* heading, const ActiveLists& lists) {
    if (std::ranges::none_of(lists, [](const auto& record) { return record->IsRunning(); })) return;
    ImGui::TextUnformatted(heading);
    for (const auto& record : lists) record->ShowGUI();
}

void ActiveList::RunAgain() {
    if (!actionListAsset) {
        if (actionList)
            actionList->Interact(startIndex, true);
        else
            RunConversation();
    } else if (!actionListAsset->actions.empty()) {
        RuntimeActionList& again = AdvGame::MakeRuntimeList(*actionListAsset);
        again.DownloadActions(actionListAsset, conversationOnEnd, startIndex, false, true, true);
        if (!keptParameters.empty())
            again.parameters = keptParameters;
        else
            again.SetParameterData(parameterData);
        again.Interact(startIndex, true);
    }
}

void ActiveList::GoOn() {
    if (resumeIndices.empty()) {
        isToGoOn = false;
        return RunAgain();
    }
    if (actionListAsset)
        KickStarter::actionListAssetManager().Resume(actionListAsset, false);
    else
        Resume();
}

void ActiveList::WaitForTalk() {
    KeepParameters();
    SetRunning(false);
    isToGoOn = true;
}

void ActiveList::UpdateParameterData() {
    if (actionList) parameterData = actionList->GetParameterData();
}

void ActiveList::Resume(RuntimeActionList* runtimeActionList, bool rerunPausedActions) {
    const bool isLoaded = std::exchange(isToGoOn, false);
    const std::vector<int> indices = std::exchange(resumeIndices, {});
    const std::string parameters = std::exchange(parameterData, {});
    if (runtimeActionList) {
        actionList = runtimeActionList;
        SetRunning(true);
    }
    if (actionList) {
        if (conversationOnEnd) actionList->conversation = conversationOnEnd;
        if (isLoaded) actionList->BringBack(indices);
        actionList->Resume(startIndex, indices, parameters, rerunPausedActions);
    }
    gamePausedWhenStarted = isPaused();
}

void ActiveList::SetConversationOnEnd(Conversation* conversation) {
    conversationOnEnd = conversation;
}

void ActiveList::RunConversation() {
    if (Conversation* conversation = std::exchange(conversationOnEnd, nullptr)) conversation->Interact();
}

// ---- Saving

namespace {

bool isIn(const Engine::Scene& scene, SubScene* subScene) {
    if (!subScene) return &scene == &Engine::Scenes::active();
    return KickStarter::settingsManager().referenceScenesInSave == ChooseSceneBy::Name
               ? scene.name() == subScene->SceneName()
               : scene.buildIndex() == subScene->SceneIndex();
}

/// Names a list without a constant ID. Addresses of assets don't begin like this.
std::string pathOf(const Engine::SceneObject& object) {
    return "/" + object.path();
}

ActionList* findAt(const std::string& path, SubScene* subScene) {
    for (ActionList* list : Engine::Scenes::findAll<ActionList>(true))
        if (pathOf(list->object()) == path && isIn(list->object().scene(), subScene)) return list;
    return nullptr;
}

template <class T>
T* findNumbered(int constantID, SubScene* subScene) {
    if (!constantID) return nullptr;
    return subScene ? ConstantID::GetComponent<T>(constantID, subScene->object().scene(), false)
                    : ConstantID::GetComponent<T>(constantID);
}

}

const Action* ActiveList::ActionToGoOnBehind() const {
    return IsRunning() ? actionList->ActionToGoOnBehind() : nullptr;
}

std::string ActiveList::GetSaveData(SubScene* subScene) const {
    std::vector<int> indices = resumeIndices;
    const Action* last = ActionToGoOnBehind();
    if (last)
        indices = {actionList->IndexOf(last)};
    else if (IsRunning())
        return "";
    std::string identifier;
    if (actionListAsset) {
        identifier = AdvGame::PrepareStringForSaving(AssetLoader::GetSaveName(actionListAsset));
    } else if (actionList) {
        Engine::SceneObject& object = actionList->object();
        const int constantID = Serializer::GetConstantID(&object, false);
        if (!constantID && !last && !isToGoOn) {
            if (!indices.empty())  // otherwise it has ended and is only kept for its conversation
                VekDebug::LogWarning(
                    "Data for the ActionList '" + object.name() + "' was not saved because it has no Constant ID.",
                    &object);
            return "";
        }
        if (!isIn(object.scene(), subScene)) return "";
        identifier = constantID ? textOfNumber(constantID) : AdvGame::PrepareStringForSaving(pathOf(object));
    }
    if (identifier.empty()) return "";

    const ConstantID* conversation = conversationOnEnd ? conversationOnEnd->get<ConstantID>() : nullptr;
    const std::vector<std::string> parts = {
        identifier,
        Engine::joined(indices, "]", textOfNumber<int>),
        textOfNumber(startIndex),
        inSkipQueue ? "1" : "0",
        last || isToGoOn ? "1" : "0",
        conversation && conversation->constantID ? textOfNumber(conversation->constantID) : "",
        !keptParameters.empty()               ? ActionList::DataOf(keptParameters)
        : parameterData.empty() && actionList ? actionList->GetParameterData()
                                              : parameterData,
    };
    return Engine::joined(parts, ":");
}

void ActiveList::LoadData(std::string_view dataString, SubScene* subScene) {
    const auto parts = Engine::split(dataString, ':');
    if (parts.size() < 7) return;  // GetSaveData writes seven
    auto loaded = std::make_shared<ActiveList>();
    for (const std::string_view part : Engine::split(parts[1], ']'))
        if (const auto index = numberOfText<int>(part); index && *index >= 0)
            loaded->resumeIndices.push_back(*index);
    loaded->startIndex = numberOfText<int>(parts[2]).value_or(0);
    loaded->inSkipQueue = parts[3] == "1";
    loaded->isToGoOn = parts[4] == "1";
    loaded->conversationOnEnd = findNumbered<Conversation>(numberOfText<int>(parts[5]).value_or(0), subScene);
    loaded->parameterData = parts[6];

    const std::string identifier = AdvGame::PrepareStringForLoading(std::string(parts[0]));
    const auto constantID = numberOfText<int>(identifier);
    if (constantID || identifier.starts_with('/')) {
        loaded->actionList =
            constantID ? findNumbered<ActionList>(*constantID, subScene) : findAt(identifier, subScene);
        ActionListManager* manager = KickStarter::actionListManager();
        if (loaded->actionList && manager) manager->AddToList(std::move(loaded));
        return;
    }
    loaded->actionListAsset = AssetLoader::FindSaved<ActionListAsset>(identifier);
    ActionListAssetManager& manager = KickStarter::actionListAssetManager();
    if (loaded->actionListAsset)
        manager.AddToList(std::move(loaded));
    else
        VekDebug::LogWarning("Could not restore data related to the ActionList asset '" + identifier +
                             "' - to restore it correctly, there must be an ActionList asset of that name.");
}

}
