#pragma once

// Work on another thread, beside the frame, with its own copies of all data it touches. The result is delivered on
// the main thread, in the frame after the work is done:
//
//     Job<bool> writing = Jobs::start([text] { return Files::write("letter", text); });
//     if (!co_await writing) complain();
//
// In headless runs a job always takes the same number of frames, on every machine.
#include <atomic>
#include <future>
#include <memory>

#include "engine/frame/Routine.h"

namespace Engine {

namespace Detail {

/// A job as the worker threads see it. Code that needs the result before a thread has begun runs the job itself.
class Errand {
public:
    explicit Errand(int headlessFrames);
    virtual ~Errand() = default;

    void run() {
        if (!isTaken.exchange(true)) carryOut();
    }
    bool isDone() const;

private:
    virtual void carryOut() = 0;
    virtual bool isCarriedOut() const = 0;

    std::atomic<bool> isTaken = false;
    int64_t due;  // the frame in which it is done, in headless runs
};

}

/// A handle; copies refer to the same job. A job whose handles are all gone still runs, and its result is dropped.
/// An empty handle counts as done, but has no result: don't call take() or await it.
template <class T>
class Job {
public:
    Job() = default;

    bool isValid() const { return state != nullptr; }
    bool isDone() const { return !state || state->isDone(); }
    /// Returns the result, once; waits for it if necessary. Rethrows what the work has thrown.
    T take() {
        const auto taken = std::exchange(state, nullptr);
        taken->run();
        return taken->result.get();
    }

private:
    friend struct Jobs;
    struct State : Detail::Errand {
        template <class Work>
        State(Work work, int headlessFrames) : Errand(headlessFrames), work(std::move(work)) {}
        void carryOut() override { work(); }
        bool isCarriedOut() const override {
            return !result.valid() || result.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
        }
        std::packaged_task<T()> work;
        std::future<T> result = work.get_future();
    };
    std::shared_ptr<State> state;
};

struct Jobs {
    /// `headlessFrames` is how long it takes in headless runs.
    template <class Work>
    static auto start(Work work, int headlessFrames = 2) {
        Job<decltype(work())> job;
        job.state = std::make_shared<typename decltype(job)::State>(std::move(work), headlessFrames);
        give(job.state);
        return job;
    }
    static void finishAll();  // called by the loop when it ends

private:
    static void give(std::shared_ptr<Detail::Errand> errand);
};

template <class T>
struct JobWait : Detail::Wait {
    explicit JobWait(Job<T> job) : job(std::move(job)) {}
    bool await_ready() { return job.isDone(); }
    bool isDue() override { return job.isDone(); }
    T await_resume() { return job.take(); }
    Job<T> job;
};
/// Only for a named job: GCC 12 destroys the captures of a lambda twice if it is created inside the co_await
/// expression.
template <class T>
JobWait<T> operator co_await(Job<T>& job) {
    return JobWait<T>(job);
}

}
