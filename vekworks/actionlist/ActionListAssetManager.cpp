#include "vekworks/actionlist/ActionListAssetManager.h"

#include <algorithm>

#include "engine/core/Split.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/actionlist/RuntimeActionList.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/speech/Conversation.h"

namespace Vek {

// The loops below iterate over copies, because their bodies can start and end other lists.

void ActionListAssetManager::AddToList(RuntimeActionList* runtimeActionList, bool addToSkipQueue, int startIndex,
                                       std::shared_ptr<ActiveList> run) {
    ActiveList::Begin(activeLists, *runtimeActionList, startIndex, addToSkipQueue, std::move(run));
}

bool ActionListAssetManager::IsListRunning(const ActionList* runtimeActionList) const {
    return std::any_of(activeLists.rbegin(), activeLists.rend(),
                       [&](const auto& record) { return record->IsFor(runtimeActionList) && record->IsRunning(); });
}

int ActionListAssetManager::GetNumInstances(const ActionListAsset* actionListAsset) const {
    return int(std::ranges::count_if(
        activeLists, [&](const auto& record) { return record->IsFor(actionListAsset) && record->IsRunning(); }));
}

void ActionListAssetManager::DestroyAssetList(const ActionListAsset* actionListAsset) {
    for (const auto& record : Vek::ActiveLists(activeLists))
        if (record->IsFor(actionListAsset)) record->Reset(true);
}

int ActionListAssetManager::EndAssetList(const ActionListAsset* actionListAsset, const Action* action) {
    ActionListManager* manager = KickStarter::actionListManager();
    int ended = 0;
    for (const auto& record : Vek::ActiveLists(activeLists)) {
        if (!manager || !record->IsFor(actionListAsset) || record->Contains(action)) continue;
        ended += record->IsRunning();
        record->ClearNecessity();
        manager->EndList(*record);
    }
    return ended;
}

void ActionListAssetManager::EndAssetList(const RuntimeActionList* runtimeActionList) {
    const auto record = recordOf(runtimeActionList, activeLists);
    if (!record) return;
    if (ActionListManager* manager = KickStarter::actionListManager())
        manager->EndList(*record);
    else
        record->Reset(false);
}

bool ActionListAssetManager::PurgeLists() {
    return ActiveList::Purge(activeLists);
}

// ---- Pausing

std::vector<RuntimeActionList*> ActionListAssetManager::Pause(const ActionListAsset* actionListAsset) {
    std::vector<RuntimeActionList*> paused;
    for (const auto& record : Vek::ActiveLists(activeLists)) {
        auto* runtime = dynamic_cast<RuntimeActionList*>(record->actionList.get());
        if (!record->IsFor(actionListAsset) || !runtime) continue;
        runtime->Pause();
        record->UpdateParameterData();
        paused.push_back(runtime);
    }
    return paused;
}

void ActionListAssetManager::Resume(ActionListAsset* actionListAsset, bool rerunPausedActions) {
    const bool isSingle = !actionListAsset->canRunMultipleInstances;
    bool hasResumed = isSingle && IsListRunning(actionListAsset);
    for (const auto& record : Vek::ActiveLists(activeLists)) {
        if (!record->IsFor(actionListAsset)) continue;
        if (record->IsRunning()) {
            hasResumed |= record->actionList->CallOffPause(rerunPausedActions);
        } else if (!record->ResumeIndices().empty() && !(isSingle && hasResumed)) {
            record->Resume(nullptr, rerunPausedActions);
            hasResumed = true;
        }
    }
    if (hasResumed) return;
    VekDebug::LogWarning("No resume data found for '" + actionListAsset->name() + " (" +
                         actionListAsset->type().name + ")' - running from start.");
    AdvGame::RunActionListAsset(actionListAsset);
}

// ---- Saving

std::string ActionListAssetManager::GetSaveData() {
    PurgeLists();
    std::vector<std::string> texts;
    for (const auto& record : activeLists) texts.push_back(record->GetSaveData(nullptr));
    std::erase(texts, "");
    return Engine::joined(texts, "|");
}

void ActionListAssetManager::LoadData(const std::string& dataString) {
    activeLists.clear();
    for (const std::string_view part : Engine::split(dataString, '|')) ActiveList::LoadData(part, nullptr);
}

}
