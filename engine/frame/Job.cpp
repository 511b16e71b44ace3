/*
 * Carries out errands on worker threads that are started on demand and take from one queue, oldest
 * first. finishAll() lets them empty the queue before it joins them.
 */
#include "engine/frame/Job.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/frame/Time.h"

namespace Engine {

namespace {

// hardware_concurrency() may be 0 if unknown, which gives 2 workers; 16 gives 8.
const size_t mostWorkers = std::clamp(std::thread::hardware_concurrency(), 2u, 8u);

std::mutex lock;
std::condition_variable changed;
std::deque<std::shared_ptr<Detail::Errand>> waiting;
std::vector<std::thread> workers;
size_t idle = 0;
bool isEnding = false;

void work() {
    std::unique_lock guard(lock);
    while (true) {
        ++idle;
        changed.wait(guard, [] { return !waiting.empty() || isEnding; });
        --idle;
        // Only an empty queue ends a worker, so errands still waiting are run even when isEnding
        // is set.
        if (waiting.empty()) return;
        auto errand = std::move(waiting.front());
        waiting.pop_front();
        guard.unlock();
        errand->run();
        // Dropped before locking again: this may destroy what the work has captured, and a
        // destructor there that starts a job would need the lock.
        errand.reset();
        guard.lock();
    }
}

}

Detail::Errand::Errand(int headlessFrames) : due(Time::frame() + headlessFrames) {}

bool Detail::Errand::isDone() const {
    // In stepped runs the frame alone decides: a job given 2 frames in frame 10 is done in 12,
    // even if no thread has begun it. take() then runs it or waits.
    return Time::isStepped() ? Time::frame() >= due : isCarriedOut();
}

void Jobs::give(std::shared_ptr<Detail::Errand> errand) {
    {
        const std::lock_guard guard(lock);
        waiting.push_back(std::move(errand));
        if (idle < waiting.size() && workers.size() < mostWorkers) workers.emplace_back(work);
    }
    changed.notify_one();
}

void Jobs::finishAll() {
    {
        const std::lock_guard guard(lock);
        isEnding = true;
    }
    changed.notify_all();
    for (std::thread& worker : workers) worker.join();
    workers.clear();
    isEnding = false;
}

}
