#include "vekworks/actionlist/ActionListManager.h"

#include <algorithm>

#include "engine/core/Split.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/AudioSource.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/actionlist/RuntimeActionList.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EngineVersionHandler.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/Autosave.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/sound/Sound.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/variables/GlobalVariables.h"
#include "vekworks/variables/LocalVariables.h"

namespace Vek {

// ---- Records

const ActiveLists& ActionListManager::ActiveListsOfAssets() {
    return KickStarter::actionListAssetManager().ActiveLists();
}

void ActionListManager::AddToList(ActionList* actionList, bool addToSkipQueue, int startIndex) {
    const auto record = actionList->RecordOfRun(recordOf(actionList, activeLists));
    std::erase_if(activeLists, [&](const auto& one) { return one->IsFor(actionList); });
    record->Begin(*actionList, CanAddToSkipQueue(actionList, addToSkipQueue), startIndex);
    activeLists.push_back(record);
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

Conversation* ActionListManager::TakeConversationOnEnd(const ActionList* actionList) {
    const auto record = LatestOf([&](const ActiveList& one) {
        return one.GetConversationOnEnd() &&
               (actionList ? one.IsFor(actionList) : one.PausesGameplay() || one.IsToGoOn());
    });
    return record ? record->TakeConversationOnEnd() : nullptr;
}

bool ActionListManager::IsListRunning(const ActionList* actionList) const {
    // Searches backwards, because it is mostly called by the latest list, after each of its actions.
    return std::ranges::any_of(AllActiveLists() | std::views::reverse, [&](const auto& record) {
        return record->IsFor(actionList) && record->IsRunning();
    });
}

std::shared_ptr<ActiveList> ActionListManager::RecordOf(const ActionList* actionList) const {
    for (const auto& record : AllActiveLists())
        if (record->IsFor(actionList)) return record;
    return nullptr;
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
    playCutsceneOnVarChange |= std::exchange(former.playCutsceneOnVarChange, false);
    goingOn.insert(goingOn.end(), former.goingOn.begin(), former.goingOn.end());
    playerIDOnStartQueue = former.playerIDOnStartQueue;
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
    NotePlayer();
    return true;
}

bool ActionListManager::HasSkipQueue() const {
    return std::ranges::any_of(AllActiveLists(),
                               [](const auto& record) { return record->IsRunning() && record->inSkipQueue; });
}

bool ActionListManager::IsInSkippableCutscene() const {
    return IsGameplayBlocked() && std::ranges::any_of(AllActiveLists(), [](const auto& record) {
               return record->IsRunning() && record->IsSkippable();
           });
}

namespace {

/// Switches back to the player character from when the cutscene's first list started.
void returnToPlayer(int playerID) {
    SettingsManager& settings = KickStarter::settingsManager();
    Player* player = KickStarter::player();
    if (settings.playerSwitching != PlayerSwitching::Allow || playerID < 0) return;
    if (player && player->ID == playerID) return;
    const PlayerPrefab* entry = settings.GetPlayerPrefab(playerID);
    if (!entry) return;
    if (player) player->Halt(true);
    KickStarter::setPlayer(entry->GetSceneInstance(true));
}

void stopSounds() {
    StateHandler& states = KickStarter::stateHandler();
    for (Sound* sound : states.sounds) {
        const auto* source = sound->get<Engine::AudioSource>();
        if (source && source->isPlaying() && sound->soundType != SoundType::Music && !source->loops) sound->Stop();
    }
}

}

void ActionListManager::EndCutscene() {
    if (!IsInSkippableCutscene()) return;
    const SettingsManager& settings = KickStarter::settingsManager();
    if (settings.blackOutWhenSkipping && KickStarter::mainCamera()) KickStarter::mainCamera()->overlayFrames = 4;
    EventManager::Call_OnSkipCutscene();
    stopSounds();
    returnToPlayer(playerIDOnStartQueue);

    Vek::ActiveLists present;
    std::ranges::copy(AllActiveLists(), std::back_inserter(present));
    for (const Ongoing& work : std::exchange(goingOn, {})) work.End();
    resumption.ShowBehind([&] {
        for (const auto& record : present) record->Skip();
    });
}

void ActionListManager::LeaveGoingOn(Ongoing work) {
    constexpr size_t most = 10'000;  // more than this means an endless loop, which leaves the same again and again
    if (goingOn.size() >= most || !work.isOn()) return;
    if (goingOn.size() == goingOn.capacity()) {
        std::erase_if(goingOn, [](const Ongoing& earlier) { return !earlier.isOn(); });
        goingOn.reserve(2 * goingOn.size() + 1);  // so that they are seldom looked through
    }
    goingOn.push_back(std::move(work));
}

void ActionListManager::NotePlayer() {
    const Player* player = KickStarter::player();
    playerIDOnStartQueue = player ? player->ID : -1;
}

void ActionListManager::ResetSkipVars(bool ignoreBlockCheck) {
    if (!ignoreBlockCheck && IsGameplayBlocked()) return;
    isAnswering = false;
    goingOn.clear();
    for (const auto& record : AllActiveLists()) record->inSkipQueue = false;
    GlobalVariables::BackupAll();
    if (LocalVariables* variables = KickStarter::localVariables()) variables->BackupAllValues();
}

// ---- All lists

void ActionListManager::KillAllLists() {
    KillAllWhere([](const ActiveList&) { return true; });
    for (const auto& record : Vek::ActiveLists(ActiveListsOfAssets())) record->Reset(true);
    // These lists were stopped early, so they must not cause an autosave. After a restart it would save the title
    // screen.
    ActiveList::Purge(activeLists);
    KickStarter::actionListAssetManager().PurgeLists();
    for (ActionList* list : Engine::Scenes::findAll<ActionList>())
        if (list->IsDelayed()) list->ResetList();  // it has no record until it starts
    for (Conversation* conversation : Engine::Scenes::findAll<Conversation>(true)) conversation->CallOffLists();
    ResetSkippableData();
}

void ActionListManager::ForgetPausedLists() {
    for (const auto& record : AllActiveLists()) record->ClearNecessity();
}

void ActionListManager::KillAll() {
    if (ActionListManager* manager = KickStarter::actionListManager()) manager->KillAllLists();
}

void ActionListManager::KillAllFromScene(int sceneIndex) {
    KillAllWhere([&](const ActiveList& record) {
        return record.actionList &&
               EngineVersionHandler::GetSceneIndexFromObject(&record.actionList->object()) == sceneIndex;
    });
}

void ActionListManager::KillAllFromScene(const std::string& sceneName) {
    KillAllWhere([&](const ActiveList& record) {
        return record.actionList &&
               EngineVersionHandler::GetSceneNameFromObject(&record.actionList->object()) == sceneName;
    });
}

void ActionListManager::KillAllWhere(const std::function<bool(const ActiveList&)>& fits) {
    for (const auto& record : Vek::ActiveLists(activeLists))
        if (fits(*record)) record->Reset(true);
}

void ActionListManager::AssignResumeIndices(const ActionList* actionList, const std::vector<int>& resumeIndices) {
    for (const auto& record : AllActiveLists())
        if (record->IsFor(actionList)) record->SetResumeIndices(resumeIndices);
}

void ActionListManager::Resume(ActionList* actionList, bool rerunPausedActions) {
    if (!actionList) return;
    if (IsListRunning(actionList))
        actionList->CallOffPause(rerunPausedActions);
    else if (const auto record = recordOf(actionList, activeLists))
        record->Resume(nullptr, rerunPausedActions);
    else
        actionList->Interact();
}

// ---- Events

void ActionListManager::VariableChanged(const ActionList* by) {
    const SceneSettings* scene = KickStarter::sceneSettings();
    const auto* runtime = dynamic_cast<const RuntimeActionList*>(by);
    const bool isAnswer =
        by && scene &&
        (runtime ? runtime->AssetSource() == scene->actionListAssetOnVarChange : by == scene->cutsceneOnVarChange);
    const bool isPartOfIt = isAnswering && by && !by->RunsInBackground();
    if (!isAnswer && !isPartOfIt) playCutsceneOnVarChange = true;
}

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
    if (gameState != GameState::Normal && gameState != GameState::DialogOptions) return;
    const SceneSettings* scene = KickStarter::sceneSettings();
    if (!std::exchange(playCutsceneOnVarChange, false) || !scene) return;
    isAnswering = true;
    if (scene->actionListSource == ActionListSource::InScene) {
        if (scene->cutsceneOnVarChange) scene->cutsceneOnVarChange->Interact();
    } else if (scene->actionListAssetOnVarChange) {
        scene->actionListAssetOnVarChange->Interact();
    }
    isAnswering = IsGameplayBlocked();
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
    playCutsceneOnVarChange = false;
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
