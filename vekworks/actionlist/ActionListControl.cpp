// How an action list starts, ends, pauses and resumes. ActionList.cpp runs its actions.
#include <algorithm>

#include "engine/scene/Scenes.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"

namespace Vek {

// ---- Starting

void ActionList::Interact(int i, bool addToSkipQueue, std::shared_ptr<ActiveList> run) {
    if (!isActive()) {
        VekDebug::LogWarning(
            "Cannot run ActionList '" + object().name() + "' because its scene object is disabled.", this);
        return;
    }
    i = std::max(i, 0);  // a parameter that isn't set is negative
    if (i >= int(actions.size())) return Kill();
    if (i == 0 && triggerTime > 0) return BeginLater(addToSkipQueue, std::move(run));
    PrepareRun({i});
    BeginActionList(i, addToSkipQueue, std::move(run));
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

void ActionList::BeginLater(bool addToSkipQueue, std::shared_ptr<ActiveList> run) {
    isDelayed = true;
    startRoutine([](ActionList& self, bool addToSkipQueue, std::shared_ptr<ActiveList> run) -> Engine::Routine {
        {
            const Delay delay(run);
            co_await Engine::seconds(self.triggerTime);
        }
        self.PrepareRun({0});
        self.BeginActionList(0, addToSkipQueue, run);
    }(*this, addToSkipQueue, std::move(run)));
}

void ActionList::CutOff() {
    if (lines.empty()) return;
    for (const auto& action : actions)
        if (action) action->CutOff();
}

void ActionList::ResetList() {
    CutOff();
    isSkipping = isDelayed = false;
    StopLines();
    for (const auto& action : actions)
        if (action) action->Reset(this);
}

/// An action that is running right now may itself have led here. What follows it is decided once it returns.
void ActionList::StopLines() {
    stopAllRoutines();
    std::erase_if(lines, [](const LineRef& line) { return line->state != Line::State::Runs; });
}

namespace {

/// True if another running list has the same action objects, as lists that take theirs from one asset do.
bool areRunByAnother(const ActionList& list) {
    const auto isOther = [&](const std::shared_ptr<ActiveList>& record) {
        return record->IsRunning() && !record->IsFor(&list) && record->actionList->actions == list.actions;
    };
    const ActionListManager* manager = KickStarter::actionListManager();
    return manager && std::ranges::any_of(manager->AllActiveLists(), isOther);
}

}

void ActionList::PrepareRun(const std::vector<int>& indices) {
    if (areRunByAnother(*this)) actions = Action::CopyAll(actions);
    resumeIndices = indices;
    pausedBehind.reset();
    ResetList();
    lines.clear();
    for (const auto& action : actions)
        if (action) action->ResetLastResult();
}

void ActionList::BeginActionList(int i, bool addToSkipQueue, std::shared_ptr<ActiveList> run) {
    if (!AddToManager(i, addToSkipQueue, std::move(run))) return;
    EventManager::Call_OnBeginActionList(this, AssetSource(), i, isSkipping);
    if (IsRunning()) GoOn(Add({i}));
}

bool ActionList::AddToManager(int startIndex, bool addToSkipQueue, std::shared_ptr<ActiveList> run) {
    ActionListManager* manager = KickStarter::actionListManager();
    if (manager)
        manager->AddToList(this, addToSkipQueue, startIndex, std::move(run));
    else
        VekDebug::LogWarning("Cannot run " + object().name() + " because no ActionListManager was found.",
                             &object());
    return manager;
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

/// Without any line left, the list ends: in a skip at once, otherwise with the frame.
void ActionList::CheckEndCutscene() {
    if (!lines.empty() || !IsRunning()) return;
    if (isSkipping) return End();
    startRoutine([](ActionList& self) -> Engine::Routine {
        co_await Engine::endOfFrame();
        if (self.lines.empty()) self.End();
    }(*this));
}

void ActionList::End() {
    ActionListManager* manager = KickStarter::actionListManager();
    if (pausedBehind && manager) manager->AssignResumeIndices(this, *pausedBehind);
    Kill();
}

void ActionList::Kill() {
    const bool wasSkipping = isSkipping;
    CutOff();
    StopLines();
    isDelayed = false;
    if (ActionListManager* manager = KickStarter::actionListManager()) manager->EndList(this);
    EventManager::Call_OnEndActionList(this, nullptr, wasSkipping);
}

/// Disabling the list stops its coroutines. Without this, it would never end and would block gameplay forever.
void ActionList::onDisabled() {
    if (!object().scene().isLoaded() || !(isDelayed || IsRunning())) return;
    for (const LineRef& line : lines) {
        Action* action = line->state == Line::State::Runs ? actions[size_t(line->i)].get() : nullptr;
        if (action && !action->HasEnded() && FirstEnabled(line->i + 1) < int(actions.size()))
            VekDebug::LogWarning("ActionList '" + object().name() +
                                     "' has switched off its own object, so the rest of its Actions won't run.",
                                 action);
    }
    Kill();
}

// ---- Pausing

void ActionList::Pause() {
    if (isDelayed && !IsRunning()) Kill();  // it begins when it is resumed
    if (!pausedBehind) pausedBehind.emplace();
    EventManager::Call_OnPauseActionList(this);
}

bool ActionList::CallOffPause(bool rerunPreviousAction) {
    const auto stopped = std::exchange(pausedBehind, std::nullopt);
    if (!stopped) return false;
    GoOnBehind(*stopped, rerunPreviousAction);
    return true;
}

void ActionList::Resume(int startIndex, const std::vector<int>& newResumeIndices, const std::string& parameterData,
                        bool rerunPreviousAction, std::shared_ptr<ActiveList> run) {
    if (newResumeIndices.empty()) {
        Kill();
        return Interact();
    }
    PrepareRun(newResumeIndices);
    SetParameterData(parameterData);
    isSkipping = !isActive();  // it can't wait for anything, but what it would have done must not be lost
    skipIteractions = 0;
    if (!AddToManager(startIndex, true, std::move(run))) return;
    EventManager::Call_OnResumeActionList(this);
    GoOnBehind(newResumeIndices, rerunPreviousAction);
    if (object().isActive()) return;
    lines.clear();  // what still has to wait never could, and the list would never end
    CheckEndCutscene();
}

void ActionList::GoOnBehind(const std::vector<int>& indices, bool rerunsThem) {
    std::vector<LineRef> resumed;
    for (const int i : indices)
        if (i >= 0 && i < int(actions.size()) && actions[size_t(i)]) resumed.push_back(Add({i}));
    for (const LineRef& line : resumed) {
        if (!IsOn(*line)) break;
        if (!rerunsThem) {
            const std::shared_ptr<Action> action = actions[size_t(line->i)];
            Prepare(*action);
            line->i = FinishAction(*action, *line);
        }
        GoOn(line);
    }
    CheckEndCutscene();  // an updated case may have fewer actions than when it was saved
}

void ActionList::BringBack(int i, bool hasRun) {
    const auto action = i >= 0 && i < int(actions.size()) ? actions[size_t(i)] : nullptr;
    if (!action || !Prepare(*action)) return;
    const bool changesScene = action->ChangesScene();
    if (hasRun || !changesScene) action->BringBack();
    if (hasRun && changesScene) KickStarter::actionListManager()->resumption.NoteChanged(*this, *action);
}

}
