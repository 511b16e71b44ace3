#include "vekworks/actionlist/ActionList.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/frame/Time.h"
#include "engine/scene/Scenes.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"

namespace Vek {

using Engine::textOfNumber;

namespace {

constexpr float selfJumpDelay = 0.05f;
constexpr int mostActionsInFrame = 10'000;
constexpr int deepestNesting = 100;
constexpr int mostLines = 1000;
int nesting = 0;  // lists and lines that were begun from inside one another

/// Whatever an action throws ends only the action.
template <class Call, class Result>
Result guarded(Action& action, Result otherwise, Call call) {
    try {
        return call();
    } catch (const std::exception& error) {
        action.LogError(std::string(action.type().name) + " failed: " + error.what());
        action.isRunning = false;
        return otherwise;
    }
}

}

/// Stands for as long as a line waits.
class ActionList::Line {
public:
    explicit Line(ActionList& list) : list(list), run(list.run) { ++list.waiting; }
    ~Line() { end(); }
    Line(const Line&) = delete;
    void end() {
        if (std::exchange(run, -1) == list.run) --list.waiting;
    }

private:
    ActionList& list;
    int run;
};

// ---- Beginning

void ActionList::Interact(int i, bool addToSkipQueue) {
    if (!isActive()) {
        VekDebug::LogWarning(
            "Cannot run ActionList '" + object().name() + "' because its scene object is disabled.", this);
        return;
    }
    i = std::max(i, 0);  // what a parameter that nobody has set holds
    if (i >= int(actions.size())) return Kill();
    if (i == 0 && triggerTime > 0) return BeginLater(addToSkipQueue);
    ResetList();
    ResetSkips();
    BeginActionList(i, addToSkipQueue);
}

void ActionList::BeginLater(bool addToSkipQueue) {
    isDelayed = true;
    startRoutine([](ActionList& self, bool addToSkipQueue) -> Engine::Routine {
        co_await Engine::seconds(self.triggerTime);
        self.ResetList();
        self.ResetSkips();
        self.BeginActionList(0, addToSkipQueue);
    }(*this, addToSkipQueue));
}

void ActionList::ResetList() {
    isSkipping = isEnding = isDelayed = hasWarned = false;
    ++run;
    waiting = 0;
    stopAllRoutines();
    for (const auto& action : actions)
        if (action) action->Reset(this);
}

void ActionList::ResetSkips() {
    for (const auto& action : actions)
        if (action) action->ResetLastResult();
}

void ActionList::BeginActionList(int i, bool addToSkipQueue) {
    pauseWhenActionFinishes = false;
    ActionListManager* manager = KickStarter::actionListManager();
    if (!manager) {
        VekDebug::LogWarning("Cannot run " + object().name() + " because no ActionListManager was found.",
                             &object());
        return;
    }
    manager->AddToList(this, addToSkipQueue, i);
    if (EventManager* events = KickStarter::eventManager())
        events->Call_OnBeginActionList(this, nullptr, i, isSkipping);
    if (manager->IsListRegistered(this)) ProcessAction(i);
}

// ---- Going on. A line is taken from action to action in one loop, and by a routine only while it waits.

void ActionList::ProcessAction(int i) {
    if (nesting >= deepestNesting) {
        startRoutine(GoOnAfter(Engine::nextFrame(), i));
        return;
    }
    ++nesting;
    ++driving;
    while (i != over) i = RunAction(i);
    --nesting;
    if (--driving == 0 && isSkipping) CheckEndCutscene();
}

int ActionList::RunAction(int i) {
    i = FirstEnabled(i);
    if (i >= int(actions.size()) || !actions[size_t(i)]) {
        CheckEndCutscene();
        return over;
    }
    const std::shared_ptr<Action> action = actions[size_t(i)];
    if (isChangingScene) {
        VekDebug::Log("Cannot run Action while changing scene, will resume once loading is complete.",
                      action.get());
        startRoutine(GoOnAfter(Engine::until([this] { return !isChangingScene; }), i));
        return over;
    }
    if (NeedsRest()) {
        startRoutine(GoOnAfter(Engine::nextFrame(), i));
        return over;
    }
    const int begun = run;
    const float wait = BeginAction(*action);
    if (wait == 0 || !action->isRunning) return FinishAction(*action, i);
    if (!IsAbandoned(*action, begun)) startRoutine(KeepRunning(action, i, wait));
    return over;
}

/// The action has ended its own list, or begun it anew, but wants to go on: its line ends here.
bool ActionList::IsAbandoned(Action& action, int begun) const {
    if (run == begun) return false;
    if (!waiting && IsRunning()) action.isRunning = false;  // or the new run would wait for it
    return true;
}

bool ActionList::NeedsRest() {
    if (std::exchange(frame, Engine::Time::frame()) != frame) actionsInFrame = 0;
    if (++actionsInFrame <= mostActionsInFrame) return false;
    if (!std::exchange(hasWarned, true))
        VekDebug::LogWarning("ActionList '" + object().name() + "' has run " + textOfNumber(mostActionsInFrame) +
                                 " Actions without a wait - it goes on in the next frame.",
                             this);
    return true;
}

/// The first wait, 0 when the action is over.
float ActionList::BeginAction(Action& action) {
    const float wait = guarded(action, 0.0f, [&] {
        action.AssignParentList(this);
        action.AssignValues(RunParameters());
        action.Upgrade();
        if (isSkipping) {
            ++skipIteractions;
            action.Skip();
            return 0.0f;
        }
        action.isRunning = false;
        return action.Run();
    });
    if (!action.comment.empty()) PrintActionComment(action);
    return Engine::isNear(wait, 0) ? 0 : wait;
}

Engine::Routine ActionList::KeepRunning(std::shared_ptr<Action> action, int i, float wait) {
    Line line(*this);
    while (action->isRunning) {
        if (isChangingScene) {
            VekDebug::Log("Cannot continue ActionList " + object().name() + " (" + type().name +
                              ") while changing scene - will resume once loading is complete.",
                          this);
            co_await Engine::until([this] { return !isChangingScene; });
        }
        if (RunsInRealTime()) {
            if (wait < 0)
                co_await Engine::endOfFrame();
            else
                co_await Engine::realSeconds(wait);
        } else if (wait >= 0) {
            co_await Engine::seconds(wait);
        } else {
            do co_await Engine::endOfFrame();
            while (Engine::Time::scale() <= 0);
        }
        if (!action->isRunning) {  // somebody else has reset it
            ResetList();
            break;
        }
        const int begun = run;
        wait = guarded(*action, 0.0f, [&] { return action->Run(); });
        if (action->isRunning && IsAbandoned(*action, begun)) co_return;
    }
    line.end();
    if (const int next = FinishAction(*action, i); next != over) ProcessAction(next);
}

template <class Wait>
Engine::Routine ActionList::GoOnAfter(Wait wait, int i) {
    Line line(*this);
    co_await wait;
    line.end();
    ProcessAction(i);
}

// ---- Endings. Each gives the index of the action to go on with.

int ActionList::FinishAction(Action& action, int i) {
    if (!IsRunning()) return over;  // the action has ended its own list
    return action.RunAllOutputs() ? EndActionParallel(action, i) : EndAction(action, i);
}

int ActionList::EndAction(Action& action, int i) {
    action.isRunning = false;
    int output = guarded(action, -1, [&] { return action.GetNextOutputIndex(); });
    const auto& endings = action.endings;
    const auto exists = [&](int index) { return index >= 0 && index < int(endings.size()); };
    if (action.NumSockets() <= 0) {
        output = -1;
    } else if (isSkipping && action.NumSockets() >= 2 && exists(action.lastRunOutput)) {
        output = action.lastRunOutput;
    } else {
        if (!exists(output)) output = -1;
        action.SetLastResult(output);
        ReturnLastResultToSource(output, i);
    }
    return ProcessActionEnd(output < 0 ? ActionEnd(true) : endings[size_t(output)], i);
}

int ActionList::EndActionParallel(Action& action, int i) {
    action.isRunning = false;
    size_t count = action.endings.size();
    if (waiting >= mostLines && count > 1) {  // they lead back here, and would double each time
        count = 1;
        if (!std::exchange(hasWarned, true))
            VekDebug::LogWarning("ActionList '" + object().name() + "' has " + textOfNumber(mostLines) +
                                     " lines at once - " + action.Place() + " begins no more.",
                                 this);
    }
    int next = over;
    for (size_t k = 0; k < count; ++k) {
        if (next != over) ProcessAction(next);
        if (!IsRunning()) return over;  // that line has ended the list
        next = ProcessActionEnd(action.endings[k], i);
    }
    return next;
}

int ActionList::ProcessActionEnd(const ActionEnd& ending, int i) {
    if (isSkipping && skipIteractions > 3 * int(actions.size())) {
        VekDebug::LogWarning(
            textOfNumber(skipIteractions) + " Looping ActionList '" + object().name() +
                "' detected while skipping - ending prematurely to avoid a StackOverflow exception.",
            &object());
        CheckEndCutscene();
        return over;
    }
    if (pauseWhenActionFinishes) {
        if (std::find(resumeIndices.begin(), resumeIndices.end(), i) == resumeIndices.end())
            resumeIndices.push_back(i);
        if (!AreActionsRunning()) FinishPause();
        return over;
    }
    switch (ending.resultAction) {
        case ResultAction::Continue:
            return i + 1;
        case ResultAction::Skip: {
            const int target = IndexOfTarget(ending);
            if (target < 0 || target >= int(actions.size()))
                Engine::Log::warnOnce("There is no action " + textOfNumber(target) + " to go on with (" +
                                      actions[size_t(i)]->Place() + ")");
            if (target != i || isSkipping) return target;
            startRoutine(GoOnAfter(Engine::seconds(selfJumpDelay), target));
            return over;
        }
        case ResultAction::RunCutscene:
            return RunLinkedList(ending);
        case ResultAction::Stop:
            break;
    }
    CheckEndCutscene();
    return over;
}

int ActionList::RunLinkedList(const ActionEnd& ending) {
    const bool addToSkipQueue = !IsSkippable();
    if (ActionListAsset* asset = ending.linkedAsset) {
        if (isSkipping)
            AdvGame::SkipActionListAsset(asset);
        else
            AdvGame::RunActionListAsset(asset, 0, addToSkipQueue);
    } else if (Cutscene* cutscene = ending.linkedCutscene; cutscene == this) {
        if (triggerTime <= 0) return 0;
        Kill();
        BeginLater(addToSkipQueue);
        return over;
    } else if (cutscene) {
        if (isSkipping)
            cutscene->Skip(0);
        else
            cutscene->Interact(0, addToSkipQueue);
    }
    CheckEndCutscene();
    return over;
}

// ---- The end

bool ActionList::AreActionsRunning() const {
    return std::any_of(actions.begin(), actions.end(), [](const auto& one) { return one && one->isRunning; });
}

bool ActionList::IsRunning() const {
    const ActionListManager* manager = KickStarter::actionListManager();
    return manager && manager->IsListRunning(this);
}

void ActionList::CheckEndCutscene() {
    if (waiting || AreActionsRunning()) return;
    if (!isSkipping) {
        if (!std::exchange(isEnding, true)) startRoutine(EndCutscene());
    } else if (!driving) {  // else another of its lines may be about to begin
        Kill();
    }
}

Engine::Routine ActionList::EndCutscene() {
    co_await Engine::endOfFrame();
    isEnding = false;
    if (!waiting && !AreActionsRunning()) Kill();
}

void ActionList::Kill() {
    const bool wasSkipping = isSkipping;
    stopAllRoutines();
    isDelayed = false;
    if (ActionListManager* manager = KickStarter::actionListManager()) manager->EndList(this);
    if (EventManager* events = KickStarter::eventManager())
        events->Call_OnEndActionList(this, nullptr, wasSkipping);
}

void ActionList::Skip(int i) {
    skipIteractions = 0;
    if (actionListType == ActionListType::RunInBackground) return Interact(i, false);
    if (i < 0 || i >= int(actions.size())) return;
    if (!isSkippable) return Interact();
    if (isSkipping) return;
    ResetList();
    const ActionListManager* manager = KickStarter::actionListManager();
    if (!manager || manager->CanResetSkipVars(this)) ResetSkips();
    isSkipping = true;
    BeginActionList(i, false);
}

/// Its routines end with its being switched off, so nothing would ever end it and give the game back to the player.
void ActionList::onDisabled() {
    if (object().scene().isLoaded() && (isDelayed || IsRunning())) Kill();
}

// ---- Pausing

void ActionList::Pause() {
    resumeIndices.clear();
    pauseWhenActionFinishes = true;
    if (EventManager* events = KickStarter::eventManager()) events->Call_OnPauseActionList(this);
}

void ActionList::FinishPause() {
    if (ActionListManager* manager = KickStarter::actionListManager())
        manager->AssignResumeIndices(this, resumeIndices);
    CheckEndCutscene();
}

void ActionList::Resume(int startIndex, const std::vector<int>& newResumeIndices, const std::string& parameterData,
                        bool rerunPreviousAction) {
    resumeIndices = newResumeIndices;
    if (resumeIndices.empty()) {
        Kill();
        return Interact();
    }
    ResetList();
    ResetSkips();
    SetParameterData(parameterData);
    pauseWhenActionFinishes = false;
    if (!KickStarter::actionListManager()) {
        VekDebug::LogWarning("Cannot run " + object().name() + " because no ActionListManager was found.",
                             &object());
        return;
    }
    if (!AddResumeToManager(startIndex)) return;
    if (EventManager* events = KickStarter::eventManager()) events->Call_OnResumeActionList(this);

    for (const int i : std::vector<int>(resumeIndices)) {
        if (i < 0 || i >= int(actions.size()) || !actions[size_t(i)]) continue;
        if (rerunPreviousAction) {
            ProcessAction(i);
            continue;
        }
        const std::shared_ptr<Action> action = actions[size_t(i)];
        guarded(*action, 0, [&] {
            action->AssignParentList(this);
            action->AssignValues(RunParameters());
            action->Upgrade();
            return 0;
        });
        if (const int next = FinishAction(*action, i); next != over) ProcessAction(next);
    }
}

bool ActionList::AddResumeToManager(int startIndex) {
    KickStarter::actionListManager()->AddToList(this, true, startIndex);
    return true;
}

}
