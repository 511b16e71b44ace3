#include "vekworks/actionlist/ActionList.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/LogContext.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/VekDebug.h"

namespace Vek {

using Engine::textOfNumber;

namespace {

constexpr float selfJumpDelay = 0.05f;
constexpr int mostSelfJumps = 200;  // about ten seconds
constexpr int mostActionsInFrame = 10'000;
constexpr int deepestNesting = 100;
constexpr size_t mostLines = 1000;
int nesting = 0;  // depth of lists and lines that were started by one another

/// An exception only ends the action, not the list.
template <class Call, class Result>
Result guarded(Action& action, Result otherwise, Call call) {
    const LogContext here(action);
    try {
        return call();
    } catch (const std::exception& error) {
        action.LogError(std::string(action.type().name) + " failed: " + error.what());
        action.isRunning = false;
        return otherwise;
    }
}

}

/// Exists while a line is waiting, either for the action at `place` to end or to start it.
class ActionList::Line {
public:
    Line(ActionList& list, int i, bool isAtWork) : place{i, isAtWork, list.past}, list(list) {
        list.lines.push_back(this);
    }
    ~Line() { std::erase(list.lines, this); }
    Line(const Line&) = delete;
    void goOn() {
        std::erase(list.lines, this);
        list.past = place.past;
    }

    const Place place;

private:
    ActionList& list;
};

// ---- Running. A line runs its actions in a loop and only needs a coroutine while it is waiting.

void ActionList::ProcessAction(int i) {
    if (nesting >= deepestNesting) {
        WarnOfCircle(i);
        startRoutine(GoOnAfter(Engine::nextFrame(), i));
        return;
    }
    ++nesting;
    ++driving;
    const Past before = past;
    while (i != over) i = RunAction(i);
    past = before;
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
    if (MustWaitForNextFrame()) {
        startRoutine(GoOnAfter(Engine::nextFrame(), i));
        return over;
    }
    if (past.isSkipped && action->HasEnded()) {
        ++skipIteractions;
        const int output = action->LastRunOutput();
        action->ResetLastResult();  // in a loop it may be reached again, and must run then
        return Follow(*action, output, i);
    }
    const int begun = run;
    const int before = std::exchange(begins, i);
    const float wait = BeginAction(*action);
    begins = before;
    if (wait == 0 || !action->isRunning) return FinishAction(*action, i);
    if (isSkipping) {  // the action itself has just started skipping
        SkipRunning(*action);
        return FinishAction(*action, i);
    }
    if (run == begun) startRoutine(KeepRunning(action, i, wait));
    return over;
}

bool ActionList::MustWaitForNextFrame() {
    if (std::exchange(frame, Engine::Time::frame()) != frame) actionsInFrame = 0;
    if (++actionsInFrame <= mostActionsInFrame) return false;
    if (!std::exchange(hasWarned, true))
        VekDebug::LogWarning("ActionList '" + object().name() + "' has run " + textOfNumber(mostActionsInFrame) +
                                 " Actions without a wait - it continues in the next frame.",
                             this);
    return true;
}

void ActionList::WarnOfCircle(int i) {
    if (std::exchange(hasWarnedOfLoop, true)) return;
    const auto& action = size_t(i) < actions.size() ? actions[size_t(i)] : nullptr;
    if (action) action->AssignParentList(this);  // it may not have run yet
    VekDebug::LogWarning(
        "ActionList '" + object().name() +
            "' leads back to itself and nothing on the way takes time, so the game may never go on.",
        action ? static_cast<Engine::Object*>(action.get()) : this);
}

/// True if the player can't do anything and no other list could change what this one is waiting for.
bool ActionList::BlocksGameplayAlone() const {
    const ActionListManager* lists = KickStarter::actionListManager();
    if (Present::state() != GameState::Cutscene || !lists) return false;
    const auto isRunning = [](const auto& one) { return one->IsRunning(); };
    return std::ranges::count_if(lists->ActiveLists(), isRunning) +
               std::ranges::count_if(KickStarter::actionListAssetManager().ActiveLists(), isRunning) ==
           1;
}

/// Resolves the action's inputs. False if that fails.
bool ActionList::Prepare(Action& action) {
    return guarded(action, false, [&] {
        action.AssignParentList(this);
        action.AssignValues(RunParameters());
        action.Upgrade();
        return true;
    });
}

/// Returns how long to wait at first, or 0 if the action has ended.
float ActionList::BeginAction(Action& action) {
    const auto start = [&] {
        action.isRunning = false;
        if (!isSkipping) return action.Run();
        ++skipIteractions;
        action.Skip();
        return 0.0f;
    };
    const float wait = Prepare(action) ? guarded(action, 0.0f, start) : 0;
    if (!action.comment.empty()) PrintActionComment(action);
    return Engine::isNear(wait, 0) ? 0 : wait;
}

Engine::Routine ActionList::KeepRunning(std::shared_ptr<Action> action, int i, float wait) {
    Line line(*this, i, true);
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
        if (!action->isRunning) {  // it was reset from outside
            ResetList();
            break;
        }
        const int begun = run;
        wait = guarded(*action, 0.0f, [&] { return action->Run(); });
        if (isSkipping || (action->isRunning && run != begun)) co_return;
    }
    line.goOn();
    if (const int next = FinishAction(*action, i); next != over) ProcessAction(next);
}

template <class Wait>
Engine::Routine ActionList::GoOnAfter(Wait wait, int i) {
    Line line(*this, i, false);
    co_await wait;
    line.goOn();
    ProcessAction(i);
}

// ---- Endings. These functions return the index of the next action.

int ActionList::FinishAction(Action& action, int i) {
    ActionListManager* manager = KickStarter::actionListManager();
    if (manager && !isSkipping && IsSkippable()) manager->LeaveGoingOn(action.GoesOn());
    if (manager && action.ChangesScene() && manager->IsGameplayBlocked()) manager->NoteChanged(*this, action);
    if (!IsRunning()) return over;  // the action has ended its own list
    return action.RunAllOutputs() ? EndActionParallel(action, i) : EndAction(action, i);
}

int ActionList::EndAction(Action& action, int i) {
    return Follow(action, ChooseOutput(action), i);
}

/// Below 0, the line ends.
int ActionList::ChooseOutput(Action& action) {
    action.isRunning = false;
    const int output = guarded(action, -1, [&] { return action.GetNextOutputIndex(); });
    const bool exists = output >= 0 && output < int(action.endings.size()) && action.NumSockets() > 0;
    action.SetLastResult(exists ? output : -1);
    return exists ? output : -1;
}

int ActionList::Follow(Action& action, int output, int i) {
    const bool exists = output >= 0 && output < int(action.endings.size());
    return ProcessActionEnd(exists ? action.endings[size_t(output)] : ActionEnd(true), i);
}

int ActionList::EndActionParallel(Action& action, int i) {
    action.isRunning = false;
    size_t count = action.endings.size();
    if (lines.size() >= mostLines && count > 1) {  // they lead back here, so their number would double each time
        count = 1;
        if (!std::exchange(hasWarned, true))
            VekDebug::LogWarning("ActionList '" + object().name() + "' has " + textOfNumber(mostLines) +
                                     " lines at once - " + action.Place() + " won't start again.",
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
    if (isSkipping && skipIteractions > mostSkipped) {
        VekDebug::LogWarning(
            textOfNumber(skipIteractions) + " Looping ActionList '" + object().name() +
                "' detected while skipping - ending prematurely to avoid a StackOverflow exception.",
            &object());
        CheckEndCutscene();
        return over;
    }
    if (pausedBehind) {
        if (std::ranges::find(*pausedBehind, i) == pausedBehind->end()) pausedBehind->push_back(i);
        if (lines.empty()) FinishPause();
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
            if (target != i) selfJumps = 0;
            if (target != i || isSkipping) return target;
            if (++selfJumps == mostSelfJumps && BlocksGameplayAlone()) WarnOfCircle(i);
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

// ---- Skipping

void ActionList::Skip(int i) {
    if (actionListType == ActionListType::RunInBackground || !isActive()) return Interact(i, false);
    if (i < 0 || i >= int(actions.size())) return;
    if (!isSkippable) return Interact(i, true);
    if (!isSkipping) skipIteractions = 0;  // continues counting if lists start each other in a loop
    PrepareRun({i});
    isSkipping = true;
    BeginActionList(i, false);
}

void ActionList::SkipRest() {
    if (isSkipping || !IsSkippable() || !IsRunning()) return;
    std::vector<Place> places;
    for (const Line* line : lines) places.push_back(line->place);
    StopLines();
    isEnding = false;
    isSkipping = true;
    skipIteractions = 0;

    const int begun = run;
    const auto isUnchanged = [&] { return run == begun && IsRunning(); };
    std::vector<int> questions;
    ++driving;
    for (const Place& place : places) {
        if (!isUnchanged()) break;
        past = place.past;
        const bool hasAsked = past.question != over;
        int next = place.i;
        if (place.isAtWork) {
            const std::shared_ptr<Action> action = actions[size_t(place.i)];
            SkipRunning(*action);
            next = hasAsked ? ChooseOutput(*action) : FinishAction(*action, place.i);
        }
        if (!hasAsked && next != over)
            ProcessAction(next);
        else if (hasAsked && std::ranges::find(questions, past.question) == questions.end())
            questions.push_back(past.question);
    }
    for (const int question : questions) {
        if (!isUnchanged()) break;
        past = {over, true};
        ProcessAction(question);
    }
    past = {};
    if (--driving == 0 && IsRunning()) CheckEndCutscene();
}

void ActionList::SkipRunning(Action& action) {
    guarded(action, 0, [&] {
        if (action.isRunning) action.Skip();
        return 0;
    });
}

void ActionList::OnAskedWhetherSkipping(const Action* action) {
    if (past.question == over) past.question = IndexOf(action);
}

// ---- Saving

const Action* ActionList::ActionToGoOnBehind() const {
    const bool isWaiting = begins == over && lines.size() == 1 && lines.front()->place.isAtWork;
    const int i = isWaiting ? lines.front()->place.i : lines.empty() ? begins : over;
    if (i == over || actionListType != ActionListType::PauseGameplay) return nullptr;
    const Action* action = actions[size_t(i)].get();
    return action && action->IsOnlyWaiting() ? action : nullptr;
}

}
