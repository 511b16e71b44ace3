#include "engine/frame/Routine.h"

#include <algorithm>
#include <deque>
#include <memory>

#include "engine/core/Log.h"
#include "engine/core/Object.h"
#include "engine/frame/Time.h"

namespace Engine {

using namespace Detail;

namespace Detail {

// A run goes from wait to wait. step() resumes its code, and each co_await ends in one of three ways:
// - Nothing has to be waited for: the code just goes on.
// - It awaits a Task: continueWith() names the code that step() resumes next.
// - It has to wait: suspend() puts it on the list of a stage, and step() returns.
// At each stage, resumeDue() asks those on its list whether their wait is over. Those that await another run go on as soon as
// it ends; then their entry on the list is an old one.

/// A wait of a run. It is old once the run has gone on or has ended.
struct Waiting {
    Run* run;
    uint64_t number;  // no two waits have the same
    bool isOld() const;
};

/// A started routine, including everything it awaits inline. It is reused once it has ended and has no handles.
struct Run {
    enum class Phase : uint8_t {
        Waiting,  // or it hasn't begun yet
        Running,  // its code, or that of the condition it waits for
        Stopping  // the same, but it ends at its next wait
    };

    std::coroutine_handle<Promise<void>> top;
    std::coroutine_handle<> next;  // the code to resume: its own or that of a Task it awaits
    Wait* wait = nullptr;          // null while its code runs
    uint64_t waitNumber = 0;       // 0 without a wait
    int64_t since = 0;             // the frame in which the wait began
    int handles = 0;
    Phase phase = Phase::Waiting;
    Outcome outcome = Outcome::Running;
    bool logsFailure = true;
    Ref<Object> owner;             // null for none
    std::vector<Waiting> waiting;  // routines that await its end
};

bool Waiting::isOld() const {
    return run->waitNumber != number;
}

}

namespace {

// Never destroyed, since static objects may still hold handles at exit.
auto& runs = *new std::vector<std::unique_ptr<Run>>;
auto& unused = *new std::vector<Run*>;
std::vector<Waiting> stages[int(Stage::EndOfFrame) + 1];
uint64_t lastWait = 0;
std::deque<Waiting> woken;   // what they awaited has ended
bool isWakingLater = false;  // one of them has its turn now, or others are still being stopped

// ---- The course of a run

/// Creates one that is ready for its first step.
Run* prepare(Routine routine, Tasks::Failure failure) {
    if (unused.empty()) unused.push_back(runs.emplace_back(std::make_unique<Run>()).get());
    Run* run = unused.back();
    unused.pop_back();
    run->next = run->top = routine.release();
    run->top.promise().run = run;
    run->logsFailure = failure == Tasks::Failure::Logged;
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
    run->outcome = outcome;
    run->wait = nullptr;
    run->waitNumber = 0;
    std::exchange(run->top, nullptr).destroy();
    woken.insert(woken.end(), run->waiting.begin(), run->waiting.end());
    run->waiting.clear();
}

void logFailure(const std::exception_ptr& failure) {
    try {
        std::rethrow_exception(failure);
    } catch (const std::exception& error) {
        Log::error(error.what());
    } catch (...) {
        Log::error("A routine failed");
    }
}

/// Resumes its code until that has to wait or has ended.
void step(Run* run) {
    const RoutineHandle kept(run);
    run->phase = Run::Phase::Running;
    run->wait = nullptr;
    run->waitNumber = 0;
    do {
        run->next.resume();
    } while (!run->wait && !run->top.done());
    const bool isStopping = std::exchange(run->phase, Run::Phase::Waiting) == Run::Phase::Stopping;

    if (run->top.done()) {
        const std::exception_ptr failure = run->top.promise().error;
        if (failure && run->logsFailure) logFailure(failure);
        end(run, failure ? Outcome::Failed : Outcome::Done);
    } else if (isStopping) {
        end(run, Outcome::Cancelled);
    }
}

void stop(Run* run);

/// Resumes it if its wait is over. False if it still waits.
bool goOn(Run* run) {
    if (run->owner.isLost()) {
        stop(run);
        return true;
    }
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
    if (std::exchange(isWakingLater, true)) return;
    while (!woken.empty()) {
        const Waiting next = woken.front();
        woken.pop_front();
        if (!next.isOld()) goOn(next.run);
    }
    isWakingLater = false;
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

RoutineHandle begin(Run* run) {
    RoutineHandle handle(run);
    step(run);
    wakeWaiting();
    return handle;
}

}

void Detail::Wait::suspend(std::coroutine_handle<> handle, Run* run) {
    run->next = handle;
    run->wait = this;
    run->waitNumber = ++lastWait;
    run->since = Time::frame();
    stages[int(stage)].push_back({run, run->waitNumber});
}

void Detail::PromiseBase::finished() noexcept {
    if (continuation) continueWith(run, continuation);
}

void Detail::continueWith(Run* run, std::coroutine_handle<> next) {
    run->next = next;
}

// ---- For the loop and the scene objects

void Detail::resumeDue(Stage stage) {
    auto& list = stages[int(stage)];
    const size_t count = list.size();  // waits that begin meanwhile are checked next time
    for (size_t i = 0; i < count; ++i) {
        const Waiting entry = list[i];
        if (!entry.isOld()) {
            if (stage == Stage::Frame && entry.run->since == Time::frame()) continue;
            if (!goOn(entry.run)) continue;
            wakeWaiting();
        }
        list[i].run = nullptr;
    }
    std::erase_if(list, [](const Waiting& entry) { return !entry.run; });
}

void Detail::endAllRoutines() {
    isWakingLater = true;
    for (size_t i = 0; i < runs.size(); ++i)
        if (runs[i]->top) stop(runs[i].get());
    woken.clear();
    isWakingLater = false;
}

Detail::StopTogether::StopTogether() : before(std::exchange(isWakingLater, true)) {}
Detail::StopTogether::~StopTogether() {
    isWakingLater = before;
    wakeWaiting();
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
    handle.run->waiting.push_back({waiting, waiting->waitNumber});
}

Routine all(std::vector<RoutineHandle> handles) {
    for (const RoutineHandle& handle : handles) co_await handle;
}

// ---- Tasks

RoutineHandle Tasks::start(Routine routine, Failure failure) {
    return begin(prepare(std::move(routine), failure));
}

RoutineHandle Tasks::start(Routine routine, Object* owner, Failure failure) {
    Run* run = prepare(std::move(routine), failure);
    run->owner = owner;
    return begin(run);
}

RoutineHandle RoutineGroup::start(Routine routine, std::string_view name, Tasks::Failure failure) {
    if (members.size() == members.capacity())  // before it takes more memory
        std::erase_if(members, [](const Member& member) { return !member.handle.isRunning(); });
    Run* run = prepare(std::move(routine), failure);
    members.push_back({RoutineHandle(run), std::string(name)});
    return begin(run);
}

void RoutineGroup::stop(std::string_view name) {
    std::vector<RoutineHandle> present;  // ending one may end or start any others
    for (auto member = members.rbegin(); member != members.rend(); ++member)
        if (member->handle.isRunning() && (name.empty() || member->name == name)) present.push_back(member->handle);
    const StopTogether all;  // one of them may await another
    for (RoutineHandle& routine : present) routine.stop();
}

struct Cancellation::State {
    bool cancelled = false;
    RoutineGroup tasks;
};

Cancellation::Cancellation() : state(std::make_shared<State>()) {}
bool Cancellation::isCancelled() const {
    return state->cancelled;
}

void Cancellation::cancel() {
    const auto kept = state;
    kept->cancelled = true;
    kept->tasks.stop();
}

RoutineHandle Tasks::start(Routine routine, const Cancellation& cancellation, Failure failure) {
    if (!cancellation.isCancelled()) return cancellation.state->tasks.start(std::move(routine), {}, failure);
    RoutineHandle handle(prepare(std::move(routine), failure));
    handle.stop();
    return handle;
}

}
