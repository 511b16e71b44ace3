// How an action list starts, ends, pauses and resumes. ActionList.cpp runs its actions.
#include <algorithm>

#include "engine/scene/Scenes.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"

namespace Vek {

// ---- Starting

void ActionList::Interact(int i, bool addToSkipQueue) {
    if (!isActive()) {
        VekDebug::LogWarning(
            "Cannot run ActionList '" + object().name() + "' because its scene object is disabled.", this);
        return;
    }
    i = std::max(i, 0);  // a parameter that isn't set is negative
    if (i >= int(actions.size())) return Kill();
    if (i == 0 && triggerTime > 0) return BeginLater(addToSkipQueue);
    PrepareRun({i});
    BeginActionList(i, addToSkipQueue);
}

namespace {

/// Until the run begins, or is called off, its record is to go on later, and saves contain it.
class Delay {
public:
    explicit Delay(const std::shared_ptr<ActiveList>& record) : record(record) {
        if (record) record->Wait();
    }
    ~Delay() {
        if (record) record->ClearNecessity();
    }
    Delay(const Delay&) = delete;

private:
    const std::shared_ptr<ActiveList>& record;
};

}

void ActionList::BeginLater(bool addToSkipQueue) {
    isDelayed = true;
    startRoutine([](ActionList& self, bool addToSkipQueue, std::shared_ptr<ActiveList> record) -> Engine::Routine {
        {
            const Delay delay(record);
            co_await Engine::seconds(self.triggerTime);
        }
        self.PrepareRun({0});
        self.RunWith(record, [&] { self.BeginActionList(0, addToSkipQueue); });
    }(*this, addToSkipQueue, std::exchange(prepared, nullptr)));
}

void ActionList::CutOff() {
    if (lines.empty() && !driving) return;
    for (const auto& action : actions)
        if (action) action->CutOff();
}

void ActionList::ResetList() {
    CutOff();
    isSkipping = isEnding = isDelayed = hasWarned = false;
    selfJumps = 0;
    past = {};
    StopLines();
    for (const auto& action : actions)
        if (action) action->Reset(this);
}

void ActionList::StopLines() {
    ++run;
    lines.clear();
    stopAllRoutines();
}

namespace {

/// True if another running list has the same action objects, as lists that take theirs from one asset do.
bool areRunByAnother(const ActionList& list) {
    const auto isOther = [&](const std::shared_ptr<ActiveList>& record) {
        return record->IsRunning() && !record->IsFor(&list) && record->actionList->actions == list.actions;
    };
    const ActionListManager* manager = KickStarter::actionListManager();
    return (manager && std::ranges::any_of(manager->ActiveLists(), isOther)) ||
           std::ranges::any_of(KickStarter::actionListAssetManager().ActiveLists(), isOther);
}

}

void ActionList::PrepareRun(const std::vector<int>& indices) {
    if (areRunByAnother(*this)) actions = Action::CopyAll(actions);
    resumeIndices = indices;
    pausedBehind.reset();
    ResetList();
    for (const auto& action : actions)
        if (action) action->ResetLastResult();
}

std::shared_ptr<ActiveList> ActionList::RecordOfRun(std::shared_ptr<ActiveList> present) {
    if (prepared) return std::exchange(prepared, nullptr);
    if (!present || !present->IsRunning()) present = std::make_shared<ActiveList>();
    if (conversation) present->SetConversationOnEnd(conversation);
    return present;
}

void ActionList::BeginActionList(int i, bool addToSkipQueue) {
    ActionListManager* manager = KickStarter::actionListManager();
    if (!manager) {
        VekDebug::LogWarning("Cannot run " + object().name() + " because no ActionListManager was found.",
                             &object());
        return;
    }
    manager->AddToList(this, addToSkipQueue, i);
    EventManager::Call_OnBeginActionList(this, nullptr, i, isSkipping);
    if (manager->IsListRegistered(this)) ProcessAction(i);
}

// ---- Ending

bool ActionList::AreActionsRunning() const {
    return std::ranges::any_of(actions, [](const auto& one) { return one && one->isRunning; });
}

bool ActionList::IsRunning() const {
    const ActionListManager* manager = KickStarter::actionListManager();
    return manager && manager->IsListRunning(this);
}

bool ActionList::RunsInBackground() const {
    const ActionListManager* manager = KickStarter::actionListManager();
    const auto record = manager ? manager->RecordOf(this) : nullptr;
    if (record && record->IsRunning()) return !record->PausesGameplay();
    return actionListType == ActionListType::RunInBackground;
}

void ActionList::CheckEndCutscene() {
    if (!lines.empty()) return;
    if (!isSkipping) {
        if (!std::exchange(isEnding, true)) startRoutine(EndCutscene());
    } else if (!driving) {  // otherwise another line may still be about to start
        Kill();
    }
}

Engine::Routine ActionList::EndCutscene() {
    co_await Engine::endOfFrame();
    isEnding = false;
    if (lines.empty()) Kill();
}

void ActionList::Kill() {
    const bool wasSkipping = isSkipping;
    CutOff();
    stopAllRoutines();
    isDelayed = false;
    if (ActionListManager* manager = KickStarter::actionListManager()) manager->EndList(this);
    EventManager::Call_OnEndActionList(this, nullptr, wasSkipping);
}

/// Disabling the list stops its coroutines. Without this, it would never end and would block gameplay forever.
void ActionList::onDisabled() {
    if (!object().scene().isLoaded() || !(isDelayed || IsRunning())) return;
    if (begins != over && FirstEnabled(begins + 1) < int(actions.size()))
        VekDebug::LogWarning("ActionList '" + object().name() +
                                 "' has switched off its own object, so the rest of its Actions won't run.",
                             actions[size_t(begins)].get());
    Kill();
}

// ---- Pausing

void ActionList::Pause() {
    if (!pausedBehind) pausedBehind.emplace();
    EventManager::Call_OnPauseActionList(this);
}

bool ActionList::CallOffPause(bool rerunPreviousAction) {
    const auto stopped = std::exchange(pausedBehind, std::nullopt);
    if (!stopped) return false;
    if (ActionListManager* manager = KickStarter::actionListManager()) manager->AssignResumeIndices(this, {});
    GoOnBehind(*stopped, rerunPreviousAction);
    return true;
}

void ActionList::FinishPause() {
    if (ActionListManager* manager = KickStarter::actionListManager())
        manager->AssignResumeIndices(this, *pausedBehind);
    CheckEndCutscene();
}

void ActionList::Resume(int startIndex, const std::vector<int>& newResumeIndices, const std::string& parameterData,
                        bool rerunPreviousAction) {
    if (newResumeIndices.empty()) {
        Kill();
        return Interact();
    }
    PrepareRun(newResumeIndices);
    SetParameterData(parameterData);
    isSkipping = !isActive();  // it can't wait for anything, but what it would have done must not be lost
    skipIteractions = 0;
    if (!KickStarter::actionListManager()) {
        VekDebug::LogWarning("Cannot run " + object().name() + " because no ActionListManager was found.",
                             &object());
        return;
    }
    AddResumeToManager(startIndex);
    EventManager::Call_OnResumeActionList(this);
    GoOnBehind(newResumeIndices, rerunPreviousAction);
}

void ActionList::GoOnBehind(std::vector<int> indices, bool rerunsThem) {
    ++driving;
    for (const int i : indices) {
        if (i < 0 || i >= int(actions.size()) || !actions[size_t(i)]) continue;
        if (rerunsThem) {
            ProcessAction(i);
            continue;
        }
        const std::shared_ptr<Action> action = actions[size_t(i)];
        Prepare(*action);
        if (const int next = FinishAction(*action, i); next != over) ProcessAction(next);
    }
    if (--driving == 0 && isSkipping) CheckEndCutscene();
}

void ActionList::BringBack(int i, bool hasRun) {
    const auto action = i >= 0 && i < int(actions.size()) ? actions[size_t(i)] : nullptr;
    if (!action || !Prepare(*action)) return;
    const bool changesScene = action->ChangesScene();
    if (hasRun || !changesScene) action->BringBack();
    if (hasRun && changesScene) KickStarter::actionListManager()->NoteChanged(*this, *action);
}

void ActionList::AddResumeToManager(int startIndex) {
    KickStarter::actionListManager()->AddToList(this, true, startIndex);
}

}
