#include "engine/frame/Routine.h"

#include <deque>
#include <memory>

#include "engine/core/Log.h"
#include "engine/core/Object.h"
#include "engine/core/WhileTrue.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

using namespace Detail;

namespace Detail {

// A run goes from wait to wait. step() resumes its code, and each co_await ends in one of three ways:
// - Nothing has to be waited for: the code just goes on.
// - It awaits a Task: continueWith() names the code that step() resumes next.
// - It has to wait: suspend() puts it on the list of a stage with a new ticket, and step() returns.
// resumeDue() asks those on a list whether their wait is over. If another run ends, those that await its handle go on at
// once, and their old entry on the list is passed over, because their ticket is a new one.

struct Run;

struct Waiting {
    Run* run;
    uint64_t ticket;  // identifies this wait among all waits of the run
};

/// A started routine, including everything it awaits inline. It is reused once it has ended and has no handles.
struct Run {
    enum class Phase : uint8_t {
        Waiting,  // or it hasn't begun yet
        Running,  // its code, or that of the condition it waits for
        Stopping  // the same, but it ends at its next wait
    };

    std::coroutine_handle<Promise<void>> top;
    std::coroutine_handle<> point;  // where to resume
    bool goesOn = false;            // continue at once, without waiting
    Wait* wait = nullptr;
    uint64_t ticket = 0;  // of the current wait
    int64_t since = 0;    // the frame in which the wait began
    int handles = 0;
    Phase phase = Phase::Waiting;
    Outcome outcome = Outcome::Running;
    bool logsFailure = true;
    Ref<Object> owner;  // of a task; null for none
    Component* component = nullptr;
    Run* before = nullptr;  // in the component's list
    Run* after = nullptr;
    std::string name;
    std::vector<Waiting> waiting;  // routines that await its end

    void join(Component& owner) {
        component = &owner;
        after = owner.firstRoutine;
        if (after) after->before = this;
        owner.firstRoutine = this;
    }
    /// Its component is about to stop it, so it mustn't go on because another one was stopped before.
    bool isBeingStopped() const { return component && (component->isDying() || !component->object().isActive()); }
    void leave() {
        if (!component) return;
        if (before)
            before->after = after;
        else
            component->firstRoutine = after;
        if (after) after->before = before;
        component = nullptr;
    }
};

}

namespace {

// Never destroyed, since static objects may still hold handles at exit.
auto& runs = *new std::vector<std::unique_ptr<Run>>;
auto& unused = *new std::vector<Run*>;
std::vector<Waiting> stages[int(Stage::EndOfFrame) + 1];
std::deque<Waiting> woken;  // what they awaited has ended
bool isWaking = false;      // or they have to wait until others have been stopped, too
uint64_t lastTicket = 0;

Run* take() {
    if (unused.empty()) {
        runs.push_back(std::make_unique<Run>());
        return runs.back().get();
    }
    Run* run = unused.back();
    unused.pop_back();
    return run;
}

void giveBack(Run* run) {
    auto waiting = std::move(run->waiting);  // keep the memory for the next run
    *run = Run{};
    run->waiting = std::move(waiting);
    unused.push_back(run);
}

void end(Run* run, Outcome outcome) {
    const RoutineHandle kept(run);  // the coroutine's frame may hold the last handle, so keep one until it is gone
    run->leave();
    run->outcome = outcome;
    run->wait = nullptr;
    run->ticket = 0;
    std::exchange(run->top, nullptr).destroy();
    woken.insert(woken.end(), run->waiting.begin(), run->waiting.end());
    run->waiting.clear();
}

void step(Run* run) {
    const RoutineHandle kept(run);
    run->phase = Run::Phase::Running;
    run->wait = nullptr;
    run->ticket = 0;
    run->goesOn = true;
    while (std::exchange(run->goesOn, false)) run->point.resume();
    const bool isStopping = std::exchange(run->phase, Run::Phase::Waiting) == Run::Phase::Stopping;

    if (run->top.done()) {
        const std::exception_ptr failure = run->top.promise().error;
        if (failure && run->logsFailure) {
            try {
                std::rethrow_exception(failure);
            } catch (const std::exception& error) {
                Log::error(error.what());
            } catch (...) {
                Log::error("A routine failed");
            }
        }
        end(run, failure ? Outcome::Failed : Outcome::Done);
    } else if (isStopping) {
        end(run, Outcome::Cancelled);
    }
}

void stop(Run* run);

/// Whether it can continue: its wait is over, or its owner has been destroyed.
bool goOn(Run* run) {
    if (run->owner.isLost()) {
        stop(run);
        return true;
    }
    if (!run->wait) return false;
    run->phase = Run::Phase::Running;
    const bool isDue = run->wait->isDue();
    const bool isStopping = std::exchange(run->phase, Run::Phase::Waiting) == Run::Phase::Stopping;
    if (isStopping)
        end(run, Outcome::Cancelled);
    else if (isDue)
        step(run);
    return isStopping || isDue;
}

void wakeWaiting() {
    if (std::exchange(isWaking, true)) return;
    while (!woken.empty()) {
        const Waiting next = woken.front();
        woken.pop_front();
        if (next.run->ticket == next.ticket && !next.run->isBeingStopped()) goOn(next.run);
    }
    isWaking = false;
}

void stop(Run* run) {
    if (run->outcome != Outcome::Running) return;
    if (run->phase != Run::Phase::Waiting) {
        run->phase = Run::Phase::Stopping;
        return;
    }
    end(run, Outcome::Cancelled);
    wakeWaiting();
}

}

// ---- Resuming a run

void Detail::Wait::suspend(std::coroutine_handle<> handle, Run* run) {
    run->point = handle;
    if (run->phase == Run::Phase::Stopping) return;
    run->wait = this;
    run->since = Time::frame();
    run->ticket = ++lastTicket;
    stages[int(stage)].push_back({run, run->ticket});
}

void Detail::PromiseBase::finished() noexcept {
    if (continuation) continueWith(run, continuation);
}

void Detail::continueWith(Run* run, std::coroutine_handle<> next) {
    run->point = next;
    run->goesOn = true;
}

namespace {

/// Creates a run that is ready for its first step; the owner can still be set.
Run* prepare(Routine routine) {
    Run* run = take();
    run->point = run->top = routine.release();
    run->top.promise().run = run;
    return run;
}

RoutineHandle begin(Run* run) {
    RoutineHandle handle(run);
    step(run);
    wakeWaiting();
    return handle;
}

}

void Detail::resumeDue(Stage stage) {
    auto& list = stages[int(stage)];
    const size_t count = list.size();  // waits that begin meanwhile are checked next time
    for (size_t i = 0; i < count; ++i) {
        const Waiting entry = list[i];
        Run* run = entry.run;
        if (run->ticket == entry.ticket) {
            if ((stage == Stage::Frame && run->since == Time::frame()) || !goOn(run)) continue;
            wakeWaiting();
        }
        list[i].run = nullptr;
    }
    std::erase_if(list, [](const Waiting& entry) { return !entry.run; });
}

void Detail::endAllRoutines() {
    const WhileTrue nobodyWakes(isWaking);
    for (size_t i = 0; i < runs.size(); ++i)
        if (runs[i]->top) stop(runs[i].get());
    woken.clear();
}

// ---- Handles

RoutineHandle::RoutineHandle(Run* run) : run(run) {
    if (run) ++run->handles;
}

RoutineHandle::~RoutineHandle() {
    if (run && --run->handles == 0 && run->outcome != Outcome::Running) giveBack(run);
}

Outcome RoutineHandle::outcome() const {
    return run ? run->outcome : Outcome::Done;
}

void RoutineHandle::stop() {
    if (run) Engine::stop(run);
}

RoutineHandle Component::startRoutine(Routine routine, std::string_view name) {
    if (!owner || !owner->isActive()) {
        Log::warning("A routine was not started: " +
                     (owner ? "\"" + owner->path() + "\" is switched off" : "its component lies on no object"));
        return {};
    }
    Run* run = prepare(std::move(routine));
    run->name = name;
    run->join(*this);
    RoutineHandle handle = begin(run);
    if (isDying()) handle.stop();
    return handle;
}

void Component::stopRoutines(std::string_view name) {
    std::vector<RoutineHandle> present;  // ending one may end or start any others
    for (Run* run = firstRoutine; run; run = run->after)
        if (name.empty() || run->name == name) present.emplace_back(run);
    const bool before = std::exchange(isWaking, true);  // one of them may await another
    for (RoutineHandle& routine : present) routine.stop();
    isWaking = before;
    wakeWaiting();
}

// ---- Waits

bool TimeWait::isDue() {
    return clock() + Time::tolerance >= due;
}

TimeWait seconds(float scaled) {
    return {Time::now() + scaled, &Time::now};
}
TimeWait realSeconds(float real) {
    return {Time::real() + real, &Time::real};
}

HandleWait::HandleWait(RoutineHandle handle, float limit)
    : handle(std::move(handle)), due(limit < 0 ? -1 : Time::real() + limit) {}

bool HandleWait::await_ready() {
    return !handle.isRunning();
}
bool HandleWait::isDue() {
    return !handle.isRunning() || (due >= 0 && Time::real() + Time::tolerance >= due);
}
Outcome HandleWait::await_resume() {
    return handle.isRunning() ? Outcome::TimeLimit : handle.outcome();
}
void HandleWait::wakeAtEnd(Run* waiting) {
    handle.run->waiting.push_back({waiting, waiting->ticket});
}

Routine all(std::vector<RoutineHandle> handles) {
    for (const RoutineHandle& handle : handles) co_await handle;
}

// ---- Tasks

RoutineHandle Tasks::start(Routine routine, Failure failure) {
    Run* run = prepare(std::move(routine));
    run->logsFailure = failure == Failure::Logged;
    return begin(run);
}

RoutineHandle Tasks::start(Routine routine, Object* owner, Failure failure) {
    Run* run = prepare(std::move(routine));
    run->logsFailure = failure == Failure::Logged;
    run->owner = owner;
    return begin(run);
}

struct Cancellation::State {
    bool cancelled = false;
    std::vector<RoutineHandle> started;
};

Cancellation::Cancellation() : state(std::make_shared<State>()) {}
bool Cancellation::isCancelled() const {
    return state->cancelled;
}

void Cancellation::cancel() {
    const auto kept = state;
    kept->cancelled = true;
    for (RoutineHandle& handle : std::exchange(kept->started, {})) handle.stop();
}

RoutineHandle Tasks::start(Routine routine, const Cancellation& cancellation, Failure failure) {
    Run* run = prepare(std::move(routine));
    run->logsFailure = failure == Failure::Logged;
    if (cancellation.isCancelled()) {
        RoutineHandle handle(run);
        handle.stop();
        return handle;
    }
    auto& started = cancellation.state->started;
    std::erase_if(started, [](const RoutineHandle& handle) { return !handle.isRunning(); });
    started.emplace_back(run);
    return begin(run);
}

}
