#include "vekworks/actionlist/ActionListManager.h"

#include <algorithm>

#include "engine/core/Split.h"
#include "engine/scene/Scenes.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/EngineVersionHandler.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/Autosave.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/variables/GlobalVariables.h"
#include "vekworks/variables/LocalVariables.h"

namespace Vek {

// ---- Records

const ActiveLists& ActionListManager::ActiveListsOfAssets() {
    return KickStarter::actionListAssetManager().ActiveLists();
}

ActiveLists ActionListManager::CopyOfActiveLists() const {
    Vek::ActiveLists copy = activeLists;
    copy.insert(copy.end(), ActiveListsOfAssets().begin(), ActiveListsOfAssets().end());
    return copy;
}

std::shared_ptr<ActiveList> ActionListManager::RecordOf(const ActionList* actionList) const {
    for (const auto& record : AllActiveLists())
        if (record->IsFor(actionList)) return record;
    return nullptr;
}

bool ActionListManager::IsListRunning(const ActionList* actionList) const {
    // Searches backwards, because it is mostly called by the latest list, after each of its actions.
    return std::ranges::any_of(AllActiveLists() | std::views::reverse, [&](const auto& record) {
        return record->IsFor(actionList) && record->IsRunning();
    });
}

void ActionListManager::PurgeLists() {
    bool isSaveDue = ActiveList::Purge(activeLists);
    isSaveDue |= KickStarter::actionListAssetManager().PurgeLists();
    if (isSaveDue) Autosave::Ask();
}

bool ActionListManager::IsAutosaveAhead() const {
    return std::ranges::any_of(AllActiveLists(),
                               [](const auto& record) { return record->IsRunning() && record->WantsAutosave(); });
}

void ActionListManager::TakeOver(ActionListManager& former) {
    if (&former == this) return;
    activeLists.insert(activeLists.end(), former.activeLists.begin(), former.activeLists.end());
    former.activeLists.clear();
    resumption.TakeOver(former.resumption);
    skip = former.skip;
    changedVariables = std::exchange(former.changedVariables, {});
}

// ---- Lists that begin, pause and end

void ActionListManager::AddToList(ActionList* actionList, bool addToSkipQueue, int startIndex,
                                  std::shared_ptr<ActiveList> run) {
    ActiveList::Begin(activeLists, *actionList, startIndex, addToSkipQueue, std::move(run));
}

void ActionListManager::AssignResumeIndices(const ActionList* actionList, const std::vector<int>& resumeIndices) {
    for (const auto& record : AllActiveLists())
        if (record->IsFor(actionList)) record->SetResumeIndices(resumeIndices);
}

void ActionListManager::EndList(ActionList* actionList) {
    const auto record = recordOf(actionList, activeLists);
    if (!record) return;
    if (!record->IsRunning()) record->ClearNecessity();  // it had paused
    EndList(*record);
}

void ActionListManager::EndList(ActiveList& activeList) {
    activeList.Reset(false);
    if (activeList.IsPaused() || !activeList.GetConversationOnEnd()) return;
    ResetSkipVars(false);
    activeList.RunConversation();
}

void ActionListManager::Resume(ActionList* actionList, bool rerunPausedActions) {
    if (!actionList) return;
    const auto record = recordOf(actionList, activeLists);
    if (IsListRunning(actionList))
        actionList->CallOffPause(rerunPausedActions);
    else if (record && record->IsNecessary())
        record->Resume(nullptr, rerunPausedActions);
    else
        actionList->Interact();
}

// ---- Blocking gameplay

bool ActionListManager::IsGameplayBlocked(const Action* actionToIgnore, bool showSaveDebug) const {
    return std::ranges::any_of(AllActiveLists(), [&](const auto& record) {
        if (!record->PausesGameplay() || record->Contains(actionToIgnore)) return false;
        if (showSaveDebug)
            VekDebug::LogWarning("Cannot save at this time - the " +
                                     std::string(record->actionListAsset ? "ActionListAsset" : "ActionList") +
                                     " '" + record->actionList->object().name() + "' is blocking gameplay.",
                                 record->actionList);
        return true;
    });
}

bool ActionListManager::IsGameplayBlockedAndUnfrozen() const {
    return std::ranges::any_of(AllActiveLists(),
                               [](const auto& record) { return record->CanUnfreezePauseMenus(); });
}

// ---- Skipping

bool ActionListManager::CanAddToSkipQueue(const ActionList* actionList, bool originalValue) {
    if (!actionList->IsSkippable()) return false;
    if (HasSkipQueue()) return originalValue;
    skip.NotePlayer();
    return true;
}

bool ActionListManager::HasSkipQueue() const {
    return std::ranges::any_of(AllActiveLists(),
                               [](const auto& record) { return record->IsRunning() && record->inSkipQueue; });
}

bool ActionListManager::IsInSkippableCutscene() const {
    return IsGameplayBlocked() && std::ranges::any_of(AllActiveLists(), [](const auto& record) {
               return record->IsRunning() && record->actionList->IsSkippable();
           });
}

void ActionListManager::EndCutscene() {
    if (!IsInSkippableCutscene()) return;
    const SettingsManager& settings = KickStarter::settingsManager();
    if (settings.blackOutWhenSkipping && KickStarter::mainCamera()) KickStarter::mainCamera()->overlayFrames = 4;
    EventManager::Call_OnSkipCutscene();
    const Vek::ActiveLists present = CopyOfActiveLists();
    skip.Finish();
    resumption.ShowBehind([&] {
        for (const auto& record : present) record->Skip();
    });
}

void ActionListManager::ResetSkipVars(bool ignoreBlockCheck) {
    if (!ignoreBlockCheck && IsGameplayBlocked()) return;
    changedVariables.OnGameplay();
    skip.Forget();
    for (const auto& record : AllActiveLists()) record->inSkipQueue = false;
    GlobalVariables::BackupAll();
    if (LocalVariables* variables = KickStarter::localVariables()) variables->BackupAllValues();
}

// ---- Stopping lists early

void ActionListManager::KillAllLists() {
    for (const auto& record : CopyOfActiveLists()) record->Reset(true);
    // They must not cause an autosave. After a restart it would save the title screen.
    ActiveList::Purge(activeLists);
    KickStarter::actionListAssetManager().PurgeLists();
    for (ActionList* list : Engine::Scenes::findAll<ActionList>())
        if (list->IsDelayed()) list->ResetList();  // it has no record until it starts
    for (Conversation* conversation : Engine::Scenes::findAll<Conversation>(true)) conversation->CallOffLists();
    ResetSkippableData();
}

void ActionListManager::KillAll() {
    if (ActionListManager* manager = KickStarter::actionListManager()) manager->KillAllLists();
}

namespace {

template <class IsInScene>
void killAllWhere(const ActiveLists& records, IsInScene isInScene) {
    for (const auto& record : ActiveLists(records))
        if (record->actionList && isInScene(&record->actionList->object())) record->Reset(true);
}

}

void ActionListManager::KillAllFromScene(int sceneIndex) {
    killAllWhere(activeLists, [&](const Engine::SceneObject* object) {
        return EngineVersionHandler::GetSceneIndexFromObject(object) == sceneIndex;
    });
}

void ActionListManager::KillAllFromScene(const std::string& sceneName) {
    killAllWhere(activeLists, [&](const Engine::SceneObject* object) {
        return EngineVersionHandler::GetSceneNameFromObject(object) == sceneName;
    });
}

void ActionListManager::ForgetPausedLists() {
    for (const auto& record : AllActiveLists()) record->ClearNecessity();
}

// ---- Events

void ActionListManager::onEnabled() {
    hear(EventManager::OnEndActionList, &ActionListManager::OnEndActionList);
    hear(EventManager::OnEnterGameState, &ActionListManager::OnEnterGameState);
    hear(EventManager::OnManuallyTurnVekOff, &ActionListManager::KillAllLists);
}

void ActionListManager::OnEndActionList(ActionList* /*actionList*/, ActionListAsset* /*asset*/,
                                        bool /*isSkipping*/) {
    ResetSkipVars(false);
    resumption.ForgetChangedWithControl();
    PurgeLists();
}

void ActionListManager::OnEnterGameState(GameState gameState) {
    resumption.ForgetChangedWithControl();
    if (gameState == GameState::Normal) Autosave::OnGameplay();
    if (gameState == GameState::Normal || gameState == GameState::DialogOptions) changedVariables.RunList(*this);
}

// ---- Saving

std::string ActionListManager::GetSaveData(SubScene* subScene) {
    PurgeLists();
    Vek::ActiveLists records = activeLists;
    for (const Conversation* conversation : Engine::Scenes::findAll<Conversation>(true))
        std::ranges::copy(conversation->WhatFollows(), std::back_inserter(records));
    // A list that is about to begin has no record of its own yet.
    for (ActionList* list : subScene ? std::vector<ActionList*>() : Engine::Scenes::findAll<ActionList>())
        if (list->IsDelayed() && !list->RunsInBackground() && !recordOf(list, records))
            records.push_back(ActiveList::ToBegin(list, nullptr));
    return Engine::joined(records, "|", [&](const auto& one) { return one->GetSaveData(subScene); }) +
           resumption.GetSaveData(subScene);
}

void ActionListManager::LoadData(const std::string& dataString, SubScene* subScene) {
    changedVariables.Forget();
    if (!subScene) {
        activeLists.clear();
        resumption.Clear();
    }
    for (const std::string_view part : Engine::split(dataString, '|')) {
        if (part.starts_with('+'))
            resumption.LoadNote(part.substr(1), subScene);
        else
            ActiveList::LoadData(part, subScene);
    }
}

}
