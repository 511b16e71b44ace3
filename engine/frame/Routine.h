#pragma once

// Coroutines: code that waits. `co_await` names what it waits for:
//
//     Routine Door::open() {
//         co_await seconds(0.5f);
//         co_await slideAside();  // another routine; one that never waits costs no frame
//         co_await until([this] { return !blocked; });
//     }
//
// Component::startRoutine() runs a routine until its object is switched off or destroyed; one started by
// Tasks::start() goes on. A Task<T> is a routine with a result: `std::string text = co_await readLetter();`.
#include <coroutine>
#include <cstdint>
#include <exception>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Ref.h"

namespace Engine {

class Component;
template <class T = void>
class Task;
namespace Detail {
struct Run;
}

enum class Outcome { Running, Done, Failed, Cancelled, TimeLimit };

/// A handle to a started routine. It can be kept, asked and awaited (giving its Outcome) even long after the
/// routine has ended.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(Detail::Run* run);
    RoutineHandle(const RoutineHandle& other) : RoutineHandle(other.run) {}
    RoutineHandle(RoutineHandle&& other) noexcept : run(std::exchange(other.run, nullptr)) {}
    RoutineHandle& operator=(RoutineHandle other) noexcept {
        std::swap(run, other.run);
        return *this;
    }
    ~RoutineHandle();

    Outcome outcome() const;  // Cancelled if it was stopped; Done for an empty handle
    bool isRunning() const { return outcome() == Outcome::Running; }
    void stop();  // called from inside, the code runs on to its next wait, then ends

private:
    friend struct HandleWait;
    Detail::Run* run = nullptr;
};

namespace Detail {

/// The points of a frame at which waits can end.
enum class Stage : uint8_t { Frame, PhysicsStep, BeforePicture, EndOfFrame };

/// What a suspended routine waits for. It is stored in the coroutine's frame.
struct Wait {
    Stage stage = Stage::Frame;
    virtual bool isDue() { return true; }
    virtual ~Wait() = default;

    bool await_ready() { return false; }
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> handle) {
        suspend(handle, handle.promise().run);
    }
    void await_resume() {}

private:
    void suspend(std::coroutine_handle<> handle, Run* run);
};

struct PromiseBase {
    Run* run = nullptr;
    std::coroutine_handle<> continuation;  // the routine that awaits this one inline
    std::exception_ptr error;

    std::suspend_always initial_suspend() noexcept { return {}; }
    void unhandled_exception() { error = std::current_exception(); }

    struct End {
        bool await_ready() noexcept { return false; }
        template <class Promise>
        void await_suspend(std::coroutine_handle<Promise> handle) noexcept {
            handle.promise().finished();
        }
        void await_resume() noexcept {}
    };
    End final_suspend() noexcept { return {}; }

private:
    void finished() noexcept;
};

template <class T>
struct Promise : PromiseBase {
    std::optional<T> value;
    Task<T> get_return_object();
    template <class U>
    void return_value(U&& result) {
        value.emplace(std::forward<U>(result));
    }
    T result() { return std::move(*value); }
};
template <>
struct Promise<void> : PromiseBase {
    Task<void> get_return_object();
    void return_void() {}
    void result() {}
};

/// Resumes `next` once the current coroutine has suspended, so that long chains don't grow the stack.
void continueWith(Run* run, std::coroutine_handle<> next);
}

template <class T>
class [[nodiscard]] Task {
public:
    using promise_type = Detail::Promise<T>;

    Task(Task&& other) noexcept : handle(std::exchange(other.handle, nullptr)) {}
    Task& operator=(Task&& other) noexcept {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Task() {
        if (handle) handle.destroy();
    }

    struct Inline {
        std::coroutine_handle<promise_type> routine;
        bool await_ready() { return false; }
        template <class Promise>
        void await_suspend(std::coroutine_handle<Promise> parent) {
            routine.promise().run = parent.promise().run;
            routine.promise().continuation = parent;
            Detail::continueWith(parent.promise().run, routine);
        }
        T await_resume() {
            if (routine.promise().error) std::rethrow_exception(routine.promise().error);
            return routine.promise().result();
        }
    };
    /// Awaited inline, it belongs to the routine that awaits it, and ends with it.
    Inline operator co_await() { return {handle}; }

    std::coroutine_handle<promise_type> release() { return std::exchange(handle, nullptr); }

private:
    friend promise_type;
    explicit Task(std::coroutine_handle<promise_type> handle) : handle(handle) {}
    std::coroutine_handle<promise_type> handle;
};

using Routine = Task<>;

template <class T>
Task<T> Detail::Promise<T>::get_return_object() {
    return Task<T>(std::coroutine_handle<Promise>::from_promise(*this));
}
inline Task<> Detail::Promise<void>::get_return_object() {
    return Task<>(std::coroutine_handle<Promise>::from_promise(*this));
}

// ---- Waits

struct StageWait : Detail::Wait {
    explicit StageWait(Detail::Stage at) { stage = at; }
};
inline StageWait nextFrame() {
    return StageWait(Detail::Stage::Frame);
}
inline StageWait physicsStep() {
    return StageWait(Detail::Stage::PhysicsStep);
}
/// Resumes after the after-frame callbacks.
inline StageWait beforePicture() {
    return StageWait(Detail::Stage::BeforePicture);
}
/// Resumes when everything has been drawn.
inline StageWait endOfFrame() {
    return StageWait(Detail::Stage::EndOfFrame);
}

struct TimeWait : Detail::Wait {
    TimeWait(double due, double (*clock)()) : due(due), clock(clock) {}
    bool isDue() override;
    double due;
    double (*clock)();
};
TimeWait seconds(float scaled);  // at least until the next frame
TimeWait realSeconds(float real);

template <class Condition>
struct ConditionWait : Detail::Wait {
    explicit ConditionWait(Condition condition) : condition(std::move(condition)) {}
    bool await_ready() { return condition(); }
    bool isDue() override {
        try {
            return condition();
        } catch (...) {  // the routine fails with this, as it does if the condition fails at once
            error = std::current_exception();
            return true;
        }
    }
    void await_resume() {
        if (error) std::rethrow_exception(error);
    }
    Condition condition;
    std::exception_ptr error;
};
/// Costs no frame if it is already true. Capture objects with a destructor by reference: GCC 12 destroys copies of
/// them twice.
template <class Condition>
ConditionWait<Condition> until(Condition condition) {
    return ConditionWait<Condition>(std::move(condition));
}
/// Waits for anything with isDone(), such as the loading of an asset or a scene.
template <class Operation>
auto finished(Operation operation) {
    return until([operation] { return operation.isDone(); });
}

struct HandleWait : Detail::Wait {
    HandleWait(RoutineHandle handle, float limit);
    bool await_ready();
    bool isDue() override;
    Outcome await_resume();
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> waiting) {
        Wait::await_suspend(waiting);
        wakeAtEnd(waiting.promise().run);
    }

private:
    void wakeAtEnd(Detail::Run* waiting);
    RoutineHandle handle;
    double due;  // in real time; below 0 for no limit
};
inline HandleWait operator co_await(const RoutineHandle& handle) {
    return HandleWait(handle, -1);
}
/// Gives Outcome::TimeLimit if the routine still runs after this many seconds of real time. The routine itself runs
/// on unless it is stopped.
inline HandleWait within(float seconds, const RoutineHandle& handle) {
    return HandleWait(handle, seconds);
}
Routine all(std::vector<RoutineHandle> handles);

// ---- Tasks

class Cancellation;

/// Routines that belong to no component, so switching an object off does not end them.
namespace Tasks {

enum class Failure { Logged, Ignored };

RoutineHandle start(Routine routine, Failure failure = Failure::Logged);
RoutineHandle start(Routine routine, const Cancellation& cancellation, Failure failure = Failure::Logged);
/// Ends when its owner is destroyed.
RoutineHandle start(Routine routine, Object* owner, Failure failure = Failure::Logged);

}

/// Routines that are stopped together, such as those of a component.
class RoutineGroup {
public:
    RoutineHandle start(Routine routine, std::string_view name = {},
                        Tasks::Failure failure = Tasks::Failure::Logged);
    void stop(std::string_view name = {});  // "" for all

private:
    struct Member {
        RoutineHandle handle;
        std::string name;
    };
    std::vector<Member> members;  // some may have ended already
};

/// Ends all tasks started with it. Copies share the same state.
class Cancellation {
public:
    Cancellation();
    void cancel();
    bool isCancelled() const;

private:
    friend RoutineHandle Tasks::start(Routine, const Cancellation&, Tasks::Failure);
    struct State;
    std::shared_ptr<State> state;
};

// ---- For the loop and the scene objects

namespace Detail {
void resumeDue(Stage stage);
void endAllRoutines();

/// Whoever awaits a routine that is stopped meanwhile goes on only when this ends, unless it has been stopped, too.
class StopTogether {
public:
    StopTogether();
    ~StopTogether();
    StopTogether(const StopTogether&) = delete;

private:
    const bool before;
};
}

}
