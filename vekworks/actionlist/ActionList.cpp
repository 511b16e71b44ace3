/*
 * Runs an action list as one or more lines, each a position in `actions`. GoOn loops over
 * RunAction, which starts an action and, once it has ended, gets the index of the next one from
 * FinishAction, until that index is `over`. If an action has to be waited for, a coroutine
 * (KeepRunning or GoOnAfter) keeps the line and calls GoOn again later. A skip takes the same path
 * with isSkipping set, so that actions are skipped instead of run. An action can end or restart
 * its own list, so IsOn has to be asked again after calls into actions before a line goes on.
 */
#include "vekworks/actionlist/ActionList.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/actionlist/ActionListAsset.h"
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
// Shared by all lists, because a circle can lead through several of them.
int nesting = 0;  // depth of lists and lines that were started by one another

/// An exception only ends the action, not the list. False if there was one.
template <class Call>
bool guarded(Action& action, Call call) {
    const LogContext here(action);
    try {
        call();
        return true;
    } catch (const std::exception& error) {
        action.LogError(std::string(action.type().name) + " failed: " + error.what());
        // The callers take this for the end of the action, so a failed action is never waited for.
        action.isRunning = false;
        return false;
    }
}

}

// ---- Lines. Each runs its actions in a loop, and only needs a coroutine while it waits.

bool ActionList::IsOn(const Line& line) const {
    // Compares addresses, not indices: a line of an earlier run must not pass for a new one that
    // stands at the same action.
    return std::ranges::find(lines, &line, &LineRef::get) != lines.end() && IsRunning();
}

void ActionList::GoOn(const LineRef& line) {
    // Each nested start takes more of the call stack. At a depth of 100 the line is put off to the
    // next frame, when the calls above it have returned.
    if (nesting >= deepestNesting) {
        WarnOfCircle(line->i);
        startRoutine(GoOnAfter(Engine::nextFrame(), line));
        return;
    }
    ++nesting;
    bool isWaiting = false;
    while (!isWaiting && line->i != over && IsOn(*line)) isWaiting = !RunAction(line);
    --nesting;
    // The coroutine that RunAction has started owns the next step, so the line stays in `lines`
    // and keeps the list running.
    if (isWaiting) return;
    // Finds nothing if the list has dropped its lines in the meantime.
    std::erase(lines, line);
    CheckEndCutscene();
}

/// Runs the line's next action. False if the line has to wait before it can go on.
bool ActionList::RunAction(const LineRef& line) {
    // The index is stored because endings count from it: if a line comes to 3 while 3 and 4 are
    // disabled, it runs 5, and Continue leads to 6.
    const int i = line->i = FirstEnabled(line->i);
    // This is also the normal end of a line: Continue after the last of five actions gives 5. A
    // null entry ends the line too.
    if (i >= int(actions.size()) || !actions[size_t(i)]) {
        line->i = over;
        return true;
    }
    // This reference keeps the action alive while it runs, even if `actions` changes.
    const std::shared_ptr<Action> action = actions[size_t(i)];
    if (isChangingScene) {
        VekDebug::Log("Cannot run Action while changing scene, will resume once loading is complete.",
                      action.get());
        startRoutine(GoOnAfter(Engine::until([this] { return !isChangingScene; }), line));
        return false;
    }
    // line->i still names this action, so the same one is tried again in the next frame.
    if (MustWaitForNextFrame()) {
        startRoutine(GoOnAfter(Engine::nextFrame(), line));
        return false;
    }
    // In a replay, an action that has already ended isn't run again; the line just takes the
    // output that it took before. It still counts as an iteration, so that a replay going round in
    // a circle reaches the limit in ProcessActionEnd.
    if (line->isReplayed && action->HasEnded()) {
        ++skipIteractions;
        const int output = action->LastRunOutput();
        action->ResetLastResult();  // in a loop it may be reached again, and must run then
        line->i = ProcessActionEnd(*action, output, *line);
        return true;
    }
    line->state = Line::State::Runs;
    const float wait = BeginAction(*action);
    // A negative wait is valid too, so this compares with exactly 0; BeginAction has already
    // turned tiny waits into 0.
    if (wait != 0 && action->isRunning && IsOn(*line)) {
        // isSkipping can change during Run: if the action calls SkipRest, that passes over this
        // line because its state is Runs, and the action is skipped here instead of being waited
        // for.
        if (!isSkipping) {
            startRoutine(KeepRunning(action, line, wait));
            return false;
        }
        SkipRunning(*action);  // it has just started skipping itself
    }
    *line = line->At(FinishAction(*action, *line));
    return true;
}

// Counts the actions of all the list's lines together. The 10,001st in a frame has to wait, and so
// do all later ones until the frame number changes and the count starts again.
bool ActionList::MustWaitForNextFrame() {
    if (frame != Engine::Time::frame()) actionsInFrame = 0;
    frame = Engine::Time::frame();
    if (++actionsInFrame <= mostActionsInFrame) return false;
    if (!std::exchange(hasWarned, true))
        VekDebug::LogWarning("ActionList '" + object().name() + "' has run " + textOfNumber(mostActionsInFrame) +
                                 " Actions without a wait - it continues in the next frame.",
                             this);
    return true;
}

// hasWarned also covers the other warnings about loops, so while it is set, the first of them
// silences the rest.
void ActionList::WarnOfCircle(int i) {
    if (std::exchange(hasWarned, true)) return;
    // The cast turns a negative index into a huge one, so a single comparison covers both ends of
    // the range.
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
    return std::ranges::count_if(lists->AllActiveLists(), isRunning) == 1;
}

/// Resolves the action's inputs. False if that fails.
bool ActionList::Prepare(Action& action) {
    return guarded(action, [&] {
        action.AssignParentList(this);
        action.AssignValues(RunParameters());
        action.Upgrade();
    });
}

/// Returns how long to wait at first, or 0 if the action has ended.
float ActionList::BeginAction(Action& action) {
    float wait = 0;
    const auto start = [&] {
        // Clears what an earlier run may have left; an action that wants to be waited for has to
        // set it again.
        action.isRunning = false;
        if (isSkipping) {
            ++skipIteractions;
            action.Skip();
        } else {
            wait = action.Run();
        }
    };
    // If preparing fails, the action isn't run, but the wait stays 0 and the line goes on from its
    // endings.
    if (Prepare(action)) guarded(action, start);
    if (!action.comment.empty()) PrintActionComment(action);
    return Engine::isNear(wait, 0) ? 0 : wait;
}

Engine::Routine ActionList::KeepRunning(std::shared_ptr<Action> action, LineRef line, float wait) {
    std::erase(lines, line);
    lines.push_back(line);  // a skip goes through them in the order in which they have begun to wait
    while (action->isRunning && IsOn(*line)) {
        line->state = Line::State::Waits;
        if (isChangingScene) {
            VekDebug::Log("Cannot continue ActionList " + object().name() + " (" + type().name +
                              ") while changing scene - will resume once loading is complete.",
                          this);
            co_await Engine::until([this] { return !isChangingScene; });
        }
        // A negative wait means "ask again at the end of the frame"; other values are seconds.
        if (RunsInRealTime()) {
            if (wait < 0)
                co_await Engine::endOfFrame();
            else
                co_await Engine::realSeconds(wait);
        } else if (wait >= 0) {
            co_await Engine::seconds(wait);
        } else {
            // While the time scale is 0 this waits for further frames, so that the action isn't
            // run again during a pause.
            do co_await Engine::endOfFrame();
            while (Engine::Time::scale() <= 0);
        }
        // Has to be set before Run, so that a SkipRest called from inside it leaves this line
        // alone.
        line->state = Line::State::Runs;
        if (!action->isRunning) {  // it was reset from outside
            ResetList();
            break;
        }
        // Run is called again after every wait and returns the next one. If it throws, the action
        // counts as ended and its endings are followed.
        if (!guarded(*action, [&] { wait = action->Run(); })) break;
        if (isSkipping) {  // it has just started skipping itself
            SkipRunning(*action);
            break;
        }
    }
    *line = line->At(FinishAction(*action, *line));
    GoOn(line);
}

template <class Wait>
Engine::Routine ActionList::GoOnAfter(Wait wait, LineRef line) {
    // Tells SkipRest that there is no running action to skip, and ActionToGoOnBehind that there is
    // none to resume after.
    line->state = Line::State::ToBegin;
    co_await wait;
    GoOn(line);
}

// ---- Endings. These functions return the index of the next action.

int ActionList::FinishAction(Action& action, Line& line) {
    line.state = Line::State::Runs;  // also while others that it leads to begin
    ActionListManager* manager = KickStarter::actionListManager();
    guarded(action, [&] {
        if (manager && !isSkipping && IsSkippable()) manager->skip.LeaveGoingOn(action.GoesOn());
        if (manager && action.ChangesScene() && manager->IsGameplayBlocked())
            manager->resumption.NoteChanged(*this, action);
    });
    if (!IsOn(line)) return over;  // the action has ended its own list, or begun it anew
    return action.RunAllOutputs() ? EndActionParallel(action, line)
                                  : ProcessActionEnd(action, ChooseOutput(action), line);
}

/// The ending that the action takes; -1 if the line ends there.
int ActionList::ChooseOutput(Action& action) {
    action.isRunning = false;
    int output = -1;
    guarded(action, [&] { output = action.GetNextOutputIndex(); });
    // With two endings, only 0 and 1 are valid; an output of 2 becomes -1. The corrected value is
    // recorded, and a replay follows it later.
    if (output < 0 || output >= int(action.endings.size()) || action.NumSockets() <= 0) output = -1;
    action.SetLastResult(output);
    return output;
}

// Follows all endings. Each next index is held back for one round: with three endings, the first
// two get new lines, and the last index is returned for the present line to take. An ending that
// leads nowhere adds no line. GoOn runs a new line until it waits or ends, before the next ending
// is looked at.
int ActionList::EndActionParallel(Action& action, const Line& line) {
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
        if (next != over) GoOn(Add(line.At(next)));
        if (!IsOn(line)) return over;  // that line has ended the list
        next = ProcessActionEnd(action, int(k), line);
    }
    return next;
}

int ActionList::ProcessActionEnd(const Action& action, int output, const Line& line) {
    if (isSkipping && skipIteractions > mostSkipped) {
        VekDebug::LogWarning(
            textOfNumber(skipIteractions) + " Looping ActionList '" + object().name() +
                "' detected while skipping - ending prematurely to avoid a StackOverflow exception.",
            &object());
        return over;
    }
    // A pausing list notes the action instead of following its ending, and the line stops. Two
    // lines that stop at action 3 note it once, so that it isn't resumed twice.
    if (pausedBehind) {
        if (std::ranges::find(*pausedBehind, line.i) == pausedBehind->end()) pausedBehind->push_back(line.i);
        return over;
    }
    if (output < 0) return over;
    const ActionEnd& ending = action.endings[size_t(output)];
    switch (ending.resultAction) {
        case ResultAction::Continue:
            return line.i + 1;
        case ResultAction::Skip: {
            const int target = ending.Next(actions, line.i);
            if (target < 0 || target >= int(actions.size()))
                Engine::Log::warnOnce("There is no action " + textOfNumber(target) + " to go on with (" +
                                      action.Place() + ")");
            // During a skip the jump is taken without delay, so that an endless one reaches the
            // limit above.
            return target == line.i && !isSkipping ? JumpToItself(line) : target;
        }
        case ResultAction::RunCutscene:
            return RunLinkedList(ending);
        case ResultAction::Stop:
            break;
    }
    return over;
}

/// Another line goes on there, a moment later.
int ActionList::JumpToItself(const Line& line) {
    // The present line ends, and the new one keeps the list running during the delay. At() doesn't
    // carry selfJumps over, so the count only grows while the jumps follow each other directly.
    const LineRef next = Add(line.At(line.i));
    next->selfJumps = line.selfJumps + 1;
    // Tests for equality, so a long wait is looked at once, at the 200th jump.
    if (next->selfJumps == mostSelfJumps && BlocksGameplayAlone()) WarnOfCircle(line.i);
    startRoutine(GoOnAfter(Engine::seconds(selfJumpDelay), next));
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
        // Without a trigger time the line simply goes on at action 0, and the run isn't restarted.
        // Otherwise the list is killed and begins anew, so that the delay passes again.
        if (triggerTime <= 0) return 0;
        Kill();
        BeginLater(addToSkipQueue);
    } else if (cutscene) {
        if (isSkipping)
            cutscene->Skip(0);
        else
            cutscene->Interact(0, addToSkipQueue);
    }
    return over;
}

// ---- Skipping

void ActionList::Skip(int i) {
    // A list in the background, or on an inactive object, is run normally instead.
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
    // The loop below takes over the waiting lines; a coroutine left alive would run them a second
    // time.
    stopAllRoutines();
    isSkipping = true;
    skipIteractions = 0;

    const auto goesOn = [this](const LineRef& line) { return isSkipping && IsOn(*line); };
    std::vector<LineRef> asking;
    // Goes through a copy, because GoOn adds and removes lines.
    for (const LineRef& line : std::vector(lines)) {
        if (line->state == Line::State::Runs) continue;  // it has led here, and goes on by itself
        if (!goesOn(line)) break;
        // A line that once checked for skipping may have been led here by an answer that no longer
        // holds, so it goes back to that action. Its present action only records an output, for
        // the replay to find.
        const bool hasAsked = line->question != over;
        if (line->state == Line::State::Waits) {
            const std::shared_ptr<Action> action = actions[size_t(line->i)];
            line->state = Line::State::Runs;
            SkipRunning(*action);
            if (hasAsked)
                ChooseOutput(*action);
            else
                line->i = FinishAction(*action, *line);
        }
        if (!hasAsked) {
            GoOn(line);
        } else {
            *line = {.i = line->question, .isReplayed = true};
            // Lines that split after the question share it: if action 2 asked and then led to 5
            // and 8, only the first line goes back to 2. Its replay reaches the other branch
            // again, so the second line is dropped.
            const bool isFirst = std::ranges::find(asking, line->i, &Line::i) == asking.end();
            isFirst ? asking.push_back(line) : void(std::erase(lines, line));
        }
    }
    for (const LineRef& line : asking) {
        if (!goesOn(line)) break;
        GoOn(line);
    }
    CheckEndCutscene();
}

void ActionList::SkipRunning(Action& action) {
    guarded(action, [&] {
        if (action.isRunning) action.Skip();
    });
}

// Only the first question is kept, so that a replay begins before every answer that the line was
// given.
void ActionList::OnAskedWhetherSkipping(const Action* action) {
    for (const LineRef& line : lines)
        if (line->state == Line::State::Runs && line->question == over && line->i == IndexOf(action))
            line->question = line->i;
}

// ---- Saving

const Action* ActionList::ActionToGoOnBehind() const {
    // With several lines, a single action couldn't tell where to resume.
    if (lines.size() != 1 || actionListType != ActionListType::PauseGameplay) return nullptr;
    const Line& line = *lines.front();
    const Action* action = line.state == Line::State::ToBegin ? nullptr : actions[size_t(line.i)].get();
    return action && action->IsOnlyWaiting() ? action : nullptr;
}

}
