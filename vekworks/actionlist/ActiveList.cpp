/*
 * Keeps the record of one run of a list: where it starts or goes on, its parameters, its place in
 * the skip queue and the conversation that follows. A record waits, runs or is over; GoOn starts
 * the list and Begin enters its record among those of a manager. Lists from assets run as runtime
 * lists that are made when needed and destroyed afterwards, so a waiting record keeps the asset
 * and the parameters instead of a pointer to the list. GetSaveData and Read turn a record into
 * seven fields and back, and Purge drops the records that are no longer needed.
 */
#include "vekworks/actionlist/ActiveList.h"

#include <imgui.h>

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/scene/Scenes.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/actionlist/RuntimeActionList.h"
#include "vekworks/actionlist/SavedName.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/AssetLoader.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/speech/Conversation.h"

namespace Vek {

using Engine::numberOfText;
using Engine::textOfNumber;

// Takes what it needs from the list before Wait, which lets go of the list if it came from an
// asset.
ActiveList::ActiveList(ActionList* actionList, bool inSkipQueue, int startIndex)
    : actionList(actionList), startIndex(startIndex), inSkipQueue(inSkipQueue) {
    if (actionList) {
        actionListAsset = actionList->AssetSource();
        conversationOnEnd = actionList->conversation;
    }
    Wait();
}

std::shared_ptr<ActiveList> ActiveList::ToBegin(ActionList* list, ActionListAsset* asset, int index) {
    auto record = std::make_shared<ActiveList>(list, true, index);
    // Set after construction, so Wait found no asset and there was no list to read parameters
    // from. If a list is given, its own source counts and `asset` is ignored.
    if (!list) record->actionListAsset = asset;
    return record;
}

std::shared_ptr<ActiveList> recordOf(const ActionList* list, const ActiveLists& records) {
    const auto found = std::ranges::find_if(records, [&](const auto& record) { return record->IsFor(list); });
    return found == records.end() ? nullptr : *found;
}

// ---- Where it is

bool ActiveList::PausesGameplay() const {
    return IsRunning() && (holdsGame || actionList->actionListType == ActionListType::PauseGameplay);
}

bool ActiveList::CanUnfreezePauseMenus() const {
    // The list must have begun while the game was paused; one that was already running when the
    // menu opened doesn't qualify.
    return PausesGameplay() && gamePausedWhenStarted && actionListAsset && actionListAsset->unfreezePauseMenus;
}

const Action* ActiveList::ActionToGoOnBehind() const {
    // A list in a sub-scene gives null as well, and IsSavedIn then leaves out its running record.
    if (!IsRunning() || KickStarter::sceneChanger().GetSubScene(actionList->object().scene())) return nullptr;
    return actionList->ActionToGoOnBehind();
}

// ---- What it runs

bool ActiveList::Contains(const Action* action) const {
    return action && actionList && actionList->IndexOf(action) >= 0;
}

bool ActiveList::WantsAutosave() const {
    // For a list from an asset, the asset's setting decides, even while a runtime list exists.
    return actionListAsset ? actionListAsset->autosaveAfter : actionList && actionList->autosaveAfter;
}

const std::vector<std::shared_ptr<Action>>& ActiveList::Actions() const {
    // Static because the function returns a reference, which would dangle with a local vector.
    static const std::vector<std::shared_ptr<Action>> none;
    if (actionList) return actionList->actions;
    return actionListAsset ? actionListAsset->actions : none;
}

Action* ActiveList::FirstAction() const {
    // The cast turns a negative index into a huge one, so -1 gives null just like an index past
    // the end.
    return size_t(startIndex) < Actions().size() ? Actions()[size_t(startIndex)].get() : nullptr;
}

// Makes a separate waiting record for the same list and leaves this one unchanged. The
// conversation isn't passed on.
std::shared_ptr<ActiveList> ActiveList::At(int index) const {
    auto next = std::make_shared<ActiveList>();
    next->actionList = actionList;
    next->actionListAsset = actionListAsset;
    next->startIndex = index;
    next->inSkipQueue = true;
    next->holdsGame = holdsGame;
    // Needed if this record has no list at the moment. If an asset's list is there, Wait replaces
    // these with its current values.
    next->parameters = parameters;
    next->Wait();
    return next;
}

// Tells what would run after the action at `index`: a later place in the same list, another list,
// or nothing. "Nothing" is an empty record and not null, so callers can use the result without a
// check.
std::shared_ptr<ActiveList> ActiveList::Behind(int index, const ActionEnd& ending) const {
    const int same = ending.Next(Actions(), index);
    // An index outside the list means that it doesn't go on here: with four actions, 4 leads to
    // the lines below.
    if (same >= 0 && same < int(Actions().size())) return At(same);
    if (ending.resultAction != ResultAction::RunCutscene) return ToBegin(nullptr, nullptr);
    return ToBegin(ending.linkedAsset ? nullptr : ending.linkedCutscene.get(), ending.linkedAsset);
}

bool ActiveList::IsSameStart(const ActiveList& other) const {
    // Runs of an asset are compared by asset, since their runtime lists are different objects.
    const bool isSameList =
        actionListAsset ? actionListAsset == other.actionListAsset : actionList == other.actionList;
    return isSameList && startIndex == other.startIndex && ParameterData() == other.ParameterData();
}

void ActiveList::UpdateParameterData() {
    // Without a list, the parameters kept earlier stay valid.
    if (actionList) parameters.TakeFrom(*actionList);
}

/// What the list will go on with.
std::string ActiveList::ParameterData() const {
    const std::string kept = parameters.GetSaveData();
    return kept.empty() && actionList ? actionList->GetParameterData() : kept;
}

// ---- The conversation that follows

void ActiveList::SetConversationOnEnd(Conversation* conversation) {
    conversationOnEnd = conversation;
}

Conversation* ActiveList::TakeConversationOnEnd() {
    // Clears the field while reading it, so the conversation can't start twice from the same
    // record.
    return std::exchange(conversationOnEnd, nullptr);
}

void ActiveList::RunConversation() {
    if (Conversation* conversation = TakeConversationOnEnd()) conversation->Interact();
}

// ---- Running

void ActiveList::Wait() {
    state = State::ToGoOn;
    if (!actionListAsset) return;
    // Must precede the next line, because the values can't be read from the list once the pointer
    // is gone. Scene lists have returned above and keep their pointer.
    UpdateParameterData();
    actionList = nullptr;
}

/// Gives the list what it had before. An asset gets a new runtime list.
void ActiveList::PrepareList() {
    if (!actionList && actionListAsset) {
        RuntimeActionList& run = AdvGame::MakeRuntimeList(*actionListAsset);
        run.DownloadActions(actionListAsset, conversationOnEnd, startIndex, false, true, true);
        actionList = &run;
    }
    // Comes last so that a new runtime list gets the kept values too, after its actions have been
    // loaded.
    if (actionList) parameters.GiveTo(*actionList);
}

void ActiveList::LeaveRuntimeList() {
    // Lists that belong to a scene fail this cast and are left as they are; those of assets are
    // destroyed.
    auto* run = dynamic_cast<RuntimeActionList*>(actionList.get());
    if (!run) return;
    UpdateParameterData();
    run->DestroySelf();
    actionList = nullptr;
}

// Starts the list at startIndex, or resumes it behind the paused actions if there are some. Passes
// this record along to be used again, so it must be owned by a shared_ptr.
void ActiveList::GoOn(bool addToSkipQueue, bool rerunPausedActions) {
    state = State::Over;
    // Covers empty records and lists that were at their end: with three actions and startIndex 3,
    // just the conversation is left.
    if (startIndex >= int(Actions().size())) return RunConversation();
    // Must run before PrepareList, since BringBack gives up its runtime list at the end and a new
    // one is needed to go on.
    if (IsOfOlderSave()) BringBack(0, resumeIndices.empty() ? startIndex : resumeIndices.front());
    PrepareList();
    // Emptied before the list starts, because Begin clears the indices of the records it replaces,
    // which can include this one.
    const auto pausedBehind = std::exchange(resumeIndices, {});
    if (pausedBehind.empty())
        actionList->Interact(startIndex, addToSkipQueue, shared_from_this());
    else
        actionList->Resume(startIndex, pausedBehind, "", rerunPausedActions, shared_from_this());
}

void ActiveList::Resume(RuntimeActionList* runtimeActionList, bool rerunPausedActions) {
    // With a list given, PrepareList makes no new one and just hands over the parameters.
    if (runtimeActionList) actionList = runtimeActionList;
    GoOn(true, rerunPausedActions);
}

// Leaves exactly one record for the list, at the end of `records`. An asset that can't run
// multiple instances also loses the records of its other runs.
void ActiveList::Begin(ActiveLists& records, ActionList& list, int index, bool addToSkipQueue,
                       std::shared_ptr<ActiveList> run) {
    ActionListAsset* asset = list.AssetSource();
    const bool isAlone = asset && !asset->canRunMultipleInstances;
    const auto isReplaced = [&](const auto& one) { return one->IsFor(&list) || (isAlone && one->IsFor(asset)); };
    if (!run) {
        const auto earlier = std::ranges::find_if(records, isReplaced);
        // A record that is still running is used again, so its conversation stays unless the list
        // brings its own. Otherwise a new one is made.
        run = earlier != records.end() && (*earlier)->IsRunning() ? *earlier : std::make_shared<ActiveList>();
        if (list.conversation) run->conversationOnEnd = list.conversation;
    }
    // Goes over a copy, so that `records` may change while a list is being reset.
    for (const auto& earlier : ActiveLists(records)) {
        if (!isReplaced(earlier)) continue;
        // Stops another run of the same asset. The list that is about to begin must not be reset
        // here.
        if (!earlier->IsFor(&list)) earlier->Reset(false);
        earlier->resumeIndices.clear();
        earlier->state = State::Over;  // also for whoever waits for that run
    }
    std::erase_if(records, isReplaced);

    ActionListManager* manager = KickStarter::actionListManager();
    run->actionList = &list;
    run->actionListAsset = asset;
    run->startIndex = index;
    run->inSkipQueue = manager && manager->CanAddToSkipQueue(&list, addToSkipQueue);
    // While the list runs it holds the values itself, and ParameterData reads them there if
    // nothing is kept.
    run->parameters = {};
    run->gamePausedWhenStarted = KickStarter::stateHandler().IsPaused();
    run->PutFirst();
    // Has to come after the loop above, which may have set this same record to Over.
    run->state = State::Running;
    records.push_back(std::move(run));
}

void ActiveList::Skip() {
    if (IsRunning()) actionList->SkipRest();
}

// Stops the list and destroys it if it is a runtime list, after keeping its parameters. With the
// flag off, the record stays in the skip queue.
void ActiveList::Reset(bool removeFromSkipQueue) {
    if (removeFromSkipQueue) inSkipQueue = false;
    state = State::Over;
    if (actionList) actionList->ResetList();
    LeaveRuntimeList();
}

// A list that is running goes on; what is dropped is the chance to resume or begin later.
void ActiveList::ClearNecessity() {
    resumeIndices.clear();
    if (IsToGoOn()) state = State::Over;
}

void ActiveList::BringBack(int first, int end) {
    PrepareList();
    // `end` itself isn't brought back: 0 and 3 cover actions 0, 1 and 2. Without a list or asset
    // there is nothing to do.
    for (int i = first; i < end && actionList; ++i) actionList->BringBack(i, !IsOfOlderSave());
    LeaveRuntimeList();
}

// ---- All records of a manager

namespace {

/// True if the list has only ended for the time of a conversation.
bool isSuspended(const ActiveList& record) {
    return std::ranges::any_of(Engine::Scenes::findAll<Conversation>(true), [&](const Conversation* conversation) {
        return std::ranges::any_of(conversation->WhatFollows(), [&](const auto& next) {
            return next->IsFor(record.actionList) || next->IsFor(record.actionListAsset);
        });
    });
}

}

// One list that wants an autosave is enough for true, however many records go. A list that a
// conversation will return to doesn't count yet.
bool ActiveList::Purge(ActiveLists& lists) {
    bool isSaveDue = false;
    std::erase_if(lists, [&](const auto& record) {
        if (record->IsNecessary()) return false;
        isSaveDue |= record->WantsAutosave() && !isSuspended(*record);
        return true;
    });
    return isSaveDue;
}

void ActiveList::DrawStatus(const char* heading, const ActiveLists& lists) {
    // Avoids a heading with nothing below it, as ShowGUI draws nothing for records that aren't
    // running.
    if (std::ranges::none_of(lists, [](const auto& record) { return record->IsRunning(); })) return;
    ImGui::TextUnformatted(heading);
    for (const auto& record : lists) record->ShowGUI();
}

void ActiveList::ShowGUI() const {
    if (IsRunning()) ImGui::SmallButton(actionList->object().name().c_str());
}

// ---- Saving

bool ActiveList::IsSavedIn(SubScene* subScene) const {
    const bool isInScene = !actionListAsset && actionList;
    if (!actionListAsset && !actionList && !conversationOnEnd) return false;
    // Lists from assets have no scene of their own and count as part of the active one.
    if (!isSavedWith(isInScene ? actionList->object().scene() : Engine::Scenes::active(), subScene)) return false;
    // A running list is saved only if there is an action behind which it can go on.
    if (IsRunning()) return ActionToGoOnBehind();
    // A scene list that is over needs a constant ID to be saved; one that is waiting doesn't.
    if (!isInScene || IsToGoOn() || Serializer::GetConstantID(&actionList->object(), false)) return true;
    VekDebug::LogWarning("Data for the ActionList '" + actionList->object().name() +
                             "' was not saved because it has no Constant ID.",
                         &actionList->object());
    return false;
}

std::string ActiveList::GetSaveData(SubScene* subScene) const {
    if (!IsSavedIn(subScene)) return "";
    const Action* last = ActionToGoOnBehind();
    const bool goesOn = last || IsToGoOn();

    std::string list, conversation;
    if (actionListAsset)
        list = AdvGame::PrepareStringForSaving(AssetLoader::GetSaveName(actionListAsset));
    else if (actionList)
        list = savedNameOf<ActionList>(*actionList, subScene);
    if (const Conversation* next = conversationOnEnd;
        next && (goesOn || Serializer::GetConstantID(&next->object(), false)))
        conversation = savedNameOf(*next, subScene);

    // Works on copies because saving must not change the record. If the last action begins again,
    // the list starts at it; otherwise it resumes behind it, so for action 2 the second field is
    // "2".
    std::vector<int> resumeAfter = resumeIndices;
    int start = startIndex;
    if (last && last->BeginsAgain())
        start = actionList->IndexOf(last);
    else if (last)
        resumeAfter = {actionList->IndexOf(last)};
    // The order is what Read expects. A number of 0 tells it that the list isn't to go on by
    // itself.
    const std::string parts[] = {list,
                                 Engine::joined(resumeAfter, "]", textOfNumber<int>),
                                 textOfNumber(start),
                                 inSkipQueue ? "1" : "0",
                                 goesOn ? textOfNumber(number) : "0",
                                 conversation,
                                 ParameterData()};
    return Engine::joined(parts, ":");
}

std::shared_ptr<ActiveList> ActiveList::Read(std::string_view dataString, SubScene* subScene) {
    const auto parts = Engine::split(dataString, ':');
    if (parts.size() < 7) return nullptr;  // GetSaveData writes seven
    const auto name = [&](size_t part) { return AdvGame::PrepareStringForLoading(std::string(parts[part])); };
    auto loaded = std::make_shared<ActiveList>();
    for (const std::string_view part : Engine::split(parts[1], ']'))
        if (const auto index = numberOfText<int>(part); index && *index >= 0)
            loaded->resumeIndices.push_back(*index);
    loaded->startIndex = numberOfText<int>(parts[2]).value_or(0);
    loaded->inSkipQueue = parts[3] == "1";
    if (const auto number = numberOfText<int64_t>(parts[4]).value_or(0); number > 0) {
        loaded->state = State::ToGoOn;
        loaded->number = number;
        // Keeps the counter from falling behind loaded records: if it is at 5 and the save has 9,
        // it becomes 9.
        latest = std::max(latest, loaded->number);
    }
    loaded->conversationOnEnd = findSaved<Conversation>(name(5), subScene);
    loaded->parameters = KeptParameters(std::string(parts[6]));

    const std::string identifier = name(0);
    // A record without a list is still of use if a conversation follows, which GoOn then starts.
    if (identifier.empty()) return loaded->conversationOnEnd ? loaded : nullptr;
    // A number or a leading slash marks a list in a scene; other names are looked up as assets.
    if (numberOfText<int>(identifier) || identifier.starts_with('/')) {
        loaded->actionList = findSaved<ActionList>(identifier, subScene);
        return loaded->actionList ? loaded : nullptr;
    }
    loaded->actionListAsset = AssetLoader::FindSaved<ActionListAsset>(identifier);
    if (loaded->actionListAsset) return loaded;
    VekDebug::LogWarning("Could not restore data related to the ActionList asset '" + identifier +
                         "' - to restore it correctly, there must be an ActionList asset of that name.");
    return nullptr;
}

void ActiveList::LoadData(std::string_view dataString, SubScene* subScene) {
    // Data that can't be restored gives null and is passed over.
    if (const auto loaded = Read(dataString, subScene)) AddToManager(loaded);
}

void ActiveList::AddToManager(const std::shared_ptr<ActiveList>& record) {
    // The asset is tested first because a waiting record of an asset has no list. Without a
    // manager in the scene, a scene list's record is dropped.
    if (record->actionListAsset)
        KickStarter::actionListAssetManager().AddToList(record);
    else if (ActionListManager* manager = KickStarter::actionListManager())
        manager->AddToList(record);
}

}
